#pragma once

#include "tests/support/sight.h"
#include "toolkit/text/label.h"

// The texts in sight that end in "…".
inline QStringList cutOffTexts() {
    QStringList texts;
    for (const Sight::Item& item : Sight().items)
        if (const auto label = item.view.as<Label>(); label && item.isInSight() && label->isCutOff())
            texts.append(label->text());
    return texts;
}
