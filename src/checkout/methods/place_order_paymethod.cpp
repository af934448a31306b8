#include "checkout/methods/place_order_paymethod.h"

#include "analytics/kq_analytics.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "app/util/ex_util.h"
#include "checkout/methods/pay_method.h"
#include "checkout/methods/place_order_pay_checkbox.h"
#include "payment/again/client_token.h"
#include "payment/card/apple_pay_handler.h"
#include "platform/kits/card_kit.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/alert_utils.h"
#include "ui/style/decoration.h"
#include "user/kq_user.h"

namespace {

constexpr double rowHeight = 60;
constexpr double pictureWidth = 70;
constexpr double checkBoxWidth = 50;

KQUser& user() {
    return *IContext::getCtx()->user;
}

}  // namespace

PlaceOrderPaymethod::PlaceOrderPaymethod() : cardToken_(make<ClientToken>()) {}

PlaceOrderPaymethod::~PlaceOrderPaymethod() {
    if (codRequest_) codRequest_->cancel();
}

void PlaceOrderPaymethod::drawIt() {
    isDeviceCanApplePay_ = ApplePayHandler::isCanMakeApplePay();
    setBackground(Qt::white);
    const auto header = addHeader("ic_paymentMethod.png", KQLanguage::get("PAYMENT.METHOD"), {21.5, 15});
    header->addLineUp();
    header->rtlChilds();
    contents_ = addSubview(make<View>(QRectF(0, header->bottom(), width(), 0)));
    // What a guest has chosen need not hold for the account's cart.
    Notifications::observe(Notify::userLogined, this, [this] { isChooseCOD_.reset(); });
}

QString PlaceOrderPaymethod::getDefPayTips(const QString& code) {
    const PayMethod* method = PayMethod::find(code);
    return method ? KQLanguage::get(method->tipKey) : QString();
}

void PlaceOrderPaymethod::onNewPlaceOrderJson() {
    initPaymethods();
    drawRows();
    // The shop may still add the fee for a choice of an earlier visit, which shows only once cash is available.
    if (record().isCodAvailable() && !std::exchange(wasCodAvailable_, true) && !record().codFee().isEmpty())
        isChooseCOD_.reset();
}

void PlaceOrderPaymethod::initPaymethods() {
    if (std::ranges::any_of(record().paymentMethods(), PayMethod::usesCardService)) {
        initBraintree();
        if (!cardToken_->exists()) cardToken_->fetch({this, &PlaceOrderPaymethod::takeToken});
    }
    paymentMethods_ = listedMethods();
    resetCurrentPayment();
}

QStringList PlaceOrderPaymethod::listedMethods() const {
    QStringList codes = record().paymentMethods();
    codes.removeDuplicates();
    codes.removeIf([this](const QString& code) {
        if (!PayMethod::usesCardService(code)) return !PayMethod::find(code);
        // Otherwise they are listed only for the sake of the currency that the service demands.
        if (!takesCards_) return user().brainTreeChangeCurrency.count() == 0;
        return code == PayMethod::applePay && !isDeviceCanApplePay_;
    });
    return codes;
}

bool PlaceOrderPaymethod::canBeChosen(const QString& code) const {
    return paymentMethods_.contains(code) && (code != PayMethod::cashOnDelivery || record().isCodAvailable());
}

void PlaceOrderPaymethod::resetCurrentPayment() {
    const QString saved = EXUtil::getVal(savedMethodKey);
    CrashHandler::logFormat("saved payment method:%@", saved);
    if (!paymentMethods_.isEmpty()) CrashHandler::logFormat("payments:%@", paymentMethods_.join(u','));
    if (!saved.isEmpty()) currentPayMethod_ = saved;
    if (!paymentMethods_.contains(currentPayMethod_)) currentPayMethod_ = paymentMethods_.value(0);
    if (currentPayMethod_.isEmpty() || canBeChosen(currentPayMethod_)) return;

    QStringList others = paymentMethods_;
    others.removeAll(PayMethod::cashOnDelivery);
    currentPayMethod_ = others.contains(PayMethod::paypal) ? PayMethod::paypal : others.value(0);
    // Any other saved method may only be waiting for its token.
    if (!others.isEmpty() && (saved.isEmpty() || saved == PayMethod::cashOnDelivery))
        onPayCheckChange(currentPayMethod_);
}

void PlaceOrderPaymethod::onPayCheckChange(const QString& code) {
    currentPayMethod_ = code;
    confirmCodChoice();
    for (const auto& box : allCheckBox_) box->setOn(box->selectValue == code);
    KQAnalytics::logEvent("Place_OrderV5", "PayMethod_" + code);
    EXUtil::setKey(savedMethodKey, code);
}

bool PlaceOrderPaymethod::isCodChoiceConfirmed() const {
    return !record().isCodAvailable() || isChooseCOD_ == (currentPayMethod_ == PayMethod::cashOnDelivery);
}

void PlaceOrderPaymethod::confirmCodChoice() {
    if (!isCodChoiceConfirmed() && !codRequest_) setChooseCodPayment(currentPayMethod_ == PayMethod::cashOnDelivery);
}

void PlaceOrderPaymethod::setChooseCodPayment(bool isChosen) {
    if (delegate()) delegate()->markBackgroundCalling();
    const auto endWaiting = [this, hud = showPageHUD(delegate())] {
        hud->hide();
        codRequest_ = nullptr;
        if (delegate()) delegate()->unmarkBackgroundCalling();
    };
    const auto takeChoice = [this, isChosen](const Json& reply) {
        isChooseCOD_ = isChosen;
        Notifications::post(Notify::codChoose, reply);
    };
    // Whatever is chosen next has to be told to the shop.
    const auto forgetChoice = [this] {
        tellAnswerLost();
        isChooseCOD_.reset();
    };
    codRequest_ =
        KQCloud::changeByGet("/index.php?com=shopcart&t=setCodPayment", {{"selectCodpayment", isChosen ? "1" : "0"}},
                             {.done = {this, takeChoice},
                              .refused = tellRefusal,
                              .unknown = {this, forgetChoice},
                              .always = {this, endWaiting}});
}

void PlaceOrderPaymethod::takeToken(const Json& reply) {
    // After a lost answer PLACE ORDER asks for the token again.
    takesCards_ = !reply.isOK() && isUnanswered(reply);
    // A token is for the currency in use, so it ends an earlier demand for another.
    user().brainTreeChangeCurrency = reply.isOK() ? Json::dict() : reply.safeDict("data");
    initBraintree();

    if (const QStringList listed = listedMethods(); listed != paymentMethods_) {
        paymentMethods_ = listed;
        resetCurrentPayment();
        drawRows();
        if (delegate()) delegate()->reorderFlows();
    }
    onTokenReply();
}

// The first token also begins to collect the device's data, once a run.
void PlaceOrderPaymethod::initBraintree() {
    takesCards_ |= cardToken_->exists();
    IContext* const ctx = IContext::getCtx();
    if (ctx->btData || !cardToken_->exists()) return;
    const Ref<CardKit> client = CardKit::client(user().brainTreeClientToken);
    ctx->btData = client;
    if (client) client->deviceData();
}

void PlaceOrderPaymethod::drawRows() {
    allCheckBox_.clear();
    contents_->removeAllSubviews();
    for (const QString& code : paymentMethods_) drawPaymentByKey(code);
    drawGrayBand(*contents_);
    contents_->reorderSubviews();
    setHeight(contents_->bottom());
}

void PlaceOrderPaymethod::drawPaymentByKey(const QString& code) {
    const auto row = contents_->addSubview(make<View>(QRectF(0, 0, width(), rowHeight)));
    row->setIdentifier("Pay-" + code);
    addIconBox(*row, {0, 0, pictureWidth, rowHeight}, "ic_paymentMethod_" + code, {50, 30});
    if (code != paymentMethods_.last()) row->addLine(rowHeight - Decoration::hairline(), pictureWidth);

    const auto box = row->addSubview(
        make<PlaceOrderPayCheckbox>(QRectF(width() - checkBoxWidth, 0, checkBoxWidth, rowHeight), code));
    box->onChange = {this, &PlaceOrderPaymethod::onPayCheckChange};
    box->setOn(code == currentPayMethod_);
    allCheckBox_.append(box);

    QString html = getDefPayTips(code);
    if (const QString tip = getServerPayMethodTips(code); !tip.isEmpty() && code != PayMethod::cashOnDelivery)
        html += format(" <font color='#ff0000' size='14'>%@</font>", tip);
    const auto label =
        addHtmlLabel(*row, {pictureWidth, 0, box->x() - pictureWidth, rowHeight}, "16,#soft,line2", html);
    row->rtlChilds();
    if (canBeChosen(code)) return row->onTap(box.get(), &PlaceOrderPayCheckbox::setOnThenFireCallback);

    row->setCss("#F6F6F6");
    label->setColor({0xb0, 0xb0, 0xb0});
    box->setUserInteraction(false);
    drawCodTip();
}

void PlaceOrderPaymethod::drawCodTip() {
    const auto box = contents_->addSubview(make<View>(QRectF(10, 0, width() - 20, 0)));
    const auto tip = box->addLabel({0, 5, box->width(), 0}, "12,#D50000,line0,fitHeight",
                                   getServerPayMethodTips(PayMethod::cashOnDelivery));
    box->setHeight(tip->bottom() + 5);
}
