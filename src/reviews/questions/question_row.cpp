/*
 * Reads a question into texts and measures them once, in the constructor, then draws them from the
 * stored frames. The table's row height and the drawn cell rest on the same numbers and so agree.
 * Title and question are drawn as plain text, while the answer goes into an HTML label and is
 * escaped for that.
 */
#include "reviews/questions/question_row.h"

#include "app/util/html_reading.h"
#include "app/util/text_util.h"
#include "platform/text/html.h"
#include "reviews/rows/review_parts.h"
#include "reviews/rows/review_record.h"
#include "routing/web/kq_text_handler.h"
#include "toolkit/controls/html_label.h"
#include "ui/style/shop_look.h"

namespace {

constexpr int fontSize = 16;
constexpr int titleSize = fontSize + 2;
// Measuring and drawing the answer must both use this, or the text would not fit its frame.
constexpr double replyLineHeight = 1.2;
constexpr QColor blue{0x00, 0x7a, 0xff};
constexpr QColor hot{0xfd, 0x52, 0x00};

QString plain(const Json& record, const char* key) {
    return KQTextHandler::unescapeHtml(record.safeString(key));
}

}  // namespace

QString QuestionRow::getReplyContent(const Json& reply) {
    const QString words = TextUtil::skipHTMLTagRemoveAllBlockQuotes(reply.safeString("post_content"));
    if (TextUtil::isEmpty(words)) return "";
    // Unescaping first keeps entities from being escaped twice: "A &amp; B" becomes "A & B" and
    // then "A &amp; B" again.
    const QString text = Html::escape(Html::unescape(words));
    const QString name = ReviewRecord::publicName(reply.safeString("customers_nikename"));
    return name.isEmpty() ? text : format("<font color='#F55485'><b>%@</b></font> : %@", Html::escape(name), text);
}

QuestionRow::QuestionRow(const Json& topic, double width)
    : topic_(topic),
      width_(width),
      title_(plain(topic, "topic_title")),
      text_(Html::unescape(TextUtil::skipHTMLTag(withoutLooseAngles(plain(topic, "topic_content"))))),
      reply_(getReplyContent(topic["reply"].at(0))) {
    // The height is merely a bound that no text should reach; the width leaves 10 points on either
    // side.
    const QSizeF room(width - 20, 10000);
    const auto below = [&room](double y, QSizeF size) { return QRectF(10, y, room.width(), std::ceil(size.height())); };
    titleFrame_ = below(50, textSize(title_, Font::bold(titleSize), room));
    textFrame_ = below(titleFrame_.bottom() + 5, textSize(text_, Font(fontSize), room));
    if (!reply_.isEmpty())
        replyFrame_ =
            below(textFrame_.bottom() + 5, HtmlLabel::measure(reply_, Font(fontSize), room.width(), replyLineHeight));
    // Without an answer replyFrame_ is empty and its bottom is 0, so the question decides. A
    // question that ends at 120 puts the band at 130 and makes the row 145 high.
    bandY_ = std::max(textFrame_.bottom(), replyFrame_.bottom()) + 10;
}

double QuestionRow::height() const {
    return bandY_ + 15;
}

void QuestionRow::renderCellNew(View& content) const {
    const QString name = plain(topic_, "customers_name");
    ReviewParts::addAuthor(content, {ReviewRecord{topic_}.firstOf({"avatars_url", "customers_avatar"}),
                                     name.isEmpty() ? plain(topic_, "customers_nikename") : name,
                                     topic_.safeString("topic_add_datetime_str")});
    drawReplyCount(content);
    ReviewParts::addText(content, titleFrame_, Font::bold(titleSize), Qt::black, title_);
    ReviewParts::addText(content, textFrame_, Font(fontSize), QColor(0x7b, 0x7f, 0x82), text_);
    if (!reply_.isEmpty()) {
        const auto reply = content.addSubview(make<HtmlLabel>(replyFrame_));
        reply->setFont(Font(fontSize));
        reply->setColor(blue);
        reply->setLines(0);
        reply->setLineHeight(replyLineHeight);
        reply->setHtml(reply_);
        reply->attachLongTapCopyEvt();
    }
    content.addGrayBand(bandY_);
    content.rtlChilds();
}

// No badge is drawn below 1. The digits are quiet up to 5, blue from 6 to 10 and hot from 11. Only
// from 101 does the circle grow from 20 to 40 points and its border turn hot; at 100 it is still
// small with a grey border.
void QuestionRow::drawReplyCount(View& content) const {
    const qint64 count = topic_["topic_replies"].toInt();
    if (count < 1) return;
    const bool isLarge = count > 100;
    const double side = isLarge ? 40 : 20;
    const auto badge = content.addLabel(QRectF(width_ - 10 - side, 10, side, side), "12,#quiet,center");
    badge->setText(QString::number(count));
    badge->setColor(count > 10 ? hot : count > 5 ? blue : ShopLook::quiet);
    badge->border(1, isLarge ? hot : QColor(0xcb, 0xcf, 0xd2), side / 2);
    badge->autoFontSize();
}
