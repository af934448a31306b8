#pragma once

#include "toolkit/view/view.h"

class TextField;

// The top of the search overlay: the field and "Cancel".
class SearchBar : public View {
public:
    static constexpr double barHeight = 64;

    explicit SearchBar(double width);

    QString text() const;
    void setText(const QString& text);
    // No for a text that was put there, which may be the shop's or a link's, until the customer edits it.
    bool isTyped() const { return isTyped_; }
    // Without one it says "Search".
    void setPlaceholder(const QString& placeholder);
    // Typing then replaces the text.
    void focusAll();

    Callback<> onChange, onSearch, onCancel;

private:
    void drawField();
    void drawCancel();

    Ref<TextField> txtSearch_;
    bool isTyped_ = false;
};
