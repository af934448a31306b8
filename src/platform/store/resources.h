#pragma once

#include "platform/json/json.h"

// The files shipped with the app, by name ("brands", "json") or by whole file name ("base.sqlite"). A missing one is
// normal and answers nothing, as does any name that is not one plain file name. Any thread.
class Resources {
public:
    // What to decode for a picture's name. A bitmap has `scale` pixels to the point; an SVG is sized in points.
    struct ImageFile {
        QString path;
        double scale = 1;

        explicit operator bool() const { return !path.isEmpty(); }
        bool isSvg() const { return path.endsWith(u".svg"); }
    };

    static bool exists(const QString& name, const QString& type = {});
    static QString path(const QString& name, const QString& type = {});
    static QByteArray data(const QString& name, const QString& type = {});
    static QString text(const QString& name, const QString& type = {});
    static Json json(const QString& name, const QString& type = "json");

    // With or without ".png": the bitmap that suits the screen, else the SVG of that name.
    static ImageFile image(const QString& name);
    // The text table of a language, such as "en.lproj": a dictionary of key and text.
    static Json strings(const QString& language);

    // Where they all lie: the folder "resources" beside the program.
    static QString folder();

    // For tests, until the app closes.
    static void replace(const QString& fileName, const QByteArray& content);
    static void hide(const QString& fileName);
};
