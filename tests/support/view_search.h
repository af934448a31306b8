#pragma once

#include "toolkit/view/view.h"

// These look below one view, whether it is in sight or not.

inline Ref<View> findIn(const Ref<View>& view, const QString& identifier) {
    if (view->identifier() == identifier) return view;
    for (const Ref<View>& child : view->subviews())
        if (const Ref<View> found = findIn(child, identifier)) return found;
    return nullptr;
}

inline QStringList textsIn(const Ref<View>& view) {
    QStringList texts;
    if (!view) return texts;
    if (!view->shownText().isEmpty()) texts.append(view->shownText());
    for (const Ref<View>& child : view->subviews()) texts += textsIn(child);
    return texts;
}
