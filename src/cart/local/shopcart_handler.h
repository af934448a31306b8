#pragma once

#include "platform/json/json.h"

// Keeps the one-page cart's last reply while its screen is closed and opened again. Main thread.
class ShopcartHandler {
public:
    // Absent when nothing is kept.
    static Json tempJsonData();
    static void setTempJsonData(const Json& reply);
};
