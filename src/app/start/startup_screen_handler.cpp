/*
 * Lays a splash over the home screen, then fades it out or lets a full-screen advert push it away.
 * An advert already on disk comes from the cached home data; one found in fresh home data is
 * downloaded first and shown only if the home screen is still bare. Both ways run as startup tasks
 * and meet in drawFullscreenAD, whose countdown leads to endFullscreenAD. Taps only set flags that
 * the countdown reads. The stored waitingAdvert mark keeps an advert due for a later run when its
 * rule is spent but it was not shown.
 */
#include "app/start/startup_screen_handler.h"

#include <QFile>
#include <QTimeZone>

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/startup_params.h"
#include "app/core/startup_serial_tasks.h"
#include "app/util/ex_util.h"
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "platform/device/device.h"
#include "platform/net/files.h"
#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "platform/store/folders.h"
#include "routing/push/push_handler.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/controls/ring_spinner.h"
#include "toolkit/motion/animation.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/window/status_bar.h"
#include "toolkit/window/window.h"
#include "ui/base/closing.h"

namespace {

constexpr auto advertKey = "fullscreenAd";
// Stored: the address of an advert that is due and has not been shown yet.
constexpr auto waitingAdvert = "waitingAdvert";
constexpr double slideSeconds = 0.6;
// Six seconds in steps of a tenth. Whole hundredths keep the count exact, which repeated
// subtraction of 0.1 would not.
constexpr int advertHundredths = 600;
constexpr int stepHundredths = 10;

// The server chooses the file's name, so adverts lie apart from the app's own documents.
QString advertFolder() {
    return Folders::documents() + "/adverts";
}

// "" for an address that names no plain file.
QString advertFile(const QString& url) {
    const QString name = Files::nameOf(url);
    return name.isEmpty() ? QString() : advertFolder() + u'/' + name;
}

// An unreadable file is deleted, so that the next run fetches it again.
Image readAdvert(const QString& file) {
    if (!QFile::exists(file)) return {};
    const Image image = Image::fromFile(file);
    if (!image.size().isEmpty()) return image;
    QFile::remove(file);
    return {};
}

// In the device's time zone; 0 for a text that is no time.
qint64 secondsOf(const QString& text) {
    // "2016-05-01 08:30:00" is cut at the first blank into day and time. Without a blank the time
    // is empty, and the answer is 0.
    const QDate day = QDate::fromString(text.section(u' ', 0, 0), u"yyyy-MM-dd");
    const QTime time = QTime::fromString(text.section(u' ', 1), u"HH:mm:ss");
    return day.isValid() && time.isValid() ? QDateTime(day, time, Clock::timeZone()).toSecsSinceEpoch() : 0;
}

bool isOnDisk(const Json& homeData) {
    return QFile::exists(advertFile(homeData[advertKey].safeString("image_url")));
}

QString linkOf(const Json& homeData) {
    return homeData[advertKey].safeString("link");
}

Ref<ImageView> makeLaunchPicture(const AppEnvs& envs, double windowHeight) {
    const auto picture = [](const char* name, QSizeF size) {
        return make<ImageView>(QRectF({0, 0}, size), Image::named(name));
    };
    const QSizeF screen(envs.screenWidth, envs.screenHeight);
    if (Device::current().isPad() && envs.isLandscape)
        return picture(envs.isRetina ? "Default-Landscape-ipad.png" : "Default-Landscape-ipad-1.png", screen);
    if (Device::current().isPad())
        return picture(envs.isRetina ? "iPad-Retina–Portrait" : "Default-Portrait.png", screen);
    if (envs.isIPhone6) return picture("Default-1334.png", screen);
    if (envs.isIPhone6Plus) return picture("Default-2208.png", screen);
    // A window 568 high gets the taller picture; one of exactly 480 still gets the smaller.
    return windowHeight > 480 ? picture("Default-568h.png", {320, 568}) : picture("Default.png", {320, 480});
}

}  // namespace

StartupScreenHandler::StartupScreenHandler(const Ref<ViewController>& controller)
    : ctx_(IContext::getCtx()), controller_(controller) {}

StartupScreenHandler::~StartupScreenHandler() = default;

QString StartupScreenHandler::getValidFullScreenADImage(const Json& homeData) {
    const Json advert = homeData[advertKey];
    const QString url = KelbString::replaceHTTPS(advert.safeString("image_url"));
    if (TextUtil::isEmpty(url)) return {};
    const auto now = qint64(Clock::now());
    // Both ends of the period count as inside. An unreadable start, being 0, sets no lower limit,
    // while an unreadable end makes the advert too late. Leaving before the rule is asked keeps it
    // from being spent outside the period.
    if (now < secondsOf(advert.safeString("start_time")) || now > secondsOf(advert.safeString("end_time"))) return {};
    // One that has waited has spent its rule already.
    const bool isDue = EXUtil::getVal(waitingAdvert) == url || EXUtil::isShowPopAD(advert.safeString("to"));
    return isDue ? url : QString();
}

bool StartupScreenHandler::drawAppFakeScreen(const Json& cachedHomeData) {
    drawAppFakeScreenDefault();
    // The disk comes before the rule: asking the rule for an advert that is not fetched yet could
    // spend it with nothing to show.
    if (!isOnDisk(cachedHomeData)) return false;
    const Image advert = readAdvert(advertFile(getValidFullScreenADImage(cachedHomeData)));
    if (!advert) return false;
    // The mark has done its work. Left in place, it would make this advert due again at the next
    // run, whatever its rule.
    EXUtil::delKey(waitingAdvert);

    StatusBar::setHidden(true);
    // The task stays open after the post: source travels on to animateRemoveFullScreenAD, which
    // finishes it once the picture has gone.
    const auto show = [this, advert, link = linkOf(cachedHomeData)](const TaskSource& source) {
        MainQueue::post(this, [=, this] { drawFullscreenAD(advert, link, source); });
    };
    StartupSerialTasks::instance()->addStartupTask("drawFullAD", {this, show});
    return true;
}

void StartupScreenHandler::drawAppFakeScreenDefault() {
    const AppEnvs& envs = *ctx_->envs;
    splashView_ = ctx_->rootWindow->addSubview(makeLaunchPicture(envs, ctx_->rootWindow->height()));
    splashView_->setIdentifier("Splash");

    const auto ring = splashView_->addSubview(make<RingSpinner>());
    ring->setStroke(1.5);
    ring->setColor(QColor(0xa3, 0xb0, 0xb6));
    ring->setRadius(14);
    ring->setSecondsPerTurn(0.5);
    ring->sizeToFit();
    ring->setCenter(QPoint(envs.screenWidth / 2, envs.screenHeight / 2 + 150));
    ring->start();
}

void StartupScreenHandler::removeSplashScreen() {
    IContext::debugLog("splash remove");
    if (!splashView_) return;
    // The flag is set before the deep link is looked at, so a run opened by a link does not ask
    // later from here either. A second call during the fade gets this far too, and the flag stops
    // its question.
    const auto askOnce = [this] {
        if (!std::exchange(isAskedPush_, true) && !ctx_->startupParams->isHasStartupDeepLink) askPush();
    };
    const auto didFade = [this, askOnce] {
        dropSplash();
        MainQueue::after(0.5, this, askOnce);
    };
    animate(1, [this] { splashView_->setAlpha(0); }, {this, didFade});
}

// Called at the end of the fade and at the end of the advert's slide; whichever comes second finds
// null and changes nothing.
void StartupScreenHandler::dropSplash() {
    if (splashView_) splashView_->removeFromSuperview();
    splashView_ = nullptr;
}

void StartupScreenHandler::askPush() {
    StartupSerialTasks::instance()->addStartupTask("askPush",
                                                   StartupSerialTasks::onMainThread(&PushHandler::askPushPermission));
}

void StartupScreenHandler::checkIsFullScreenAD(const Json& homeData) {
    if (isOnDisk(homeData)) return IContext::debugLog("AD image already downloaded");
    const QString url = getValidFullScreenADImage(homeData);
    const QString file = advertFile(url);
    // Empty when no advert is due, and also when its address names no plain file.
    if (file.isEmpty()) return;
    // Written before the download, because the rule may just have been spent. With "everyday", a
    // failed download would otherwise use up the day; the mark keeps the advert due for the next
    // run.
    EXUtil::setKey(waitingAdvert, url);

    const auto download = [=, this, link = linkOf(homeData)](const TaskSource& source) {
        // Home data that came meanwhile asked for the same advert, which has been shown by now.
        if (QFile::exists(file)) return source.finish(true);
        downloadAD(url, link, source);
    };
    StartupSerialTasks::instance()->addStartupTask("downStartAD", {this, download});
}

// A download is stored whole or not at all, so a failed one leaves nothing to delete.
void StartupScreenHandler::downloadAD(const QString& url, const QString& link, const TaskSource& source) {
    // An unreadable file fails the task. A covered home screen finishes it but leaves the mark, so
    // the advert can still be shown at the next run. Each branch has to settle the source, here or
    // through drawFullscreenAD, or the startup task stays open.
    const auto show = [this, link, source](const QString& file) {
        const Image advert = readAdvert(file);
        if (!advert) return source.fail("Error Domain=APP Code=100");
        // The customer may be typing, or about to pay.
        if (!isBare(controller_.ref())) return source.finish(true);
        EXUtil::delKey(waitingAdvert);
        drawFullscreenAD(advert, link, source);
    };
    Files::download(url, advertFolder(), {this, show}, [source](const QString& error) { source.fail(error); });
}

void StartupScreenHandler::drawFullscreenAD(const Image& image, const QString& link, const TaskSource& source) {
    // A tap on an earlier advert of this run says nothing about this one.
    isFullscreenStoped_ = isTapedFullscreenAD_ = false;
    StatusBar::setHidden(true);

    const int height = ctx_->envs->screenHeight;
    const QRectF belowScreen(0, height, ctx_->envs->screenWidth, height);
    fullsceenADView_ = ctx_->rootWindow->addSubview(make<ImageView>(belowScreen, image));
    fullsceenADView_->setIdentifier("Advert");
    fullsceenADView_->setBackground(Qt::white);
    fullsceenADView_->onTap(this, &StartupScreenHandler::tapFullScreenAD);
    countDown(addSkipLabel(), advertHundredths, link, source);

    // Advert and splash both move up by one screen height, so one seems to push the other out.
    // After a download the splash may have gone already.
    const auto slideIn = [this, height] {
        fullsceenADView_->setY(0);
        if (splashView_) splashView_->setY(-height);
    };
    animate(slideSeconds, slideIn, {this, &StartupScreenHandler::dropSplash});
}

Ref<Label> StartupScreenHandler::addSkipLabel() {
    const auto skip = fullsceenADView_->addSubview(make<Label>(QRectF(5, fullsceenADView_->height() - 45, 100, 40)));
    skip->setIdentifier("SkipAdvert");
    skip->setCss("14,black,center,1");
    skip->onTap(this, &StartupScreenHandler::tapSkip);
    return skip;
}

// Calls itself through the main queue every tenth of a second until the time is up or a flag is
// set. A tap therefore takes effect at the next step.
void StartupScreenHandler::countDown(const Ref<Label>& skip, int hundredths, const QString& link,
                                     const TaskSource& source) {
    if (isFullscreenStoped_ || hundredths <= 0) return endFullscreenAD(link, source);
    const QString word = KQLanguage::get("SKIP");
    // Whole division: 600 gives 6, 590 already 5, and 90 gives 0, where the word stands without a
    // number.
    const int seconds = hundredths / 100;
    skip->setText(seconds > 0 ? format("%@ (%i)", word, seconds) : word);
    MainQueue::after(stepHundredths / 100.0, this,
                     [=, this] { countDown(skip, hundredths - stepHundredths, link, source); });
}

// A tap, a skip and the end of the time all come here. The push question is added while the
// advert's own task is still open, as source is finished only after the slide.
void StartupScreenHandler::endFullscreenAD(const QString& link, const TaskSource& source) {
    animateRemoveFullScreenAD(source);
    StatusBar::setHidden(false);
    askPush();
    // The controller is held weakly and may have gone by now.
    if (!isTapedFullscreenAD_ || link.isEmpty() || !controller_) return;
    if (const auto stack = controller_->navigationController())
        stack->push(make<WebViewController>(Link::ofShop(link)), true);
}

void StartupScreenHandler::animateRemoveFullScreenAD(const TaskSource& source) {
    // The member is emptied at once while the animation keeps its own reference, so the rest of
    // the class no longer touches a view that is leaving.
    const Ref<ImageView> advert = std::exchange(fullsceenADView_, nullptr);
    const auto didLeave = [advert, source] {
        advert->removeFromSuperview();
        source.finish(true);
    };
    animate(
        slideSeconds, [advert] { advert->setY(-advert->height()); }, didLeave);
}

void StartupScreenHandler::tapFullScreenAD() {
    isTapedFullscreenAD_ = isFullscreenStoped_ = true;
}

// The other flag stays unset, so endFullscreenAD does not open the link.
void StartupScreenHandler::tapSkip() {
    isFullscreenStoped_ = true;
}
