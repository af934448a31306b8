#pragma once

#include <optional>

#include "platform/json/json.h"

// One order of a product list. Its index is what links and saved styles hold.
struct ListSort {
    static constexpr int count = 6;
    // An unknown index has no label and is sent as it is.
    static ListSort at(int index);

    QString label;
    // The "sort" of a request, and of a shared web address.
    int requestValue = 0;
    int webValue = 0;
};

// One warehouse that a product list can be limited to. Index 0 stands for all of them.
struct ListWarehouse {
    static constexpr int count = 6;
    // All empty for an unknown index.
    static ListWarehouse at(int index);

    // Empty: the request has no "warehouse".
    QString requestValue;
    QString code;
    QString label;
    QString flagImage;
};

// The two price texts of a product list, of which an empty one sets no bound.
struct PriceRange {
    enum class Bound { Lower, Upper };

    // The first that does not begin with a number, or an upper one below the lower.
    static std::optional<Bound> wrongBound(const QString& lower, const QString& upper);
};

// The "filter" of a product list: [{"filter_id":"12","filter_value_id":["345","346"]}].
struct AttributeFilter {
    // From a dictionary of chosen values, each with its "vi" and the "filterId" of its group. "" for none.
    static QString text(const Json& chosenValues);
    // The names ("v") in such a dictionary, each once.
    static QStringList valueNames(const Json& chosenValues);
    // For a shared web address, the first value of each group: "12v345-13v7".
    static QString shortForm(const QString& text);
};
