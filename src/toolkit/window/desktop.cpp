/*
 * Brings Qt up and gives the phone's screen a window on the desktop, or draws it into a file
 * without a display. The application has to be made first, since Qt's platform is chosen from the
 * arguments before QApplication exists. For a picture, the event loop runs until two successive
 * drawings agree; the last is written, and the caller gets an error text or an empty string.
 */
#include "toolkit/window/desktop.h"

#include <QApplication>
#include <QDeadlineTimer>
#include <QEventLoop>
#include <QScreen>
#include <QTimer>
#include <QWidget>

#include "platform/device/device.h"
#include "platform/queues/process.h"
#include "platform/queues/runtime.h"
#include "toolkit/pictures/image.h"
#include "toolkit/window/phone_screen.h"

namespace {

using namespace std::chrono_literals;

constexpr double pictureScale = 2;
// What the desktop will add is not known before the window shows.
constexpr int titleBarHeight = 40;
// Longer than the pauses of a start, shorter than those of a banner that turns by itself.
constexpr auto restTime = 600ms;
constexpr auto longestWait = 15s;

// Qt aborts when it cannot reach a display, and advises to reinstall the program.
void explainMissingDisplay(QtMsgType type, const QMessageLogContext& context, const QString& message) {
    // Warnings still get through while this handler is installed; debug and info messages are
    // dropped.
    if (type == QtWarningMsg) printQtMessage(type, context, message);
    if (type != QtFatalMsg) return;
    std::fputs(
        "There is no display to open the window on. Start this from a desktop (DISPLAY names it), or draw the "
        "first screen into a file with --picture FILE. Wayland without X needs the package qt6-wayland.\n",
        stderr);
    // Qt would abort once the handler returned from a fatal message, so the process ends here,
    // with status 1.
    std::_Exit(1);
}

bool needsDisplay(const QByteArrayList& arguments) {
    return std::ranges::none_of(arguments, [](const QByteArray& argument) {
        return argument.startsWith("--picture") || argument.startsWith("--help") || argument == "-h";
    });
}

// At rest means that two drawings at least 600 ms apart are equal, so there are normally two
// rounds or more. The first round only lets waiting events run. If the screen keeps changing, the
// last drawing is returned after about 15 seconds.
QImage pictureAtRest() {
    QImage picture;
    for (const QDeadlineTimer deadline(longestWait); !deadline.hasExpired();) {
        QEventLoop pause;
        QTimer::singleShot(picture.isNull() ? 0ms : restTime, &pause, &QEventLoop::quit);
        pause.exec();
        Runtime::settle();
        const QImage before = std::exchange(picture, PhoneScreen::picture(pictureScale).pixels());
        if (picture == before) break;
    }
    return picture;
}

// The status bar does not count.
bool isBlank(const QImage& picture) {
    // Points become rows of the picture: a status bar of 20 points takes 40 rows, and row 40 gives
    // the colour that all others must match.
    const int top = int(Device::current().statusBarHeight() * pictureScale);
    for (int y = top; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x)
            if (picture.pixel(x, y) != picture.pixel(0, top)) return false;
    return true;
}

}  // namespace

std::unique_ptr<QCoreApplication> Desktop::makeApplication(int& argc, char** argv) {
    // QApplication reads this variable in its constructor, so setting it any later would have no
    // effect.
    if (!needsDisplay({argv + 1, argv + argc})) qputenv("QT_QPA_PLATFORM", "offscreen");
    const QtMessageHandler usual = qInstallMessageHandler(explainMissingDisplay);
    auto application = std::make_unique<QApplication>(argc, argv);
    qInstallMessageHandler(usual);
    return application;
}

QWidget& Desktop::openWindow(const QString& title, const QString& iconName) {
    const QSizeF room = QGuiApplication::primaryScreen()->availableSize() - QSize(0, titleBarHeight);
    QSizeF& size = Device::current().portraitSize;
    // This changes the device itself, so it must come before PhoneScreen::open(), which sizes the
    // window from it. The height is also held to the room's width, so that the phone still fits
    // when turned on its side. With room for 1366 by 728 points, a device of 390 by 844 becomes
    // 390 by 728.
    size.setHeight(std::min({size.height(), room.height(), room.width()}));
    size.setWidth(std::min(size.width(), size.height()));
    QWidget& window = PhoneScreen::open();
    window.setWindowTitle(title);
    window.setWindowIcon(QPixmap::fromImage(Image::named(iconName).pixels()));
    return window;
}

void Desktop::raise(QWidget& window) {
    window.showNormal();
    window.raise();
    window.activateWindow();
}

QString Desktop::savePictureAtRest(const QString& file) {
    const QImage picture = pictureAtRest();
    if (!picture.save(file))
        return file + " cannot be written. Its folder must exist, and its name end in .png or .jpg.";
    return isBlank(picture) ? "The screen in " + file + " is blank." : QString();
}
