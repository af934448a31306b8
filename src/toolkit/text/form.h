#pragma once

class TextInput;
class View;

// How the keys lead through a form: through the fields of a screen, or of the sheet that covers it, in the order of
// reading. Those that can't be reached, not even by scrolling, are left out.
class Form {
public:
    // Return in the last field taps this view.
    static void setButton(View& button);

    // Return in a field of one line. Without a button that could be tapped, editing ends after the last.
    static void goOn(TextInput& input);
    // Tab and Shift+Tab. Past the last and the first, editing ends.
    static void goToNext(TextInput& input);
    static void goToFormer(TextInput& input);
};
