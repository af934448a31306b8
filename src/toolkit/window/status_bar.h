#pragma once

// The strip of 20 points at the top of the screen.
class StatusBar {
public:
    static bool isHidden();
    // Holds until the next screen appears or update() is called.
    static void setHidden(bool hidden);
    // Asks the screen in front whether it hides the bar.
    static void update();
};
