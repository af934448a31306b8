#include "promotions/events/float_event_handler.h"

#include "app/core/startup_serial_tasks.h"
#include "app/net/kq_img_handler.h"
#include "app/util/ex_util.h"
#include "platform/queues/main_queue.h"
#include "promotions/promotion_link.h"
#include "toolkit/screens/view_controller.h"
#include "toolkit/view/view.h"
#include "ui/base/kelb_navi_bar.h"

namespace {

constexpr int iconTag = -14001;
constexpr double iconSide = 64;
constexpr double edgeMargin = 8;
constexpr double usualBottom = 100;

bool isAtLeft(const Json& event) {
    return event.safeString("edge").compare(u"left", Qt::CaseInsensitive) == 0;
}

QRectF placeOf(const Json& event, QSizeF room) {
    const double top = event["top"].toFloat(), bottom = event["bottom"].toFloat();
    const double lowest = room.height() - iconSide;
    const double y = top > 0 ? top : lowest - (bottom > 0 ? bottom : usualBottom);
    return {isAtLeft(event) ? edgeMargin : room.width() - iconSide - edgeMargin,
            std::max<double>(KelbNaviBar::barHeight, std::min(y, lowest)), iconSide, iconSide};
}

// Hidden until its picture is there. Once it is removed, whatever it still waits for comes to nothing.
class FloatEventIcon : public View {
public:
    FloatEventIcon(const Json& event, QSizeF room) : View(placeOf(event, room)), event_(event) {
        setTag(iconTag);
        setIdentifier("FloatEvent");
        setAutoresizing((isAtLeft(event) ? FlexibleRight : FlexibleLeft) |
                        (event["top"].toFloat() > 0 ? FlexibleBottom : FlexibleTop));
        setHidden(true);
    }

    void showInTurn() {
        const auto step = [this](const TaskSource& source) { MainQueue::post(this, [this, source] { load(source); }); };
        StartupSerialTasks::instance()->addStartupTask("floatEvent", {this, step});
    }

private:
    void load(const TaskSource& source) {
        const auto show = [this, source](const Image& picture) {
            if (!picture || !superview()) return source.fail("The icon could not be shown");
            setContents(picture, ContentMode::Fit);
            setHidden(false);
            superview()->bringToFront(this);
            onTap(this, &FloatEventIcon::tapIcon);
            source.finish(true);
        };
        KQImgHandler::downImg(event_.safeString("imgUrl"), {this, show});
    }

    void tapIcon() {
        openPromotionLink(event_.safeString("deeplink"));
        if (event_.safeBool("tapThenHide")) removeFromSuperview();
    }

    const Json event_;
};

}  // namespace

void FloatEventHandler::processStartupEvent(const Json& event, const Ref<ViewController>& screen) {
    if (!screen) return;
    const Ref<View> page = screen->view();
    page->removeChildByTag(iconTag);
    if (event.safeString("imgUrl").isEmpty() || !EXUtil::isShowPopAD(event["to"])) return;
    page->addSubview(make<FloatEventIcon>(event, page->size()))->showInTurn();
}

void FloatEventHandler::keepInFront(View& page) {
    if (const Ref<View> icon = page.childWithTag(iconTag)) page.bringToFront(icon);
}
