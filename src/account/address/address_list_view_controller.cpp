/*
 * Shows the address book and fetches it again when it appears, after a login and after a change. A
 * good reply ends in take(), which replaces addresses_; the table's delegate methods read their
 * rows from there. Whether onDefChange_ is set decides what a pick does, how the form closes and
 * whether the cart is told. Deleting and setting the default both go through changeBook(), which
 * announces the change before it loads the list anew.
 */
#include "account/address/address_list_view_controller.h"

#include "account/address/address_cell.h"
#include "account/address/address_modify_view_controller.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/net/shop_change.h"
#include "checkout/page/order_wishes.h"
#include "checkout/page/place_order_record.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"
#include "user/session_renewal.h"

SCREEN(AddressListViewController);

namespace {

constexpr auto cellId = "Address";
constexpr double barHeight = 64;

}  // namespace

void AddressListViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("SHIPPING.ADDRESS"));
    const Ref<View> page = containerView();
    // The strip of barHeight left free below the table holds the button for adding.
    table_ = page->addSubview(make<TableView>(page->bounds().adjusted(0, 0, 0, -barHeight)));
    table_->setSeparator({});
    table_->registerCell<AddressCell>(cellId);
    table_->setDelegate(this);
    emptyNote_ = page->addLabel(table_->frame().adjusted(30, 0, -30, 0), "14,#quiet,center,line0,hide",
                                KQLanguage::get("ADDRESS.NONE"));

    page->addLine(table_->bottom());
    const auto add = page->addSubview(UIUtil::createFullWidthBtn(KQLanguage::get("ADDRESS.ADD"), 0));
    add->setIdentifier("AddressAdd");
    add->setCenterY(table_->bottom() + barHeight / 2);
    add->onTap(this, [this] { openForm({}); });
    // A login changes whose book this is, so the rows on screen may no longer be hers.
    Notifications::observe(Notify::userLogined, this, &AddressListViewController::load);
}

void AddressListViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    load();
}

double AddressListViewController::rowHeight(TableView& table, IndexPath path) {
    return AddressCell::heightFor({addresses_.at(path.row)}, table.width());
}

Ref<Cell> AddressListViewController::rowCell(TableView& table, IndexPath path) {
    const AddressRecord address{addresses_.at(path.row)};
    const auto cell = table.dequeue<AddressCell>(cellId, path);
    // The buttons capture the record, not the row number, so they keep to this address even after
    // addresses_ has been replaced.
    cell->show(address, {this, [this, address] { openForm(address.json); }},
               {this, [this, address] { remove(address); }});
    return cell;
}

void AddressListViewController::didSelectRow(TableView& table, IndexPath path) {
    table.deselect(path, true);
    const AddressRecord address{addresses_.at(path.row)};
    if (!onDefChange_) {
        // The order to come goes there too.
        OrderWishes::didChange(PlaceOrderRecord::addressKey);
        return changeBook("/index.php?com=customer&t=setDefaultAddressBook", {{"addr_id", address.id()}});
    }
    // The pick is told while this screen is still on the stack; closing comes last.
    onDefChange_(address.id(), address.countryId());
    if (const auto stack = navigationController()) stack->pop();
}

void AddressListViewController::load() {
    loadPage(Assumed::path("addressList"), Json::dict(), {this, &AddressListViewController::take});
}

void AddressListViewController::take(const Json& reply) {
    addresses_ = reply.rows();
    emptyNote_->setAlpha(addresses_.count() == 0 ? 1 : 0);
    // A guest's book is empty too.
    if (addresses_.count() == 0) SessionRenewal::check();
    // The table asks for its row count and heights from addresses_, so that must be replaced
    // first.
    table_->reload();
}

// The old rows may show what is gone, so they must not stay when this fails too.
void AddressListViewController::loadAfterLoss() {
    // The change may have gone through although its answer was lost, so it is announced as if it
    // had.
    announceChange();
    httpGet(Assumed::path("addressList"), [this, hud = showHUDContainer()](const Json& reply) {
        hud->hide();
        // A failure is drawn over the page here, in place of the rows.
        reply.isOK() ? take(reply) : drawNoNetwork(reply);
    });
}

void AddressListViewController::openForm(const Json& address) {
    const auto form = make<AddressModifyViewController>(address);
    // When choosing for the cart, saving closes form and list together, and the form itself tells
    // the cart. Otherwise only the form closes, and this list hears of it through onSaved.
    form->setIsShopCart(bool(onDefChange_));
    form->setIsEmptyAdd(!onDefChange_);
    if (!onDefChange_) form->onSaved = {this, &AddressListViewController::announceChange};
    if (const auto stack = navigationController()) stack->push(form);
}

void AddressListViewController::remove(const AddressRecord& address) {
    // Fixed before the question is asked, so the answer applies to this address whatever the list
    // shows by then.
    const Json fields = {{Assumed::field("addressDeleteId"), address.id()}};
    AlertUtils::confirm(KQLanguage::get("ADDRESS.CONFIRM.DELETE"),
                        {this, [this, fields] { changeBook(Assumed::path("addressDelete"), fields); }});
}

void AddressListViewController::changeBook(const QString& path, const Json& fields) {
    const auto showAnew = [this] {
        announceChange();
        load();
    };
    // The overlay goes up while these callbacks are being built, so before the request starts. A
    // refusal leaves the rows as they are; a lost answer does not, as nobody knows which state the
    // book is in.
    change(path, fields,
           {.done = showAnew,
            .refused = tellRefusal,
            .unknown = {this, &AddressListViewController::loadAfterLoss},
            .always = [hud = showHUDContainer()] { hud->hide(); }});
}

void AddressListViewController::announceChange() {
    // Cleared in both modes; only the notification depends on the choosing mode.
    ctx->user->brainTreeClientToken.clear();
    if (onDefChange_) Notifications::post(Notify::shopCartAddressChange);
}
