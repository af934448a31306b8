#pragma once

#include "community/compose/post_form.h"
#include "community/posts/forum_post.h"

class TextView;

// The form for a reply to a topic, or a comment on a picture or film.
class TopicReplyViewController : public PostForm {
public:
    // Gets the text as it was sent, once the form has closed or the reply may be there.
    using OkBlock = Callback<void(const QString& text)>;

    TopicReplyViewController(const PostId& replyTo, const OkBlock& okBlock)
        : PostForm("PAGE.TITLE.TOPICREPLY"), replyTo_(replyTo), okBlock_(okBlock) {}

    void viewDidAppear(bool animated) override;

private:
    void drawIt() override;
    double drawNeedLogin();
    // Whether a guest may reply is up to the shop.
    void tapSubmit() override { doSubmit(); }
    void doSubmit() override;
    QStringList texts() const override;
    Ref<PlaceOfPost> placeOfPost() override;
    void reloadLists() override;

    const PostId replyTo_;
    const OkBlock okBlock_;
    Ref<TextView> textContent_;
};
