/*
 * Shows where the order goes, with rows for a CPF and a phone number, checks them before the order
 * is placed, and sends a newly chosen address or country to the server. The frame and both inputs
 * are drawn once; a new record redraws the address block and then refills the inputs, so the
 * fields themselves stay. What she types is kept in OrderWishes under a key made of the field, the
 * address and the known value, and is looked up again with each record. The checks and the phone
 * row read defAddr_, the latest address.
 */
#include "checkout/segments/place_order_address.h"

#include "account/address/address_list_view_controller.h"
#include "account/address/address_modify_view_controller.h"
#include "analytics/kq_analytics.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/text_util.h"
#include "checkout/page/order_wishes.h"
#include "platform/store/memory_cache.h"
#include "platform/text/html.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/text_field.h"
#include "toolkit/window/window.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/entry_field.h"
#include "user/kq_user.h"
#include "user/session_renewal.h"

namespace {

using ResponseField = AddressModifyViewController::ResponseField;

KQUser& user() {
    return *IContext::getCtx()->user;
}

// While the page on top awaits a login, the login is offered in place of the form and nothing is
// pushed.
void openFormOn(const Json& address, ResponseField field) {
    const Ref<NavigationController> stack = IContext::getCtx()->rootNavController;
    // The address is in her book, where the shop saves nothing for a guest.
    if (const auto page = stack->top().as<KelbViewController>(); page && page->awaitsLogin())
        return SessionRenewal::offerLogin();
    const auto form = make<AddressModifyViewController>(address, field);
    form->setIsShopCart(true);
    form->setIsEmptyAdd(true);
    stack->push(form);
}

}  // namespace

void PlaceOrderAddress::drawIt() {
    setBackground(Qt::white);
    const auto header = addHeader("ic_order_address.png", KQLanguage::get("SHIPPING.ADDRESS"));
    header->rtlChilds();
    contents_ = addSubview(make<View>(QRectF(0, header->bottom(), width(), 0)));

    block_ = contents_->addSubview(make<View>(QRectF(0, 0, width(), 60)));
    block_->setIdentifier("OrderAddress");
    block_->onTap(this, &PlaceOrderAddress::tapShippingAddress);
    // Both inputs are members, since the change handler set in drawInput refers to them after it
    // returns. They must exist before the first record, which fills them.
    drawInput(cpf_, "ic_order_taxID.png", "CPF, eg XXX.XXX.XXX.XX", "OrderCpf");
    drawInput(phone_, "ic_order_phone.png", KQLanguage::get("LABEL.SHOPCART.PHONETIPS"), "OrderPhone");
    phone_.row->rtlChilds();
    phone_.field->onBegin = [] { KQAnalytics::logEvent("Place_OrderV5", "Phone"); };
    drawColorBand();
    // PlaceOrderErrorItem posts this from its address link, so neither segment has to know the
    // other.
    Notifications::observe(Notify::goAddr, this, &PlaceOrderAddress::goSelectShippingAddress);
}

void PlaceOrderAddress::drawInput(Input& input, const QString& icon, const QString& placeholder,
                                  const QString& identifier) {
    input.row = contents_->addSubview(make<View>(QRectF(0, 0, width(), 40)));
    // Invisible until a record asks for it. isShown reads this alpha, and the checks pass over a
    // row that is not shown.
    input.row->setAlpha(0);
    // Tagged so that drawPhoneAndCpf can find this line again and hide it.
    input.row->addLineUp()->setTag(ViewTag::hairline);
    input.row->addLine(40 - Decoration::hairline(), 40);
    addIconBox(*input.row, {0, 0, 40, 40}, icon, {16, 16});

    const auto field = input.field = input.row->addSubview(make<TextField>(QRectF(40, 2, width() - 50, 36)));
    field->setIdentifier(identifier);
    setUpEntryField(*field, Font(14), placeholder);
    field->setColor(ShopLook::ink);
    field->setAlignment(Alignment::Left);
    // The key is read when she types, not here, where it is still empty. The text is thus stored
    // for the address that was filled in last.
    field->onChange = {this, [&input] { OrderWishes::all()[input.key] = input.field->text(); }};
    field->onReturn = [](TextInput& edited) { edited.blur(); };
}

void PlaceOrderAddress::drawColorBand() {
    const auto band = contents_->addSubview(make<View>(QRectF(0, 0, width(), 10)));
    band->setBackgroundPattern(Image::named("ico_addr_bar.png"));
    band->addLineUp();
}

void PlaceOrderAddress::onNewPlaceOrderJson() {
    user().shippingToCountryCode = record().countryId();
    // A record without an address leaves the former one in place, so defAddr_ may be older than
    // the record. Test isHasValidateAddr before taking it for the order's address.
    if (isHasValidateAddr()) defAddr_ = record().address();

    block_->removeAllSubviews();
    isHasValidateAddr() ? drawDefaultAddress() : drawNoAddress();
    block_->rtlChilds();
    drawPhoneAndCpf();
    // The block has its final height only once it is drawn, so the rows are stacked after that and
    // the segment's own height is read last.
    contents_->reorderSubviews();
    setHeight(contents_->bottom());
}

// The name goes into a plain label as it is. The address goes into an HTML label and is escaped
// first, or an ampersand or angle bracket in a street would be read as markup.
void PlaceOrderAddress::drawDefaultAddress() {
    const AddressRecord address{defAddr_};
    block_->addLabel({40, 5, width() - 70, 30}, "18,black", address.fullName());
    // A space without a width, so that a line can end after a comma.
    addHtmlLabel(*block_, {40, 30, width() - 70, 0}, "14,#soft,line0,lh1.5,fitHeight",
                 Html::escape(address.parts().join(u",\u200b")));
    block_->resizeHightToFitSubviews(10);
    block_->addArrow10();
    // Added after the resize, because the box takes the block's final height.
    addIconBox(*block_, {0, 0, 40, block_->height()}, "ic_order_address_1.png", {16, 16});
}

void PlaceOrderAddress::drawNoAddress() {
    // An address drawn before may have left another height. The hint is laid out within these 60
    // points; the note starts below them, and the resize at the end takes it in.
    block_->setHeight(60);
    block_->addLabel({40, 10, width() - 60, 40}, "14,#c0c0c0,line0", KQLanguage::get("PLEASE.ADD.YOUR.SHIPPINGADDR"));
    block_->addArrow10();
    addHtmlLabel(*block_, {10, 60, width() - 20, 0}, "12,#soft,lh1.3,line0,fitHeight",
                 format(KQLanguage::get("PAYPAL.AUTO.ADDR"), ""));
    block_->resizeHightToFitSubviews(10);
}

void PlaceOrderAddress::drawPhoneAndCpf() {
    const auto show = [](const Input& input, bool isAsked) {
        // A debug level above 10 shows both rows, whatever the record asks for.
        input.row->setAlpha(isAsked || IContext::debugLevel() > 10 ? 1 : 0);
        // A row that goes while she is typing in it must give up the keyboard. The alpha is set
        // first, since isShown reads it.
        if (!input.isShown()) input.row->endEditing();
    };
    show(cpf_, record().asksForCpf());
    show(phone_, record().asksForPhone());
    phone_.row->childWithTag(ViewTag::hairline)->setHidden(cpf_.isShown());

    // With the known phone 5550100 and address 7, the key is "OrderPhone 7 5550100". If the shop
    // later knows another number, the key differs, the old text is no longer found, and the new
    // number is shown.
    const auto fill = [](Input& input, const QString& known, const QString& addressId = {}) {
        const auto typedFor = [&](const QString& id) {
            return QStringList{input.field->identifier(), id, known}.join(u' ');
        };
        input.key = typedFor(addressId);
        // She may have begun with the number, and have given the address afterwards.
        const QHash<QString, QString>& typed = OrderWishes::all();
        // Text typed for this address comes first, then text typed before there was an address,
        // then the known value. A field she has emptied stays empty, because its key is present
        // with an empty text.
        input.field->setText(typed.value(input.key, typed.value(typedFor({}), known)));
    };
    fill(cpf_, record().cpfNumber());
    // Until the shop has asked for a phone the field stays empty, so getPhoneNo does not report a
    // number she was never shown. Once filled, it follows the address even while hidden.
    if (!phone_.isShown() && getPhoneNo().isEmpty()) return;
    // Two addresses may have the same phone, or none, and she has typed another for one of them.
    fill(phone_, knownPhone(defAddr_), AddressRecord{defAddr_}.id());
}

// Takes the first that is not empty. An address without a phone gives way to the account's, that
// to payPhone, and with none of them the result is empty.
QString PlaceOrderAddress::knownPhone(const Json& address) {
    for (const QString& phone :
         {address.safeString("address_telephone"), user().userPhone, IContext::getCtx()->session->payPhone})
        if (TextUtil::isNotEmpty(phone)) return phone;
    return {};
}

QString PlaceOrderAddress::getPhoneNo() const {
    return phone_.field->text();
}

// The field is filled from the record even while hidden, so the row's visibility decides whether
// the number counts.
QString PlaceOrderAddress::getCpfNo() const {
    return cpf_.isShown() ? cpf_.field->text() : QString();
}

// Stops at the first thing missing, so that one message and one form appear at a time: with
// neither street nor phone, only the street is reported. It looks at the address itself, not at
// what is typed in the phone row.
bool PlaceOrderAddress::isLegalAddressMiddleEast() const {
    const auto isMissing = [this](const char* key, const QString& messageKey, ResponseField field) {
        if (TextUtil::isNotEmpty(defAddr_.safeString(key))) return false;
        AlertUtils::error(KQLanguage::get(messageKey));
        openFormOn(defAddr_, field);
        return true;
    };
    if (!isHasValidateAddr()) {
        openEmptyForm();
        return false;
    }
    return !isMissing("entry_street", "LABEL.COD.EMPTY.STREET", ResponseField::Street) &&
           !isMissing("address_telephone", "LABEL.COD.ADDRESS.EMPTY.PHONE", ResponseField::Telephone);
}

bool PlaceOrderAddress::isValidate() {
    const QString country = user().shippingToCountryCode;
    // Compared as numbers, as one id comes from JSON and the other is a string. On a mismatch the
    // cart is moved to the ship-to country and this attempt fails; without an address only the
    // inputs are checked.
    if (isHasValidateAddr() && defAddr_["entry_country_id"].toInt() != Json(country).toInt()) {
        AlertUtils::ok(KQLanguage::get("ADDR.CHANGED"));
        changeToCountryId(country);
        return false;
    }
    return isFilledIn(phone_, "LABEL.SHOPCART.PHONETIPS") && isFilledIn(cpf_, "NEED.CPF");
}

bool PlaceOrderAddress::isFilledIn(const Input& input, const QString& messageKey) {
    if (!input.isShown() || TextUtil::isNotEmpty(input.field->text())) return true;
    AlertUtils::error(KQLanguage::get(messageKey));
    // Focus comes first, since the page is then asked to scroll to the active field.
    input.field->focus();
    if (delegate()) delegate()->scrollToActiveTextField();
    return false;
}

void PlaceOrderAddress::openForm(const Json& address) {
    openFormOn(address, ResponseField::None);
}

// A tap while the keyboard is up only closes it, and a second tap is needed to go on. After that,
// a customer who is logged in and has an address gets the list, and others get the form with
// whatever address the record holds.
void PlaceOrderAddress::tapShippingAddress() {
    KQAnalytics::logEvent("Place_OrderV5", "Address");
    // The field may be one of another segment.
    if (KQUIHandler::isKeyboardShowing()) return window()->endEditing();
    if (user().isLogined && isHasValidateAddr()) return goSelectShippingAddress();
    openForm(record().address());
}

void PlaceOrderAddress::goSelectShippingAddress() {
    const auto list = make<AddressListViewController>();
    list->setOnDefChange({this, [this](const QString& addressId, const QString&) { selectAddress(addressId); }});
    IContext::getCtx()->rootNavController->push(list);
}

void PlaceOrderAddress::selectAddress(const QString& addressId) {
    // Prices and the card token depend on the country.
    const auto didSelect = [] {
        OrderWishes::didChange(PlaceOrderRecord::addressKey);
        MemoryCache::shared().clear();
        user().brainTreeClientToken.clear();
    };
    const OrderChange change{.always = [hud = showPageHUD(delegate())] { hud->hide(); }, .changed = didSelect};
    KQCloud::change("/index.php?com=shopcart&t=selectCartAddress", {{"addr_id", addressId}}, change.of(delegate()));
}

void PlaceOrderAddress::changeToCountryId(const QString& countryId) {
    // Without a country there is nothing to send, so the page, if it still exists, just loads the
    // order again.
    if (countryId.isEmpty()) return delegate() ? delegate()->reloadPlaceOrderWithHUD() : void();
    const OrderChange change{.always = [hud = showPageHUD(delegate())] { hud->hide(); }};
    KQCloud::change("/index.php?com=shopcart&t=modifyCartShipCountry", {{"country", countryId}}, change.of(delegate()));
}
