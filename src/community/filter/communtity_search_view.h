#pragma once

#include "toolkit/view/view.h"

class TextField;

// The forum's search box. The return key posts what was typed, also when that is nothing.
class CommuntitySearchView : public View {
public:
    explicit CommuntitySearchView(QRectF frame);

    void active();
    void deActive();

private:
    void textFieldShouldReturn();

    Ref<TextField> searchTextField_;
};
