/*
 * Shows one group's products page by page, with editing and sharing. viewDidLoad wires the list,
 * the editor and the cells together once, and navGroup then starts the loading for the group.
 * takePage picks up the share link from the replies and ends the loading state, until which the
 * edit button does nothing. The request and the cells read group_ when they run, so navGroup can
 * switch groups without wiring anything again.
 */
#include "home/wishes/wish_list_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "home/wishes/wish_button.h"
#include "home/wishes/wish_group.h"
#include "home/wishes/wish_group_editor.h"
#include "home/wishes/wish_pages.h"
#include "platform/queues/main_queue.h"
#include "product/page/stick_bottom_cart.h"
#include "routing/share/share_handler.h"
#include "toolkit/touch/recognizer.h"
#include "ui/base/alert_utils.h"
#include "ui/base/paged_products.h"
#include "ui/cells/prod_cell.h"

WishListViewController::WishListViewController(const Ref<WishGroup>& group) : group_(group) {}

void WishListViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    StatboxTracker::sharedIntance()->trackCall("", className());

    // Looks up the group's id at each request, not once here, so the list follows group_ after
    // navGroup has replaced it.
    const PagedRows::Request request(
        this, [this](int page, const Finish& finish) { return WishPages::ask(*this, group_->groupId, page, finish); });
    list_ = view()->addSubview(make<PagedProducts>(containerView()->frame(), *this, initListStyle, request));
    editor_ = make<WishGroupEditor>(this, list_);
    list_->setIdentifier("WishGroupList");
    list_->enablePull();
    WishPages::fill(list_);
    list_->asksEmptyPageAgain = true;
    list_->useNoDatasView();
    list_->onPage = {this, &WishListViewController::takePage};
    // productCell keeps the list's own way of making cells, taken before the assignment replaces
    // it. The heart then learns which group it belongs to, and the editor decorates the finished
    // cell.
    list_->cellFor = {this, [this, productCell = list_->cellFor](const Ref<Record>& row, IndexPath path) {
                          const Ref<Cell> cell = productCell(row, path);
                          if (const auto product = cell.as<ProdCell>()) product->wishBtn->setGroupId(group_->groupId);
                          editor_->decorate(*cell, row);
                          return cell;
                      }};
    list_->onSelect = {this, [this](const Ref<Record>& row) {
                           editor_->isSelecting() ? editor_->flip(row) : list_->openProduct(row);
                       }};
    Notifications::observe(Notify::wishGroupChange, this, &WishListViewController::onNotifyWishGroupChange);
    // Comes last, because navGroup needs both list_ and editor_ and starts the first load.
    navGroup(group_);
}

// A null group becomes a new WishGroup, so the code below can read its fields. Before viewDidLoad
// the group is only stored, and viewDidLoad calls this again. Rows and share handler of the former
// group are dropped before the new load.
void WishListViewController::navGroup(const Ref<WishGroup>& group) {
    group_ = group ? group : make<WishGroup>();
    if (!list_) return;
    shareHandler_ = nullptr;
    editor_->setGroup(group_);
    setRightButtonEdit();
    setNaviTitle(group_->name);
    list_->clearRows();
    isLoadingData_ = true;
    // Of a group without an id nothing will come, so nothing spins.
    list_->setHidden(group_->groupId.isEmpty());
    if (!list_->hidden()) return list_->loadFirstPage(PagedRows::Wait::PageLoading);
    AlertUtils::error("Group id is empty.");
}

// The first good page replaces the share link; later ones fill it in only if it is still empty.
// The loading state ends after a failure too, so that editing is not blocked. The floating box is
// made once, when there are rows to share.
void WishListViewController::takePage(const PagedList::Page& page) {
    // After a failed first page a pull brings the link.
    if (!page.failed() && (isLoadingData_ || group_->shareURL.isEmpty()))
        group_->shareURL = page.reply.safeString("share_url");
    isLoadingData_ = false;
    if (!btnShare_ && !list_->rows()->isEmpty()) createBottomShare();
}

void WishListViewController::setRightButtonEdit() {
    // While the first page is on its way the tap is ignored and the button stays as it is.
    addRightMenu(KQLanguage::get("EDIT"), [this] {
        if (isLoadingData_) return;
        editor_->doEdit();
        setRightButtonSaveAndCancel();
    });
}

void WishListViewController::setRightButtonSaveAndCancel() {
    addRightMenu(KQLanguage::get("DONE"), [this] {
        editor_->doCancel();
        setRightButtonEdit();
    });
}

void WishListViewController::onNotifyWishGroupChange() {
    // A hidden list belongs to a group without an id, for which there is nothing to ask.
    if (!list_->hidden()) list_->refresh();
}

void WishListViewController::createBottomShare() {
    const auto box = view()->addSubview(make<View>(QRectF(10, view()->height() - 50, 100, 40)));
    box->setBackground(QColor::fromRgbF(0, 0, 0, 0.8f));
    box->setCornerRadius(4);
    box->setClips(true);

    const auto share = box->addSubview(make<View>(QRectF(0, 0, 50, 40)));
    share->setIdentifier("WishGroupShare");
    share->onTap(this, &WishListViewController::shareWishlist);
    btnShare_ = share->addIcon("sharew", {19, 9, 15, 21});
    box->addSubview(make<View>(QRectF(50, 5, 1, 30)))->setBackground(QColor::fromRgbF(1, 1, 1, 0.3f));
    box->addSubview(make<StickBottomCart>(QRectF(50, 0, 50, 40)));
}

void WishListViewController::shareWishlist(Recognizer& tap) {
    btnShare_->setContents(Image::named("sharew_on"));
    MainQueue::after(0.3, this, [this] { btnShare_->setContents(Image::named("sharew")); });
    if (list_->rows()->isEmpty()) return (void)AlertUtils::error(KQLanguage::get("MSG.WISHLIST.ISEMPTY"));

    Json products = Json::list();
    // Only the rows loaded so far are shared, not pages that have yet to be fetched.
    for (const Ref<Record>& row : list_->rows()->records) products.append(row->json);
    // Kept in a field so that the handler outlives this call; navGroup lets go of it.
    shareHandler_ = ShareHandler::withWishlistGroup(group_, products);
    shareHandler_->shareBySys({}, tap.view());
}
