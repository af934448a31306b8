#pragma once

class ViewController;

// For a screen that waited for something, while the customer may have left it or a link may have opened another.

// Takes just that screen out of its stack: whatever has been opened over it stays.
void closeScreen(ViewController& screen);
// Nothing when it is covered, or has gone already.
void popIfOnTop(ViewController& screen);
// She sees it and can touch it: neither another screen nor a drawer lies over it. What a slow answer opens asks this.
bool isInFront(ViewController& screen);
// Nor is she searching. What comes by itself, such as an advert, waits otherwise.
bool isBare(ViewController& screen);
