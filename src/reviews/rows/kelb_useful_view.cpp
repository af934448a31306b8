/*
 * Shows the vote buttons with their counts and sends a vote to the shop. The constructor settles
 * whether the record is a film or a review, and this decides the width, the buttons, the count
 * that is read and the request that is sent. An accepted vote raises the shown count and drops the
 * kept reply, so that the old counts are not read from it again.
 */
#include "reviews/rows/kelb_useful_view.h"

#include "app/core/i_context.h"
#include "app/net/shop_change.h"
#include "app/store/cache_handler.h"
#include "platform/core/saturated.h"
#include "platform/store/memory_cache.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/style/decoration.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"
#include "user/user_handler.h"

struct KelbUsefulView::Choice {
    const char* field;
    const char* identifier;
    const char* icon;
    const char* pressedIcon;
    // What such a vote on a review adds to the customer's value score.
    int score;
};

const KelbUsefulView::Choice KelbUsefulView::good{"good", "VoteGood", "ico_review_useful_normal",
                                                  "ico_review_useful_press", 1};
const KelbUsefulView::Choice KelbUsefulView::bad{"bad", "VoteBad", "ico_review_useless_normal",
                                                 "ico_review_useless_press", -3};

namespace {

// The reply may lie in memory and in the day store, and either copy would bring the old counts
// back. Films pass an empty URL and have nothing to drop.
void dropKeptReply(const QString& url) {
    if (url.isEmpty()) return;
    MemoryCache::shared().remove(url);
    IContext::getCtx()->cacheHandler->dayStore.remove(url);
}

}  // namespace

// A record with a reviews_id is a review even if its topic_type says video. isVideo_ is worked out
// from reviewId_, which therefore has to be declared before it.
KelbUsefulView::KelbUsefulView(const QString& cacheURL, const Json& reviewJson)
    : cacheURL_(cacheURL),
      reviewId_(reviewJson.safeString("reviews_id")),
      isVideo_(reviewId_.isEmpty() && reviewJson.safeString("topic_type") == "video"),
      videoId_(reviewJson.safeString("video_id")) {
    const double width = isVideo_ ? 50 : 100;
    setFrame(QRectF(Decoration::screenWidth() - width, 0, width, 40));
    addButton(good, {0, 0, 50, 40}, reviewJson[isVideo_ ? "diggs" : "good"].toInt());
    if (!isVideo_) addButton(bad, {50, 0, 50, 40}, reviewJson["bad"].toInt());
    rtlChilds();
}

void KelbUsefulView::addButton(const Choice& choice, QRectF frame, qint64 count) {
    const auto button = addSubview(make<View>(frame));
    button->setIdentifier(choice.identifier);
    const auto icon = button->addIcon(choice.icon, QRectF(0, 20, 16, 16));
    const auto label = button->addLabel(QRectF(16, 20, 34, 16), "12,#quiet,center", format("(%i)", count));
    if (count >= 99) label->autoFontSize();
    button->rtlChilds();

    // Holding the choice by reference works because both choices are static and outlive every
    // button.
    const Callback<> showAccepted = [&choice, icon, label, count] {
        icon->setContents(Image::named(choice.pressedIcon));
        // Counts from the number that was drawn, so 7 becomes 8 however often this runs. The sum
        // stops at the largest value where a plain addition would overflow.
        label->setText(format("(%i)", saturatedSum(count, 1)));
        label->autoFontSize();
    };
    button->onTap(this, [this, &choice, showAccepted] { vote(choice, showAccepted); });
}

void KelbUsefulView::vote(const Choice& choice, const Callback<>& showAccepted) const {
    IContext& ctx = *IContext::getCtx();
    // The login page opens in place of the vote, which is not sent afterwards from here.
    if (!ctx.user->isLogined) return ctx.rootNavController->push(LoginViewController::withAutoBack());
    if (!isVideo_ && reviewId_.isEmpty()) return;

    // Copies what it needs and does not capture the view, so the reply can still be handled when
    // the row is gone. A film's score of 0 skips the rating.
    const auto didVote = [score = isVideo_ ? 0 : choice.score, cacheURL = cacheURL_, showAccepted](const Json& reply) {
        if (score != 0) UserHandler::rateUserValue(score);
        showAccepted();
        AlertUtils::ok(reply.msg());
        dropKeptReply(cacheURL);
    };
    // The list then loads with the count that the shop has.
    const auto lookAgain = [cacheURL = cacheURL_] {
        // The vote may or may not have counted, so the shown number and the customer's score are
        // left alone.
        tellAnswerLost();
        dropKeptReply(cacheURL);
    };
    // The HUD appears while these arguments are built, before the request is made, and is hidden
    // in .always.
    KQCloud::changeByGet(
        isVideo_ ? "/index.php?com=review&t=digVideo" : "/index.php?com=detail&t=voteReview",
        isVideo_ ? Json{{"video_id", videoId_}} : Json{{"reviews_id", reviewId_}, {"field", choice.field}},
        {.done = didVote,
         .refused = tellRefusal,
         .unknown = lookAgain,
         .always = [hud = KQUIHandler::showHUD()] { hud->hide(); },
         .onceFor = isVideo_ ? videoId_ : reviewId_});
}
