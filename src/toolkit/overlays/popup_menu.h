#pragma once

#include "toolkit/overlays/popup.h"

// A row of items that points at a place. It is taken off first, then the action runs; a tap outside only closes it.
class PopupMenu : public Popup {
public:
    static constexpr double itemHeight = 50;

    // The rectangle is in the coordinates of the view, or of the screen.
    static Ref<PopupMenu> show(const QList<PopupAction>& items, QRectF target, const Ref<View>& in = nullptr);

    PopupMenu(const QList<PopupAction>& items, QRectF targetOnScreen);

protected:
    QRectF arrangeCard(QRectF room) override;

private:
    double arrangeItems(double mostWidth);

    QRectF target_;
    Ref<View> arrow_, row_;
    QList<Ref<Button>> items_;
};
