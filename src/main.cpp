#include <unistd.h>

#include <QCommandLineParser>
#include <QDeadlineTimer>
#include <QGuiApplication>
#include <QStandardPaths>
#include <QWidget>

#include "app/net/shop_change.h"
#include "app/start/closing_question.h"
#include "app/start/start_app.h"
#include "platform/core/per_app.h"
#include "platform/device/application.h"
#include "platform/device/device.h"
#include "platform/device/only_copy.h"
#include "platform/net/local_proxy.h"
#include "platform/net/network.h"
#include "platform/queues/main_queue.h"
#include "platform/queues/process.h"
#include "platform/store/folders.h"
#include "platform/store/keychain.h"
#include "platform/store/secret_store.h"
#include "platform/store/settings.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/web/web_plugin.h"
#include "toolkit/window/desktop.h"
#include "toolkit/window/window.h"

namespace {

constexpr double mostSecondsOfClosing = 5;
// One that hangs at its end would keep every later start out. Each waits as long for its place.
constexpr int mostSecondsToEnd = 10;

int refuse(const QString& reason) {
    std::fprintf(stderr, "kelbrin: %s\n", qPrintable(reason));
    return 1;
}

// The demo shop forgets everything when it ends, so its app begins anew too, apart from the data of a real shop.
void useDemoData(const QString& folder) {
    Folders::setRoot(folder);
    SecretStore::setCurrent(std::make_shared<MemorySecretStore>());
}

void becomePad() {
    Device& device = Device::current();
    device.kind = Device::Kind::Pad;
    device.portraitSize = {768, 1024};
    device.modelName = "iPad";
}

// Until the app draws its own: the desktop may still have to ask for the password of its secret store.
Ref<Window> showLaunchPicture() {
    const auto window = make<Window>();
    window->setBackground(Qt::white);
    window->addSubview(make<ImageView>(window->bounds(), Image::named("Default-1334.png")));
    window->show();
    return window;
}

// Above all what she has put into the cart last. Meanwhile she may start the app again.
void quitOnceChangesHaveArrived(QWidget& window) {
    QGuiApplication::setQuitOnLastWindowClosed(false);
    QObject::connect(qApp, &QGuiApplication::lastWindowClosed, &window, [&window] {
        const auto quit = [&window] {
            if (!window.isVisible()) QCoreApplication::quit();
        };
        afterChanges(quit);
        MainQueue::after(mostSecondsOfClosing, quit);
    });
}

int run(std::optional<OnlyCopy>& copy) {
    QCommandLineParser parser;
    parser.setApplicationDescription("The shop on your phone.");
    parser.addHelpOption();
    parser.addOptions({{"picture", "Draws the first screen into this file, without a display, and ends.", "file"},
                       {"pad", "Has the size and the layouts of a pad."},
                       {"open", "Starts as if this link had been tapped.", "address"},
                       {"push", "Starts as if the push message in this JSON file had been tapped.", "file"}});
    parser.addPositionalArgument("address", "The same as --open: this is how the desktop hands over a link.",
                                 "[address]");
    parser.process(*qApp);
    QString error;
    std::optional<LaunchOptions> options = LaunchOptions::fromArguments(qApp->arguments(), error);
    if (!options) return refuse(error);
    if (options->address.isEmpty()) options->address = parser.positionalArguments().value(0);

    LocalProxy::useFromEnvironment();
    const bool isPicture = parser.isSet("picture");
    if (LocalProxy::isOn())
        useDemoData(QStandardPaths::writableLocation(QStandardPaths::CacheLocation) +
                    (isPicture ? "/demo-picture" : "/demo"));
    copy.emplace();
    // One that is closing answers nothing, and soon goes. Then another start may be the first to take its place.
    const QDeadlineTimer end(mostSecondsToEnd * 1000);
    for (int patience = 0; !copy->claim(patience); patience = 50) {
        if (isPicture || end.hasExpired()) return refuse("Another copy is running.");
        if (copy->handOver(*options)) return 0;
    }
    if (LocalProxy::isOn()) Folders::clear();

    Network::watchSystem();
    if (parser.isSet("pad")) becomePad();
    if (isPicture) {
        startApp(*options);
        error = Desktop::savePictureAtRest(parser.value("picture"));
        return error.isEmpty() ? 0 : refuse(error);
    }
    // With the demo shop the outside services answer too. Not in a picture, where nobody could close their screens.
    if (LocalProxy::isOn()) Settings::set("kits.standIns", true);
    QWidget& window = Desktop::openWindow("Kelbrin", "Icon");
    copy->onLaterStart = [&](const LaunchOptions& later) {
        Application::delegate() ? Application::open(later) : void(options = later);
        Desktop::raise(window);
    };
    // The login, the guest's cart and the device's id are secrets: without them she would start as somebody else.
    Keychain::open([&, picture = showLaunchPicture()] {
        picture->hide();
        startApp(*options);
    });
    ClosingQuestion::watch(window);
    quitOnceChangesHaveArrived(window);
    const int result = QCoreApplication::exec();
    copy->onLaterStart = nullptr;
    return result;
}

}  // namespace

int main(int argc, char** argv) {
    prepareProcess();
    const auto application = Desktop::makeApplication(argc, argv);
    WebPlugin::hold();
    // The files are in use until the app has closed.
    std::optional<OnlyCopy> copy;
    const int result = run(copy);
    alarm(mostSecondsToEnd);
    closeApp();
    return result;
}
