/*
 * Runs either the demo shop's server or the gallery of controls, as the command line asks. The
 * application object comes first, since the parser needs it, so the choice of platform rests on a
 * look at the raw arguments. The chosen mode then runs the event loop or saves one picture, and
 * its result becomes the exit code, 1 standing for a refusal.
 */
#include <QCommandLineParser>
#include <QGuiApplication>
#include <cstdio>

#include "demo/gallery/gallery.h"
#include "demo/server.h"
#include "platform/core/per_app.h"
#include "platform/queues/process.h"
#include "toolkit/window/desktop.h"
#include "toolkit/window/phone_screen.h"

namespace {

int refuse(const QString& reason) {
    std::fprintf(stderr, "kelbrin-demo: %s\n", qPrintable(reason));
    return 1;
}

int serve(const QString& portText) {
    bool isPort = false;
    // Clears isPort for an empty text, for letters and for numbers above 65535: "70000" is
    // refused, "0" passes.
    const quint16 port = portText.toUShort(&isPort);
    if (!isPort) return refuse(QString("\"%1\" is not a port number (0 to 65535).").arg(portText));

    DemoServer server;
    if (!server.listen(port)) return refuse(server.error());
    std::printf("%d\n", server.port());
    // Output into a pipe is buffered, and the event loop would keep a waiting reader from seeing
    // the port.
    std::fflush(stdout);
    return QCoreApplication::exec();
}

int showGallery(const QString& pictureFile) {
    if (pictureFile.isEmpty()) PhoneScreen::open();
    Gallery::open();
    if (pictureFile.isEmpty()) return QCoreApplication::exec();
    const QString error = Desktop::savePictureAtRest(pictureFile);
    return error.isEmpty() ? 0 : refuse(error);
}

std::unique_ptr<QCoreApplication> makeApplication(int& argc, char** argv) {
    if (QByteArrayList(argv, argv + argc).contains("--gallery")) {
        prepareProcess();
        return Desktop::makeApplication(argc, argv);
    }
    // The shop draws its pictures, which needs fonts but no display.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    // Qt reads the platform variable while this object is built, so it has to be set before.
    return std::make_unique<QGuiApplication>(argc, argv);
}

}  // namespace

int main(int argc, char** argv) {
    const auto application = makeApplication(argc, argv);

    const QCommandLineOption port("port", "Serves on this port, 0 being a free one, and prints it.", "number", "0");
    const QCommandLineOption gallery("gallery", "Opens the gallery of all controls instead.");
    const QCommandLineOption picture("picture", "Draws the gallery's list into this file, without a display.", "file");
    QCommandLineParser parser;
    parser.setApplicationDescription("The demo shop. Start the app against it with KELBRIN_DEMO_PORT=number.");
    parser.addHelpOption();
    parser.addOptions({port, gallery, picture});
    parser.process(*application);

    const int result = parser.isSet(gallery) ? showGallery(parser.value(picture)) : serve(parser.value(port));
    // Reached after a refusal too, while the application object still exists.
    closeApp();
    return result;
}
