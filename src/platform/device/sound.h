#pragma once

#include <QString>

// Plays one sound at a time; a new one ends the last.
class Sound {
public:
    // Qt's player crashes when it is given an output without one.
    static bool hasSpeaker();

    static void playResource(const QString& name, const QString& type);
    static void playData(const QByteArray& data);
};
