#include <QCommandLineParser>
#include <QGuiApplication>
#include <cstdio>

#include "demo/server.h"
#include "platform/core/per_app.h"

namespace {

int refuse(const QString& reason) {
    std::fprintf(stderr, "kelbrin-demo: %s\n", qPrintable(reason));
    return 1;
}

int serve(const QString& portText) {
    bool isPort = false;
    const quint16 port = portText.toUShort(&isPort);
    if (!isPort) return refuse(QString("\"%1\" is not a port number (0 to 65535).").arg(portText));

    DemoServer server;
    if (!server.listen(port)) return refuse(server.error());
    std::printf("%d\n", server.port());
    std::fflush(stdout);
    return QCoreApplication::exec();
}

}  // namespace

int main(int argc, char** argv) {
    // The shop draws its pictures, which needs fonts but no display.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication application(argc, argv);

    const QCommandLineOption port("port", "Serves on this port, 0 being a free one, and prints it.", "number", "0");
    QCommandLineParser parser;
    parser.setApplicationDescription("The demo shop. Start the app against it with KELBRIN_DEMO_PORT=number.");
    parser.addHelpOption();
    parser.addOption(port);
    parser.process(application);

    const int result = serve(parser.value(port));
    closeApp();
    return result;
}
