#pragma once

#include "toolkit/view/view.h"

class Button;

// A few choices side by side, of which one is selected. The first stands where the language begins.
class Segments : public View {
public:
    explicit Segments(const QStringList& texts, QRectF frame = {0, 0, 280, 32});

    int count() const { return int(buttons_.size()); }
    // -1: none, as at first.
    int selectedIndex() const { return selected_; }
    void setSelectedIndex(int index);
    // Of the selected text.
    void setTint(QColor tint);

    Callback<void(int index)> onChange;

protected:
    void layoutSubviews() override;

private:
    void didTap(int index);

    Ref<View> thumb_;
    QList<Ref<Button>> buttons_;
    int selected_ = -1;
};
