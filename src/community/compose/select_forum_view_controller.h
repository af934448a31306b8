/*
 * Declares a screen that is its own table's delegate and answers it from a list of forum groups,
 * where a section is a group and a row is a forum in it.
 */
#pragma once

#include "community/posts/forums_handler.h"
#include "toolkit/lists/table_view.h"
#include "ui/base/kelb_view_controller.h"

// Lets the customer choose a forum.
class SelectForumViewController : public KelbViewController, public TableViewDelegate {
public:
    using OkBlock = Callback<void(const KelbForum&)>;

    // That forum is marked.
    SelectForumViewController(int forumId, const OkBlock& okBlock) : forumId_(forumId), okBlock_(okBlock) {}

    void viewDidLoad() override;

private:
    int sectionCount(TableView&) override { return int(groups_.size()); }
    QString sectionHeaderTitle(TableView&, int section) override;
    std::optional<double> sectionHeaderHeight(TableView&, int) override { return 40; }
    int rowCount(TableView&, int section) override { return int(groups_[section].forums.size()); }
    Ref<Cell> rowCell(TableView& table, IndexPath path) override;
    // Refuses the row that the table already holds as selected, so a repeated tap does not report
    // it again.
    bool willSelectRow(TableView& table, IndexPath path) override { return table.selectedRow() != path; }
    void didSelectRow(TableView& table, IndexPath path) override;

    const int forumId_;
    const OkBlock okBlock_;
    // Read once when the screen is made and constant from then on, so section and row numbers keep
    // pointing at the same forums.
    const QList<ForumsHandler::Group> groups_ = ForumsHandler::groups();
};
