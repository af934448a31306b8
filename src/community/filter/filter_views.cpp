/*
 * Lists filter choices in a table, marks the current one and posts the value of a tapped one. The
 * base view does all the work and is its own delegate; the three subclasses differ in the groups
 * and font size they pass to it. The owner calls mark() to show the value in force, and a tap runs
 * through the same method before the notification goes out.
 */
#include "community/filter/filter_views.h"

#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "community/posts/forums_handler.h"
#include "platform/core/notifications.h"
#include "toolkit/text/label.h"
#include "ui/style/shop_look.h"

namespace {

using Group = PostFilterView::Group;

// The first text of a pair is a language key and is looked up at once; the second is kept
// unchanged as the value to post.
Group groupOf(const QString& title, std::initializer_list<std::pair<const char*, const char*>> keysAndValues) {
    Group group{title, {}};
    for (const auto& [key, value] : keysAndValues) group.choices.append({KQLanguage::get(key), value});
    return group;
}

// The number in a key is not always the value that the shop expects.
Group mediaCategories() {
    // For example, the row named by SCATE.1729 posts 133, and the one named by SCATE.-7 posts 892.
    // An empty value stands for all.
    return groupOf(KQLanguage::get("FILTER.CATE"), {{"ALL", ""},
                                                    {"SCATE.1696", "1696"},
                                                    {"SCATE.428", "428"},
                                                    {"SCATE.140", "140"},
                                                    {"SCATE.1091", "1091"},
                                                    {"SCATE.1697", "1697"},
                                                    {"FORUM.896", "896"},
                                                    {"SCATE.1729", "133"},
                                                    {"SCATE.155", "155"},
                                                    {"FORUM.274", "274"},
                                                    {"SCATE.-7", "892"},
                                                    {"FORUM.1134", "1134"},
                                                    {"FORUM.1031", "1031"},
                                                    {"SCATE.-6", "170"},
                                                    {"FORUM.1098", "1098"}});
}

QList<Group> forumGroups() {
    QList<Group> groups;
    for (const ForumsHandler::Group& forums : ForumsHandler::groups()) {
        Group group{ForumsHandler::groupTitle(forums.gid), {}};
        // The first group alone gets this row, so it appears once at the top of the table. Its
        // value is "0", where the other two filters use an empty one.
        if (groups.isEmpty()) group.choices.append({KQLanguage::get("ALL"), "0"});
        for (const KelbForum& forum : forums.forums)
            group.choices.append({ForumsHandler::forumTitle(forum.forumId), forum.forumId});
        groups.append(group);
    }
    return groups;
}

Group postKinds() {
    return groupOf(KQLanguage::get("FILTER.TYPE"),
                   {{"ALL", ""}, {"IMAGE", "image"}, {"VIDEO", "video"}, {"TEXT", "text"}});
}

}  // namespace

// The groups are constant, so their names stay in the language that was set when the view was
// made.
PostFilterView::PostFilterView(QRectF frame, const QList<Group>& groups, int fontSize)
    : TableView(frame), groups_(groups), fontSize_(fontSize) {
    // With the class registered, dequeue() can make a cell itself, and rowCell() uses the result
    // without a null check.
    registerCell<Cell>("Cell");
    setRowHeight(40);
    setDelegate(this);
}

void PostFilterView::mark(const QString& value) {
    // An empty value becomes that of the first choice: "0" in the forum filter, so its first row
    // is marked, and still empty in the other two. value(0) answers a default on an empty list, so
    // a filter without groups does not fail here.
    currentFilter_ = value.isEmpty() ? groups_.value(0).choices.value(0).value : value;
    reload();
}

Ref<Cell> PostFilterView::rowCell(TableView&, IndexPath path) {
    const Choice& choice = groups_[path.section].choices[path.row];
    const bool isMarked = choice.value == currentFilter_;
    const Ref<Cell> cell = dequeue("Cell", path);
    // Cells are reused, so the label of the former row has to go first.
    cell->content()->removeAllSubviews();
    const auto name = cell->content()->addLabel({20, 0, width() - 40, 40}, "14,#000000", choice.name);
    // Replaces the size 14 from the style above, which matters for the forum filter with its 12.
    name->setFont(Font(fontSize_));
    if (isMarked) name->setColor(ShopLook::accent);
    cell->setChecked(isMarked);
    return cell;
}

void PostFilterView::didSelectRow(TableView&, IndexPath path) {
    // Marking first sets currentFilter_, which is then posted, so the row shown as marked and the
    // value sent agree.
    mark(groups_[path.section].choices[path.row].value);
    Notifications::post(Notify::communityFilterValueSelect, Json(currentFilter_));
}

MultimediaFilterView::MultimediaFilterView(QRectF frame) : PostFilterView(frame, {mediaCategories()}, 14) {}

TextTopicFilterView::TextTopicFilterView(QRectF frame) : PostFilterView(frame, forumGroups(), 12) {}

MyPostFilterView::MyPostFilterView(QRectF frame) : PostFilterView(frame, {postKinds()}, 14) {}
