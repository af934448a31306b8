#pragma once

#include <QString>

// The folders of this app and its user alone. Each exists when its path is answered. Any thread.
class Folders {
public:
    static QString documents();
    static QString caches();
    // Photos, films and recordings on their way to the shop. Nothing in it is needed by a later run.
    static QString temporary();
    // Where the user defaults lie.
    static QString settings();
    // What tells of the copy that is running.
    static QString running();

    // Empties all but running(). Before the app starts.
    static void clear();
    static void clearTemporary();

    // Puts all of them below one folder, for the tests and the demo; "" is the desktop's places. Between runs only.
    static void setRoot(const QString& root);
};
