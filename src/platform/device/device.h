#pragma once

#include <QMap>
#include <QSizeF>
#include <QStringList>
#include <optional>

// The phone that the app believes it runs on. Tests set any value, before or during a run, from the main thread.
class Device {
public:
    enum class Kind { Unknown, Phone, Pad };
    enum class Orientation { Portrait = 1, Landscape = 4 };

    Device();
    static Device& current();

    // In points, as the device is held now.
    QSizeF screenSize() const;
    // The scale to draw with, also when the display's is not known.
    double drawingScale() const { return scale.value_or(1); }
    // The thinnest line that the screen can show.
    double hairline() const { return drawingScale() > 1.5 ? 0.5 : 1; }
    double statusBarHeight() const { return statusBarHidden ? 0 : 20; }
    bool isPad() const { return kind == Kind::Pad; }
    bool isLandscape() const { return orientation == Orientation::Landscape; }

    // Number by number: "9.3" is below "10.0".
    bool isSystemAtLeast(const QString& version) const;
    // The same after a reinstall.
    QString lastingId() const;
    // Empty unless tracking is allowed.
    QString advertisingId() const;

    QSizeF portraitSize{375, 667};
    std::optional<double> scale;
    Kind kind = Kind::Phone;
    Orientation orientation = Orientation::Portrait;
    bool statusBarHidden = false;
    // What the keyboard covers while a field is edited; 0 where the customer types on real keys.
    double screenKeyboardHeight = 0;

    QString systemVersion = "10.0";
    double foundationVersion = 1348;
    QStringList languages;

    QString modelId = "x86_64";
    QString modelName = "iPhone";
    QString deviceId = "6B1E7C52-93A4-4F08-B6D1-2C5E8A7F3D90";
    bool isTrackingAllowed = false;

    // Whether its camera, microphone, speakers, position, files and programs are used. Never without a display.
    bool reachesDesktop = false;
    // Hardware that sees and hears only what `Camera::feed` and `SoundRecorder::feed` give it.
    bool hasFedCamera = false;
    bool hasFedMicrophone = false;

    // Each is empty when it is absent.
    QString appVersion;
    QString appBuild;
    QString appIdentifier;

    QMap<QString, QString> environment;
    QStringList arguments;
};
