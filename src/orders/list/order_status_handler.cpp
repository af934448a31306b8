/*
 * Turns the page's title into a popup menu of statuses, and keeps title, arrow and menu in step.
 * drawIt puts a row with the sum of all counts before the statuses and connects the title's tap to
 * the menu. A choice comes back through popupRowSelector, which renames the title and calls
 * onSelect. statusArray_ holds the menu's rows, with "All" at index 0; when a count changes, the
 * selector is given the array again.
 */
#include "orders/list/order_status_handler.h"

#include "app/core/kq_language.h"
#include "orders/order_record.h"
#include "platform/core/saturated.h"
#include "toolkit/text/label.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/style/decoration.h"

namespace {

constexpr QChar downTriangle{0xf0dd};

bool isSame(const QString& a, const QString& b) {
    return a.compare(b, Qt::CaseInsensitive) == 0;
}

}  // namespace

OrderStatusHandler::OrderStatusHandler(KelbViewController& page)
    : page_(&page), navTitle_(page.topNavBar()->titleLabel()) {}

OrderStatusHandler::~OrderStatusHandler() = default;

void OrderStatusHandler::drawIt(const Json& countInfo, const QString& chosenStatusId) {
    // The old menu goes before the counts are looked at, so a reply without counts leaves no
    // outdated menu behind.
    removeMenu();
    statusArray_ = countInfo.toList();
    if (statusArray_.count() == 0 || !page_) return;

    int sum = 0;
    // Counts of 3 and 4 give "All" 7. The sum is taken before that row is inserted, or it would
    // count itself.
    for (const Json& entry : statusArray_) sum = saturatedSum(sum, entry.intValueForKey("count"));
    statusArray_.insert(0, {{"count", sum}, {"status_id", ""}, {"status_name", KQLanguage::get("ALL")}});

    selector_ = page_->view()->addSubview(PopupRowSelector::withMenus(statusArray_, KelbNaviBar::barHeight));
    selector_->setZPosition(std::numeric_limits<float>::max());
    selector_->setDelegate(this);
    navTitle_->onTap(selector_.get(), &PopupRowSelector::showHide);
    downIcon_ = Decoration::addGlyph(*navTitle_->superview(), {0, 0, 14, 40}, downTriangle, 14, 0x757575);
    downIcon_->setIdentifier("OrderStatusArrow");
    // Needs downIcon_, which it places beside the title.
    reloadNavTitle({});
    if (!chosenStatusId.isEmpty()) setInitVcOrdersID(chosenStatusId);
}

void OrderStatusHandler::removeMenu() {
    if (!selector_) return;
    // Without this the title would keep its tap on the removed selector, and the next drawIt would
    // add a second one.
    navTitle_->removeAllGestureRecognizers();
    std::exchange(selector_, nullptr)->removeFromSuperview();
    std::exchange(downIcon_, nullptr)->removeFromSuperview();
    reloadNavTitle({});
}

// found stays -1 when no entry has this id. A row without a name is treated the same way: nothing
// is marked, and the title is that of the page.
void OrderStatusHandler::setInitVcOrdersID(const QString& statusId) {
    int found = -1;
    for (int index = 0; found < 0 && index < statusArray_.count(); ++index)
        if (isSame(statusArray_.at(index).safeString("status_id"), statusId)) found = index;
    const QString name = statusArray_.at(found).safeString("status_name");
    selector_->setDefaultSelected(name.isEmpty() ? -1 : found);
    reloadNavTitle(name);
}

void OrderStatusHandler::setDefaultNavTitle() {
    if (selector_) selector_->setDefaultSelected(0);
    reloadNavTitle({});
}

void OrderStatusHandler::reloadNavTitle(const QString& statusName) {
    const bool isAll = statusName.isEmpty() || statusName == KQLanguage::get("ALL");
    navTitle_->setText(isAll ? KQLanguage::get("PAGE.TITLE.MYORDERS") : statusName);
    if (!downIcon_) return;
    // The text is set first, as the arrow stands 6 after its end. With the title at 60 and 200
    // wide, a text ending at 120 puts the arrow at 186; one ending at 250 is held to the label's
    // edge, which gives 266.
    downIcon_->setX(navTitle_->x() + std::min(navTitle_->getFontMaxRightPosX(), navTitle_->width()) + 6);
    downIcon_->rtlToParent();
}

// Takes one order off "All" and off the status with the order's status name. From "All" 5 and a
// status with 1, "All" 4 remains and the status leaves the menu. "All" stays even at 0, and a
// stored count does not fall below 0.
void OrderStatusHandler::deleteOrderStatusCount(const Json& order) {
    if (!selector_) return;
    const auto countDown = [this](int index) {
        const int left = saturatedSum(statusArray_.at(index).intValueForKey("count"), -1);
        statusArray_.setAt(index, Json(statusArray_.at(index)).set("count", std::max(0, left)));
        return left;
    };
    countDown(0);
    const QString statusName = OrderRecord{order}.statusName();
    for (int index = 1; !statusName.isEmpty() && index < statusArray_.count(); ++index) {
        if (!isSame(statusArray_.at(index).safeString("status_name"), statusName)) continue;
        // Removing an entry moves the later ones up, which does no harm as the loop ends here.
        if (countDown(index) <= 0) statusArray_.removeAt(index);
        break;
    }
    selector_->reloadMenusSource(statusArray_);
}

void OrderStatusHandler::popupRowSelector(PopupRowSelector&, const Json& item, int) {
    reloadNavTitle(item.safeString("status_name"));
    onSelect(item.intValueForKey("status_id"));
}

QString OrderStatusHandler::getMenuName(PopupRowSelector&, const Json& item) {
    // A status without a count shows its bare name, with no empty brackets.
    const QString count = item.safeString("count");
    return item.safeString("status_name") + (count.isEmpty() ? QString() : format(" (%@)", count));
}
