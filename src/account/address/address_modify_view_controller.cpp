/*
 * Lets her write one address and saves it, without storing a new one twice when the shop's answer
 * is lost. tapSave() saves at once, checks the session first for a logged-in customer's cart, or,
 * while isInDoubt_ is set, only looks in the book through lookForIt(). A save that was confirmed
 * or found there ends in didSave(), which keeps a guest's copy, tells the cart and leaves. An
 * empty id_ marks the address as new throughout.
 */
#include "account/address/address_modify_view_controller.h"

#include "account/address/address_inputs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/net/shop_change.h"
#include "app/store/cache_handler.h"
#include "platform/device/position.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"
#include "user/session_renewal.h"

SCREEN(AddressModifyViewController);

namespace {

using Finding = SessionRenewal::Finding;

constexpr int mapMarkerIcon = 61;

}  // namespace

// id_ is read from address_, which therefore has to stay declared before it in the class.
AddressModifyViewController::AddressModifyViewController(const Json& address, ResponseField field)
    : address_(address), id_(AddressRecord{address_}.id()), responseField_(field) {}

// Defined here, where the header's forward-declared view classes are complete.
AddressModifyViewController::~AddressModifyViewController() = default;

void AddressModifyViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get(address_.count() == 0 ? "ADDRESS.ADD" : "ADDRESS.EDIT"));
    addRightMenuWithIcon(mapMarkerIcon, [this] { tapLocate(); })->setIdentifier("AddressLocate");

    scroller_ = containerView()->addSubview(make<KeyboardScrollView>(containerView()->bounds()));
    if (!ctx->user->isLogined) drawLoginLink();
    inputs_ = make<AddressInputs>(AddressRecord{address_}, responseField_ == ResponseField::Street);
    inputs_->setY(loginLink_ ? 45 : 5);
    inputs_->onHeightChange = {this, &AddressModifyViewController::arrange};
    scroller_->addSubview(inputs_);
    // Taken after the inputs have been filled, so names put in for her do not count as half
    // written.
    untouched_ = inputs_->fields();
    saveButton_ = scroller_->addSubview(UIUtil::createFullWidthBtn(KQLanguage::get("SAVE"), 0));
    saveButton_->setIdentifier("AddressSave");
    saveButton_->onTap(this, &AddressModifyViewController::tapSave);
    // The inputs ordered their rows in their constructor, before onHeightChange was set, so the
    // first arrangement is made here.
    arrange();
}

// A guest who has logged in here goes on with what she has written. Her account does not have it yet.
void AddressModifyViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    if (!loginLink_ || !ctx->user->isLogined) return;
    std::exchange(loginLink_, nullptr)->removeFromSuperview();
    // Without an id, save() sends the address as a new one.
    id_.clear();
    inputs_->setY(5);
    arrange();
}

void AddressModifyViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    // Emptied on first use, so coming back from another screen, such as the login, does not move
    // the focus again.
    const ResponseField field = std::exchange(responseField_, ResponseField::None);
    if (field == ResponseField::Street) inputs_->focusStreet();
    if (field == ResponseField::Telephone) inputs_->focusTelephone();
}

bool AddressModifyViewController::isHalfWritten() const {
    // Before viewDidLoad() there are no inputs, and so nothing half written.
    return inputs_ && inputs_->fields() != untouched_;
}

void AddressModifyViewController::fillGPSPlace(const Json& place, const Position&) {
    if (place.count() == 0) return void(AlertUtils::error(KQLanguage::get("ADDRESS.NO.POSITION")));
    inputs_->fillPlace(place);
}

void AddressModifyViewController::drawLoginLink() {
    loginLink_ = scroller_->addLabel({0, 0, scroller_->width(), 40}, "13,#1f65c9,#page,center",
                                     KQLanguage::get("ADDRESS.LOGIN"));
    loginLink_->autoFontSize();
    loginLink_->onTap(this, [this] { ctx->rootNavController->push(LoginViewController::withAutoBackTwo()); });
}

void AddressModifyViewController::arrange() {
    // Inputs that end at 450 put the button at 460. Must run after each change of the inputs'
    // height or place, or the button would overlap them and the scroll range be wrong.
    saveButton_->setY(inputs_->bottom() + 10);
    scroller_->setContentSize({scroller_->width(), saveButton_->bottom() + 20});
}

// The bar stays free, since the position may take a quarter of a minute.
void AddressModifyViewController::tapLocate() {
    view()->endEditing();
    const auto hud = showHUDContainer();
    const auto fill = [this, hud](const Json& place, const Position& position) {
        hud->hide();
        // She can go back during the wait, so the inputs are filled only if the form is still
        // there.
        if (!isGone()) fillGPSPlace(place, position);
    };
    Position::ask(
        {this, [this, fill](const std::optional<Position>& position, const QString&) {
             // An empty place makes fillGPSPlace() show the error, just as when a position has no
             // known place.
             if (!position) return fill({}, {});
             Position::place(*position, {this, [fill, position](const Json& place) { fill(place, *position); }});
         }});
}

void AddressModifyViewController::tapSave() {
    view()->endEditing();
    // Comes before all else: another save could store the address twice.
    if (isInDoubt_) return lookForIt();
    if (!isShopCart_ || !ctx->user->isLogined) return save();
    // If the shop has ended her session, it would save this for a guest's order, and hers would keep its old address.
    const auto take = [this, hud = showHUDContainer()](Finding finding) {
        hud->hide();
        // Only AsBefore goes on to save. After Renewed she is told so and has to tap again, and
        // any other finding just ends the wait.
        if (finding == Finding::Unanswered) return tellRefusal(KQCloud::errorHttpJson());
        if (finding == Finding::Renewed) return void(AlertUtils::info(KQLanguage::get("SESSION.RENEWED"), 5));
        if (finding == Finding::AsBefore) save();
    };
    SessionRenewal::check({this, take});
}

void AddressModifyViewController::save() {
    Json fields = inputs_->fields();
    if (!id_.isEmpty()) fields.set(Assumed::field("addressSaveId"), id_);
    if (isShopCart_) fields.set(Assumed::field("addressCartFlag"), 1);

    // onceFor is the text of the fields, so a repeated save of the same input carries the same
    // mark, and an edited one another.
    change("/index.php?com=customer&t=saveCustomerAddress", fields,
           {.done = {this, &AddressModifyViewController::didSave},
            .refused = tellRefusal,
            .unknown = {this, &AddressModifyViewController::didLoseAnswer},
            .always = [hud = showSending(containerView())] { hud->hide(); },
            .onceFor = QString::fromUtf8(fields.serialize())});
}

// Saved a second time, a new address would stand in the book twice.
void AddressModifyViewController::didLoseAnswer() {
    // Only a new address is in doubt. Repeating a change to an existing one, with its id, writes
    // the same entry again, so there she is just told.
    isInDoubt_ = id_.isEmpty();
    isInDoubt_ ? lookForIt() : tellAnswerLost();
}

void AddressModifyViewController::lookForIt() {
    httpGet(Assumed::path("addressList"), [this, hud = showHUDContainer()](const Json& reply) {
        hud->hide();
        // A shop that refuses to show the book would do so again, and a guest may have none.
        isInDoubt_ = !reply.isOK() && isUnanswered(reply);
        // The doubt lasts only if this request went unanswered too; then the next tap looks again.
        // After a refusal the next tap saves.
        if (!reply.isOK()) return tellAnswerLost();
        // Compares with the inputs as they are now. The save's own reply was lost, so didSave()
        // gets an empty one.
        if (std::ranges::any_of(reply.rows(), [this](const Json& row) { return inputs_->isFilledWith({row}); })) {
            return didSave({});
        }
        // The book lacks the address, so the save did not take effect. The doubt is already
        // cleared, and the next tap sends it again.
        tellRefusal(KQCloud::errorHttpJson());
    });
}

void AddressModifyViewController::didSave(const Json& reply) {
    // Stored before the cart is told, so that a listener finds the new address.
    keepForGuest();
    if (isShopCart_) Notifications::post(Notify::cartAddressChange, reply);
    leave();
}

void AddressModifyViewController::keepForGuest() {
    if (isShopCart_ && !ctx->user->isLogined)
        ctx->cacheHandler->save(localAddressKey, inputs_->localAddress().toJson());
}

void AddressModifyViewController::leave() {
    onSaved();

    const Ref<NavigationController> stack = navigationController();
    // She may have opened or closed a screen meanwhile; popping then would take away the wrong
    // one.
    if (!stack || stack->top().get() != this) return;
    // Two screens go here: the form without animation, then the list under it with the second
    // pop().
    if (!isEmptyAdd_) stack->pop(false);
    stack->pop();
}
