/*
 * Builds the views for a post and for its replies. Content is first reduced to a Body, which holds
 * the kind, the source and the height, and addBody then draws it. Because the height is settled
 * before any view exists, TopicReplyCell can answer it for a list without drawing. TopicPostView
 * instead draws from the top down and adds up its own height as it goes. Measuring and drawing
 * share their margins, so a change to one has to be made in the other.
 */
#include "community/topic/media_topic_rows.h"

#include "app/net/kq_img_handler.h"
#include "app/util/date_utils.h"
#include "app/util/text_util.h"
#include "community/posts/count_labels.h"
#include "community/topic/post_links.h"
#include "product/options/quick_buy.h"
#include "routing/route_handler.h"
#include "routing/web/kq_text_handler.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/pictures/image_view.h"
#include "ui/style/decoration.h"

namespace {

// Names and words stand beside the avatar.
constexpr int textLeft = 64;
// Both heightFor and show count from this. Words start 10 higher but the row keeps the full 64,
// which leaves 10 free below them.
constexpr int replyHeaderHeight = 64;

// What a post or reply shows below its author, with the height that this takes.
struct Body {
    // At a row width of 320 the words get 320 - 64 - 10 = 246, the same width addWords gives its
    // label. Text higher than 5000 is held to that, so one reply cannot make an endless row.
    static Body words(const QString& html, int rowWidth) {
        const QSizeF room(rowWidth - textLeft - 10, 5000);
        const double height = HtmlLabel::sizeThatFitsHTMLString12WithURL(html, Font(12), room);
        return {PostKind::Topic, html, int(std::min(height, room.height()))};
    }
    static Body picture(const QString& url, const Json& record, int rowWidth) {
        return {PostKind::Image, url, pictureHeightAt(rowWidth, record)};
    }
    // Without an id there is nothing to play, so the film takes no height and addBody draws
    // nothing for it.
    static Body film(const QString& videoId, int rowWidth) {
        return {PostKind::Video, videoId, videoId.isEmpty() ? 0 : filmHeightAt(rowWidth)};
    }

    PostKind kind;
    // The HTML, the picture's address or the film's id.
    QString source;
    int height;
};

// A reply has no kind of its own, so its text decides, and the film or picture is scanned out of
// that same text.
Body bodyOf(const ForumReply& reply, int width) {
    const QString text = KQTextHandler::unescapeHtml(reply.content());
    const PostKind kind = kindOfContent(text);
    if (kind == PostKind::Video) return Body::film(KQImgHandler::scanVCode(text), width);
    if (kind == PostKind::Image) return Body::picture(KQImgHandler::scanImg(text), reply.json, width);
    return Body::words(text, width);
}

// Here the caller sets the kind. The record's own field goes first, and the text is scanned only
// when that field is empty.
Body bodyOf(const ForumPost& post, PostKind kind, int width) {
    const QString text = KQTextHandler::unescapeHtml(post.content());
    if (kind == PostKind::Topic) return Body::words(text, width);
    const QString given = kind == PostKind::Video ? post.json.safeString("vcode") : post.largeImageUrl();
    const bool isGiven = TextUtil::isNotEmpty(given);
    if (kind == PostKind::Video) return Body::film(isGiven ? given : KQImgHandler::scanVCode(text), width);
    return Body::picture(isGiven ? given : KQImgHandler::scanImg(text), post.json, width);
}

// The address must already be encoded. Callers do it themselves, since product pictures and film
// stills go through different encoders.
Ref<ImageView> addPicture(View& row, QRectF frame, const QString& encodedUrl) {
    const auto picture = row.addSubview(make<ImageView>(frame, Image(), ContentMode::Fill));
    picture->setImageWithURL(encodedUrl, {}, {.retryFailed = true}, {}, SpinnerStyle::Gray);
    return picture;
}

// The frame repeats the margins of Body::words. Other margins here would wrap the text differently
// from how it was measured, and the height would no longer fit.
void addWords(View& row, const Body& body, int top) {
    const auto label = row.addSubview(make<HtmlLabel>(QRectF(textLeft, top, row.width() - textLeft - 10, body.height)));
    label->setIdentifier("PostWords");
    label->setCss("12,#000000,line0,lh1.2,interaction");
    label->setLinkCss(12, QColor(0x00, 0x7a, 0xff), QColor(0xfc, 0x67, 0x00));
    label->setFindsLinks(true);
    label->setHtml(body.source);
    label->onLink = [](Label&, const QString& link) { PostLinks::open(link); };
}

void addBody(View& row, const Body& body, int top) {
    if (body.kind == PostKind::Topic) return addWords(row, body, top);
    const QRectF frame(0, top, row.width(), body.height);
    if (body.kind == PostKind::Image) {
        addPicture(row, frame, TextUtil::fixUrlEncode4ImageUrl(body.source))->setIdentifier("PostPicture");
    } else if (!body.source.isEmpty()) {
        const auto still =
            addPicture(row, frame, TextUtil::fixUrlEncode(KQImgHandler::getYoutubeClipImage(body.source)));
        still->setIdentifier("PostFilm");
        still->addPlayIcon(body.source, true, "Video Play Inside Topic");
    }
}

void addAvatar(View& row, QPointF origin, const QString& url) {
    const auto avatar = row.addSubview(make<ImageView>(QRectF(origin, QSizeF(40, 40)), Image::named("avstar.png")));
    if (TextUtil::isNotEmpty(url)) avatar->load(TextUtil::fixUrlEncode(url), avatar->drawnImage());
}

}  // namespace

// The view starts with no height, because only the draw methods know where the content ends. The
// height is set before the closing line is added, and rtlChilds comes last, when all the children
// are in place.
TopicPostView::TopicPostView(double width, const ForumPost& post, PostKind kind, const Json& product)
    : View(QRectF(0, 0, width, 0)), productId_(product.safeString("products_id")) {
    setHeight(kind == PostKind::Topic ? drawTopic(post, product) : drawMedia(post, kind, product));
    addLineDown();
    rtlChilds();
}

int TopicPostView::drawTopic(const ForumPost& post, const Json& product) {
    addLabel({10, 14, width() - 20, 38}, "b15,#000000,line2", post.title());
    addIcon("view.png", {width() - 80, 52, 13, 9});
    addSubview(make<CountLabel>(QRectF(width() - 62, 52, 25, 9), "9,#accent"))->setCount(post.views());
    addIcon("review.png", {width() - 35, 52, 12, 10});
    addSubview(make<CountLabel>(QRectF(width() - 18, 52, 17, 9), "9,#accent"))->setCount(post.replies());
    addLine(70);
    // All that follows hangs on this value: 70 without a product, else the end of the product
    // block.
    const int top = product.isDict() ? drawProduct(product, 70) : 70;

    addAvatar(*this, QPointF(12, top + 12), post.json.safeString("avatars_url"));
    addLabel(QRectF(textLeft, top + 13, 150, 20), "13,#000000", post.author());
    addLabel(QRectF(textLeft, top + 36, 150, 12), "10,#a4abae", DateUtils::getKindlyTime(post.addTime()));
    const Body body = bodyOf(post, PostKind::Topic, int(width()));
    addBody(*this, body, top + 54);
    // With no product and words 100 high this is 70 + 54 + 100 + 10 = 234.
    return top + 54 + body.height + 10;
}

// The picture is 150 narrower than the view with 75 on either side, so it stays centred: 170 wide
// at 320. If the product is square and the block starts at 70, the picture ends at 250 and the
// block at 335.
int TopicPostView::drawProduct(const Json& product, int top) {
    const int side = int(width()) - 150;
    const auto picture = addPicture(*this, QRectF(75, top + 10, side, pictureHeightAt(side, product)),
                                    TextUtil::fixUrlEncode4ImageUrl(product.safeString("image_url")));
    picture->setIdentifier("PostProduct");
    picture->onTap(this, &TopicPostView::tapTalkingProduct);

    const double below = picture->bottom();
    addLabel({30, below + 10, width() - 60, 40}, "13,#000000,line2", product.kq_productName());
    addLabel({30, below + 58, 150, 18}, "14,#accent", product.safeString("format_final_price"));
    addSubview(QuickBuy::prodInTopic(product, {190, below + 54, 100, 25}));
    addLine(below + 85);
    return int(below) + 85;
}

// Unlike drawTopic, the product comes below the content. A film at width 320 is 240 high, so it
// ends at 56 + 240 = 296. With a product the strip runs from 308 to 336, and the answer is 349,
// which leaves 13 below it.
int TopicPostView::drawMedia(const ForumPost& post, PostKind kind, const Json& product) {
    addAvatar(*this, {10, 8}, post.json.safeString("avatars_url"));
    addLabel({60, 8, 150, 40}, "15,#000000", post.author());
    addLabel({width() - 120, 8, 110, 40}, "11,#a4abae,right", DateUtils::getKindlyTime(post.addTime()));
    const Body body = bodyOf(post, kind, int(width()));
    addBody(*this, body, 56);
    const int bottom = 56 + body.height;
    if (!product.isDict()) return bottom;
    drawProductStrip(product, bottom + 12);
    return bottom + 53;
}

void TopicPostView::drawProductStrip(const Json& product, int top) {
    const auto strip = addSubview(make<View>(QRectF(12, top, width() - 24, 28)));
    strip->setIdentifier("PostProduct");
    strip->setBackground(QColor(0xff, 0xf7, 0xea));
    strip->border(Decoration::hairline(), QColor(0xff, 0xe2, 0xcb), 4);
    strip->onTap(this, &TopicPostView::tapTalkingProduct);

    // A long price takes its room from the name.
    const auto price = strip->addLabel({0, 0, 0, 28}, "13,#ff925e", product.safeString("format_final_price"));
    // The width has to be known before the right edge is set against the arrow, and the name is
    // then laid out from the price's final left edge. It starts at 10 and ends 10 short of the
    // price.
    price->setWidth(std::max(56.0, price->sizeThatFits(strip->size()).width()));
    price->setRight(strip->addArrow10()->x() - 4);
    strip->addLabel({10, 0, price->x() - 20, 28}, "13,#826755", product.kq_productName());
    strip->rtlChilds();
}

// Only the product picture and the strip lead here, and both are drawn only when the product is a
// record.
void TopicPostView::tapTalkingProduct() {
    RouteHandler::openProdDetail(productId_);
}

// This has to measure the same Body that show draws, so the width given here must be the width of
// the cell.
int TopicReplyCell::heightFor(const ForumReply& reply, int width) {
    return replyHeaderHeight + bodyOf(reply, width).height;
}

void TopicReplyCell::show(const ForumReply& reply, PostKind kindOfPost) {
    View& row = *content();
    // A cell may be shown again for another reply, so whatever the last one drew is removed first.
    row.removeAllSubviews();
    setSelectionStyle(SelectionStyle::None);
    setBackground(kindOfPost == PostKind::Topic ? QColor(0xf6, 0xf9, 0xfb) : QColor(Qt::white));

    addAvatar(row, {10, 12}, reply.avatar());
    row.addLabel({textLeft, 14, 150, 20}, "13,#000000", reply.author());
    row.addLabel({textLeft, 35, 150, 14}, "10,#a4abae", DateUtils::getKindlyTime(reply.addTime()));
    const Body body = bodyOf(reply, int(width()));
    // Words have their margin below them, a picture above.
    addBody(row, body, body.kind == PostKind::Topic ? replyHeaderHeight - 10 : replyHeaderHeight);
    if (body.kind != PostKind::Image) row.addLineDown();
    row.rtlChilds();
}
