/*
 * Draws what list screens have in common: the picture and text of an empty list, turning rings,
 * progress overlays, backdrops and card sizes for product pictures. The functions keep no state of
 * their own: drawNoDatas() and removeNoDatas() meet through two view tags, and the animation flag
 * lies in the app's state. Screen measures and the root navigation come from IContext, which must
 * be set up before.
 */
#include "ui/base/kq_ui_handler.h"

#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/json/record.h"
#include "toolkit/controls/endless_scroll.h"
#include "toolkit/controls/pull_to_refresh.h"
#include "toolkit/controls/ring_spinner.h"
#include "toolkit/lists/collection_view.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/keyboard.h"
#include "toolkit/text/label.h"
#include "toolkit/text/rich_text.h"
#include "ui/base/closing.h"
#include "ui/base/kelb_view_controller.h"

namespace {

using Phase = RefreshControl::Phase;

// Above the sheet from which an order is paid.
constexpr double frontmost = 999999999;
// By these two tags removeNoDatas() finds what drawNoDatas() has added, so no other child of such
// a view may carry them.
constexpr int noDataImageTag = -800;
constexpr int noDataLabelTag = -801;

Ref<View> makeRingBand(const ScrollView& list, double stroke, QColor color, double secondsPerTurn) {
    const auto band = make<View>(QRectF(0, 0, list.width(), 40));
    const auto ring = band->addSubview(make<RingSpinner>(QRectF(0, 0, 40, 40)));
    ring->setCenter(band->bounds().center());
    ring->setRadius(12);
    ring->setStroke(stroke);
    ring->setColor(color);
    ring->setSecondsPerTurn(secondsPerTurn);
    ring->start();
    return band;
}

// Lies directly above the content, as high as the list: one of height 600 gets a backdrop from
// -600 to 0. The size is taken once, so the list needs its frame before.
void addBackdrop(CollectionView& list, QColor color) {
    const auto backdrop = make<View>(QRectF(list.bounds().x(), -list.height(), list.width(), list.height()));
    backdrop->setBackground(color);
    list.sendBehind(backdrop);
}

}  // namespace

void KQUIHandler::drawNoDatas(const Ref<View>& view) {
    const int screenWidth = IContext::getCtx()->envs->screenWidth;
    // Across, the pair is centred on the screen, down on the view: with a screen 375 wide and a
    // view 600 high the picture's centre is 187, 300, its bottom 350 and the text's centre 370.
    const int middle = screenWidth / 2;
    const auto picture = view->addSubview(make<View>(QRectF(0, 0, 100, 100)));
    picture->setContents(Image::named("ico_questions_noData"));
    picture->setTag(noDataImageTag);
    picture->setCenter(QPointF(middle, view->height() / 2));
    picture->setAlpha(0);

    const auto label = view->addSubview(make<Label>(QRectF(0, 0, screenWidth, 30)));
    label->css("14,#quiet,center", "%@", KQLanguage::get("NO.DATA"));
    label->setTag(noDataLabelTag);
    label->setCenter(QPointF(middle, picture->bottom() + 20));
    label->setAlpha(0);

    animate(1.0, [&] {
        picture->setAlpha(1);
        label->setAlpha(1);
    });
}

// Direct children only: the spinner of the screen's bar has the label's tag.
void KQUIHandler::removeNoDatas(const Ref<View>& view) {
    for (const int tag : {noDataImageTag, noDataLabelTag})
        if (const Ref<View> child = view->childWithTag(tag)) child->removeFromSuperview();
}

void KQUIHandler::customInfiniteScrollingView(const Ref<ScrollView>& list) {
    const auto control = EndlessScroll::of(list);
    if (!control) return;
    control->setView(Phase::Loading, makeRingBand(*list, 1.2, QColor(0xa3, 0xb0, 0xb6), 0.5));
    control->setView(Phase::Triggered, make<View>());
}

// One band serves both phases, so the same ring is there from the trigger on; the variant without
// a colour shows an empty view until loading starts.
void KQUIHandler::customInfiniteScrollingView(const Ref<ScrollView>& list, QColor color) {
    const auto control = EndlessScroll::of(list);
    if (!control) return;
    const Ref<View> band = makeRingBand(*list, 2, color, 0.5);
    control->setView(Phase::Loading, band);
    control->setView(Phase::Triggered, band);
}

void KQUIHandler::customPullScrollingView(const Ref<ScrollView>& list, QColor color) {
    if (const auto control = PullToRefresh::of(list))
        control->setView(Phase::Loading, makeRingBand(*list, 2, color, 1));
}

Ref<ProgressOverlay> KQUIHandler::showHUD(const Ref<View>& view) {
    const Ref<ViewController> screen = view ? nullptr : screenInFront();
    const Ref<ProgressOverlay> overlay = ProgressOverlay::show(screen ? screen->view() : view);
    overlay->setSquare(true);
    return overlay;
}

// Falls back twice: without a root navigation to showHUD() with no view, and for a screen that is
// no KelbViewController to the whole navigation view.
Ref<ProgressOverlay> KQUIHandler::showHUDFullScreen(const Ref<ViewController>& screen) {
    const Ref<NavigationController> navigation = IContext::getCtx()->rootNavController;
    if (!navigation) return showHUD();
    const auto page = (screen ? screen : navigation->top()).as<KelbViewController>();
    if (!page) return showHUD(navigation->view());
    const Ref<ProgressOverlay> overlay = showHUD(page->view());
    overlay->setFrame(page->containerView()->frame());
    overlay->setZPosition(frontmost);
    return overlay;
}

void KQUIHandler::addBackgroundToCollectionView(const Ref<CollectionView>& list) {
    addBackdrop(*list, QColor(0xcc, 0xcc, 0xcc));
}

void KQUIHandler::addBlackBackgroundToCollectionView(const Ref<CollectionView>& list) {
    addBackdrop(*list, QColor::fromRgbF(0, 0, 0, 0.9f));
}

// A picture of 300 by 450 gives 1.5. One of 300 by 9000 is over the limit of 20 times the width
// and counts as square; so does a zero or negative side, which also keeps the division away from
// zero.
float KQUIHandler::pictureSlimness(const Json& product) {
    constexpr float slimmest = 20;
    const float width = product["image_width"].toInt();
    const float height = product["image_height"].toInt();
    return width > 0 && height > 0 && height <= slimmest * width ? height / width : 1;
}

// With cards 180 wide and a slimness of 1.5 the height becomes 270. The picture's own size stays
// under other keys, so a second call gives the same result.
void KQUIHandler::assertHeightWidthItem(Record& item) {
    const int cardWidth = IContext::getCtx()->envs->prodCardWidth;
    item.json.set("width", cardWidth);
    item.json.set("height", Json(double(pictureSlimness(item.json) * float(cardWidth))).toInt());
}

void KQUIHandler::setAniProdShowNextTime(double seconds) {
    AppState* state = IContext::getCtx()->state.get();
    state->isUseAniProdShow = true;
    MainQueue::after(seconds, state, [state] { state->isUseAniProdShow = false; });
}

bool KQUIHandler::isKeyboardShowing() {
    return Keyboard::isShowing();
}

TextStyle KQUI::linkAttributes(int fontSize, QColor color) {
    return {.font = Font(fontSize), .color = color, .underline = true};
}
