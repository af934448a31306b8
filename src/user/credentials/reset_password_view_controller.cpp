#include "user/credentials/reset_password_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/recognizer.h"
#include "ui/base/errands.h"
#include "ui/widgets/fix_ui_text_field.h"
#include "ui/widgets/ui_util.h"
#include "user/credentials/credentials.h"
#include "user/credentials/outcome_view.h"
#include "user/kq_user.h"
#include "user/login/login_handler.h"
#include "user/session_renewal.h"
#include "user/user_handler.h"

namespace {

constexpr auto displayPath = "/index.php?com=newpwd&t=display";
constexpr auto resetPath = "/index.php?com=newpwd&t=resetPwd";

}  // namespace

void ResetPasswordViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    // Some mail programs encode the query as a whole.
    if (parameter("f").isEmpty() && parameter("tm").isEmpty()) link_ = TextUtil::urlDecode(link_);
    StatboxTracker::sharedIntance()->trackCall(link_, className());
    setNaviTitle(KQLanguage::get("RESET.PWD"));
    view()->setBackground(Qt::white);

    Json params = Json::dict();
    for (const char* name : {"f", "tm", "c", "encrypt", "utm_source", "utm_medium"}) params.set(name, parameter(name));
    // A link that has served or expired is not tried again.
    const auto ask = [=, this](const Finish& finish) {
        httpPost(displayPath, params, [this, finish](const Json& reply) {
            if (reply.isOK() || isUnanswered(reply)) return finish(reply);
            removePageLoading();
            OutcomeView::showIn(*this, reply.errorMsg(), true);
        });
    };
    loadPage(ask, [this](const Json& reply) {
        userEmail_ = reply.msg();
        drawInputs();
    });
}

// The fields have gone once the password is set.
bool ResetPasswordViewController::isHalfWritten() const {
    return newPwd_ && newPwd_->isInside(containerView()) && !(newPwd_->text() + rePwd_->text()).isEmpty();
}

QString ResetPasswordViewController::parameter(const QString& name) const {
    return KelbString::intercept(link_, name);
}

void ResetPasswordViewController::drawInputs() {
    const auto form = containerView()->addSubview(make<KeyboardScrollView>(containerView()->bounds()));
    const double width = form->width() - 20;
    form->addLabel({10, 20, width, 30}, "14,#quiet", KQLanguage::get("EMAIL"));
    form->addLabel({10, 50, width, 30}, "14,black", userEmail_);

    const auto addField = [&](const char* textKey, const char* identifier, double y) {
        form->addLabel({10, y, width, 30}, "14,#quiet", KQLanguage::get(textKey));
        const auto field = UIUtil::insertTextFieldToRow("", form, y + 30);
        field->setSecure(true);
        field->setIdentifier(identifier);
        return field;
    };
    newPwd_ = addField("LABEL.CHANGPWD.NEWPWD", "NewPassword", 90);
    rePwd_ = addField("LABEL.CHANGPWD.REPWD", "RepeatedPassword", 170);
    form->addSubview(UIUtil::createFullWidthBtn(KQLanguage::get("LABEL.ACCOUNT.CHANGE.NOW"), 250))
        ->onTap(this, &ResetPasswordViewController::tapReset);
    form->fitContent();
}

void ResetPasswordViewController::tapReset(Recognizer& tap) {
    view()->endEditing();
    UIUtil::aniClickDown(tap.view());
    if (!Credentials::checkNewPassword(userEmail_, newPwd_->text(), rePwd_->text())) return;

    const Json params = {{"from", parameter("f")},          {"time", parameter("tm")}, {"code", parameter("c")},
                         {"encrypt", parameter("encrypt")}, {"pwd", newPwd_->text()},  {"pwd2", rePwd_->text()}};
    change(resetPath, params,
           {.done = [this](const Json& reply) { finish(doneMessage(reply)); },
            .refused = {this, &ResetPasswordViewController::didFail},
            .unknown = [this] { didFail(KQCloud::errorHttpJson()); },
            .always = [hud = showSending()] { hud->hide(); }});
}

// The link serves once, so a second try would be refused. Whether the first has worked, a login tells.
void ResetPasswordViewController::didFail(const Json& failure) {
    isInDoubt_ |= isInDoubt(failure);
    if (!isInDoubt_) return tellRefusal(failure);
    // It would put the account in the place of another customer's, whom the app still shows.
    if (ctx->user->isLogined && !LoginHandler::isLoginedAs(userEmail_)) return tellAnswerLost();
    const auto tell = [failure] { tellRefusal(failure); };
    change(UserHandler::loginPath, UserHandler::loginFields(userEmail_, newPwd_->text()),
           {.done =
                [this] {
                    // By this the shop knows a guest, and her cart lies in the account.
                    SessionRenewal::lookForAccount();
                    finish(KQLanguage::get("SAVED"));
                },
            .refused = tell,
            .unknown = tellAnswerLost,
            .always = [hud = showSending()] { hud->hide(); }});
}

void ResetPasswordViewController::finish(const QString& message) {
    // She stays logged in where she does not want to give up what she is writing.
    Credentials::storeResetPassword(userEmail_, newPwd_->text());
    OutcomeView::showIn(*this, message, false);
    Notifications::post(Notify::forceLogout);
}
