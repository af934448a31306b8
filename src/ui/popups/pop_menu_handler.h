#pragma once

class Recognizer;

// The menu that a long press on a text opens: copy, share, translate, and the links in it.
class PopMenuHandler {
public:
    static void popLongTapLabelMenu(Recognizer& press);
};
