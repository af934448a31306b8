#include "community/topic/topic_reply_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/text_util.h"
#include "community/compose/form_parts.h"
#include "community/topic/need_login_notice.h"
#include "platform/core/notifications.h"
#include "toolkit/controls/progress_overlay.h"
#include "toolkit/view/text_view.h"
#include "ui/base/alert_utils.h"
#include "user/kq_user.h"

void TopicReplyViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(KQLanguage::get("PAGE.TITLE.TOPICREPLY"));
    addRightMenu(KQLanguage::get("SUBMIT"), {this, &TopicReplyViewController::doSubmit});
    drawIt();
}

void TopicReplyViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    const QString lastPopped = ctx->session->lastPopViewControllerClass;
    if (lastPopped != u"LoginViewController" && lastPopped != u"EULAViewController") return;
    ctx->session->lastPopViewControllerClass = QString();
    drawIt();
}

void TopicReplyViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    textContent_->focus();
}

void TopicReplyViewController::drawIt() {
    const QString typed = textContent_ ? textContent_->text() : QString();
    const Ref<View> page = containerView();
    page->removeAllSubviews();

    double top = 10;
    if (!ctx->user->isLogined) {
        const QString notice = KQLanguage::get("MSG.TOPICREPLY.NEEDLOGIN");
        top = page->addSubview(make<NeedLoginNotice>(top, page->width(), notice))->bottom() + 20;
    }
    textContent_ = FormParts::addTextBox(*page, top, 200, KQLanguage::get("LABEL.TOPICREPLY.WORDS"));
    textContent_->setIdentifier("ReplyText");
    textContent_->setText(typed);
}

void TopicReplyViewController::doSubmit() {
    const QString text = textContent_->text();
    if (TextUtil::isEmpty(text)) return void(AlertUtils::error(KQLanguage::get("MSG.TOPICREPLY.NEEDWORD")));

    view()->endEditing();
    const Finish finish = [this, text, hud = showHUD()](const Json& reply) {
        hud->hide(true);
        if (!reply.isOK()) return void(AlertUtils::error(reply.errorMsg()));
        didPost(text, reply.msg());
    };
    if (replyTo_.kind == PostKind::Topic)
        httpPost("/index.php?com=forum&t=postReply", {{"content", text}, {"topic_id", replyTo_.id}}, finish);
    else
        httpPost("/index.php?com=review&t=postComment",
                 {{"content", text}, {"type", replyTo_.typeName()}, {"typeid", replyTo_.id}}, finish);
}

void TopicReplyViewController::didPost(const QString& text, const QString& message) {
    AlertUtils::ok(message);
    doBackPrev();
    Notifications::post(Notify::replyHappened, replyTo_.id);
    okBlock_(text);
}
