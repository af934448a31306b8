#pragma once

#include "toolkit/lists/scroll_view.h"

// A form that keeps the field being edited above the keyboard and gives the space back afterwards.
class KeyboardScrollView : public ScrollView {
public:
    explicit KeyboardScrollView(QRectF frame = {});

    // Makes the content just large enough for the children.
    void fitContent();
    // Scrolls the field being edited into sight.
    void showField();

private:
    Ref<View> editedField();
    void makeRoom();

    bool hasMadeRoom_ = false;
};
