/*
 * Shows a post as a card: a picture or a film's still on top, and below it a strip with author,
 * time, title and the counts of likes and replies. sizeFor() gives the size of a card, show()
 * fills it, and prepareForReuse() must clear it before the next post. The picture comes later
 * through loadPicture(), which also serves the reload button and works from the address and film
 * code that show() stored.
 */
#include "community/lists/community_card_cell.h"

#include "analytics/product_tracker.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/net/kq_img_handler.h"
#include "app/util/date_utils.h"
#include "app/util/text_util.h"
#include "community/posts/count_labels.h"
#include "community/posts/forum_post.h"
#include "platform/core/journal.h"
#include "toolkit/pictures/image_view.h"
#include "ui/style/decoration.h"

namespace {

constexpr int stripHeight = 60;

}  // namespace

QSizeF CommunityCardCell::sizeFor(const ForumPost& post) {
    const int width = IContext::getCtx()->envs->prodCardWidth;
    // A post with a film id is measured as a film, even if it has an image id too. The strip adds
    // its 60 to either height.
    return QSizeF(width, (post.videoId() != 0 ? filmHeightAt(width) : pictureHeightAt(width, post.json)) + stripHeight);
}

QString CommunityCardCell::listenIdOf(const ForumPost& post) {
    // Exactly one of the two ids must be set. Video 7 with image 0 gives a key; 7 with 5, or 0
    // with 0, gives an empty text.
    return (post.videoId() != 0) != (post.imageId() != 0) ? post.idVideoFirst().key() : QString();
}

CommunityCardCell::CommunityCardCell(QRectF frame) : Cell(frame) {
    setBackground(Qt::white);
    setBorder(Decoration::hairline(), QColor(0xd8, 0xdd, 0xe0));
    image_ = content()->addSubview(make<ImageView>());
    image_->setMode(ContentMode::Fill);
    image_->setUserInteraction(true);
    image_->setIdentifier("CardPicture");

    infoContainer_ = content()->addSubview(make<View>(QRectF(0, 0, width(), stripHeight)));
    author_ = infoContainer_->addLabel({6, 6, 70, 18}, "14,#000000");
    author_->setAlignment(Alignment::Left);
    postTime_ = infoContainer_->addLabel({78, 8, width() - 82, 14}, "9,#a4abae,right");
    title_ = infoContainer_->addLabel({6, 24, width() - 12, 14}, "10,#000000");
    title_->setAlignment(Alignment::Left);

    const auto likeBox = infoContainer_->addSubview(make<View>(QRectF(0, 38, 45, 23)));
    heart_ = likeBox->addIcon("diggs.png", {6, 5, 13, 13});
    heart_->setTag(DigNumLabel::iconTag);
    diggs_ = likeBox->addSubview(make<DigNumLabel>(QRectF(20, 5, 23, 13), "10,#5b5a5a,center"));
    const auto replyBox = infoContainer_->addSubview(make<View>(QRectF(45, 38, 45, 23)));
    replyBox->addIcon("comment.png", {6, 5, 13, 13});
    replys_ = replyBox->addSubview(make<ReplyNumLabel>(QRectF(20, 5, 23, 13), "10,#5b5a5a,center"));
    // The inner boxes are named as well as the strip, and all have their children by now.
    for (const Ref<View>& part : {infoContainer_, likeBox, replyBox}) part->rtlChilds();
}

void CommunityCardCell::show(const ForumPost& post) {
    // The picture gets what the strip leaves: in a card 260 high it takes 200, and the strip
    // starts at 200.
    setImageSize(width(), height() - stripHeight);
    author_->setText(post.nickname());
    postTime_->setText(DateUtils::getKindlyTime(post.addTime()));
    title_->setText(post.title());

    const QString id = listenIdOf(post);
    diggs_->setCount(post.diggs());
    // Set even when empty, so that a reused card does not keep the id of its former post.
    diggs_->setListenId(id);
    replys_->setCount(post.replies());
    replys_->setListenId(id);
    // This can turn the heart on but not off; prepareForReuse() does that.
    if (!id.isEmpty() && ProductTracker::sharedInstance()->isMediaDigged(id)) setUserDigged();

    const bool isVideo = !id.isEmpty() && post.videoId() != 0;
    // The code is looked for in the post's text. It is emptied for a picture, because
    // loadPicture() takes a code as the sign to add a play icon.
    vcode_ = isVideo ? KQImgHandler::scanVCode(post.content()) : QString();
    imageURL_ = id.isEmpty() || isVideo ? QString() : post.largeImageUrl();
    // A film has no picture address of its own here, so the still is derived from its code.
    // Without a code the address stays empty.
    if (!vcode_.isEmpty()) imageURL_ = KQImgHandler::getYoutubeClipImage(vcode_);
    loadPicture();
}

void CommunityCardCell::prepareForReuse() {
    // Otherwise a picture requested for the former post could still arrive in the card of the next
    // one.
    image_->cancelLoad();
    image_->setImage({});
    // Goes before removeAllSubviews(), as it also clears reload_, which would otherwise keep
    // pointing at a removed button. The call after it takes away the play icon.
    showReloadBtn(false);
    image_->removeAllSubviews();
    heart_->setContents(DigNumLabel::icon(false));
}

void CommunityCardCell::setImageSize(double width, double height) {
    image_->setFrame({0, 0, width, height});
    infoContainer_->setY(height);
}

void CommunityCardCell::setUserDigged() {
    heart_->setContents(DigNumLabel::icon(true));
}

void CommunityCardCell::loadPicture() {
    const auto finish = [this](const ImageView::Loaded& loaded) {
        image_->showLoadingSpin(false);
        // Runs on success too, where it removes a button left from a failed try.
        showReloadBtn(!loaded.image);
        if (!loaded.image) return log("get image error:" + loaded.error);
        // Added once the still is there, so a failed load shows the reload button without a play
        // icon.
        if (!vcode_.isEmpty()) image_->addPlayIcon(vcode_, false);
    };
    image_->showLoadingSpin(true);
    image_->load(TextUtil::fixUrlEncode4ImageUrl(imageURL_), {}, {.retryFailed = true}, {this, finish});
}

void CommunityCardCell::showReloadBtn(bool shown) {
    // The old button goes first in either case, so there is at most one, and a call with false is
    // harmless when there is none.
    if (reload_) std::exchange(reload_, nullptr)->removeFromSuperview();
    if (shown) reload_ = Decoration::addReloadButton(*image_, {this, &CommunityCardCell::tapReloadImage});
}

void CommunityCardCell::tapReloadImage() {
    IContext::debugLog("reload image:" + imageURL_);
    // The button goes before the new try starts; if that fails as well, loadPicture() brings it
    // back.
    showReloadBtn(false);
    loadPicture();
}
