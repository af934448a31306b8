#pragma once

#include "platform/kits/kit_answer.h"

// Tells from which advert of the app store the app was installed.
class SearchAdsKit {
public:
    // The details are absent when nothing is known.
    static void ask(const Callback<void(const Json& details)>& completion);
};
