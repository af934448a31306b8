#include <QCommandLineParser>
#include <QCoreApplication>
#include <QWidget>

#include "app/start/start_app.h"
#include "platform/core/per_app.h"
#include "platform/core/process.h"
#include "platform/device/application.h"
#include "platform/net/local_proxy.h"
#include "platform/net/network.h"
#include "platform/store/keychain.h"
#include "platform/store/settings.h"
#include "toolkit/view/desktop.h"
#include "toolkit/view/phone_screen.h"

namespace {

int refuse(const QString& reason) {
    std::fprintf(stderr, "kelbrin: %s\n", qPrintable(reason));
    return 1;
}

int run() {
    QCommandLineParser parser;
    parser.setApplicationDescription("The shop on your phone.");
    parser.addHelpOption();
    parser.addOptions({{"picture", "Draws the first screen into this file, without a display, and ends.", "file"},
                       {"open", "Starts as if this link had been tapped.", "address"},
                       {"push", "Starts as if the push message in this JSON file had been tapped.", "file"}});
    parser.process(*qApp);
    QString error;
    const std::optional<LaunchOptions> options = LaunchOptions::fromArguments(qApp->arguments(), error);
    if (!options) return refuse(error);

    Keychain::open();
    LocalProxy::useFromEnvironment();
    Network::watchSystem();
    if (parser.isSet("picture")) {
        startApp(*options);
        error = Desktop::savePictureAtRest(parser.value("picture"));
        return error.isEmpty() ? 0 : refuse(error);
    }
    // With the demo shop the outside services answer too. Not in a picture, where nobody could close their screens.
    if (LocalProxy::isOn()) Settings::set("kits.standIns", true);
    Application::follow(PhoneScreen::open().windowHandle());
    startApp(*options);
    return QCoreApplication::exec();
}

}  // namespace

int main(int argc, char** argv) {
    prepareProcess();
    const auto application = Desktop::makeApplication(argc, argv);
    const int result = run();
    closeApp();
    return result;
}
