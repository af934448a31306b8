/*
 * Shows one forum post with its replies and lets the customer like, answer and share it. initDatas
 * starts a load; its first page reaches drawIt, which stores the record in topicJson_ and builds
 * the header and the bottom bar anew. A posted reply or a like with an unknown outcome leads back
 * to initDatas. post_ never changes and is what requests and replies go by, while shownKind_ may
 * change with the content and affects drawing alone.
 */
#include "community/media_topic_view_controller.h"

#include <QUrl>

#include "analytics/product_tracker.h"
#include "analytics/statbox_tracker.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "app/util/app_utils.h"
#include "community/topic/media_topic_rows.h"
#include "community/topic/reply_table.h"
#include "community/topic/topic_bottom_bar.h"
#include "community/topic/topic_reply_view_controller.h"
#include "platform/core/notifications.h"
#include "platform/store/settings.h"
#include "platform/text/format.h"
#include "routing/route_handler.h"
#include "routing/web/kq_text_handler.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/overlays/share_sheet.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/touch/recognizer.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"

namespace {

// Empty for a PostId that tests false. The id is percent-encoded so that a character such as &
// cannot split the query; the encoded form is plain ASCII, so Latin-1 loses nothing.
QString webAddressOf(const PostId& post) {
    if (!post) return {};
    return format("https://%@/index.php?com=review&t=showReviews&type=%@&%@=%@", Settings::text("hosts.mobileWeb"),
                  post.typeName(), post.parameter(), QString::fromLatin1(QUrl::toPercentEncoding(post.id)));
}

}  // namespace

Ref<MediaTopicViewController> MediaTopicViewController::withTopicId(const QString& topicId, bool isShowProductInfo) {
    return make<MediaTopicViewController>(PostId{PostKind::Topic, topicId}, isShowProductInfo);
}

Ref<MediaTopicViewController> MediaTopicViewController::withImageId(const QString& imageId, bool isShowProductInfo) {
    return make<MediaTopicViewController>(PostId{PostKind::Image, imageId}, isShowProductInfo);
}

Ref<MediaTopicViewController> MediaTopicViewController::withVideoId(const QString& videoId, bool isShowProductInfo) {
    return make<MediaTopicViewController>(PostId{PostKind::Video, videoId}, isShowProductInfo);
}

// shownKind_ starts as the kind asked for, until drawIt has seen the content of a topic.
MediaTopicViewController::MediaTopicViewController(const PostId& post, bool isShowProductInfo)
    : post_(post), isShowProductInfo_(isShowProductInfo), shownKind_(post.kind) {}

void MediaTopicViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("PAGE.TITLE.VIEWTOPIC"));
    addRightWithImage("ic_share_normal", {this, &MediaTopicViewController::tapShareTopic});

    // Leaves a strip of the bar's height free at the bottom, where drawIt puts the bar.
    const QRectF frame = containerView()->bounds().adjusted(0, 0, 0, -TopicBottomBar::barHeight);
    table_ = containerView()->addSubview(make<ReplyTable>(frame, *this, post_));
    table_->insertion = RowAnimation::Bottom;
    table_->heightFor = [width = int(frame.width())](const Json& row) {
        return double(TopicReplyCell::heightFor({row}, width));
    };
    // Reads shownKind_ through this at the time of drawing, so cells filled after drawIt follow
    // the kind it found.
    table_->setCell<TopicReplyCell>(
        {this, [this](TopicReplyCell& cell, const Ref<Record>& row) { cell.show({row->json}, shownKind_); }});
    // Later pages bring just more replies, so the post is drawn from the first. The view is
    // tracked even if that page failed; a failure then leaves standing what was drawn before.
    table_->onPage = {this, [this](const PagedRows::Page& page) {
                          if (!page.isFirst) return;
                          StatboxTracker::sharedIntance()->trackCall(ReplyTable::detailPath(post_.kind), className());
                          if (page.failed()) return;
                          drawIt(page.reply["result"]);
                          lookOnLastPage(page.reply["result"]);
                      }};
    lookIn(*table_);
    // Last, because the load reports through onPage and the cells set up above.
    initDatas();
}

// Above a product's page the screen leaves its class name in the session and pops without
// animation. In other cases, also without a stack or a screen below, the base class goes back.
void MediaTopicViewController::doBackPrev() {
    const Ref<NavigationController> stack = navigationController();
    const Ref<ViewController> below = stack ? stack->backViewController() : nullptr;
    if (!below || below->className() != u"ProdDetailNewViewController") return KelbViewController::doBackPrev();
    ctx->session->lastPopViewControllerClass = className();
    stack->pop(false);
}

void MediaTopicViewController::initDatas() {
    table_->loadAnew();
}

void MediaTopicViewController::drawIt(const Json& result) {
    topicJson_ = result["topic"];
    // The old bar goes before the new record is judged, so a reply without a topic leaves neither
    // bar nor visible table. The exchange empties bottomBar_ at once, and the next call cannot
    // remove the same bar twice.
    if (bottomBar_) std::exchange(bottomBar_, nullptr)->removeFromSuperview();
    table_->setAlpha(topicJson_.isDict() ? 1 : 0);
    if (!topicJson_.isDict()) return;

    const ForumPost post{topicJson_};
    // Only a topic can change its look, by its unescaped content; a picture or film keeps the kind
    // it was opened with.
    if (post_.kind == PostKind::Topic) shownKind_ = kindOfContent(KQTextHandler::unescapeHtml(post.content()));
    // An empty Json stands for no product, whether the caller did not want one or the reply has
    // none.
    const Json product = isShowProductInfo_ && result["product"].count() > 0 ? result["product"] : Json();
    table_->setHeaderView(make<TopicPostView>(table_->width(), post, shownKind_, product));
    table_->setContentOffset({0, 0});

    // Made after each load because it takes its counts when constructed.
    const auto bar = make<TopicBottomBar>(QRectF(0, table_->bottom(), table_->width(), TopicBottomBar::barHeight),
                                          recordId(), post.diggs(), result["reply_count"].toInt());
    bar->onLike = {this, &MediaTopicViewController::tapMediaDig};
    bar->onReply = {this, &MediaTopicViewController::tapReply};
    bottomBar_ = containerView()->addSubview(bar);
}

// There stands the newest reply.
void MediaTopicViewController::lookOnLastPage(const Json& result) {
    // The number of replies on the first page serves as the page size. With 45 replies and 20 to a
    // page, (45 - 1) / 20 + 1 gives page 3; with 40 it gives 2, where leaving out the - 1 would
    // ask for an empty page 3. If all replies fit on the first page nothing is fetched, and the
    // test for 0 also keeps the division valid.
    const qint64 count = result["reply_count"].toInt(), pageSize = result["reply"].count();
    if (!isLooking() || pageSize == 0 || count <= pageSize) return;
    const Json params{{post_.parameter(), post_.id}, {"page", (count - 1) / pageSize + 1}};
    httpGet(ReplyTable::detailPath(post_.kind), params, [this](const Json& reply) {
        // The rows are only looked at; they do not join the table, which would otherwise show them
        // out of order.
        for (const Json& row : reply["result"]["reply"]) lookAt(row);
    });
}

// Takes the id from the loaded record, so it has a meaning only after drawIt has stored one.
PostId MediaTopicViewController::recordId() const {
    return {post_.kind, topicJson_.safeString(post_.parameter())};
}

// The like outlives this screen: the cards below it still have to hear of it.
void MediaTopicViewController::tapMediaDig() {
    const PostId liked = recordId();
    const auto path =
        liked.kind == PostKind::Image ? "/index.php?com=review&t=digImage" : "/index.php?com=review&t=digVideo";
    // Captures the key and not the screen, which may be gone when the answer comes. The
    // notification makes the like labels and the lists' records with this key count up.
    const auto didLike = [key = liked.key()](const Json& reply) {
        AlertUtils::ok(reply.msg());
        Notifications::post(Notify::digHappened, key);
        ProductTracker::sharedInstance()->markMediaDiggedGCD(key);
    };
    // The like may or may not have been counted, so the post is loaded again to show the server's
    // number rather than a guess.
    const auto lookAgain = [reload = Callback<>(this, &MediaTopicViewController::initDatas)] {
        tellAnswerLost();
        reload();
    };
    // The overlay is held weakly and tested before it is hidden, as it may have gone before the
    // answer arrives.
    KQCloud::changeByGet(path, {{liked.parameter(), liked.id}},
                         {.done = didLike,
                          .refused = tellRefusal,
                          .unknown = lookAgain,
                          .always =
                              [hud = weak(showHUD())] {
                                  if (hud) hud->hide(true);
                              },
                          .onceFor = liked.id});
}

// Answers post_, so a topic drawn as a picture or film is still answered as a topic. The reply
// screen receives the callback by which this one can load again.
void MediaTopicViewController::tapReply() {
    const Callback<> reload{this, &MediaTopicViewController::initDatas};
    RouteHandler::loginThenGoToVC(make<TopicReplyViewController>(post_, reload));
}

// Without a loaded record there is no title to share, so the tap is ignored.
void MediaTopicViewController::tapShareTopic(Recognizer& tap) {
    if (!topicJson_.isDict()) return;
    ShareSheet::show({ForumPost{topicJson_}.title(), AppUtils::takeSnapshot(view()), webAddressOf(post_)}, tap.view());
}
