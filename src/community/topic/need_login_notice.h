#pragma once

#include "toolkit/view/view.h"

// The framed notice above a form of the forum, with its rules, or that a guest must log in. It is as high as its text.
class NeedLoginNotice : public View {
public:
    NeedLoginNotice(double top, double width, const QString& html, int fontSize = 14);
};
