#pragma once

#include "community/posts/forum_post.h"
#include "ui/base/kelb_view_controller.h"

class TextView;

// The form on which a customer, also a guest, reports a post. The report goes to the backend's object store.
class ReportViewController : public KelbViewController {
public:
    ReportViewController(const QString& topicId, PostKind type) : post_{type, topicId} {}

    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;
    bool isHalfWritten() const override;

private:
    void doSubmit();
    Json report() const;

    const PostId post_;
    Ref<TextView> reason_;
};
