#include "community/compose/post_new_view_controller.h"

#include "community/compose/select_forum_view_controller.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/widgets/ui_util.h"

SCREEN(PostNewViewController);

namespace {

constexpr int defaultForumId = 40;

}  // namespace

PostNewViewController::PostNewViewController(const Json& forumId)
    : TextPostForm("CONTENT"), forumId_(forumId.toInt() == 0 ? defaultForumId : int(forumId.toInt())) {}

double PostNewViewController::drawBelowTitle(double y) {
    const auto row = container->addSubview(make<View>(QRectF(10, y, container->width() - 20, 30)));
    row->setIdentifier("PostForum");
    row->setCss("#rule");
    row->setCornerRadius(4);
    forumLabel_ = row->addLabel(QRectF(15, 5, row->width() - 30, 20), "12,#000000,left",
                                forumId_ < 1 ? QString() : ForumsHandler::forumTitle(QString::number(forumId_)));
    UIUtil::addArrowDown(row);
    row->rtlChilds();
    row->onTap(this, &PostNewViewController::tapForumSelector);
    return row->bottom() + 10;
}

void PostNewViewController::tapForumSelector() {
    const auto take = [this](const KelbForum& forum) {
        forumId_ = forum.forumId.toInt();
        forumLabel_->setText(ForumsHandler::forumTitle(forum.forumId));
    };
    if (const auto stack = navigationController())
        stack->push(make<SelectForumViewController>(forumId_, SelectForumViewController::OkBlock(this, take)));
}

Json PostNewViewController::placeFields() const {
    return {{"forum_id", QString::number(forumId_)}};
}
