#pragma once

#include <QStringList>

// The customer's step from the category listed last to the list that has just come. The shop learns from these steps
// which categories, filters and search words to suggest.
struct ListJump {
    // Tells the shop, where the step is worth telling, and makes this list's category the one listed last.
    void report() const;

    QString cateId;
    QString keyword;
    QString filterJson;
    QStringList filterNames;
    int resultCount = 0;
};
