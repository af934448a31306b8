#pragma once

class Recognizer;

// The menu that a long press on a text opens.
class PopMenuHandler {
public:
    static void popLongTapLabelMenu(Recognizer& press);
};
