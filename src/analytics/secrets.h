#pragma once

#include "platform/json/json.h"

// Links that reset a password or confirm an address carry working secrets, and payments carry card data, tax numbers,
// nonces and tokens. Whatever is logged or reported passes here first: such parameters, and such fields of JSON text,
// keep their names and lose their values.
QString withoutSecrets(const QString& text);
// In every text of a record, however deep, and in fields that are named like such a parameter.
Json withoutSecrets(const Json& record);
// Of the shop's reply to a path, whose "result" can itself be a token.
QString replyWithoutSecrets(const QString& path, const QString& body);
