#include "ui/base/publishing_form.h"

#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "platform/core/notifications.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/base/errands.h"
#include "ui/base/place_of_post.h"

namespace {

// A photo or film that she adds to it once more has another name by then.
QString nameOfPost(Json fields) {
    return QString::fromUtf8(fields.remove("imageNames").remove("video_url").serialize());
}

}  // namespace

void PublishingForm::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    // On the way back past the form she is asked first.
    if (owesPlaceOfPost_)
        MainQueue::post(this, [this] {
            if (isBare(this) && std::exchange(owesPlaceOfPost_, false)) openPlaceOfPost();
        });
}

void PublishingForm::didLeave() {
    KelbViewController::didLeave();
    if (std::exchange(mayBeListed_, false)) reloadLists(true);
}

void PublishingForm::publish(const QString& path, const Json& fields) {
    view()->endEditing();
    if (std::exchange(owesPlaceOfPost_, false)) return openPlaceOfPost();
    // The request holds the form, which she may leave meanwhile.
    KQCloud::change(path, fields,
                    {.done = [form = Ref(this)](const Json& reply) { form->takeYes(reply); },
                     .refused = tellRefusal,
                     .unknown = [form = Ref(this)] { form->didLoseAnswer(); },
                     .always = [hud = showSending()] { hud->hide(); },
                     .onceFor = nameOfPost(fields)});
}

void PublishingForm::takeYes(const Json& reply) {
    const bool isBeforeHer = isShown();
    didPublish(reply);
    mayBeListed_ = false;
    close();
    reloadLists(isBeforeHer);
}

void PublishingForm::didLoseAnswer() {
    if (isShown()) return openPlaceOfPost();
    owesPlaceOfPost_ = true;
    tellAnswerLost();
    reloadLists(false);
}

// The lists below wait until she sees them: now they would most likely fail too, and she would miss her words there.
void PublishingForm::openPlaceOfPost() {
    mayBeListed_ = true;
    placeOfPost()->openOverForm(texts(), {this, &PublishingForm::close});
}

void PublishingForm::didPublish(const Json& reply) {
    AlertUtils::ok(doneMessage(reply));
}

void PublishingForm::showInLists() {
    Notifications::post(Notify::published);
}

void PublishingForm::reloadLists(bool isBackFromForm) {
    onPosted();
    isBackFromForm ? showInLists() : Notifications::post(Notify::published);
}

void PublishingForm::close() {
    if (isGone()) return;
    ctx->session->lastPopViewControllerClass = className();
    closeScreen(*this);
}
