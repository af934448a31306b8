#include "community/compose/post_topic_view_controller.h"

#include "app/core/notify.h"
#include "platform/core/notifications.h"

PostTopicViewController::PostTopicViewController(const QString& forumId, const Json& product)
    : TextPostForm("LABEL.NEWTOPIC.LEASTFIVE"), forumId_(forumId), productId_(product.kq_productId()) {}

Json PostTopicViewController::placeFields() const {
    return productId_.isEmpty() ? Json{{"forum_id", forumId_}} : Json{{"products_id", productId_}};
}

void PostTopicViewController::showInLists() {
    Notifications::post(Notify::discussRefresh, productId_);
}
