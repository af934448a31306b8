#include "user/credentials/change_pwd_view_controller.h"

#include "analytics/kq_analytics.h"
#include "analytics/statbox_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/core/visit.h"
#include "toolkit/controls/floating_field.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/form.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/base/errands.h"
#include "ui/widgets/ui_util.h"
#include "user/credentials/credentials.h"
#include "user/kq_user.h"
#include "user/user_handler.h"
#include "user/user_keys.h"

SCREEN(ChangePwdViewController);

void ChangePwdViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Change_Pwd");
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(KQLanguage::get("PAGE.TITLE.CHANGPWD"));
    Form::setButton(*addRightMenu(KQLanguage::get("SAVE"), [this] { savePwd(); }));
    drawIt();
}

bool ChangePwdViewController::isHalfWritten() const {
    return !(existPwd_->text() + newPwd_->text() + renewPwd_->text()).isEmpty();
}

void ChangePwdViewController::drawIt() {
    const auto form = containerView()->addSubview(make<KeyboardScrollView>(containerView()->bounds()));
    double y = 0;
    const auto addField = [&](const char* textKey, const char* identifier) {
        const auto field = UIUtil::insertFloatTextFieldFullWidth(KQLanguage::get(textKey), form, y);
        field->setSecure(true);
        field->setIdentifier(identifier);
        y = field->bottom();
        return field;
    };
    existPwd_ = addField("LABEL.CHANGPWD.OLDPWD", "OldPassword");
    newPwd_ = addField("LABEL.CHANGPWD.NEWPWD", "NewPassword");
    renewPwd_ = addField("LABEL.CHANGPWD.REPWD", "RepeatedPassword");
    form->fitContent();
}

void ChangePwdViewController::savePwd() {
    const QString password = newPwd_->text();
    if (TextUtil::isEmpty(existPwd_->text())) {
        AlertUtils::error(KQLanguage::get("ERRMSG.CHANGPWD.NEEDPWD"));
        return;
    }
    if (!Credentials::checkNewPassword(ctx->user->usermail, password, renewPwd_->text())) return;

    view()->endEditing();
    const Json params = {
        {"pwd", existPwd_->text()}, {"new_pwd", password}, {"confirm_pwd", renewPwd_->text()}, {"UseHttps", "1"}};
    const Callback<> onChanged(this, [this] { closeScreen(*this); });
    // The shop may end her session because of the change.
    const Weak<Visit> visit = Visit::now();
    const Callback<void(const QString&)> keep = [=](const QString& message) {
        if (visit) Credentials::storePassword(password);
        AlertUtils::ok(message);
        onChanged();
    };
    // The shop refuses the old password once it has taken the new one.
    const Callback<void(const Json&)> didFail = [=](const Json& failure) {
        UserHandler::tryUnconfirmedPassword(false, [=](const Json& login) {
            if (login.isOK() && EXUtil::getKeyChainValue(KeychainItem::password) == password)
                keep(KQLanguage::get("SAVED"));
            else if (isInDoubt(failure) && isUnanswered(login))
                tellAnswerLost();
            else
                tellRefusal(failure);
        });
    };
    const auto keepUnconfirmed = [=] {
        if (visit) Credentials::storeUnconfirmedPassword(password);
        didFail(KQCloud::errorHttpJson());
    };
    // The shop changes the password also when the customer has left the screen meanwhile.
    KQCloud::change("/index.php?com=customer&t=editPwd", params,
                    {.done = [keep](const Json& reply) { keep(reply.msg()); },
                     .refused = didFail,
                     .unknown = keepUnconfirmed,
                     .always = [hud = showSending()] { hud->hide(); }});
}
