/*
 * Lists wished products under a title bar that opens the choice of groups and switches between
 * cards and rows. Nothing is asked of the shop until loadIfNeeded runs; from then on requestPage
 * asks for the pages of whatever group_ holds, and didLoadPage brings the hearts' set in line with
 * what came. setGroup keeps group_, the selector and the title in step, so it has to run before a
 * load. Notices about single products are ignored while isLoadDataed_ is false, and reset returns
 * the page to that state after a login, a logout or a change of texts.
 */
#include "home/wishes/wish_list_page.h"

#include "analytics/kq_analytics.h"
#include "analytics/recommend_tracker.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "home/wishes/drawer_product_list.h"
#include "home/wishes/wish_drawer_look.h"
#include "home/wishes/wish_group_selector.h"
#include "home/wishes/wish_handler.h"
#include "home/wishes/wish_pages.h"
#include "platform/core/notifications.h"
#include "platform/queues/main_queue.h"
#include "ui/base/kelb_view_controller.h"
#include "user/language/language_handler.h"

namespace {

constexpr auto listModeKey = "right.wish.list.mode";
constexpr auto titleTapsKey = "WishArrow";
constexpr int tapsUntilHintIsKnown = 5;
// A first page with 10 products may have more behind it, while one with 9 is taken as the whole
// list.
constexpr int productsOfFullPage = 10;
constexpr double hintWidth = 10;
constexpr double hintGap = 5;

constexpr QChar rowsGlyph{0xf0ca};
constexpr QChar cardsGlyph{0xf009};
constexpr QChar chevronDown{0xf078};
constexpr QColor iconGray{0xaa, 0xaa, 0xaa};

DrawerProductList::Look lookFor(bool showsRows) {
    return showsRows ? DrawerProductList::Look::WishRow : DrawerProductList::Look::WishCard;
}

// An absent group stands for all groups. In English it gets the page's own title, in other
// languages the name that the selector gives it.
QString getGroupTitleDesc(const Json& group) {
    const bool namesWholeList = group.isAbsent() && LanguageHandler::isLangEn();
    return namesWholeList ? KQLanguage::get("PAGE.TITLE.RIGHT.WISH") : WishGroupSelector::nameOf(group);
}

// "(Warehouse) Lamp" is listed as "Lamp".
Json withoutNamePrefix(Json product) {
    const QString name = product.kq_productName();
    const qsizetype end = name.indexOf(')');
    // In "(Warehouse) Lamp" the bracket closes at 10 of 16 characters, so what follows is cut out
    // and trimmed to "Lamp". "(Warehouse)" alone closes at its last character and stays as it is,
    // since the name would otherwise be empty.
    if (name.startsWith('(') && end >= 0 && end < name.size() - 1)
        product.set("products_name", TextUtil::trimHead(name.mid(end + 1)));
    return product;
}

// Wishes made on another device are missing from the hearts' set. A first page that is not full is the whole list; else
// the set stays without the rest for a while, but what is listed must not have an empty heart.
void reconcileWishedIds(const Json& listed, bool isFirstPage) {
    const auto isKnown = [](const Json& product) { return WishHandler::isProdInWish(product.kq_productId()); };
    // When the set already has every listed product, neither a reload nor a notice is needed. This
    // is also the way out for an empty list.
    if (std::ranges::all_of(listed, isKnown)) return;
    // The reload has to come before the loop: it starts the set anew, and ids that were added
    // earlier would be lost with it.
    if (isFirstPage && listed.count() >= productsOfFullPage) WishHandler::reloadFromShop();
    for (const Json& product : listed) {
        // The id goes in before the notice is posted, so that an observer who asks the set about
        // this product already finds it there.
        WishHandler::addProdId(product.kq_productId());
        Notifications::post(Notify::wishProductReset, product.kq_productId());
    }
}

}  // namespace

// Builds the views without asking for products. A saved mode of 1 means rows; any other value, or
// none, means cards. showsRows_ has to be set by then, because the list is made with the look that
// follows from it.
WishListPage::WishListPage(QRectF frame, KelbViewController& screen)
    : View(frame), screen_(&screen), showsRows_(EXUtil::getVal(listModeKey).toInt() == 1) {
    setCss("#ffffff");
    const QRectF belowTitle = bounds().adjusted(0, WishDrawerLook::titleViewHeight(), 0, 0);
    list_ = addSubview(make<DrawerProductList>(belowTitle, screen, lookFor(showsRows_),
                                               PagedList::Request(this, &WishListPage::requestPage)));
    list_->setIdentifier("WishList");
    list_->onPage = {this, &WishListPage::didLoadPage};
    selector_ = addSubview(make<WishGroupSelector>(belowTitle, screen));
    selector_->onChoose = {this, &WishListPage::showGroup};
    drawTitleBar();
    observeNotifications();
}

// The frame is set first because the new bar takes its width from it. The old bar has to go, as
// drawTitleBar adds another one each time.
void WishListPage::rearrange(QRectF frame) {
    setFrame(frame);
    selector_->discardPanel();
    titleBar_->removeFromSuperview();
    drawTitleBar();
}

// Makes the bar and its labels anew, so title_, arrowHint_ and switchIcon_ point into the latest
// bar. Whether the arrow is still needed is decided again at each drawing, from the taps counted
// so far.
void WishListPage::drawTitleBar() {
    const double side = WishDrawerLook::titleViewHeight();
    titleBar_ = addSubview(make<View>(QRectF(0, 0, width(), side)));
    titleBar_->setIdentifier("WishTitleBar");
    titleBar_->setCss(WishDrawerLook::barStyle);
    titleBar_->addLineDown();
    titleBar_->onTap(this, &WishListPage::tapWishTopFilter);

    title_ = titleBar_->addSubview(make<Label>(titleBar_->bounds()));
    title_->setCss("b14,black");
    const bool needsHint = !EXUtil::isTimeUse(titleTapsKey, tapsUntilHintIsKnown);
    // Without a hint the field is set to null, not left alone: after rearrange it would still
    // point to the arrow of the removed bar.
    arrowHint_ =
        needsHint ? Decoration::addGlyph(*titleBar_, {0, 0, hintWidth, side}, chevronDown, 9, iconGray) : nullptr;
    // Needs title_ and arrowHint_ from above, since it places both.
    updateGroupTitle();

    switchIcon_ = Decoration::addGlyph(*titleBar_, {width() - side, 0, side, side}, cardsGlyph, 14, iconGray);
    switchIcon_->setAlignment(Alignment::Center);
    switchIcon_->setIdentifier("WishListMode");
    switchIcon_->onTap(this, &WishListPage::tapWishSwitchListMode);
    switchIcon_->rtlToParent();
    updateSwitchIcon();
}

// Fits the title to its text and puts the arrow behind it. Positions are worked out from the left
// each time and mirrored afterwards, so the method can be called again for a new name.
void WishListPage::updateGroupTitle() {
    title_->setText(getGroupTitleDesc(group_));
    title_->fitWidth();
    title_->setX(10);
    // Leaves room for the arrow and the square switch icon. With a width of 320 and a bar height
    // of 44 the title gets at most 251: it ends at 261, the arrow takes 266 to 276, and there the
    // icon begins.
    title_->setWidth(std::min(title_->width(), width() - title_->x() - hintGap - hintWidth - titleBar_->height()));
    title_->setAlignment(Alignment::Left);
    if (arrowHint_) {
        arrowHint_->setX(title_->right() + hintGap);
        arrowHint_->rtlToParent();
    }
    // Comes after the arrow has been placed, because that uses the title's right edge as it was
    // before mirroring.
    title_->rtlToParent();
}

void WishListPage::updateSwitchIcon() {
    // The icon shows the present mode, not the one that a tap leads to.
    switchIcon_->setText(showsRows_ ? rowsGlyph : cardsGlyph);
}

void WishListPage::tapWishTopFilter() {
    EXUtil::increaseTimeUse(titleTapsKey);
    selector_->toggle();
    // Made invisible rather than removed, so the field stays valid until the bar is drawn again.
    if (arrowHint_) arrowHint_->setAlpha(0);
}

// The flag is turned first, as the icon, the saved value and the new look are all taken from it.
// The constructor reads the saved value at the next start.
void WishListPage::tapWishSwitchListMode() {
    showsRows_ = !showsRows_;
    updateSwitchIcon();
    EXUtil::setKey(listModeKey, showsRows_ ? "1" : "0");
    KQAnalytics::logEvent("My_WishList", showsRows_ ? "List_Mode_To_Row" : "List_Mode_To_Card");
    list_->configRightWishLayout(lookFor(showsRows_));
}

// Reads group_ when a page is asked for, so later pages belong to the group that is set at that
// moment.
Ref<CloudFuture> WishListPage::requestPage(int page, const KQCloud::Finish& finish) {
    return WishPages::ask(*screen_.ref(), WishGroupSelector::idOf(group_), page, finish);
}

void WishListPage::loadIfNeeded() {
    // Set when the load is asked for, not when it succeeds. A second call during the load
    // therefore does nothing, and a failed load does not clear it.
    if (std::exchange(isLoadDataed_, true)) return;
    setGroup({});
    needsReconciling_ = true;
    list_->loadFirstPage(PagedRows::Wait::PageLoading);
}

// A refresh may have overtaken the first load.
void WishListPage::didLoadPage(const PagedList::Page& page) {
    // The exchange runs only for a page that came, so after a failure the next good page still
    // counts as the first. Later pages pass false: they add missing ids but do not reload the set.
    if (!page.failed()) reconcileWishedIds(list_->products(), std::exchange(needsReconciling_, false));
}

void WishListPage::setGroup(const Json& group) {
    group_ = group;
    selector_->setCurrentGroup(group);
    updateGroupTitle();
}

void WishListPage::showGroup(const Json& group) {
    // Has to be compared before setGroup overwrites group_. Choosing the same group again only
    // refreshes the rows.
    const bool isOtherGroup = WishGroupSelector::idOf(group) != WishGroupSelector::idOf(group_);
    setGroup(group);
    isOtherGroup ? list_->loadFirstPage(PagedRows::Wait::Pull) : list_->refresh();
}

void WishListPage::reset() {
    isLoadDataed_ = false;
    setGroup({});
    list_->clearRows();
    selector_->hideWishFilterView();
    selector_->setGroupDataToDirty();
}

// The shop can take its time for a change of language or currency, and the drawer may be open by then.
void WishListPage::onNotifyTextsChange() {
    reset();
    // Posted, so that it starts after the present call has returned. If language and currency both
    // announce a change before it runs, the second posted call finds isLoadDataed_ set and asks
    // for nothing.
    if (screen_->isShown()) MainQueue::post({this, &WishListPage::loadIfNeeded});
}

void WishListPage::observeNotifications() {
    Notifications::observe(Notify::wishProductAdded, this, &WishListPage::onNotifyWishProductAdded);
    Notifications::observe(Notify::wishProductRemoved, this, &WishListPage::onNotifyWishProductRemoved);
    Notifications::observe(Notify::wishAddPriceAlert, this, &WishListPage::onNotifyWishAddPriceAlert);
    Notifications::observe(Notify::wishRemovePriceAlert, this, &WishListPage::onNotifyWishRemovePriceAlert);
    Notifications::observe(Notify::wishGroupReload, this, &WishListPage::onNotifyWishGroupReload);
    Notifications::observe(Notify::userLoginedByUserClick, this, &WishListPage::reset);
    Notifications::observe(Notify::userLogout, this, &WishListPage::reset);
    Notifications::observe(Notify::languageChange, this, &WishListPage::onNotifyTextsChange);
    // All that a change of currency announces; the prices of the list are texts in the former one.
    Notifications::observe(Notify::reloadIndex, this, &WishListPage::onNotifyTextsChange);
}

// A product that comes before the first load is left to that load. Afterwards the groups are
// marked as out of date in any case, even if the notice carries no usable product.
void WishListPage::onNotifyWishProductAdded(const Json& product) {
    if (!isLoadDataed_) return;
    selector_->setGroupDataToDirty();
    if (!TextUtil::isDictionaryNoNULL(product)) return;
    const QString groupId = product.safeString("wish_group_id");
    // Into which group a heart saves is up to the shop. She finds the product among all.
    if (!group_.isAbsent() && groupId.isEmpty()) return showGroup({});
    // With all groups shown, the product goes to the top whatever its group. With group 7 shown,
    // one saved into 7 goes to the top, and one saved into 9 leaves the rows as they are.
    if (group_.isAbsent() || groupId == WishGroupSelector::idOf(group_)) list_->putFirst(withoutNamePrefix(product));
}

void WishListPage::onNotifyWishProductRemoved(const ProductOrId& product) {
    if (!isLoadDataed_) return;
    list_->removeProduct(product.id());
    // A bare id is enough to take the row out, but the history needs the product itself.
    if (product.json().isDict()) {
        RecommendTracker::sharedInstance()->addVisHistorySync(product.json());
        onMovedToHistory();
    }
    // The last row that was loaded need not be the last one the shop has, so an emptied list asks
    // again.
    if (list_->rows()->isEmpty()) list_->refresh();
    selector_->setGroupDataToDirty();
}

// The group that is shown may have another name now, or be gone.
void WishListPage::onNotifyWishGroupReload() {
    selector_->setGroupDataToDirty();
    // Falls back to all groups. If these are shown already, their rows stay.
    if (isLoadDataed_ && !group_.isAbsent()) showGroup({});
}

void WishListPage::onNotifyWishAddPriceAlert(const Json& product) {
    if (isLoadDataed_ && TextUtil::isDictionaryNoNULL(product)) list_->setPriceAlert(product.kq_productId(), true);
}

void WishListPage::onNotifyWishRemovePriceAlert(const Json& product) {
    if (isLoadDataed_ && TextUtil::isDictionaryNoNULL(product)) list_->setPriceAlert(product.kq_productId(), false);
}
