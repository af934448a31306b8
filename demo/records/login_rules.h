#pragma once

#include "demo/request.h"

// A text of data/login_messages.json, in the request's language.
QString loginMessage(const DemoRequest& request, const char* name);

bool isMailAddress(const QString& text);
// What is wrong with the new password in these two fields, or "".
QString flawOfPassword(const DemoRequest& request, const QString& field, const QString& repetitionField);
