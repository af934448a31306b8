#include "user/credentials/edit_mail_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/assumed.h"
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/alert_utils.h"
#include "user/credentials/credentials.h"
#include "user/credentials/new_mail_form.h"
#include "user/credentials/outcome_view.h"
#include "user/kq_user.h"

namespace {

constexpr auto visitedPage = "/index.php?com=customer&t=sendEmailChangeEmail";
constexpr auto checkCodePath = "/index.php?com=customer&t=checkCodeStep";
constexpr int askingStep = 1, changedStep = 2;

}  // namespace

void EditMailViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    StatboxTracker::sharedIntance()->trackCall(visitedPage, className());
    setNaviTitle(KQLanguage::get("EDIT.MAIL"));
    showPageLoading();
    httpPost(checkCodePath, {{"code", code()}}, [this](const Json& reply) {
        removePageLoading();
        reply.isOK() ? takeStep(reply) : OutcomeView::showIn(*this, reply.errorMsg(), true);
    });
}

// Some mail programs encode the query as a whole.
QString EditMailViewController::code() const {
    const QString code = KelbString::intercept(link_, "code");
    return code.isEmpty() ? KelbString::intercept(TextUtil::urlDecode(link_), "code") : code;
}

void EditMailViewController::takeStep(const Json& reply) {
    const qint64 step = reply["step"].toInt();
    if (step == askingStep) return drawEditMail();
    if (step > changedStep) return;
    if (step == changedStep && TextUtil::isDictionaryNoNULL(reply["userInfo"])) {
        ctx->user->fetchProperties(reply["userInfo"]);
        Credentials::storeMail();
    }
    OutcomeView::showIn(*this, reply.msg(), false);
}

void EditMailViewController::drawEditMail() {
    const auto form = make<NewMailForm>(
        containerView()->bounds(), KQLanguage::get("LABEL.NEW.EMAIL"),
        QStringList{KQLanguage::get("LABEL.NEW.EMAIL.DETAIL1"), KQLanguage::get("LABEL.NEW.EMAIL.DETAIL2")});
    form->onSave = {this, &EditMailViewController::saveMail};
    containerView()->removeAllSubviews();
    containerView()->addSubview(form);
}

void EditMailViewController::saveMail(const QString& mail) {
    const Ref<ProgressOverlay> hud = showHUD();
    Json params = {{"code", code()}};
    params.set(Assumed::field("mailChangeAddress"), mail);
    httpPost(Assumed::path("mailChange"), params, [this, hud](const Json& reply) {
        hud->hide();
        if (reply.isOK()) return takeStep(reply);
        AlertUtils::error(reply.errorMsg());
    });
}
