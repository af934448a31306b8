#pragma once

#include "platform/json/json.h"

// The category tree, which is the one shipped with the app. A `language` is as languageOf() gives it.
struct DemoCategories {
    static QStringList roots();
    static QStringList children(const QString& id);
    // From the root down to the category itself; empty for an unknown one.
    static QStringList path(const QString& id);
    // By language, for inLanguage().
    static Json name(const QString& id);

    // The records of the smart categories, and the version under which the app ships them.
    static Json smart(const QString& language);
    static constexpr auto shippedVersion = "20161116.1534";
};
