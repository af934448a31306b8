/*
 * Puts a note over everything in the root window, fades it in and takes it away after some seconds
 * or on a tap. show() builds the view, whose constructor works out its height from the text, and
 * then places it. The timer, the box, the close button and the settings button all end in
 * tapCloseLater().
 */
#include "product/price_reminder.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/app_utils.h"
#include "platform/queues/main_queue.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/motion/animation.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/window/window.h"
#include "ui/style/decoration.h"

// No flag is kept: the window's subviews are searched for a note, so one that is still fading out
// counts, and without a window the answer is false.
bool PriceReminder::isShowing() {
    const Ref<Window> window = IContext::getCtx()->rootWindow;
    return window && std::ranges::any_of(window->subviews(),
                                         [](const Ref<View>& view) { return bool(view.as<PriceReminder>()); });
}

void PriceReminder::show(const QString& html, double seconds) {
    const IContext* ctx = IContext::getCtx();
    if (!ctx->rootWindow) return;
    const auto reminder = ctx->rootWindow->addSubview(make<PriceReminder>(html));
    // The bottom can be set only now, since the height follows from the text. On a screen 800 high
    // the note ends at 740.
    reminder->setBottom(ctx->envs->screenHeight - 60);
    reminder->setAlpha(0);
    animate(0.3, [&] { reminder->setAlpha(1); });
    MainQueue::after(seconds, reminder.get(), [note = reminder.get()] { note->tapCloseLater(); });
}

// Starts with no height and grows from the inside out: text, box, whole view. At a width of 375
// the box is 335 wide and the text 315.
PriceReminder::PriceReminder(const QString& html) : View(QRectF(0, 0, Decoration::screenWidth(), 0)) {
    const auto box = addSubview(make<View>(QRectF(20, 0, width() - 40, 0)));
    box->setBackground(QColor(0, 0, 0, 204));
    box->onTap(this, &PriceReminder::tapCloseLater);
    const auto text = box->addSubview(make<HtmlLabel>(QRectF(10, 10, width() - 60, 0)));
    text->setHtml(html);
    // The fitted height counts below, where the button and the box are laid out from the text's
    // bottom.
    text->setCss("14,white,line0,lh1.2,htmlFitHeight");
    if (!AppUtils::isEnablePush()) addSettingsButton(*box, text->bottom() + 10);
    box->resizeHightToFitSubviews(10);

    closeButton_ = addSubview(make<View>(QRectF(width() - 30, -10, 20, 20)));
    closeButton_->setIdentifier("PriceReminderClose");
    closeButton_->setBackground(QColor(0, 0, 0, 153));
    closeButton_->border(1, {0xcd, 0xcf, 0xcf}, 10);
    closeButton_->addSubview(make<ImageView>(QRectF(5.5, 5.5, 9, 9), Image::named("ic_popup_close")));
    closeButton_->onTap(this, &PriceReminder::tapCloseLater);
    resizeHightToFitSubviews();
    rtlChilds();
}

// The close button starts 10 above the view's top edge, so its upper half lies outside the bounds.
// Without this test, taps there would miss it.
bool PriceReminder::pointInside(QPointF point) const {
    return View::pointInside(point) || closeButton_->frame().contains(point);
}

void PriceReminder::addSettingsButton(View& box, double top) {
    const Ref<Label> button = box.addLabel({0, top, 0, 40}, "16,orange,fitWidth20,center,{#accent:1},4",
                                           KQLanguage::get("LABEL.NOTIFY.SETTING"));
    // Centred only after the label has been fitted to its words, as it is created with a width of
    // 0.
    button->setCenterX(box.width() / 2);
    button->onTap(this, &PriceReminder::goNotifySetting);
}

// The view leaves the window only when the fade has ended, which is what isShowing() relies on.
void PriceReminder::tapCloseLater() {
    animate(0.3, [this] { setAlpha(0); }, {this, [this] { removeFromSuperview(); }});
}

void PriceReminder::goNotifySetting() {
    tapCloseLater();
    AppUtils::openSystemAppSetting();
    KQAnalytics::logEvent("Price_Alert_Setting_Notify Popup");
}
