#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/util/text_util.h"
#include "toolkit/media/video_player.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/touch/recognizer.h"

namespace {

constexpr auto videoIdKey = "vcode";
constexpr auto eventKey = "eventName";

}  // namespace

void View::addPlayIcon(const QString& videoId, bool playable, const QString& eventName) {
    constexpr int side = 33;
    const QSize whole = QSize(int(width()), int(height()));
    const auto overlay = addSubview(make<View>(QRectF({}, whole)));
    overlay->setBackground(QColor::fromRgbF(0, 0, 0, 0.05f));
    overlay->addIcon("player", QRect((whole.width() - side) / 2, (whole.height() - side) / 2, side, side));
    overlay->setValue(videoIdKey, videoId);
    if (!eventName.isEmpty()) overlay->setValue(eventKey, eventName);
    if (!playable) return;
    setUserInteraction(true);
    overlay->onTap(this, &View::tapVideo);
}

void View::tapVideo(Recognizer& tap) {
    const Ref<View> overlay = tap.view();
    const Json videoId = overlay->value(videoIdKey).json();
    if (TextUtil::isEmpty(videoId)) return;
    const Json event = overlay->value(eventKey).json();
    if (TextUtil::isNotEmpty(event)) KQAnalytics::logEvent(event.toText());
    if (const auto root = IContext::getCtx()->rootNavController)
        root->present(make<VideoPlayer>(videoId.toText()), true);
}
