#pragma once

#include <QColor>

#include "platform/core/ref.h"

class Label;
class View;

// The colour to which a view returns after a flash. A flash that begins during another returns to the colour of that
// one, or a double tap would leave the view lit for good.
class Flash : public Counted {
public:
    // No background counts as a clear one.
    static Ref<Flash> ofBackground(View& view);
    static Ref<Flash> ofText(Label& label);

    Flash(const char* key, QColor before) : key_(key), before_(before) {}

    QColor before() const { return before_; }
    // To be called when the view has its colour back.
    void end(View& view) const;

private:
    const char* const key_;
    const QColor before_;
};
