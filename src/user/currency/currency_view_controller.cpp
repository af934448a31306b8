/*
 * Shows the currencies in two columns and lets the customer change to one by a tap. `viewDidLoad`
 * fetches the rows, and `drawIt` then builds the header and a box for each currency, marking the
 * one in use. A tap moves the mark at once and hands the currency stored in the box to
 * `changeCurrency`. Its outcome either leaves the screen through `changeDone` or moves the mark
 * back. `lastCheckedBox_` is the one record of which box is marked.
 */
#include "user/currency/currency_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "platform/core/notifications.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/touch/recognizer.h"
#include "ui/base/closing.h"
#include "ui/base/kq_navigation_controller.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "user/currency/currency_change.h"
#include "user/currency/currency_handler.h"

SCREEN(CurrencyViewController);

namespace {

constexpr auto currencyValue = "currency";
constexpr double headerHeight = 40;
constexpr int gap = 10;
constexpr int boxHeight = 30;

// If the reply brings no rows, the handler's list fills the grid, so there is still something to
// choose from.
QList<KelbCurrency> currenciesOf(const Json& rows) {
    QList<KelbCurrency> currencies;
    for (const Json& row : rows) currencies.append(KelbCurrency::fromJson(row));
    return currencies.isEmpty() ? CurrencyHandler::allCurrencys() : currencies;
}

}  // namespace

Ref<CurrencyViewController> CurrencyViewController::initWithShopcart() {
    const auto picker = make<CurrencyViewController>();
    picker->isFromShopcart_ = true;
    return picker;
}

void CurrencyViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Currency");
    setNaviTitle(KQLanguage::get("CURRENCY"));
    showPageLoading();
    httpGet("/index.php?com=setting&t=getCurrencyList", [this](const Json& reply) {
        removePageLoading();
        drawIt(reply.rows());
    });
}

void CurrencyViewController::drawIt(const Json& rows) {
    drawHeader();
    const QRectF below = containerView()->bounds().adjusted(0, headerHeight, 0, 0);
    const auto grid = containerView()->addSubview(make<ScrollView>(below));
    containerView()->addLine(headerHeight);

    int index = 0;
    for (const KelbCurrency& currency : currenciesOf(rows)) {
        const Ref<View> box = grid->addSubview(makeBox(currency, index++));
        if (CurrencyHandler::isUsing(currency.name)) checkBox(box);
        // Set anew for each box; the last one added lies in the lowest row, so its bottom edge
        // decides how far the grid scrolls, also with an odd number of boxes.
        grid->setContentSize({grid->width(), box->bottom() + gap});
    }
}

void CurrencyViewController::drawHeader() {
    const auto header = containerView()->addSubview(make<View>(QRectF(0, 0, ctx->envs->screenWidth, headerHeight)));
    const auto caption =
        header->addLabel({10, 0, 100, headerHeight}, "12,#soft", KQLanguage::getColon("CURRENT.CURRENCY"));
    // The caption's length depends on the language. It has to be fitted before the next label
    // takes its right edge as the starting point.
    caption->autoMaxWidth(200, 5);
    header->addLabel({caption->right(), 0, 150, headerHeight}, "12,black", CurrencyHandler::usingCurrencyName());
    header->rtlChilds();
}

// The index runs row by row. On a screen 375 wide a box is (375 - 30) / 2 = 172 wide, and index 3
// lands in the second column at x = 10 + 182 = 192 and in the second row at y = 10 + 40 = 50.
Ref<View> CurrencyViewController::makeBox(const KelbCurrency& currency, int index) {
    const int width = (ctx->envs->screenWidth - 3 * gap) / 2;
    const auto box =
        make<View>(QRectF(gap + index % 2 * (width + gap), gap + index / 2 * (boxHeight + gap), width, boxHeight));
    box->setIdentifier("Currency" + currency.name);
    box->border(bw, Decoration::hairlineColor, 2);
    // The box carries its own currency, from which `tapCurrencyBox` reads it back; no index into
    // the list is needed.
    box->S(currencyValue, currency.toJson());
    box->onTap(this, &CurrencyViewController::tapCurrencyBox);

    const int x = (width - 70) / 2;
    box->addLabel(QRectF(x, 0, 50, boxHeight), "12,black", currency.name);
    box->addLabel(QRectF(x + 50, 0, 50, boxHeight), "12,#aaaaaa", currency.icon);
    box->rtlChilds();
    return box;
}

// Moves the mark, so at most one box has it. A null box just clears it, which happens when a
// change fails and no box was marked before.
void CurrencyViewController::checkBox(const Ref<View>& box) {
    if (lastCheckedBox_) lastCheckedBox_->setBackground(Qt::transparent);
    if (box) box->setBackground(ShopLook::rule);
    lastCheckedBox_ = box;
}

void CurrencyViewController::tapCurrencyBox(Recognizer& tap) {
    // Remembered before the mark moves, since `checkBox` overwrites `lastCheckedBox_` and a failed
    // change has to restore it.
    const Ref<View> formerBox = lastCheckedBox_;
    checkBox(tap.view());
    const auto currency = KelbCurrency::fromJson(lastCheckedBox_->V(currencyValue).json());
    // Capturing `this` works because `changeCurrency` holds the screen until the shop's answer.
    changeCurrency(*this, currency, [this, formerBox](bool changed) { changed ? changeDone() : checkBox(formerBox); });
}

void CurrencyViewController::changeDone() {
    if (isFromShopcart_) {
        // `changeCurrency` leaves this notification to its caller.
        Notifications::post(Notify::currencyChange);
        return closeScreen(*this);
    }
    const auto stack = navigationController().as<KQNavigationController>();
    // The answer may come after the customer has moved on. Unless this screen is still on top, she
    // is not taken home from wherever she is now.
    if (stack && stack->top().get() == this) stack->goHomeFrom(*this);
}
