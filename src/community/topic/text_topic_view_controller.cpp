/*
 * Shows one question as a table header and its answers as rows. The list's row fills the header at
 * once; the first page then replaces it and each page decides whether scrolling may ask for more.
 * Header and rows are both drawn by drawMessage, while row heights are worked out apart from it
 * with the same constants. The names of the asker and of the first replier are remembered, to
 * colour them wherever they appear.
 */
#include "community/topic/text_topic_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "app/util/date_utils.h"
#include "app/util/html_reading.h"
#include "app/util/text_util.h"
#include "community/topic/post_links.h"
#include "community/topic/reply_table.h"
#include "community/topic/topic_reply_view_controller.h"
#include "routing/route_handler.h"
#include "routing/web/kq_text_handler.h"
#include "toolkit/controls/endless_scroll.h"
#include "toolkit/controls/html_label.h"
#include "ui/widgets/customer_avatar.h"

namespace {

// Only a full page can have one after it.
constexpr int pageSize = 12;
// Size and line height are used both to measure and to draw. Setting either in one place alone
// would cut the text off or leave a gap.
constexpr int fontSize = 15;
constexpr double lineHeight = 1.1;
constexpr int replyTextTop = 55;
constexpr int gapBelowText = 10;
constexpr int bandHeight = 15;

// The 20 is the margin of 10 on each side that drawMessage leaves.
int textHeight(const QString& text, double rowWidth) {
    return int(HtmlLabel::sizeThatFitsHTMLString(text, Font(fontSize), lineHeight, rowWidth - 20));
}

// Unescaping goes first, so that tags which came escaped are stripped too. Block quotes stay,
// while the question in the header loses all its tags.
QString textOf(const ForumReply& reply) {
    return TextUtil::skipHTMLTagExceptBlockQuotes(withoutLooseAngles(KQTextHandler::unescapeHtml(reply.content())));
}

}  // namespace

// The owner's name is taken from the list's row only and does not change when the first page
// replaces the topic.
TextTopicViewController::TextTopicViewController(const QString& topicId, const Json& rowData)
    : topic_{PostKind::Topic, topicId}, topicOwner_(ForumPost{rowData}.nickname()), topicJson_(rowData) {}

void TextTopicViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Customer_QA_DETAIL");
    setNaviTitle(KQLanguage::get("PAGE.TITLE.VIEWTOPIC"));
    addRightMenu(KQLanguage::get("REPLY"), {this, &TextTopicViewController::tapTextReply});

    table_ = containerView()->addSubview(make<ReplyTable>(containerView()->bounds(), *this, topic_));
    // Has to add up to what drawReply lays out: text 40 high gives 55 + 40 + 10 + 15 = 120.
    table_->heightFor = [width = table_->width()](const Json& row) {
        return double(replyTextTop + textHeight(textOf({row}), width) + gapBelowText + bandHeight);
    };
    table_->setCell<Cell>({this, [this](Cell& cell, const Ref<Record>& row) { drawReply(cell, {row->json}); }});
    table_->onPage = {this, [this](const PagedRows::Page& page) {
                          if (!page.failed()) takePage(page.reply["result"], page.isFirst);
                      }};
    // Off until a page has proved full, so that scrolling cannot ask for a second page before the
    // first has come.
    EndlessScroll::of(table_)->setEnabled(false);
    // The header is drawn from the row's data before loading starts, so there is something to read
    // meanwhile. The table's hooks are all set by then, as loadAnew needs them.
    drawHeader();
    table_->loadAnew();
}

void TextTopicViewController::takePage(const Json& result, bool isFirst) {
    // Twelve replies switch scrolling on and eleven switch it off. A page without a list of
    // replies leaves it as it was.
    if (const Json replies = result["reply"]; replies.isList() || replies.isDict())
        EndlessScroll::of(table_)->setEnabled(replies.count() == pageSize);
    if (!isFirst) return;
    // Later pages never touch the header. If the first page brings no topic record, drawHeader
    // takes the header away.
    topicJson_ = result["topic"];
    drawHeader();
    table_->setContentOffset({0, 0});
}

void TextTopicViewController::drawHeader() {
    if (!topicJson_.isDict()) return table_->setHeaderView(nullptr);
    const ForumPost post{topicJson_};
    const auto header = make<View>(QRectF(0, 0, table_->width(), 0));

    const auto block = header->addSubview(make<View>(header->bounds()));
    block->setCss("#f3f3f3");
    const auto title = block->addLabel({10, 10, block->width() - 20, 0}, "b16,#000000,line0,fitHeight", post.title());
    // The title sets its own height, which may be a fraction, so it is rounded up before the
    // margin is added.
    block->setHeight(std::ceil(title->bottom()) + 10);
    block->addLineDown();
    block->rtlChilds();

    const Message question{topicJson_.safeString("customers_avatar"), post.nickname(),
                           topicJson_.safeString("topic_add_datetime_str"),
                           TextUtil::skipHTMLTag(withoutLooseAngles(KQTextHandler::unescapeHtml(post.content())))};
    // The author's lines start right below the title block and the text 50 further down. The
    // header ends with the band that drawMessage adds.
    header->setHeight(drawMessage(*header, question, block->bottom(), block->bottom() + 50));
    table_->setHeaderView(header);
}

void TextTopicViewController::drawReply(Cell& cell, const ForumReply& reply) {
    const QString name = reply.nickname();
    // The first name that is not empty stays for the life of the screen, also after a reload.
    if (firstReplier_.isEmpty()) firstReplier_ = name;
    cell.setSelectionStyle(Cell::SelectionStyle::None);
    cell.setBackground(Qt::white);
    cell.content()->removeAllSubviews();
    drawMessage(*cell.content(), {reply.avatar(), name, DateUtils::getKindlyTime(reply.addTime()), textOf(reply)}, 0,
                replyTextTop);
}

// Text starts at its own height because header and rows leave different room above it: 50 in the
// header, 55 in a row.
double TextTopicViewController::drawMessage(View& parent, const Message& message, double top, double textTop) {
    parent.addSubview(make<CustomerAvatar>(QRectF(10, top + 10, 35, 35), message.avatar));
    const auto name = parent.addLabel({55, top + 10, 150, 20}, "13,#000000", message.name);
    // The owner is tested first, so an asker who is also the first to reply keeps the owner's
    // colour.
    if (message.name == topicOwner_)
        name->setCss("b13,#f55485");
    else if (message.name == firstReplier_)
        name->setCss("13,#007aff");
    parent.addLabel({55, top + 30, 130, 20}, "10,#aaaaaa", message.time);

    const auto body = parent.addSubview(
        make<HtmlLabel>(QRectF(10, textTop, parent.width() - 20, textHeight(message.text, parent.width()))));
    body->setIdentifier("PostWords");
    body->setCss(format("%i,#7b7f82,line0,interaction", fontSize));
    body->setLineHeight(lineHeight);
    body->setLinkCss(fontSize, QColor(0x0e, 0x81, 0xff));
    body->setFindsLinks(true);
    body->setHtml(message.text);
    body->onLink = {this, [this](Label&, const QString& link) { PostLinks::openAbove(*this, link); }};
    body->attachLongTapCopyEvt();

    const auto band = parent.addGrayBand(body->bottom() + gapBelowText);
    parent.rtlChilds();
    return band->bottom();
}

void TextTopicViewController::tapTextReply() {
    // Handed to the reply screen so that it can have the list loaded again from page one.
    const Callback<> reload{table_.get(), &ReplyTable::loadAnew};
    RouteHandler::loginThenGoToVC(make<TopicReplyViewController>(topic_, reload));
}
