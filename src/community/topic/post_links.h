#pragma once

#include <QString>

class ViewController;

// What a tap on a link in a post does. Another customer wrote it, so only web, mail and phone addresses leave the app.
class PostLinks {
public:
    // In the app when the router knows it, else in another program.
    static void open(const QString& written);
    // Web pages stay in the app, and a mail to the customer service becomes the contact form.
    static void openAbove(ViewController& screen, const QString& written);
};
