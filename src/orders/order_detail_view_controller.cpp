/*
 * Shows one order and runs the actions its buttons offer. The record comes from the list or from a
 * request, and drawIt builds the whole page from it; after an action or a return to the page,
 * redrawIt asks again and rebuilds only if the record differs. isPaid_ is the final state: once it
 * is set, late replies are dropped so that the confirmation stays. Other screens hear of changes
 * through orderChanged and orderDelete.
 */
#include "orders/order_detail_view_controller.h"

#include "account/service/contact_us_view_controller.h"
#include "analytics/kq_analytics.h"
#include "analytics/statbox_tracker.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "app/util/text_util.h"
#include "checkout/success/place_order_success.h"
#include "community/compose/post_video_view_controller.h"
#include "orders/detail/order_button_bar.h"
#include "orders/detail/order_facts_sections.h"
#include "orders/detail/order_products_section.h"
#include "orders/detail/order_totals_section.h"
#include "orders/order_actions.h"
#include "payment/again/payment_view.h"
#include "payment/payment.h"
#include "payment/payment_in_doubt.h"
#include "platform/device/device.h"
#include "platform/kits/deep_link_kit.h"
#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "reviews/prod_review_post_view_controller.h"
#include "routing/route_handler.h"
#include "routing/web/cookie_synchronous_handler.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/overlays/action_sheet.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "user/session_renewal.h"
#include "user/user_handler.h"

namespace {

constexpr auto analyticsPage = "Order_Detail";
constexpr QChar speechBubbles{0xf0e6};

}  // namespace

OrderDetailViewController::OrderDetailViewController(const QString& orderId) : orderId_(orderId) {}

OrderDetailViewController::OrderDetailViewController(const OrderRecord& order) : orderId_(order.id()), order_(order) {}

// Defined here because the header only declares ScrollView and PaymentView, which the Ref members
// point to.
OrderDetailViewController::~OrderDetailViewController() = default;

void OrderDetailViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent(analyticsPage);
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(KQLanguage::get("PAGE.TITLE.ORDERDETAIL"));
    addRightMenuWithIcon(0, {this, &OrderDetailViewController::doMoreAction})->setText(speechBubbles);
    // Only the constructor with a record fills order_ beforehand. With an id alone it is still
    // empty, so the order is requested first.
    if (TextUtil::isDictionaryNoNULL(order_.json)) return drawIt();
    load();
}

// The first appearance only sets hasAppeared_, since viewDidLoad has already drawn or requested
// the order. A later one, such as a return from a pushed screen, takes the path of a failed
// payment: the order is asked for again and announced as changed. A paid order or a payment under
// way prevents that.
void OrderDetailViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    // A payment page may be left before the shop's yes has come. What the app itself waits for tells its own end.
    if (std::exchange(hasAppeared_, true) && !isPaid_ && !Payment::isUnderWay()) onPaymentFail();
}

void OrderDetailViewController::doMoreAction() {
    push(make<ContactUsViewController>(order_.json));
}

void OrderDetailViewController::load() {
    loadPage(OrderRecord::loadPath, {{"orders_id", orderId_}}, {this, &OrderDetailViewController::takeOrder});
}

// Refreshes behind the page that is showing, so the old record stays visible until a different one
// arrives. If no record has come yet, the first load is repeated instead.
void OrderDetailViewController::redrawIt() {
    if (isGone() || isPaid_ || awaitsLogin()) return;
    if (!TextUtil::isDictionaryNoNULL(order_.json)) return load();
    httpGet(OrderRecord::loadPath, {{"orders_id", orderId_}}, [this, hud = showHUDContainer()](const Json& reply) {
        hud->hide();
        // The payment may have succeeded while this request was out, so isPaid_ is checked again.
        // An equal record is dropped too: drawing it would close an open payment sheet for
        // nothing.
        if (isPaid_ || reply.result() == order_.json) return;
        if (TextUtil::isDictionaryNoNULL(reply.result())) return takeOrder(reply);
        // Reached when the reply holds no order. An unanswered request goes straight to the error
        // message; otherwise the session is checked first. A renewed session repeats the request,
        // an ended one shows no error here, and a payment already reported as in doubt silences
        // the message as well.
        const auto tell = [this, reply](SessionRenewal::Finding finding) {
            if (finding == SessionRenewal::Finding::Renewed) return redrawIt();
            if (finding != SessionRenewal::Finding::Ended && !PaymentInDoubt::isTold())
                AlertUtils::error(reply.errorMsg());
        };
        // Once the shop has ended her session, it knows of no such order.
        isUnanswered(reply) ? tell(SessionRenewal::Finding::AsBefore) : SessionRenewal::check({this, tell});
    });
}

void OrderDetailViewController::takeOrder(const Json& reply) {
    // loadPage may answer after the payment; drawing the order then would wipe the confirmation.
    if (isPaid_) return;
    order_ = {reply.result()};
    drawIt();
}

// Rebuilds everything from order_. popView_ is emptied before its sheet is closed, so the next
// doPay makes a sheet from the new record.
void OrderDetailViewController::drawIt() {
    // The sheet shows the amount of the record that it was made with.
    if (popView_) std::exchange(popView_, nullptr)->closePaymentView();
    const Ref<View> page = containerView();
    page->removeAllSubviews();
    // Without buttons the sections get the full height. On a page 700 high, a bar of 50 would
    // leave them 650.
    const bool hasButtons = !OrderButton::allOfPage(order_).isEmpty();
    const double barTop = page->height() - (hasButtons ? OrderButtonBar::barHeight : 0);

    const auto sections = page->addSubview(make<ScrollView>(QRectF(0, 0, page->width(), barTop)));
    // `before` keeps the old scroll view alive after its removal from the page, so its offset can
    // still be read below. An offset of 900 becomes 640 if the new content scrolls no further than
    // that.
    const Ref<ScrollView> before = std::exchange(sections_, sections);
    sections->setIdentifier("OrderSections");
    sections->addSubview(make<OrderProductsSection>(order_))->onWriteReview = {
        this, &OrderDetailViewController::tapWriteProdReview};
    sections->addSubview(make<OrderInfoSection>(order_));
    sections->addSubview(make<OrderAddressSection>(order_));
    sections->addSubview(make<OrderShippingSection>(order_));
    // A linked order opens on a page of its own, which gets only the id and loads the record
    // itself.
    sections->addSubview(make<OrderTotalsSection>(order_))->onOrderLink = {
        this, [this](const QString& orderId) { push(make<OrderDetailViewController>(orderId)); }};
    sections->reorderScrollerSubviews();
    // Where she was reading.
    if (before) sections->setContentOffset({0, std::min(before->contentOffset().y(), sections->maxOffset().y())});

    if (hasButtons) drawBottomButtons(barTop);
}

void OrderDetailViewController::drawBottomButtons(double barTop) {
    const Ref<View> page = containerView();
    const Callback<void(OrderButton::Action)> onTap(this, &OrderDetailViewController::run);
    page->addSubview(make<OrderButtonBar>(QRectF(0, barTop, page->width(), OrderButtonBar::barHeight), order_, onTap));
}

void OrderDetailViewController::run(OrderButton::Action action) {
    // While a login is awaited no action runs, whichever button was tapped; the customer is
    // offered the login instead.
    if (awaitsLogin()) return SessionRenewal::offerLogin();
    using enum OrderButton::Action;
    switch (action) {
        case Remove: return doDelete();
        case Pay: return doPay();
        case Refund: return OrderActions::doRefund(order_, view(), {this, &OrderDetailViewController::applyFund});
        case Track: return OrderActions::doTrack(order_);
        // doConfirmDelivery posts orderChanged itself, so the callback only has to refresh this
        // page.
        case ConfirmDelivery:
            return OrderActions::doConfirmDelivery(order_, {this, &OrderDetailViewController::redrawIt});
        // Belongs to the refund state, which is drawn as a button but only informs.
        case None: return;
    }
}

void OrderDetailViewController::doDelete() {
    // It may be this order that is being paid.
    if (Payment::isUnderWay()) return void(AlertUtils::info(KQLanguage::get("VERIFY.PAYMENT")));
    AlertUtils::confirm(KQLanguage::get("CONFIRM.DELETE"), {this, &OrderDetailViewController::removeOrder},
                        KQLanguage::get("DELETE"));
}

// The list must hear of it even when the customer has left this page.
void OrderDetailViewController::removeOrder() {
    // The page is held weakly and the record by value, so the notification goes out even if the
    // page no longer exists. OrderActions::close then gets an empty reference and does nothing.
    const auto didRemove = [page = weak(this), order = order_.json](const Json& reply) {
        AlertUtils::ok(reply.msg());
        Notifications::post(Notify::orderDelete, order);
        OrderActions::close(page.ref());
    };
    KQCloud::changeByGet("/index.php?com=customer&t=removeOrders", {{"orders_id", orderId_}},
                         {.done = didRemove,
                          .refused = tellRefusal,
                          .unknown =
                              [page = weak(this), orderId = orderId_] {
                                  // The order may or may not be removed. The page therefore stays
                                  // open and asks again, if it still exists.
                                  OrderActions::tellInDoubt(orderId);
                                  if (page) page->redrawIt();
                              },
                          .always = [hud = showHUD()] { hud->hide(); },
                          .onceFor = orderId_});
}

void OrderDetailViewController::applyFund(const Json& params) {
    // Unlike in removeOrder, the page is held strongly here: both outcomes use it, and the delayed
    // redraw needs it after this callback has returned.
    const auto didApply = [page = Ref(this)](const Json& reply) {
        KQAnalytics::logEvent(analyticsPage, "Refund_Success");
        AlertUtils::ok(reply.msg());
        DeepLinkKit::actionDone("applyRefund", {{"time", qint64(Clock::now())}});
        Notifications::post(Notify::orderChanged, page->orderId_);
        MainQueue::after(1, page.get(), [page] { page->redrawIt(); });
    };
    // Shared by a refusal and a lost answer. Each tells the customer first, then the failure is
    // logged, the user's rating is lowered by 5 and the page refreshes.
    const auto didFail = [page = Ref(this)] {
        UserHandler::rateUserValue(-5);
        KQAnalytics::logEvent(analyticsPage, "Refund_Error");
        page->redrawIt();
    };
    // A refusal posts no orderChanged, whereas a lost answer does so through tellInDoubt, because
    // the refund may have been accepted.
    KQCloud::changeByGet(OrderActions::refundPath, params,
                         {.done = didApply,
                          .refused =
                              [didFail](const Json& refusal) {
                                  tellRefusal(refusal);
                                  didFail();
                              },
                          .unknown =
                              [didFail, orderId = orderId_] {
                                  OrderActions::tellInDoubt(orderId);
                                  didFail();
                              },
                          .always = [hud = showHUD()] { hud->hide(false); },
                          .onceFor = orderId_});
}

void OrderDetailViewController::doPay() {
    // The sheet is kept and shown again on the next tap. It cannot outlast its record, as drawIt
    // drops it whenever a new one is drawn.
    if (!popView_) popView_ = PaymentView::withOrderJson(order_.json, this);
    popView_->showRepay();
}

// The order may be paid all the same, when only the answer got lost. It must not be offered for payment again then.
void OrderDetailViewController::onPaymentFail() {
    // Also runs when the page reappears, see viewWillAppear. redrawIt may return without asking,
    // but the notification is posted regardless.
    redrawIt();
    Notifications::post(Notify::orderChanged, orderId_);
}

void OrderDetailViewController::onPaymentSuccess(const Json& payResult) {
    // A second report of success draws nothing. The flag is set before the drawing, so from here
    // on neither takeOrder nor redrawIt can replace the confirmation.
    if (!std::exchange(isPaid_, true)) drawSuccessOrder(payResult);
}

void OrderDetailViewController::drawSuccessOrder(const Json& payResult) {
    containerView()->removeAllSubviews();
    containerView()->setBackground(Qt::white);
    containerView()->addSubview(make<PlaceOrderSuccess>(payResult))->drawIt();
    CookieSynchronousHandler::SetCookieLocalCurrency();
}

// Builds the callback for either form; a Form needs a constructor from product and order id, and
// an onPosted. The item is copied, since the tap comes after tapWriteProdReview has returned. The
// form is made only on that tap and opens by way of the login.
template <class Form>
Callback<> OrderDetailViewController::openerOf(const OrderItem& item) {
    return {this, [this, item] {
                const auto form = make<Form>(item.json, orderId_);
                form->onPosted = {this, &OrderDetailViewController::prodReviewSuccess};
                RouteHandler::loginThenGoToVC(form);
            }};
}

void OrderDetailViewController::tapWriteProdReview(const OrderItem& item) {
    // Only what the item's flags allow is added, so an item with write_review 1 and write_video 0
    // gets the review alone, above Cancel.
    const auto sheet = make<ActionSheet>(TextUtil::killHtmlTags(KQLanguage::get("TIPS.BUYED")));
    if (item.mayWriteReview())
        sheet->addAction(KQLanguage::get("WRITE.A.REVIEW"), openerOf<ProdReviewPostViewController>(item));
    if (item.mayPostVideo())
        sheet->addAction(KQLanguage::get("POST.U.VIDEOS"), openerOf<PostVideoViewController>(item));
    sheet->setCancel(KQLanguage::get("CANCEL"));
    sheet->show(Device::current().isPad() ? view() : nullptr);
}

void OrderDetailViewController::prodReviewSuccess() {
    // The flags that allow a review or a video come with the order, so it is asked for again to
    // bring them up to date.
    redrawIt();
    Notifications::post(Notify::orderChanged, orderId_);
}

void OrderDetailViewController::push(const Ref<ViewController>& screen) {
    // Outside a navigation stack the screen is silently not opened.
    if (const auto stack = navigationController()) stack->push(screen, true);
}
