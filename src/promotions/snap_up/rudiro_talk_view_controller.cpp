/*
 * Lists customers' remarks, author above text, in rows as high as the text needs. The height and
 * the drawing both take the text from textOf(), and they must agree on font size, width and
 * margins, or a row would cut its text or leave a gap. The rows come from the reply given to the
 * constructor or else from a first request.
 */
#include "promotions/snap_up/rudiro_talk_view_controller.h"

#include "app/core/kq_language.h"
#include "app/net/assumed.h"
#include "routing/web/kq_text_handler.h"
#include "toolkit/lists/cell.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "toolkit/text/rich_text.h"
#include "ui/base/paged_table.h"

SCREEN(RudiroTalkViewController);

namespace {

constexpr int fontSize = 14;
constexpr double margin = 10;
constexpr double textY = 32;

RichText textOf(const Json& remark) {
    return KQTextHandler::parseEmojiText(KQTextHandler::unescapeHtml(remark.safeString(Assumed::field("talkText"))),
                                         fontSize);
}

void drawRemark(Cell& cell, const Ref<Record>& remark) {
    const Ref<View> row = cell.content();
    const double width = row->width() - 2 * margin;
    cell.setSelectionStyle(Cell::SelectionStyle::None);
    row->removeAllSubviews();
    row->addLabel({margin, margin, width, 18}, "12,#quiet",
                  KQTextHandler::unescapeHtml(remark->json.safeString(Assumed::field("talkAuthor"))));
    const auto text = row->addLabel({margin, textY, width, row->height() - textY - margin}, "14,#ink");
    text->setLines(0);
    text->setRichText(textOf(remark->json));
    row->rtlChilds();
    row->addLineDown();
}

}  // namespace

void RudiroTalkViewController::viewDidLoad() {
    PromotionScreen::viewDidLoad();
    setNaviTitle(KQLanguage::get("SNAP.UP.TALK"));
    const auto list = addTable(PagedRows::pagesOf(*this, Assumed::path("snapUpTalk")));
    // Only the width is captured; with the list itself in the lambda, the list would hold a
    // reference to itself.
    list->heightFor = [width = list->width() - 2 * margin](const Json& remark) {
        // A text 33.4 high makes a row of 32 + 34 + 10 = 76, from which drawRemark() gets the same
        // 34 back for its label.
        return textY + std::ceil(textSize(textOf(remark), Font(fontSize), {width, 0}).height()) + margin;
    };
    list->setCell<Cell>(&drawRemark);
    // Only a reply that is a dictionary spares the request for the first page.
    firstPage_.isDict() ? list->setRows(firstPage_.rows()) : loadList();
}
