#pragma once

#include <QLocale>

#include "platform/core/callback.h"

// The few words that the controls say by themselves. They are English until a look-up is set.
class ControlWords {
public:
    using LookUp = Callback<QString(const QString& key, const QString& english)>;

    static void setLookUp(const LookUp& lookUp);

    static QString cancel() { return get("CONTROL.CANCEL", "Cancel"); }
    static QString done() { return get("CONTROL.DONE", "Done"); }
    static QString copy() { return get("CONTROL.COPY", "Copy"); }
    static QString mail() { return get("CONTROL.MAIL", "Send by e-mail"); }
    static QString retake() { return get("CONTROL.RETAKE", "Retake"); }
    static QString usePhoto() { return get("CONTROL.USE.PHOTO", "Use photo"); }
    static QString noCamera() { return get("CONTROL.NO.CAMERA", "The camera is not available."); }
    static QString notLoaded() { return get("CONTROL.NOT.LOADED", "This could not be loaded."); }
    static QString save() { return get("CONTROL.SAVE", "Save"); }
    static QString notSaved() { return get("CONTROL.NOT.SAVED", "This could not be saved."); }
    static QString leavePage() { return get("CONTROL.LEAVE.PAGE", "Leave this page? Your changes may not be saved."); }
    // For the names of months and days, and the day on which a week begins.
    static QLocale locale() { return QLocale(get("CONTROL.LOCALE", "en_US")); }

    static QString get(const QString& key, const QString& english);
};
