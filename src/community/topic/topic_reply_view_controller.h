#pragma once

#include "community/posts/forum_post.h"
#include "ui/base/kelb_view_controller.h"

class TextView;

// The form for a reply to a topic, or a comment on a picture or film.
class TopicReplyViewController : public KelbViewController {
public:
    // Gets the text as it was sent, once the form has closed.
    using OkBlock = Callback<void(const QString& text)>;

    TopicReplyViewController(const PostId& replyTo, const OkBlock& okBlock) : replyTo_(replyTo), okBlock_(okBlock) {}

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewDidAppear(bool animated) override;

private:
    // Keeps what has been typed.
    void drawIt();
    void doSubmit();
    void didPost(const QString& text, const QString& message);

    const PostId replyTo_;
    const OkBlock okBlock_;
    Ref<TextView> textContent_;
};
