#pragma once

#include "toolkit/lists/scroll_view.h"
#include "toolkit/overlays/popup.h"

// A wheel of texts that rises from the bottom. It is taken off first, then one of the two handlers runs.
class TextPicker : public Popup, public ScrollViewDelegate {
public:
    // A first selection outside the rows counts as the nearest one.
    TextPicker(const QString& title, const QStringList& rows, int selection = 0);

    void setDoneTitle(const QString& title);
    int selection() const { return selection_; }
    void show() { open(); }

    Callback<void(int index, const QString& text)> onDone;
    // Also for a tap outside, and for "Done" when there are no rows.
    Callback<> onCancel;

protected:
    QRectF arrangeCard(QRectF room) override;
    void didTapOutside() override { finish(onCancel); }

private:
    void didScroll(ScrollView& wheel) override;
    void didEndScrolling(ScrollView& wheel) override { turnTo(selection_); }
    void turnTo(int row);
    void shadeRows();
    void arrangeBar(double width);
    void didTapDone();

    QList<Ref<Label>> rows_;
    Ref<Label> title_;
    Ref<Button> cancel_, done_;
    Ref<View> mark_;
    Ref<ScrollView> wheel_;
    int selection_;
};
