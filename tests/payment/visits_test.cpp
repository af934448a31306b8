// Random visits to a payment's page, which a judge follows who knows nothing of the app's own mind. They take minutes,
// so they run only when asked:
//     GTEST_ALSO_RUN_DISABLED_TESTS=1 SEED=1 VISITS=100 ./test payment 'Visits*'
// VISIT=17 repeats that one alone, STEPS=paySlow,link,BACK,ANSWER makes these in place of random ones (BACK: she stays;
// ANSWER: what was slow), and WATCH=1 tells of the right ones, too.

#include <QWidget>
#include <iostream>
#include <random>

#include "demo/routes.h"
#include "orders/order_record.h"
#include "payment/paypal/paypal_handler.h"
#include "payment/web/pay_page_view_controller.h"
#include "payment/web/web_pay_handler.h"
#include "tests/payment/payment_test.h"
#include "toolkit/touch/touch.h"
#include "toolkit/touch/touches.h"
#include "toolkit/web/web_view.h"

namespace {

struct Thing {
    const char *name, *attributes;
};

// Each button has a form of its own.
constexpr Thing buttons[] = {
    {"login", "formaction=/visit/page"},
    {"pay", "formaction=/visit/redirects?then=page"},
    {"paySlow", "formaction=/visit/slow"},
    {"payTwice", "formaction=/visit/page onclick=\"setTimeout(() => form.requestSubmit(this))\""},
    {"payTwiceSlow", "formaction=/visit/slow onclick=\"setTimeout(() => form.requestSubmit(this))\""},
    {"payNothing", "formaction=/visit/nothing"},
    {"payError", "formaction=/visit/error"},
    {"payBlankError", "formaction=/visit/blankError"},
    {"payEmpty", "formaction=/visit/empty"},
    {"payFile", "formaction=/visit/file"},
    {"payLost", "formaction=/visit/lost"},
    {"payDeclined", "formaction=/visit/end"},
    {"payReceipt", "formaction=/visit/receipt"},
    {"payWaits", "formaction=/visit/waits?then=page"},
    {"payWaitsSlow", "formaction=/visit/waits?then=slow"},
    {"payWaitsNothing", "formaction=/visit/waits?then=nothing"},
    {"payRefreshes", "formaction=/visit/refreshes?then=page"},
    {"payRefreshesSlow", "formaction=/visit/refreshes?then=slow"},
    {"payRedirectsSlow", "formaction=/visit/redirects?then=slow"},
    {"payTells", "formaction=/visit/tells?then=fails"},
    {"payApp", "formaction=/visit/app"},
    {"payAndOpen", "formaction=/visit/page onclick=window.open('/visit/page')"},
    {"payAndOpenSlow", "formaction=/visit/slow onclick=window.open('/visit/page')"},
    {"payInWindow", "formaction=/visit/page formtarget=_blank"},
    {"payInWindowSlow", "formaction=/visit/slow formtarget=_blank"},
    {"payInWindowCloses", "formaction=/visit/closes formtarget=_blank"},
    {"shopSlow", "formaction=/visit/shop?then=slow"},
    {"shopRefuses", "formaction=/visit/shop?then=refuses"},
    {"shopFails", "formaction=/visit/shop?then=fails"},
    {"shopIsPaid", "formaction=/visit/shop?then=isPaid"},
    {"shopSlip", "formaction=/visit/shop?then=slip"},
};

constexpr Thing links[] = {
    {"link", "href=/visit/page"},
    {"linkSlow", "href=/visit/slow"},
    {"linkNothing", "href=/visit/nothing"},
    {"linkFile", "href=/visit/file"},
    {"linkEnd", "href=/visit/end"},
    {"receipt", "href=/visit/receipt"},
    {"window", "href=/visit/page target=_blank"},
    {"windowSlow", "href=/visit/slow target=_blank"},
    {"windowEnd", "href=/visit/end target=_blank"},
    {"windowReceipt", "href=/visit/receipt target=_blank"},
    {"windowByScript", "onclick=window.open('/visit/page')"},
    {"windowCloses", "onclick=window.open('/visit/closes')"},
    {"windowOfShop", "href=SHOP/help/index.html target=_blank"},
    {"script", "onclick=location='/visit/page'"},
    {"scriptSlow", "onclick=location='/visit/slow'"},
    {"app", "href=bankapp://pay"},
    {"appByScript", "onclick=location='bankapp://pay'"},
    {"appByServer", "href=/visit/app"},
    {"appInWindow", "href=bankapp://pay target=_blank"},
    {"call", "href=tel:+49301234"},
    {"mail", "href=mailto:help@bank.example"},
    {"historyBack", "onclick=history.back()"},
    {"reload", "onclick=location.reload()"},
    {"frame", "onclick=show('/visit/end')"},
    {"frameSendsForm", "onclick=show('/visit/frame')"},
    {"frameOfShop", "onclick=show('SHOP/help/index.html?framed=1')"},
    {"linkToShopSlow", "href=/visit/shop?then=slow"},
    {"linkToShopFails", "href=/visit/shop?then=fails"},
};

struct Provider {
    // The shop's address to which it leads back. What the shop does there is added.
    QString wayBack;
    int forms = 0;
    // How often, by the form's number.
    QMap<QString, int> sent;
};

// The title tells what a page answers: "7.2" is form 7, which had been sent twice by then.
DemoReply pageWithAll(DemoCall& request, const QString& title) {
    QString html = "<meta name=viewport content='width=device-width'>" + title +
                   "<script>const show = src => document.body.append(Object.assign(document.createElement('iframe'),"
                   " {src}))</script>";
    for (const auto& [name, attributes] : buttons)
        html += QString(
                    "<form method=post target=%1><input type=hidden name=form value=%2>"
                    "<button id=%3 %4>%3</button></form>")
                    .arg(request.param("target"))
                    .arg(++request.state<Provider>().forms)
                    .arg(name, attributes);
    for (const auto& [name, attributes] : links) html += QString("<p><a id=%1 %2>%1</a>").arg(name, attributes);
    return DemoReply::page(html.replace("SHOP", request.address("web", "")));
}

DemoReply providersAnswer(DemoCall& request) {
    Provider& provider = request.state<Provider>();
    const QString kind = request.path().section('/', 2), form = request.param("form"), then = request.param("then");
    if (request.method == u"POST") ++provider.sent[form];
    const QString title = QString("<title>%1.%2</title>").arg(form).arg(provider.sent[form]);
    const QString next = "/visit/" + then + "?form=" + form;

    if (kind == u"end") return DemoReply::page(title + "<p>That is all.");
    if (kind == u"nothing") return {"text/html", "", 204};
    if (kind == u"error") return {"text/html", pageWithAll(request, "Bad gateway").body, 502};
    if (kind == u"blankError") return {"text/html", "", 502};
    if (kind == u"empty") return {"text/html", ""};
    if (kind == u"file") return {"application/octet-stream", "A file"};
    if (kind == u"receipt") return {"application/pdf", "%PDF-1.4"};
    if (kind == u"waits")
        return DemoReply::page("Please wait<script>onload = () => location = '" + next + "'</script>");
    if (kind == u"refreshes") return DemoReply::page("<meta http-equiv=refresh content='0; url=" + next + "'>Wait");
    if (kind == u"tells") return DemoReply::page("Please wait<iframe src='" + provider.wayBack + then + "'></iframe>");
    if (kind == u"redirects") return DemoReply::redirect(next);
    if (kind == u"closes") return DemoReply::page("<script>onload = () => close()</script>");
    if (kind == u"app") return DemoReply::redirect("bankapp://pay");
    if (kind == u"shop") return DemoReply::redirect(provider.wayBack + then);
    if (kind == u"frame")
        return DemoReply::page(
            "<form method=post action=/visit/end></form><script>document.forms[0].submit()</script>");
    return pageWithAll(request, title);
}

const PathRoute route("/visit/*", providersAnswer);

enum class Question { None, Cancel, Leave };
const char* const questions[] = {"nothing", "CANCEL?", "PAY.LEAVE"};

// With nothing to press, and nothing that could go on by itself, nothing need be asked.
constexpr auto kindOfPage =
    "document.querySelector('a, button, script, meta[http-equiv]') ? 'open' : document.body?.innerText ? 'end' : "
    "'blank'";

// Whether she may have paid, as the servers' log and her screen tell it: a form is answered by the page that it brings,
// and by that alone. Otherwise only the shop's word ends the doubt.
struct Judgement {
    bool operator==(const Judgement&) const = default;

    // What may have paid, the oldest first.
    QStringList unanswered;
    // Beside that, something may have paid of which the rule says nothing. Both questions are right then.
    bool isOpen = false;
};

class Visits : public PaymentTest {
protected:
    void start() {
        startAsCustomer(paying("EUR"));
        cart_ = KQCloud::get(shopcart("getCartResult")).result();
        order_ = KQCloud::get(OrderRecord::loadPath, Json{{"orders_id", "52010003"}}).result();
    }
    Payment ofCart() const { return Payment::ofCart(Json::dict(), cart_); }
    Payment ofOrder() const { return Payment::ofOrder(order_); }

    // The shop's address to which the provider leads back. What the shop does there is added.
    void leadBackTo(const QString& address, const QString& success = {}) {
        shop.withState<Provider>([&](Provider& provider) { provider.wayBack = address; });
        shop.fail(address + "fails", 502);
        shop.replyWith(address + "slip", {"application/pdf", "%PDF-1.4"});
        shop.redirect(address + "isPaid", success);
        hold(address + "slow");
    }

    // `open` begins the payment, and answers its name.
    void judgeVisits(const std::function<QString(int visit)>& open) {
        const auto wish = [](const char* name, int usual) {
            return qEnvironmentVariableIsSet(name) ? qEnvironmentVariableIntValue(name) : usual;
        };
        start();
        const int end = wish("VISIT", wish("VISITS", 100) - 1) + 1;
        for (int visit = wish("VISIT", 0); visit < end; ++visit) {
            // Each test makes others.
            const QByteArray test = testing::UnitTest::GetInstance()->current_test_info()->name();
            chance_.seed(uint(wish("SEED", 1) * 10'000 + visit) + qChecksum(test) * 1'000'000u);
            begin();
            story_ = {QString("VISIT=%1 %2").arg(visit).arg(open(visit))};
            awaitQuiet();
            page_ = stack()->top().as<PayPageViewController>();
            ASSERT_TRUE(page_) << story_.join(", ").toStdString();
            makeVisit();
            ++tally_[isWrong_ ? "wrong" : end_];
            if (isWrong_) ADD_FAILURE() << story_.join(", ").toStdString();
            if (qEnvironmentVariableIsSet("WATCH")) std::cout << story_.join(", ").toStdString() << std::endl;
        }
        for (const auto& [kind, count] : tally_.asKeyValueRange())
            std::cout << kind.toStdString() << ": " << count << std::endl;
    }

    // With PayPal she only approves.
    bool chargesInPage_ = true;

private:
    void begin() {
        while (app.sees(text("OK"))) app.tap(text("OK"));
        shop.recover();
        held_.clear();
        closeAllScreens();
        app.open<KelbViewController>();
        hold("/visit/slow");
        for (const char* completion : {"doExpressCheckoutPayment", "doExpressCheckout"})
            hold(QString("*?t=") + completion);
        shop.drop("/visit/lost");
        begun_ = settled_ = half_ = shop.requests().count();
        answered_.clear();
        unseen_.clear();
        titles_.clear();
        end_.clear();
        isWrong_ = false;
    }
    void hold(const QString& path) {
        shop.hold(path);
        held_.append(path);
    }

    void makeVisit() {
        QStringList steps = qEnvironmentVariable("STEPS").split(',', Qt::SkipEmptyParts);
        if (steps.isEmpty())
            for (auto count = 1 + chance_() % 6; count > 0; --count) steps.append(anyStep());
        for (const QString& step : std::as_const(steps)) {
            if (!isThere()) break;
            if (step != u"BACK" && step != u"ANSWER" && !canTap()) continue;
            takeStep(step);
            awaitQuiet();
            judge();
        }
        // Windows and receipts are left first.
        for (int presses = 0; presses < 10 && isThere(); ++presses) goBack("YES");
        if (isThere()) expect(false, "she can't leave");
        // The shop has told the end, or the app has.
        if (end_.isEmpty()) expectToldOfDoubt(judge(), "closed by itself");
    }
    QString anyStep() {
        QStringList all;
        for (const Thing& thing : buttons) all.append(thing.name);
        // A wallet does not lead back in a frame.
        if (!chargesInPage_) all.removeOne("payTells");
        for (const Thing& thing : links) all.append(thing.name);
        for (int often = 0; often < 4; ++often)
            all << "BACK"
                << "ANSWER";
        return all[chance_() % all.size()];
    }
    void takeStep(const QString& step) {
        if (step == u"BACK") return goBack("NO");
        story_.append(step);
        if (step != u"ANSWER") return app.web().tap('#' + step);
        for (const QString& path : std::as_const(held_)) {
            shop.release(path);
            shop.hold(path);
        }
        // Also what the app itself has asked of the shop.
        awaitQuiet();
        const AskedRequests asked = shop.requests();
        for (auto place = settled_; place < asked.count(); ++place)
            if (isCompletion(asked[place])) settled_ = place + 1;
    }

    // Answers her question, if there is one.
    void goBack(const char* answer) {
        const Judgement before = judge();
        const Json page = app.web().run(kindOfPage);
        app.tap("TopBackBtn");
        app.waitForScreens();
        const Question asked = app.sees(text("PAY.LEAVE"))                   ? Question::Leave
                               : app.sees(KQLanguage::getQuestion("CANCEL")) ? Question::Cancel
                                                                             : Question::None;
        story_.append(QString("BACK (%1)").arg(questions[int(asked)]));
        if (asked == Question::None && isThere()) return awaitQuiet();
        const Judgement now = judge();
        const Question right = !now.unanswered.isEmpty()                          ? Question::Leave
                               : page == Json("end")                              ? Question::None
                               : page == Json("blank") && asked == Question::None ? Question::None
                                                                                  : Question::Cancel;
        // What came in that very moment may or may not have been heard.
        const bool isOpen = now.isOpen || !(now == before);
        if (!now.unanswered.isEmpty()) story_.append("unanswered: " + now.unanswered.join('+'));
        expect(asked == right || isOpen, questions[int(right)] + QString(" was right"));
        if (asked != Question::None) app.tap(text(answer));
        app.waitForScreens();
        if (!isThere()) expectToldOfDoubt(now, isOpen ? "open" : questions[int(right)]);
    }

    void expectToldOfDoubt(const Judgement& judgement, const QString& end) {
        end_ = end;
        const bool isTold = app.sees(text("PAY.IN.DOUBT"));
        story_.append(isTold ? "told of a doubt" : "told of no doubt");
        expect(isTold == !judgement.unanswered.isEmpty() || judgement.isOpen, "wrongly");
    }
    void expect(bool isRight, const QString& otherwise) {
        if (isRight) return;
        isWrong_ = true;
        story_.append("<- WRONG: " + otherwise);
    }

    // Of the page and the windows over it.
    QStringList titles() const {
        QStringList found;
        if (const Ref<WebView> web = isThere() ? page_->webView() : nullptr)
            for (const QObject* part : web->widget()->findChildren<QObject*>())
                if (part->inherits("QWebEnginePage")) found.append(part->property("title").toString());
        return found;
    }

    Judgement judge() {
        const AskedRequests asked = shop.requests();
        QMap<QString, int> sent;
        for (auto place = begun_; place < asked.count(); ++place)
            if (isForm(asked[place])) ++sent[asked[place].param("form")];
        const QStringList former = std::exchange(titles_, titles());
        for (const QString& title : std::as_const(titles_)) {
            // It says why not, or brings a slip, which bears its address. Beside another page that is no word on what
            // that one has sent.
            if (title == u"Expired" || title == u"Not paid" || title.contains(u"how=slip"))
                (titles_.size() > 1 ? half_ : settled_) = asked.count();
            // Whichever of two quick taps has brought it.
            const QString form = title.section('.', 0, 0);
            if (sent.contains(form) && !former.contains(title)) answered_[form] = sent[form], unseen_.insert(form);
            if (title == page_->webView()->title()) unseen_.remove(form);
        }

        Judgement result;
        sent.clear();
        for (auto place = begun_; place < asked.count(); ++place) {
            const DemoRequest& request = asked[place];
            const QString form = request.param("form"), how = request.param("how");
            const bool isAnswered = isForm(request) && ++sent[form] <= answered_.value(form);
            result.isOpen |= isAnswered && unseen_.contains(form);
            if (place < settled_ || isAnswered) continue;
            // Terms, or a bank that tells the shop: the address alone says neither.
            result.isOpen |= request.has("framed") && !sent.isEmpty();
            // In a frame, by a receipt, or by a page that closes its window.
            const bool isHalfAnswered =
                form.isEmpty() || request.path() == u"/visit/receipt" || request.path() == u"/visit/closes";
            if (place < half_ || (isForm(request) && isHalfAnswered))
                result.isOpen = true;
            else if (isForm(request) || isCompletion(request) || !how.isEmpty())
                result.unanswered.append(request.path().section('/', -1) + how);
            if (how == u"isPaid") result = {};
        }
        if (!result.unanswered.isEmpty()) result.isOpen = false;
        return result;
    }
    bool isForm(const DemoRequest& request) const {
        return chargesInPage_ && request.method == u"POST" && request.path().startsWith(u"/visit/");
    }
    static bool isCompletion(const DemoRequest& request) { return request.param("t").startsWith(u"doExpress"); }

    bool isThere() const { return page_ && stack()->top() == page_.ref(); }
    // Neither a lost page nor the app's own waiting lies over it, and it is not the end.
    bool canTap() {
        const Ref<WebView> web = page_->webView();
        const QPointF middle(web->width() / 2, web->height() / 2);
        return Touches::hitTest(toScreen(middle, web)) == web && app.web().run("!!self.login") == Json(true);
    }
    // The engine works in its own time.
    void awaitQuiet() {
        QStringList last;
        int turns = 0;
        EXPECT_TRUE(eventually([&] {
            const QStringList now = titles() << QString::number(shop.requests().count());
            turns = now == last ? turns + 1 : 0;
            last = now;
            return turns == 15;
        }));
        app.waitForScreens();
    }

    Json cart_, order_;
    Weak<PayPageViewController> page_;
    std::mt19937 chance_;
    QStringList held_;
    // In the servers' log: where the visit has begun, up to where the shop has had its word, and up to where only
    // beside another page.
    qsizetype begun_ = 0, settled_ = 0, half_ = 0;
    // By the form's number: how often it had been sent when its page came.
    QMap<QString, int> answered_;
    // Their pages have come below a window, which she may not be able to leave.
    QSet<QString> unseen_;
    QStringList titles_;
    QStringList story_;
    bool isWrong_ = false;
    // How the visit has ended, for the tally.
    QString end_;
    QMap<QString, int> tally_;
};

TEST_F(Visits, DISABLED_ToTheBankForTheCart) {
    judgeVisits([this](int visit) {
        const char* const methods[][3] = {{"sofort", "checkoutGlobebillSubmit", "demoBank"},
                                          {"adyen_ideal", "checkoutAdyenSubmit", "demoBank"},
                                          {"ocean_yandex", "checkoutOceanSubmit", "demoGateway"}};
        const auto& [code, submit, host] = methods[visit % 3];
        leadBackTo(shop.address("api", shopcart("providerReturn&how=")),
                   shop.address("api", shopcart("checkoutSuccess")));
        // The gateway goes on in a second window.
        const bool isGateway = visit % 3 == 2;
        shop.redirect(shopcart(submit), shop.address(host, isGateway ? "/visit/page?target=_blank" : "/visit/page"));
        WebPayHandler::pay(code, ofCart());
        return QString("cart ") + code;
    });
}

TEST_F(Visits, DISABLED_ToTheBankForAnUnpaidOrder) {
    judgeVisits([this](int) {
        leadBackTo(shop.address("api", shopcart("providerReturn&how=")),
                   shop.address("api", shopcart("checkoutSuccess")));
        shop.redirect(shopcart("checkoutGlobebillSubmit"), shop.address("demoBank", "/visit/page"));
        WebPayHandler::pay("sofort", ofOrder());
        return "order";
    });
}

// The wallet leads back for the shop to complete the payment, for the app to have it completed, or because she cancels.
TEST_F(Visits, DISABLED_ToPaypal) {
    chargesInPage_ = false;
    judgeVisits([this](int visit) {
        const char* const way = std::array{"checkoutReturn", "authsuccess", "authcancel"}[visit % 3];
        leadBackTo(shop.address("web", QString("/paypal/%1?PayerID=42&token=1&how=").arg(way)),
                   shop.address("web", "/paypal/checkOutSuccess?orderId=1"));
        shop.redirect("/cgi-bin/webscr", shop.address("paypal", "/visit/page"));
        PaypalHandler::pay(visit % 2 ? ofCart() : ofOrder());
        return QString(visit % 2 ? "cart " : "order ") + way;
    });
}

}  // namespace
