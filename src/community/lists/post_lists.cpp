/*
 * Builds the lists in which forum posts appear and the sheet from which a new post is begun. The
 * caller hands in the request that fetches the pages; the list wraps a record in a ForumPost
 * whenever it needs its id, its size or its drawing. A tap goes through openPost to a
 * MediaTopicViewController. Cards and topics also listen for new likes or replies and write the
 * higher number into their records, so that a cell filled again later agrees with what it showed
 * before. Loading is left to the caller.
 */
#include "community/lists/post_lists.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "community/lists/community_card_cell.h"
#include "community/lists/social_helper.h"
#include "community/lists/topic_row_cell.h"
#include "community/media_topic_view_controller.h"
#include "platform/core/notifications.h"
#include "platform/core/saturated.h"
#include "routing/route_handler.h"
#include "toolkit/overlays/action_sheet.h"
#include "toolkit/screens/navigation_controller.h"

namespace {

// Does nothing when the screen stands in no navigation controller or the PostId tests false, so a
// record without a usable id simply ignores the tap.
void openPost(KelbViewController& above, const PostId& post) {
    if (const Ref<NavigationController> stack = above.navigationController(); stack && post)
        stack->push(make<MediaTopicViewController>(post, true), true);
}

// A new post moves another to the next page, where it must not be listed again.
QString rowIdOf(const Json& row) {
    return ForumPost{row}.idImageFirst().key();
}

// The counters in sight count up by themselves. This keeps the records in step, from which a cell is filled again
// when the customer scrolls back to it.
void countAlong(const Ref<RecordList>& rows, const Notification<QString>& event, const char* key,
                QString (*listenIdOf)(const ForumPost&)) {
    // The handler captures a plain pointer: it does not keep the records alive and must not run
    // once they are gone. The search goes on after a match, so every record with that key is
    // raised, for example from 4 to 5. An empty key is turned away first, since it would equal the
    // empty key of a record that follows no post.
    Notifications::observe(event, rows.get(), [rows = rows.get(), key, listenIdOf](const QString& postKey) {
        for (const Ref<Record>& row : rows->records)
            if (!postKey.isEmpty() && listenIdOf({row->json}) == postKey)
                row->json.set(key, saturatedSum(row->json[key].toInt(), 1));
    });
}

}  // namespace

Ref<PagedCollection> PostLists::cards(QRectF frame, KelbViewController& screen, const PagedRows::Request& request) {
    const auto layout = make<Waterfall>();
    layout->insets = {10, 0, 10, 10};
    // Read once, when the list is made; a later change of the count does not reach this layout.
    layout->columns = IContext::getCtx()->envs->cardColumnCount;
    const auto list = make<PagedCollection>(frame, layout, screen, request);
    list->followPublished();
    list->idOf = rowIdOf;
    list->isWanted = [](const Json& row) { return ForumPost{row}.isMedia(); };
    list->sizeFor = [](const Json& row) { return CommunityCardCell::sizeFor({row}); };
    list->setCell<CommunityCardCell>([](CommunityCardCell& cell, const Ref<Record>& row) { cell.show({row->json}); });
    // A card is listed by idImageFirst but opened by idVideoFirst, so the two keys need not be the
    // same for one record.
    list->onSelect = {&screen,
                      [&screen](const Ref<Record>& row) { openPost(screen, ForumPost{row->json}.idVideoFirst()); }};
    // Both counts are matched by the key that the card itself listens to. Use the same function in
    // both places, or the number in the cell and the one in the record drift apart.
    countAlong(list->rows(), Notify::digHappened, "diggs", CommunityCardCell::listenIdOf);
    countAlong(list->rows(), Notify::replyHappened, "topic_replies", CommunityCardCell::listenIdOf);
    return list;
}

Ref<PagedTable> PostLists::topics(QRectF frame, KelbViewController& screen, const PagedRows::Request& request) {
    const auto list = make<PagedTable>(frame, screen, request);
    list->followPublished();
    list->idOf = rowIdOf;
    // TopicRowCell draws its own line at the bottom of the row.
    list->setSeparator({});
    list->setRowHeight(TopicRowCell::rowHeight);
    list->setCell<TopicRowCell>([](TopicRowCell& cell, const Ref<Record>& row) { cell.renderCell4Topic({row->json}); });
    // Opens the record as a topic, even where it also carries a picture or a film.
    list->onSelect = {&screen, [&screen](const Ref<Record>& row) {
                          openPost(screen, {PostKind::Topic, row->json.safeString("forum_topic_id")});
                      }};
    // Likes are not followed here because the row shows just views and replies.
    countAlong(list->rows(), Notify::replyHappened, "topic_replies", TopicRowCell::listenIdOf);
    return list;
}

Ref<PagedTable> PostLists::rows(QRectF frame, KelbViewController& screen, const PagedRows::Request& request) {
    const auto list = make<PagedTable>(frame, screen, request);
    list->followPublished();
    list->idOf = rowIdOf;
    list->setSeparator({});
    // The height is worked out from the record alone, before a cell exists. A record without any
    // id gets 0 and so takes up no room.
    list->heightFor = [](const Json& row) { return double(SocialHelper::getCommunityCellHeight({row})); };
    list->setCell<PostRowCell>(
        [](PostRowCell& cell, const Ref<Record>& row) { SocialHelper::renderCommunityCell({row->json}, cell); });
    list->onSelect = {&screen,
                      [&screen](const Ref<Record>& row) { openPost(screen, ForumPost{row->json}.idImageFirst()); }};
    return list;
}

void PostLists::offerNewPost(const Ref<View>& in) {
    const auto sheet = make<ActionSheet>();
    // The action keeps the bare pointer to the form's name and runs after this function has
    // returned. That works with string literals, which last as long as the program; the characters
    // of a temporary string would be gone.
    const auto addForm = [&](const char* titleKey, const char* form) {
        sheet->addAction(KQLanguage::get(titleKey), [form] { RouteHandler::loginThenGo(form); });
    };
    addForm("LABEL.COMMUNITY.ADDIMG", "PostImageViewController");
    addForm("LABEL.COMMUNITY.ADDVIDEO", "PostVideoViewController");
    addForm("LABEL.COMMUNITY.ADDTOPIC", "PostNewViewController");
    sheet->setCancel(KQLanguage::get("CANCEL"));
    sheet->show(in);
}
