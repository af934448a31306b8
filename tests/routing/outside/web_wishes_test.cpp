/*
 * Checks what WebWishes answers when pages, frames, scripts and forms ask for addresses, above all
 * for a call that changes orders: Yes, No or WithoutLogin. Each case drives a new Tab, which plays
 * the engine: a navigation passes mayBegin, then answerTo, and arrive then makes its origin the
 * current page, while requests from within a page go straight to answerTo. WebWishes keeps state
 * between these calls, so the same request can get another answer after a different history. The
 * order of steps in a case is therefore as much a part of it as the initiator.
 */
#include "toolkit/web/web_wishes.h"

#include "platform/net/local_proxy.h"
#include "routing/links/shop_pages.h"
#include "tests/support/context_test.h"

using enum WebAnswer;
using enum WebRequest::Kind;

namespace {

const QUrl call("https://api.shop.example/index.php?com=customer&t=removeOrders&orders_id=52010003");
const QUrl issue("https://news.shop.example/u/nrd.php?p=abc_1&ems_l=2");
const QUrl article("https://www.shop.example/article.html");
// Initiators are given as a bare root like this one, so a request by the article's page names
// site, not article.
const QUrl site("https://www.shop.example/");
const QUrl socket("wss://www.shop.example/live");
const QUrl stranger("https://track.carrier.example/");

// What the engine would tell of a page.
struct Tab {
    // The default holds one empty address, which differs from holding none: for call, {{QUrl()}}
    // gets No and Askers() gets Yes in the cases below. As a plain Yes is expected here, an
    // address that goes out without login, such as issue, can't be opened through this method.
    void arrive(const QUrl& url, const WebWishes::Askers& askers = {QUrl()}) {
        EXPECT_TRUE(wishes.mayBegin({.url = url, .orderedBy = askers}));
        EXPECT_EQ(wishes.answerTo(url, Page, {}, {}, false), Yes);
        // WebWishes is told just the root, while shown keeps the full address to accompany later
        // requests.
        wishes.arrive(url.resolved(QUrl("/")));
        shown = url;
    }
    // A page of the shop that holds another site's frame, and the reverse.
    void arriveWithAdvert() {
        arrive(article);
        // The answer is dropped because the request matters for what it leaves behind in wishes:
        // afterwards even a Frame request for call that names site is refused, until another page
        // arrives.
        ask(stranger, Frame, site);
    }
    void arriveInFrame() {
        arrive(stranger);
        // From here on a request can name site as its initiator although the page around it is the
        // stranger's, and call then loses its login or is refused.
        ask(article, Frame, stranger);
    }
    void beginText() { EXPECT_TRUE(wishes.mayBegin({.orderedBy = WebWishes::Askers{QUrl()}, .isText = true})); }
    void arriveText() {
        // The text arrives under the shop's own root, so only the isText start tells it from a
        // real page. A text that has begun but not arrived already makes a link to call get No.
        beginText();
        wishes.arrive(site);
    }
    WebAnswer leave(const WebWishes::Start& start, const QUrl& initiator) {
        // A start that mayBegin turns down never reaches answerTo, so No can come from either
        // step.
        return wishes.mayBegin(start) ? wishes.answerTo(start.url, Page, initiator, {}, start.sendsForm) : No;
    }
    WebAnswer leave(const QUrl& url, const QUrl& initiator) { return leave({.url = url}, initiator); }
    WebAnswer redirect(const QUrl& url, const QUrl& initiator) {
        // No askers are named, so the answer depends on the start before it: redirect(call, {})
        // gets Yes after the shop's own word and No after a stranger's wish. Call leave first.
        return leave({.url = url, .isRedirect = true}, initiator);
    }
    WebAnswer ask(const QUrl& url, WebRequest::Kind kind, const QUrl& initiator, bool sendsForm = false) {
        return wishes.answerTo(url, kind, initiator, shown, sendsForm);
    }

    WebWishes wishes;
    QUrl shown;
};

struct Case {
    const char* name;
    std::function<WebAnswer(Tab&)> happen;
    WebAnswer answer;
};

// With https on, as in a real shop.
class WhoseWish : public ContextTest {
protected:
    void SetUp() override {
        ContextTest::SetUp();
        LocalProxy::use(0);
        ctx()->ENVS_DISABLE_ALL_HTTPS = false;
        ShopPages::guardWebPages();
    }
};

TEST_F(WhoseWish, DecidesWhetherACallOfTheShopGoesOutAndWithHerLogin) {
    // The one-line cases use the comma operator: the steps run from left to right and the last one
    // gives the answer. An answer from an earlier step is discarded there, so a step whose own
    // result matters needs an EXPECT_EQ.
    const Case cases[] = {
        {"the shop's page", [](Tab& page) { return page.arrive(article), page.leave(call, site); }, Yes},
        {"its form",
         [](Tab& page) {
             page.arrive(article);
             return page.leave({.url = call, .sendsForm = true}, site);
         },
         Yes},
        {"its redirect",
         [](Tab& page) { return page.arrive(article), page.leave(article, site), page.redirect(call, site); }, Yes},
        {"its script", [](Tab& page) { return page.arrive(article), page.ask(call, Part, site, true); }, Yes},
        {"its frame", [](Tab& page) { return page.arrive(article), page.ask(call, Frame, site); }, Yes},
        {"its frame, after a page with another site's",
         [](Tab& page) { return page.arriveWithAdvert(), page.arrive(article), page.ask(call, Frame, site); }, Yes},
        {"its download", [](Tab& page) { return page.arrive(article), page.ask(call, Download, site); }, Yes},
        {"its picture, after another site's",
         [](Tab& page) {
             page.arrive(article);
             // The stranger's picture has to be asked for first. The next request names site, yet
             // it is expected to go out without her login.
             page.ask(stranger, Picture, site);
             return page.ask(call, Picture, site);
         },
         WithoutLogin},
        {"its socket", [](Tab& page) { return page.arrive(article), page.ask(socket, Picture, site); }, Yes},
        {"the shop's page over plain http",
         [](Tab& page) {
             // Same host and same page as article, but over http, and that alone turns the Yes of
             // the first case into No.
             page.arrive(QUrl("http://www.shop.example/article.html"));
             return page.leave(call, QUrl("http://www.shop.example/"));
         },
         No},

        {"an advert on the shop's page", [](Tab& page) { return page.arrive(article), page.leave(call, stranger); },
         No},
        {"an advert, whose address the screen rewrites",
         [](Tab& page) {
             page.arrive(article);
             const QUrl plain("http://www.shop.example/article.html");
             EXPECT_EQ(page.leave(plain, stranger), Yes);
             // The rewrite swaps the address of a navigation already allowed, so the new one goes
             // straight to answerTo without another start. The stranger's wish must stick to it: a
             // plain article gets Yes, but call gets No.
             page.wishes.rewrite(call);
             return page.ask(call, Page, stranger);
         },
         No},
        {"an advert without an origin", [](Tab& page) { return page.arrive(article), page.leave(call, {}); }, No},
        {"an advert's window",
         [](Tab& page) {
             page.arriveWithAdvert();
             // The initiator is empty here, so the askers taken from the window are what can still
             // point to the advert.
             return page.leave({.url = call, .orderedBy = page.wishes.askersOfWindow()}, {});
         },
         No},
        {"an advert's redirect", [](Tab& page) { return page.arriveWithAdvert(), page.ask(call, Frame, site); }, No},
        {"an advert's script", [](Tab& page) { return page.arrive(article), page.ask(call, Part, stranger); },
         WithoutLogin},
        {"its form", [](Tab& page) { return page.arrive(article), page.ask(article, Part, stranger, true); }, No},
        {"the shop's redirect of an advert's link",
         [](Tab& page) { return page.arrive(article), page.leave(article, stranger), page.redirect(call, stranger); },
         No},

        {"another site's page", [](Tab& page) { return page.arrive(stranger), page.leave(call, stranger); }, No},
        {"its redirect",
         [](Tab& page) { return page.arrive(article), page.leave(stranger, site), page.redirect(call, site); }, No},
        {"its download", [](Tab& page) { return page.arrive(stranger), page.ask(call, Download, stranger); }, No},
        {"its socket", [](Tab& page) { return page.arrive(stranger), page.ask(socket, Picture, stranger); },
         WithoutLogin},
        {"a page of the shop in its frame", [](Tab& page) { return page.arriveInFrame(), page.ask(call, Part, site); },
         WithoutLogin},
        {"that page's link", [](Tab& page) { return page.arriveInFrame(), page.ask(call, Frame, site); }, No},
        {"the shop's page after it, before the engine names that",
         [](Tab& page) {
             page.arrive(stranger);
             // Tells wishes of the new page without touching shown, which still holds the
             // stranger's address. The script gets Yes all the same, so the arrival counts for
             // more than the address passed along.
             page.wishes.arrive(site);
             return page.ask(call, Part, site);
         },
         Yes},
        {"its form to a page to read",
         [](Tab& page) {
             page.arrive(stranger);
             // The target is a mere page, but sending a form to it is refused as well.
             return page.leave({.url = article, .sendsForm = true}, stranger);
         },
         No},

        {"HTML text under the shop's address", [](Tab& page) { return page.arriveText(), page.leave(call, site); }, No},
        {"a text that has not been heard of yet",
         [](Tab& page) { return page.arrive(article), page.beginText(), page.leave(call, site); }, No},
        {"its script", [](Tab& page) { return page.arriveText(), page.ask(call, Part, site); }, WithoutLogin},
        {"its frame", [](Tab& page) { return page.arriveText(), page.ask(call, Frame, site); }, No},
        {"the shop's page after a text",
         [](Tab& page) { return page.arriveText(), page.arrive(article), page.ask(call, Part, site); }, Yes},

        {"a link to the newsletter's host",
         [](Tab& page) { return page.leave({.url = issue, .orderedBy = {{QUrl()}}}, {}); }, WithoutLogin},
        {"the page there",
         [](Tab& page) {
             EXPECT_EQ(page.leave({.url = issue, .orderedBy = {{QUrl()}}}, {}), WithoutLogin);
             // The newsletter's host shares the shop's domain but not its rights: once its page is
             // the current one, its link to call is refused.
             page.wishes.arrive(QUrl("https://news.shop.example/"));
             return page.leave(call, QUrl("https://news.shop.example/"));
         },
         No},
        {"her step back to it",
         [](Tab& page) {
             EXPECT_EQ(page.leave({.url = issue, .orderedBy = {{QUrl()}}}, {}), WithoutLogin);
             // Having no askers lifts call to Yes, but not this host, which stays without login.
             return page.leave({.url = issue, .orderedBy = WebWishes::Askers()}, {});
         },
         WithoutLogin},
        {"the shop's own word",
         [](Tab& page) { return page.leave({.url = call, .orderedBy = WebWishes::Askers()}, {}); }, Yes},
        {"a campaign page to which that leads",
         [](Tab& page) {
             EXPECT_EQ(page.leave({.url = article, .orderedBy = WebWishes::Askers()}, {}), Yes);
             // The redirect inherits the standing of the start before it, so what the shop itself
             // opened may lead on to call.
             return page.redirect(call, {});
         },
         Yes},
        {"a link", [](Tab& page) { return page.leave({.url = call, .orderedBy = {{QUrl()}}}, {}); }, No},
        {"the customer's step back to it",
         [](Tab& page) {
             page.arrive(stranger);
             // The stranger's page is still the current one, but with no askers named and no
             // initiator the step counts as hers.
             return page.leave({.url = call, .orderedBy = WebWishes::Askers()}, {});
         },
         Yes},
        {"another try of what a stranger wanted",
         [](Tab& page) {
             page.arrive(article);
             page.leave(article, stranger);
             page.wishes.fail();
             // A retry must remember who first wanted the address, so askersOf is read after fail.
             // If the retry itself were refused, the fallback Yes would miss the expected No, and
             // the case can't pass without reaching the redirect.
             return page.leave({.url = article, .orderedBy = page.wishes.askersOf(article, {})}, {}) == Yes
                        ? page.redirect(call, {})
                        : Yes;
         },
         No},
        {"a payment's provider",
         [](Tab& page) {
             // Comes before the stranger's page, whose form to call would otherwise be refused.
             page.wishes.trustAll();
             page.arrive(stranger);
             return page.leave({.url = call, .sendsForm = true}, stranger);
         },
         Yes},
    };
    for (const Case& each : cases) {
        // A Tab shared between cases would carry over pages, askers and even trustAll.
        Tab page;
        EXPECT_EQ(each.happen(page), each.answer) << each.name;
    }
}

}  // namespace
