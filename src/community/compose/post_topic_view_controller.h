#pragma once

#include "community/compose/text_post_form.h"

// The form for a question about a product, or without one in a forum.
class PostTopicViewController : public TextPostForm {
public:
    PostTopicViewController(const QString& forumId, const Json& product);

private:
    Json placeFields() const override;
    void showInLists() override;

    const QString forumId_;
    const QString productId_;
};
