#pragma once

#include <QString>
#include <memory>

class QCoreApplication;
class QWidget;

// What a program needs to show the phone's screen on a desktop, or to draw it without one.
class Desktop {
public:
    // "--picture" and "--help" need no display. Where one is needed and missing, the program ends and says what to do.
    static std::unique_ptr<QCoreApplication> makeApplication(int& argc, char** argv);
    // Before the app starts: makes the device no larger than the desktop's screen has room for, and shows it.
    static QWidget& openWindow(const QString& title, const QString& iconName);
    static void raise(QWidget& window);
    // Lets the app run until it has come to rest, and writes the screen. Answers what went wrong, or "".
    static QString savePictureAtRest(const QString& file);
};
