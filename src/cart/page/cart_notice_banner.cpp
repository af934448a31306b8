/*
 * Builds the strip that shows the shop's notice, decides whether it is wanted at all, and
 * remembers the one that was closed. Closing stores the notice's id under a fixed key, and
 * isWanted holds later notices against that id. The view does not leave the page by itself: it
 * calls onClose, and its owner moves it away.
 */
#include "cart/page/cart_notice_banner.h"

#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "cart/cart_look.h"
#include "routing/route_handler.h"
#include "toolkit/pictures/image_view.h"
#include "ui/style/decoration.h"

namespace {

constexpr auto closedNoticeKey = "CartNoticesID";
constexpr double closeSide = 50;
constexpr double iconSide = 30;

}  // namespace

// Only the latest closed id is kept: after "7" and then "8" are closed, "7" would be wanted again.
// A notice without an id is not held back by any stored one.
bool CartNoticeBanner::isWanted(const Json& notice) {
    const QString closed = EXUtil::getVal(closedNoticeKey);
    return TextUtil::isDictionaryNoNULL(notice) && (closed.isEmpty() || closed != notice.safeString("notices_id"));
}

CartNoticeBanner::CartNoticeBanner(const Json& notice)
    : View(QRectF(0, 0, Decoration::screenWidth(), 0)), notice_(notice) {
    setIdentifier("CartNotice");
    const QString icon = notice.safeString("image");
    const double textX = icon.isEmpty() ? 10 : 50;
    const auto text = addSubview(make<View>(QRectF(0, 0, width() - closeSide, 0)));
    text->onTap(this, &CartNoticeBanner::tapText);
    const auto label = text->addLabel({textX, 0, text->width() - textX - 10, 0}, "14,#accent,line0,fitHeight",
                                      notice.safeString("content"));
    // The strip grows with the wrapped text but never gets lower than the cross: a label of 24
    // gives 50, one of 60 gives 80.
    setHeight(std::max(closeSide, label->height() + 20));
    text->setHeight(height());
    label->setCenterY(height() / 2);
    if (!icon.isEmpty()) {
        const auto picture = make<ImageView>(QRectF(10, (height() - iconSide) / 2, iconSide, iconSide));
        CartLook::showPicture(*text->addSubview(picture), TextUtil::fixUrlEncode4ImageUrl(icon));
    }
    text->rtlChilds();

    const auto cross = addSubview(make<View>(QRectF(text->right(), 0, closeSide, height())));
    cross->setIdentifier("CartNoticeClose");
    cross->addIcon("ic_small_delete", iconSide, 0);
    cross->onTap(this, &CartNoticeBanner::close);
    addLineDown();
    rtlChilds();
}

void CartNoticeBanner::tapText() {
    if (const QString link = notice_.safeString("link"); !link.isEmpty())
        RouteHandler::canHandelURLByString(Link::ofShop(link));
    // Separate from the link, so a notice without one can still close on a tap.
    if (notice_.safeString("tapThenHide") == u"1") close();
}

void CartNoticeBanner::close() {
    // The owner may take a while to slide the strip away, and a second tap must not call onClose
    // again.
    setUserInteraction(false);
    if (const QString id = notice_.safeString("notices_id"); !id.isEmpty()) EXUtil::setKey(closedNoticeKey, id);
    onClose();
}
