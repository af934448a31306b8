#include "user/credentials/change_pwd_view_controller.h"

#include "analytics/kq_analytics.h"
#include "analytics/statbox_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "toolkit/controls/floating_field.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/widgets/ui_util.h"
#include "user/credentials/credentials.h"
#include "user/kq_user.h"

SCREEN(ChangePwdViewController);

void ChangePwdViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Change_Pwd");
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(KQLanguage::get("PAGE.TITLE.CHANGPWD"));
    addRightMenu(KQLanguage::get("SAVE"), [this] { savePwd(); });
    drawIt();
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
    const Ref<ProgressOverlay> hud = showHUD();
    const Json params = {
        {"pwd", existPwd_->text()}, {"new_pwd", password}, {"confirm_pwd", renewPwd_->text()}, {"UseHttps", "1"}};
    const QString account = ctx->user->userId.get();
    const Callback<> onChanged(this, &ChangePwdViewController::leave);
    // The shop changes the password also when the customer has left the screen meanwhile.
    KQCloud::post("/index.php?com=customer&t=editPwd", params, [hud, account, password, onChanged](const Json& reply) {
        hud->hide();
        if (!reply.isOK()) {
            AlertUtils::error(reply.errorMsg());
            return;
        }
        if (IContext::getCtx()->user->userId.get() == account) Credentials::storePassword(password);
        AlertUtils::ok(reply.msg());
        onChanged();
    });
}

void ChangePwdViewController::leave() {
    popIfOnTop(*this);
}
