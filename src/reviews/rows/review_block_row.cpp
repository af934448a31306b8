/*
 * Builds the view of one review in three forms: with photos, as a film, or with a text and reply
 * that fold. Each starts as wide as the screen with no height, gets its parts from top to bottom
 * and takes its height from the last of them. The first two stay as built. The folding one keeps
 * its text, reply and line, and arrangeFolding places them again after each tap.
 */
#include "reviews/rows/review_block_row.h"

#include "platform/device/device.h"
#include "platform/text/html.h"
#include "reviews/rows/kelb_useful_view.h"
#include "reviews/rows/review_record.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"

namespace {

// The limit holds for the text and for the reply separately.
constexpr double foldedHeight = 51;
constexpr double authorBottom = 50;
// addHead draws the title at 51 with a height of 20.
constexpr double titleBottom = 71;
constexpr double textTop = 75;
constexpr QColor nearBlack{0x21, 0x21, 0x21};
constexpr QColor slate{0x3d, 0x46, 0x4a};

}  // namespace

ReviewBlockRow::ReviewBlockRow() : View(QRectF(0, 0, Decoration::screenWidth(), 0)) {}

Ref<ReviewBlockRow> ReviewBlockRow::withPhotos(const Json& review, const QString& cacheURL) {
    const auto row = make<ReviewBlockRow>();
    row->addHead(review, review.safeString("avatars_url"), cacheURL);
    const QString text = ReviewRecord{review}.firstOf({"reviews_text"});
    // Without a text the photos move up to just under the title, at 76. A text 40 high ends at 115
    // and puts them at 120.
    double y = text.isEmpty() ? titleBottom : row->addFittedText(textTop, slate, text, 3)->bottom();
    if (const auto photos = ReviewRecord::photosIn(review["images"]); !photos.isEmpty())
        y = row->addPhotos(photos, y + 5);
    row->endWithLine(y + 10);
    return row;
}

Ref<ReviewBlockRow> ReviewBlockRow::withFilm(const Json& film) {
    const auto row = make<ReviewBlockRow>();
    const ReviewRecord record{film};
    ReviewParts::addAuthor(*row,
                           {record.videoAvatar(), film.safeString("customers_nickname"), film.safeString("add_date")},
                           "14,#212121", "12,#212121");
    row->addSubview(make<KelbUsefulView>(QString(), film));
    const QString title = record.firstOf({"video_title"});
    // Without a title the still runs from 55 to 205 and the line comes at 215.
    const double y = title.isEmpty() ? authorBottom : row->addFittedText(authorBottom + 1, slate, title)->bottom();
    const QRectF still(10, y + 5, 200, 150);
    ReviewParts::addStill(*row, still, record.videoCode(), "Video Play From Detail Reviews");
    row->endWithLine(still.bottom() + 10);
    return row;
}

Ref<ReviewBlockRow> ReviewBlockRow::folding(const Json& review, const QString& cacheURL, bool isLast) {
    const auto row = make<ReviewBlockRow>();
    row->addHead(review, review.safeString("avatar"), cacheURL);
    row->text_ = row->addFittedText(textTop, nearBlack, review.safeString("reviews_text"));
    // Kept because the label's own height is cut when the row folds.
    row->fullTextHeight_ = row->text_->height();
    row->addReply(ReviewRecord{review}.reply().remove("<p>").remove("</p>"));
    // The position is provisional, as arrangeFolding sets the real one. The last row has no line,
    // so line_ stays null.
    if (!isLast) row->line_ = row->addLine(0);
    // A short text alone has nothing to unfold and gets no tap. Any reply makes the row tappable,
    // even one that fits when folded.
    if (row->fullTextHeight_ > foldedHeight || row->reply_) row->onTap(row.get(), &ReviewBlockRow::tapExpandReivewRow);
    row->arrangeFolding();
    // Once is enough: later folding changes only heights and vertical positions, which mirroring
    // does not concern.
    row->rtlChilds();
    return row;
}

void ReviewBlockRow::addHead(const Json& review, const QString& avatar, const QString& cacheURL) {
    ReviewParts::addAuthor(*this, {avatar, review.safeString("customers_name"), review.safeString("date_added")},
                           "14,#212121", "12,#9e9e9e");
    ReviewParts::addStars(*this, ReviewRecord{review}.rating());
    // Held to one line because the text below starts at a fixed height.
    ReviewParts::addText(*this, QRectF(80, 51, width() - 90, 20), Font(ReviewRecord::fontSize()), nearBlack,
                         Html::unescape(review.safeString("reviews_title")))
        ->setLines(1);
    addSubview(make<KelbUsefulView>(cacheURL, review));
}

Ref<Label> ReviewBlockRow::addFittedText(double y, QColor color, const QString& text, int lines) {
    const auto label = ReviewParts::addText(*this, QRectF(10, y, width() - 20, 0), Font(ReviewRecord::fontSize()),
                                            color, Html::unescape(text));
    // The limit must be set before measuring, or a text cut to three lines would get the height of
    // its full length.
    label->setLines(lines);
    label->setHeight(std::ceil(label->sizeThatFits({label->width(), 10000}).height()));
    return label;
}

// Shows up to 10 photos on a tablet and 3 elsewhere. Of five photos on a phone, three are drawn
// and the dots stand in the fourth place. Each thumbnail receives the whole list with its own
// index, so the photos that are not drawn are passed on too.
double ReviewBlockRow::addPhotos(const QList<ReviewPhoto>& photos, double y) {
    const int most = Device::current().isPad() ? 10 : 3;
    const auto box = addSubview(make<View>(QRectF(10, y, width() - 20, ReviewParts::thumbnailSide)));
    box->setClips(true);
    for (int index = 0; index < most && index < photos.size(); ++index)
        ReviewParts::addThumbnail(*box, {index * ReviewParts::thumbnailStep, 0}, photos[index].small, photos, index);
    if (photos.size() > most)
        box->addLabel(QRectF(most * ReviewParts::thumbnailStep, 40, 50, 20), "b14,#aaaaaa", "...");
    box->rtlChilds();
    return box->bottom();
}

// An empty reply leaves reply_ null, which the folding code tests. The box and its label have no
// height until arrangeFolding gives them one.
void ReviewBlockRow::addReply(const QString& reply) {
    if (reply.isEmpty()) return;
    const auto box = addSubview(make<View>(QRectF(10, 0, width() - 20, 0)));
    box->setCss("#f3f3f3");
    reply_ = box->addLabel(QRectF(5, 5, box->width() - 10, 0), "14,#quiet,line0", reply);
    fullReplyHeight_ = std::ceil(reply_->sizeThatFits({reply_->width(), 10000}).height());
}

void ReviewBlockRow::endWithLine(double y) {
    setHeight(addLine(y)->bottom());
    rtlChilds();
}

// Works downwards, since each part stands on the bottom of the one above. With a text of 120 and a
// reply of 30, the folded text ends at 75 + 51 = 126, the box runs from 131 to 171 and the line is
// at 181. Unfolded, the text ends at 195, the box at 240 and the line is at 250.
void ReviewBlockRow::arrangeFolding() {
    const auto shown = [this](double full) { return isExpanded_ ? full : std::min(full, foldedHeight); };
    text_->setHeight(shown(fullTextHeight_));
    double y = text_->bottom();
    if (reply_) {
        reply_->setHeight(shown(fullReplyHeight_));
        const Ref<View> box = reply_->superview();
        box->setY(y + 5);
        box->setHeight(reply_->bottom() + 5);
        y = box->bottom();
    }
    if (line_) line_->setY(y + 10);
    setHeight(line_ ? line_->bottom() : y + 10);
}

void ReviewBlockRow::tapExpandReivewRow() {
    isExpanded_ = !isExpanded_;
    arrangeFolding();
    // Called after the arranging, so that whoever listens reads the new height.
    onHeightChange();
}
