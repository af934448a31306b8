/*
 * Fills a table with the forums, one section for each group, and marks the one whose number the
 * opener passed in. A tap hands the chosen forum to the opener's block and leaves the screen.
 */
#include "community/compose/select_forum_view_controller.h"

#include "app/core/kq_language.h"
#include "toolkit/lists/cell.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"

void SelectForumViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("PAGE.TITLE.SELECTFORUM"));
    const auto table = containerView()->addSubview(make<TableView>(containerView()->bounds()));
    table->setTag(-1);
    table->setRowHeight(40);
    table->setDelegate(this);
}

QString SelectForumViewController::sectionHeaderTitle(TableView&, int section) {
    return ForumsHandler::groupTitle(groups_[section].gid);
}

Ref<Cell> SelectForumViewController::rowCell(TableView& table, IndexPath path) {
    Ref<Cell> cell = table.dequeue("Cell", path);
    if (!cell) {
        cell = make<Cell>(QRectF(0, 0, table.width(), table.rowHeight()));
        cell->setReuseIdentifier("Cell");
    }
    const KelbForum& forum = groups_[path.section].forums[path.row];
    // The ids are text here and a number in forumId_. Text that is no number turns into 0, so it
    // would match a forumId_ of 0.
    const bool isChosen = forum.forumId.toInt() == forumId_;
    const Ref<View> row = cell->content();
    // A reused cell still holds the label of its former row.
    row->removeAllSubviews();
    // The check mark takes its room from the row.
    row->addLabel(QRectF(20, 10, row->width() - 40, 20), isChosen ? "12,#accent" : "12,#000000",
                  ForumsHandler::forumTitle(forum.forumId))
        ->setAutoresizing(FlexibleWidth);
    cell->setChecked(isChosen);
    return cell;
}

void SelectForumViewController::didSelectRow(TableView&, IndexPath path) {
    // The opener gets the forum first, while this screen is still on the stack.
    okBlock_(groups_[path.section].forums[path.row]);
    if (const auto stack = navigationController()) stack->pop();
}
