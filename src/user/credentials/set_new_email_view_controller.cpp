#include "user/credentials/set_new_email_view_controller.h"

#include "analytics/kq_analytics.h"
#include "analytics/statbox_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/base/errands.h"
#include "user/credentials/credentials.h"
#include "user/credentials/outcome_view.h"
#include "user/kq_user.h"

SCREEN(SetNewEmailViewController);

void SetNewEmailViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("User_Set_NewEmail");
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(KQLanguage::get("PAGE.SET.EMAIL.TITLE"));
    const auto form = make<NewMailForm>(containerView()->bounds(), KQLanguage::get("EMAIL"),
                                        QStringList{KQLanguage::get("LABEL.SET.NEW.EMAIL.DETAIL")});
    form->onSave = {this, &SetNewEmailViewController::saveMail};
    containerView()->addSubview(form);
    form_ = form;
}

void SetNewEmailViewController::saveMail(const QString& mail) {
    const auto takeMail = [this, mail](const Json& reply) {
        setNewEmailSuccess();
        ctx->user->usermail = mail;
        Credentials::storeMail();
        OutcomeView::showIn(*this, doneMessage(reply), false);
    };
    const auto didFail = [this, mail](const Json& failure) {
        const auto tell = [=, this, hud = showSending()](const QString& current) {
            hud->hide();
            if (current.compare(mail, Qt::CaseInsensitive) != 0) return tellRefusal(failure);
            setNewEmailSuccess();
            OutcomeView::showIn(*this, OutcomeView::mailMessage(mail), false);
        };
        Credentials::findOutMail({this, tell});
    };
    change("/index.php?com=customer&t=editEmail", {{"email", ctx->user->usermail}, {"new_email", mail}},
           {.done = takeMail,
            .refused = didFail,
            .unknown = [didFail] { didFail(KQCloud::errorHttpJson()); },
            .always = [hud = showSending()] { hud->hide(); }});
}
