#include "community/compose/post_form.h"

#include "analytics/statbox_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "community/my_reviews_view_controller.h"
#include "platform/core/notifications.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/text/text_input.h"
#include "ui/base/alert_utils.h"
#include "user/kq_user.h"

void PostForm::viewDidLoad() {
    PublishingForm::viewDidLoad();
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(KQLanguage::get(titleKey_));
    // No key presses it: below the last field there may still be a film or a product to choose.
    addRightMenu(KQLanguage::get("SUBMIT"), [this] { tapSubmit(); });
    container = containerView()->addSubview(make<KeyboardScrollView>(containerView()->bounds()));
    redraw();
}

void PostForm::viewWillAppear(bool animated) {
    PublishingForm::viewWillAppear(animated);
    if (isBackFromLogin() || isBackFrom(u"EULAViewController")) redraw();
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

Ref<PlaceOfPost> PostForm::placeOfPost() const {
    return make<MyReviewsViewController>();
}

void PostForm::showInLists() {
    Notifications::post(Notify::communityTopicAdded);
}
