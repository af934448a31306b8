/*
 * Works in two passes over one record. The constructor picks a layout by kind, which reads the
 * record, stacks text, photos, reply or still from top to bottom, and stores their frames and the
 * total height. Drawing later fills a view from these stored values without measuring again. Each
 * placing step answers its bottom, from which the next one starts. Fonts, paddings and line
 * heights must therefore be the same in both passes, or contents would not fit their frames.
 */
#include "reviews/rows/review_row.h"

#include "app/util/text_util.h"
#include "platform/device/device.h"
#include "platform/text/html.h"
#include "reviews/rows/kelb_useful_view.h"
#include "reviews/rows/review_record.h"
#include "routing/web/kq_text_handler.h"
#include "toolkit/controls/html_label.h"
#include "ui/style/shop_look.h"

namespace {

constexpr double margin = 10;
constexpr double bandHeight = 15;
// This and the next one follow frames used in drawing: the date ends at 30 + 20 = 50, the title at
// 52 + 20 = 72. Change them together.
constexpr double authorBottom = 50;
constexpr double titleBottom = 72;
constexpr double textTop = 80;
constexpr double replyLineHeight = 1.2;
constexpr QMarginsF replyPadding{10, 5, 10, 5};
constexpr QColor textGray{0x7b, 0x7f, 0x82};

}  // namespace

ReviewRow::ReviewRow(Kind kind, const Json& record, double width) : kind_(kind), record_(record), width_(width) {
    switch (kind) {
        case Kind::Review: layOutReview(true); break;
        case Kind::ReviewWithoutPhotos: layOutReview(false); break;
        case Kind::PhotoReview: layOutPhotoReview(); break;
        case Kind::PhotoPost: layOutPhotoPost(); break;
        case Kind::Film: layOutFilm(); break;
    }
}

// With text ending at 120, one line of photos stands from 125 to 185 and y becomes 190. Without a
// reply the band then begins at 210 and the height is 225.
void ReviewRow::layOutReview(bool withPhotos) {
    author_ = {record_.safeString("avatar"), KQTextHandler::unescapeHtml(record_.safeString("customers_name")),
               record_.safeString("date_added")};
    double y = placeText(KQTextHandler::unescapeHtml(record_.safeString("reviews_text")), textTop,
                         ReviewRecord::fontSize(), textGray);
    if (const auto photos = ReviewRecord::photosIn(record_["images"]); withPhotos && !photos.isEmpty())
        y = placePhotos(photos, y + 5) + 5;
    // Taking 10 off again leaves 10 between the reply's box and the band, since 20 is added below.
    if (const QString reply = ReviewRecord{record_}.reply(); !reply.isEmpty())
        y = placeReply(reply, y + 10, withPhotos ? textGray : QColor(Qt::black)) - 10;
    endWithBand(y + 20);
}

// Without text the photos move up to just below the title.
void ReviewRow::layOutPhotoReview() {
    const ReviewRecord review{record_};
    const QString text = review.firstOf({"reviews_text"});
    const double y = text.isEmpty() ? titleBottom : placeText(text, textTop, ReviewRecord::fontSize(), textGray);
    const auto photos =
        ReviewRecord::photosIn(record_[TextUtil::isArrayNoNULL(record_["images"]) ? "images" : "image_url"]);
    // No author is set here, so the row is drawn as bare text, without head or band. The text
    // still keeps its place at 80.
    if (photos.isEmpty()) {
        height_ = y + 20;
        return;
    }
    author_ = {review.firstOf({"avatars_url", "avatar"}), record_.safeString("customers_name"),
               record_.safeString("date_added")};
    endWithBand(placePhotos(photos, y + 5) + 10);
}

void ReviewRow::layOutPhotoPost() {
    author_ = {record_.safeString("avatars_url"), record_.safeString("customers_nickname"),
               record_.safeString("add_date")};
    QList<ReviewPhoto> photos;
    // A post has one address per photo; the large one is derived by swapping the folder in its
    // path.
    for (const Json& address : record_["image_url"].toList())
        photos.append({address.toText(), address.toText().replace("/thumb/", "/large/")});
    endWithBand(placePhotos(photos, placeCaption(record_.safeString("description")) + 5) + 10);
}

void ReviewRow::layOutFilm() {
    author_ = {ReviewRecord{record_}.videoAvatar(), record_.safeString("customers_nickname"),
               record_.safeString("add_date")};
    // The still is 4:3 between the margins: a row 375 wide gives 355 by 266, the fraction being
    // dropped.
    const double width = width_ - 2 * margin;
    stillFrame_ = QRectF(margin, placeCaption(record_.safeString("video_title")) + 5, width, int(width * 3 / 4));
    endWithBand(stillFrame_.bottom() + 10);
}

// Stores the text unescaped, since the measured string must be the one drawn. The height is
// rounded up so that the last line is not cut.
double ReviewRow::placeText(const QString& text, double y, int fontSize, QColor color) {
    text_ = Html::unescape(text);
    textSize_ = fontSize;
    textColor_ = color;
    const double width = width_ - 2 * margin;
    textFrame_ = QRectF(margin, y, width, std::ceil(textSize(text_, Font(fontSize), {width, 10000}).height()));
    return textFrame_.bottom();
}

// Without a caption, what follows begins right below the author.
double ReviewRow::placeCaption(const QString& text) {
    if (TextUtil::isEmpty(text)) return authorBottom;
    return placeText(text, authorBottom + 1, Device::current().isPad() ? 16 : 12, Qt::black);
}

// The last thumbnail needs no gap after it, so it is taken off first and added as 1. At width 375
// this is 295 / 70, so 4 + 1 = 5, which take 340 of 355. At least 1 is answered, because others
// divide by it.
int ReviewRow::photosPerLine() const {
    return std::max(1, int((width_ - 2 * margin - ReviewParts::thumbnailSide) / ReviewParts::thumbnailStep) + 1);
}

double ReviewRow::placePhotos(const QList<ReviewPhoto>& photos, double y) {
    photos_ = photos;
    const int lastLine = std::max(0, int(photos.size()) - 1) / photosPerLine();
    photosFrame_ =
        QRectF(margin, y, width_ - 2 * margin, lastLine * ReviewParts::thumbnailStep + ReviewParts::thumbnailSide);
    return photosFrame_.bottom();
}

double ReviewRow::placeReply(const QString& reply, double y, QColor color) {
    reply_ = reply;
    replyColor_ = color;
    // The padding narrows the words before they are measured, as the height depends on the width:
    // 355 becomes 335. The negative height that this leaves is replaced next, and the padding is
    // then added around the words.
    QRectF words = QRectF(margin, y, width_ - 2 * margin, 0).marginsRemoved(replyPadding);
    words.setHeight(
        std::ceil(HtmlLabel::measure(reply, Font(ReviewRecord::fontSize()), words.width(), replyLineHeight).height()));
    replyFrame_ = words.marginsAdded(replyPadding);
    return replyFrame_.bottom();
}

// The 15 added here are where drawing puts the gray band.
void ReviewRow::endWithBand(double y) {
    height_ = y + bandHeight;
}

void ReviewRow::draw(View& content) const {
    const bool isPost = kind_ == Kind::PhotoPost || kind_ == Kind::Film;
    // Head and band go together: a row without an author has neither.
    if (author_) {
        ReviewParts::addAuthor(content, *author_);
        if (kind_ != Kind::PhotoPost) content.addSubview(make<KelbUsefulView>(QString(), record_));
        content.addGrayBand(height_ - bandHeight);
    }
    // Posts and films have no rating or title, and their captions take up that space. The font set
    // afterwards replaces the style's fixed 14 with 16 on a pad.
    if (author_ && !isPost) {
        ReviewParts::addStars(content, ReviewRecord{record_}.rating());
        content
            .addLabel(QRectF(80, 52, width_ - 90, 20), "14,#000000",
                      Html::unescape(record_.safeString("reviews_title")))
            ->setFont(Font(ReviewRecord::fontSize()));
    }
    if (!text_.isEmpty()) ReviewParts::addText(content, textFrame_, Font(textSize_), textColor_, text_);
    if (!photos_.isEmpty()) drawPhotos(content);
    if (!reply_.isEmpty()) drawReply(content);
    if (kind_ == Kind::Film)
        ReviewParts::addStill(content, stillFrame_, ReviewRecord{record_}.videoCode(), "Video Play From ProdReview");
    // Comes last, when content has its children.
    content.rtlChilds();
}

void ReviewRow::drawPhotos(View& content) const {
    const auto box = content.addSubview(make<View>(photosFrame_));
    for (int index = 0; index < photos_.size(); ++index) {
        const QPointF place = QPointF(index % photosPerLine(), index / photosPerLine()) * ReviewParts::thumbnailStep;
        const ReviewPhoto& photo = photos_[index];
        ReviewParts::addThumbnail(*box, place, kind_ == Kind::PhotoPost ? photo.small : photo.large, photos_, index);
    }
    box->rtlChilds();
}

// Removes from the box the same padding that placing the reply added, so the label gets the
// measured size.
void ReviewRow::drawReply(View& content) const {
    const auto box = content.addSubview(make<View>(replyFrame_));
    box->setBackground(ShopLook::page);
    const auto label = box->addSubview(make<HtmlLabel>(box->bounds().marginsRemoved(replyPadding)));
    label->setFont(Font(ReviewRecord::fontSize()));
    label->setColor(replyColor_);
    label->setLines(0);
    label->setLineHeight(replyLineHeight);
    label->setHtml(reply_);
    label->attachLongTapCopyEvt();
}
