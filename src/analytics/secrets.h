#pragma once

#include "platform/core/json.h"

// Links that reset a password or confirm an address carry working secrets. Whatever is logged or reported passes here
// first: such parameters keep their names and lose their values.
QString withoutSecrets(const QString& text);
// In every text of a record, however deep, and in fields that are named like such a parameter.
Json withoutSecrets(const Json& record);
