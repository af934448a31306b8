/*
 * Draws a form with one text box and sends what was typed either as a reply to a topic or as a
 * comment on a picture or film. drawIt builds the box, doSubmit picks the address by the kind of
 * replyTo_, and didPublish tells listeners which post was answered.
 */
#include "community/topic/topic_reply_view_controller.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/text_util.h"
#include "community/compose/form_parts.h"
#include "community/media_topic_view_controller.h"
#include "community/topic/need_login_notice.h"
#include "platform/core/notifications.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/text/text_view.h"
#include "user/kq_user.h"

void TopicReplyViewController::viewDidAppear(bool animated) {
    PostForm::viewDidAppear(animated);
    textContent_->focus();
}

QStringList TopicReplyViewController::texts() const {
    return {typedIn(textContent_)};
}

void TopicReplyViewController::drawIt() {
    // Read before textContent_ gets its new box, so that words typed so far survive when the form
    // is drawn again. On the first drawing there is no box yet.
    const QString typed = typedIn(textContent_);
    const double top = ctx->user->isLogined ? 10 : drawNeedLogin() + 20;
    textContent_ = FormParts::addTextBox(*container, top, 200, KQLanguage::get("LABEL.TOPICREPLY.WORDS"));
    textContent_->setIdentifier("ReplyText");
    textContent_->setText(typed);
}

double TopicReplyViewController::drawNeedLogin() {
    const QString notice = KQLanguage::get("MSG.TOPICREPLY.NEEDLOGIN");
    return container->addSubview(make<NeedLoginNotice>(10, container->width(), notice))->bottom();
}

Ref<PlaceOfPost> TopicReplyViewController::placeOfPost() const {
    return make<MediaTopicViewController>(replyTo_, false);
}

void TopicReplyViewController::doSubmit() {
    const QString text = textContent_->text();
    if (TextUtil::isEmpty(text)) return refuse("MSG.TOPICREPLY.NEEDWORD");
    // A topic is named by its id alone, while another post has to send its type along with the id.
    if (replyTo_.kind == PostKind::Topic)
        publish("/index.php?com=forum&t=postReply", {{"content", text}, {"topic_id", replyTo_.id}});
    else
        publish("/index.php?com=review&t=postComment",
                {{"content", text}, {"type", replyTo_.typeName()}, {"typeid", replyTo_.id}});
}

void TopicReplyViewController::didPublish(const Json& reply) {
    PostForm::didPublish(reply);
    // Carries the key of the post that was answered, not that of the new reply.
    Notifications::post(Notify::replyHappened, replyTo_.key());
}
