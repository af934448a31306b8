#pragma once

#include "toolkit/text/text_field.h"

// The plain field of the forms. Its text stands in the middle of its height, as that of every TextField does.
class FixUITextField : public TextField {
public:
    using TextField::TextField;
};
