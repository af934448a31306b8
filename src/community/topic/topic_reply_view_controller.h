#pragma once

#include "community/compose/post_form.h"
#include "community/posts/forum_post.h"

class TextView;

// The form for a reply to a topic, or a comment on a picture or film.
class TopicReplyViewController : public PostForm {
public:
    // `okBlock` shows the reply in the thread to which she comes back.
    TopicReplyViewController(const PostId& replyTo, const Callback<>& okBlock)
        : PostForm("PAGE.TITLE.TOPICREPLY"), replyTo_(replyTo), okBlock_(okBlock) {}

    void viewDidAppear(bool animated) override;

private:
    void drawIt() override;
    double drawNeedLogin();
    // Whether a guest may reply is up to the shop.
    void tapSubmit() override { doSubmit(); }
    void doSubmit() override;
    QStringList texts() const override;
    Ref<PlaceOfPost> placeOfPost() const override;
    void didPublish(const Json& reply) override;
    void showInLists() override { okBlock_(); }

    const PostId replyTo_;
    const Callback<> okBlock_;
    Ref<TextView> textContent_;
};
