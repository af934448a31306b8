#include "community/compose/post_form.h"

#include "analytics/statbox_tracker.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "community/my_reviews_view_controller.h"
#include "platform/core/notifications.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/text/text_input.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/base/errands.h"
#include "user/kq_user.h"

void PostForm::viewDidLoad() {
    KelbViewController::viewDidLoad();
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(KQLanguage::get(titleKey_));
    // No key presses it: below the last field there may still be a film or a product to choose.
    addRightMenu(KQLanguage::get("SUBMIT"), [this] { tapSubmit(); });
    container = containerView()->addSubview(make<KeyboardScrollView>(containerView()->bounds()));
    redraw();
}

void PostForm::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    if (isBackFromLogin() || isBackFrom(u"EULAViewController")) redraw();
}

void PostForm::didLeave() {
    KelbViewController::didLeave();
    if (std::exchange(mayBePosted_, false)) reloadLists();
}

bool PostForm::isHalfWritten() const {
    return !texts().join("").isEmpty();
}

void PostForm::tapSubmit() {
    view()->endEditing();
    ctx->user->isLogined ? doSubmit() : refuse("ERRMSG.POSTIMAGE.NEEDLOGIN");
}

void PostForm::redraw() {
    container->removeAllSubviews();
    drawIt();
    container->fitContent();
}

QString PostForm::typedIn(const Ref<TextInput>& field) {
    return field ? field->text() : QString();
}

void PostForm::refuse(const char* textKey) {
    AlertUtils::error(KQLanguage::get(textKey));
}

void PostForm::send(const QString& path, const Json& fields, const Callback<void(const QString&)>& onPosted) {
    // The request holds the form, which she may leave meanwhile.
    KQCloud::change(path, fields,
                    {.done = [form = Ref(this), onPosted](const Json& reply) { onPosted(reply.msg()); },
                     .refused = tellRefusal,
                     .unknown = [form = Ref(this)] { form->didLoseAnswer(); },
                     .always = [hud = showSending()] { hud->hide(); }});
}

// The lists below wait until she sees them: now they would most likely fail too, and she would miss her post there.
void PostForm::didLoseAnswer() {
    if (isGone()) return tellAnswerLost(), reloadLists();
    mayBePosted_ = true;
    placeOfPost()->openOverForm(texts(), {this, &PostForm::close});
}

Ref<PlaceOfPost> PostForm::placeOfPost() {
    return make<MyReviewsViewController>();
}

void PostForm::announcePost() {
    Notifications::post(Notify::communityTopicAdded);
}

void PostForm::close() {
    ctx->session->lastPopViewControllerClass = className();
    closeScreen(*this);
}
