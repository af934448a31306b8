#include "user/credentials/edit_mail_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/assumed.h"
#include "app/net/shop_change.h"
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/errands.h"
#include "user/credentials/credentials.h"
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
    formerMail_ = ctx->user->usermail;
    checkCode();
}

void EditMailViewController::onNetworkReload() {
    removeNoNetwork();
    checkCode();
}

// The code may be the last step, and it serves once.
void EditMailViewController::checkCode() {
    showPageLoading();
    change(checkCodePath, {{"code", code()}},
           {.done =
                [this](const Json& reply) {
                    removePageLoading();
                    takeStep(reply);
                },
            .refused = {this, &EditMailViewController::didFail},
            .unknown = [this] { didFail(KQCloud::errorHttpJson()); }});
}

void EditMailViewController::didFail(const Json& failure) {
    const auto tell = [=, this](const QString& mail) {
        if (isGone()) return;
        removePageLoading();
        if (!mail.isEmpty() && mail.compare(formerMail_, Qt::CaseInsensitive) != 0)
            OutcomeView::showIn(*this, OutcomeView::mailMessage(mail), false);
        else if (isUnanswered(failure))
            drawNoNetwork();
        else
            OutcomeView::showIn(*this, failure.errorMsg(), true);
    };
    Credentials::findOutMail({this, tell});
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
    form_ = form;
}

void EditMailViewController::saveMail(const QString& mail) {
    Json params = {{"code", code()}};
    params.set(Assumed::field("mailChangeAddress"), mail);
    change(Assumed::path("mailChange"), params,
           {.done = {this, &EditMailViewController::takeStep},
            .refused = tellRefusal,
            .unknown = tellAnswerLost,
            .always = [hud = showSending()] { hud->hide(); }});
}
