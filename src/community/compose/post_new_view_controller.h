#pragma once

#include "community/compose/text_post_form.h"

// The form for a new topic in a forum.
class PostNewViewController : public TextPostForm {
public:
    explicit PostNewViewController(const Json& forumId = {});

private:
    double drawBelowTitle(double y) override;
    Json placeFields() const override;
    void tapForumSelector();

    int forumId_;
    Ref<Label> forumLabel_;
};
