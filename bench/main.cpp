// Prints the figures of "Speed" in docs/architecture.md, and judges nothing. This process is the shop; what is
// measured runs in processes of its own.

#include <QGuiApplication>
#include <QProcess>
#include <QTemporaryDir>

#include "bench/meter.h"
#include "demo/records/cards.h"
#include "demo/records/catalog.h"
#include "demo/records/customers.h"
#include "demo/records/details.h"
#include "demo/records/forum.h"
#include "demo/records/order_cards.h"
#include "demo/records/reviews.h"
#include "demo/routes.h"
#include "demo/server.h"
#include "platform/core/per_app.h"

namespace {

// An odd number makes the median one of the measured values: of five sorted ones, the third.
constexpr int rounds = 5;
constexpr int longList = 1000;
constexpr int shortList = 20;

Json firstCards(DemoCall& request, int count) {
    return productCards(request, DemoCatalog::page(request.state<DemoCatalog>().search(), 1, count));
}

DemoReply fillCart(DemoCall& request) {
    constexpr int lines = 100;
    DemoCart& cart = cartOf(request);
    // The size is asked again for every product, so the cart ends at 100 lines, and one that is
    // already full stays as it is.
    for (const DemoProduct& product : request.state<DemoCatalog>().products())
        if (cart.rows().size() < lines) cart.add(product, product.choices().first(), DemoProduct::mainWarehouse, 1);
    return success();
}

DemoReply card(DemoCall& request) {
    return aboutProduct(request, request.param("pid"), productCard);
}

Json manyReviews(DemoCall& request) {
    DemoProduct& product = *request.state<DemoCatalog>().find(request.param("products_id"));
    // The list is lengthened with copies of itself, as the index walks on into what has just been
    // appended: a, b becomes a, b, a, b and so on up to 1,000. At least one review has to be there
    // to begin with. The copies stay with the product, so a later request adds none.
    for (int index = 0; product.reviews.size() < longList; ++index) product.reviews.append(product.reviews.at(index));
    // All of them come on page 1, and every other page asks for 0.
    return success(reviewRecords(request, product, false, 0, request.intParam("page") == 1 ? longList : 0));
}

// In every state, with one to three products each.
Json manyOrders(DemoCall& request) {
    const auto& products = request.state<DemoCatalog>().products();
    Json rows = Json::list();
    for (int index = 0; index < longList && request.intParam("page") == 1; ++index) {
        DemoOrder order{.id = QString::number(53000000 + index), .state = DemoOrder::State(index % 5)};
        for (int line = 0; line <= index % 3; ++line) {
            // Three numbers are set aside for each order, so neighbouring orders show different
            // products: order 7 takes those at 21 and 22, order 8 begins at 24. The remainder
            // starts again from the front when the catalogue is used up.
            const DemoProduct& product = products[(3 * index + line) % products.size()];
            order.rows.append({.productId = product.id,
                               .options = product.cartFormat(product.choices().first()),
                               .price = 9.5 + index});
            order.total += order.rows.last().sum();
        }
        if (order.state == DemoOrder::State::Shipped) order.shipped = QDateTime::currentDateTime();
        rows.append(orderRow(request, order));
    }
    return success(rows);
}

Json manyPosts(DemoCall& request) {
    // A forum of its own for each request, so enlarging it leaves the shop's forum as it was.
    DemoForum forum;
    forum.multiply(longList);
    const bool wantsTopics = request.param("type") == u"text";
    Json rows = Json::list();
    // One comparison serves both tabs: wanting topics keeps the text posts, and not wanting them
    // keeps every other kind. At most 1,000 rows are sent, all on page 1.
    for (const DemoPost& post : forum.posts())
        if (request.intParam("page") == 1 && rows.count() < longList &&
            (post.kind == DemoPost::Kind::Text) == wantsTopics)
            rows.append(postRecord(request, post));
    return success(rows);
}

// For the customer's newest order, which is then shipped and has passed every station.
DemoReply letADayPass(DemoCall& request) {
    DemoOrders& orders = customerOf(request)->orders;
    // There has to be an order already, which is why the walk asks for this only after paying.
    DemoOrder& order = *orders.find(orders.all().first().id);
    // The payment moves a day into the past instead of the clock moving on, so nothing else in the
    // shop ages with it.
    order.paid = order.paid.addDays(-1);
    return success();
}

// Constructed before main() runs. getMegabyte is not in this table, because BenchShop::answer()
// recognises it by "t" before any routing.
const ComRoutes benchRoutes("bench", {{"fillCart", fillCart}, {"getCard", card}, {"letADayPass", letADayPass}});

// The demo shop with a thousand products, whose lists come in one page.
class BenchShop {
public:
    BenchShop() {
        // Port 0 lets the system choose a free one. port() then tells it, and main() hands it to
        // the measured programs through the environment.
        if (!server_.listen(0)) qFatal("%s", qPrintable(server_.error()));
        server_.run([this] { server_.shop().state.get<DemoCatalog>().resize(longList); });
    }

    int port() const { return server_.port(); }

    // Set by runRound() between the runs while the server goes on. Being atomic, these three can
    // be read by an answer on another thread.
    std::atomic<int> listLength = longList;
    // While this is true, requests get no answer at all, so a starting app has only what its
    // folder holds.
    std::atomic<bool> isSilent = false;
    // Lists of their usual length, in their usual pages.
    std::atomic<bool> isPlain = false;

private:
    DemoReply answer(const DemoRequest& request) {
        // This has to come first: the walk needs the shop's real orders, reviews and posts, which
        // the lines below would replace by long lists.
        if (isPlain) return route(request, server_.shop());
        DemoCall call(request, server_.shop());
        if (request.param("t") == u"getMegabyte") return megabyte(call);
        if (request.param("t") == u"orderListAndDetail") return manyOrders(call);
        if (request.param("t") == u"getReviewsNew") return manyReviews(call);
        if (request.param("t") == u"getCurrentPostTopic") return manyPosts(call);
        // The usual route runs for the product list too, as the other fields of its reply are
        // kept. Only the products and their count are replaced.
        const DemoReply usual = route(request, server_.shop());
        if (request.param("t") != u"showFilterProduct") return usual;
        // Page 1 carries the whole list and later pages none, with the same count on each: at a
        // length of 20, page 1 has 20 cards, page 2 has 0, and both say 20.
        const int count = request.intParam("page") == 1 ? listLength.load() : 0;
        return Json::parse(usual.body).set("result", firstCards(call, count)).set("count", listLength.load());
    }

    DemoReply megabyte(DemoCall& call) {
        // Built at the first request and kept, so the later rounds get the same bytes without that
        // work.
        if (megabyte_.isEmpty()) {
            const Json cards = firstCards(call, longList);
            Json rows = Json::list();
            // Only the cards' own text is counted; commas and the envelope come on top. After card
            // 999 the remainder goes back to card 0, which needs a catalogue of at least 1,000
            // products.
            for (qsizetype bytes = 0; bytes < 1'000'000;) {
                const Json card = cards.at(rows.count() % longList);
                rows.append(card);
                bytes += card.serialize().size();
            }
            megabyte_ = success(rows).serialize();
        }
        return {"application/json", megabyte_};
    }

    QByteArray megabyte_;
    // Declared last, so it is made after the flags and the stored reply that its handler reads,
    // and destroyed before them.
    DemoServer server_{[this](const DemoRequest& request, const DemoConnection& connection) {
        if (!isSilent) connection.answer(answer(request));
    }};
};

// What the measured programs have reported, as "RUN.NAME".
class Figures {
public:
    void collect(const QString& run, const QString& program, const QStringList& arguments = {}) {
        QProcess process;
        // Set right before the start, as the child gets the environment of that moment and
        // measures its first screen from this time.
        qputenv("BENCH_STARTED", QByteArray::number(millisecondsOn(CLOCK_MONOTONIC), 'f'));
        process.start(QCoreApplication::applicationDirPath() + u'/' + program, arguments);
        // Waits up to 300 seconds, so the runs follow one another and do not compete for the
        // processor. A run that takes longer, crashes or returns an error ends the whole bench, as
        // its figures would be missing.
        if (!process.waitForFinished(300'000) || process.exitStatus() != QProcess::NormalExit || process.exitCode())
            qFatal("The run \"%s\" failed:\n%s", qPrintable(run), process.readAllStandardError().constData());
        // A line "frame 1.25" from the run "long" adds 1.25 to the values of "long.frame", which
        // gain one with every round.
        for (const QString& line : QString(process.readAllStandardOutput()).split(u'\n', Qt::SkipEmptyParts))
            values_[run + u'.' + line.section(u' ', 0, 0)].append(line.section(u' ', 1).toDouble());
    }

    void print(const char* title, const char* unit, const QStringList& names) const {
        std::printf("%-52s", title);
        for (const QString& name : names) std::printf("%9.2f %s", median(name), unit);
        std::puts("");
    }

private:
    double median(const QString& name) const {
        // Sorted as a copy, so the collected values keep their order. A name that no run has
        // reported ends the program instead of being printed as 0.
        QList<double> values = values_.value(name);
        if (values.isEmpty()) qFatal("Nothing has reported %s.", qPrintable(name));
        std::ranges::sort(values);
        return values[values.size() / 2];
    }

    QMap<QString, QList<double>> values_;
};

void runRound(BenchShop& shop, Figures& figures) {
    // Every round begins with empty folders, which are deleted at its end. Most runs share the
    // first one; the pages, the walk and the two lists have their own, so that nothing cached by
    // another run speeds them up.
    const QTemporaryDir home, forLongList, forShortList, forPages, forWalk;
    figures.collect("home", "bench-app", {"home", home.path()});
    // The home run has to come before this: with the shop silent, the start can draw its first
    // screen only from what that run left in the same folder.
    shop.isSilent = true;
    figures.collect("start", "bench-app", {"start", home.path()});
    shop.isSilent = false;
    figures.collect("reply", "bench-app", {"reply", home.path()});
    figures.collect("orders", "bench-app", {"orders", home.path()});
    figures.collect("reviews", "bench-app", {"reviews", home.path()});
    figures.collect("cards", "bench-app", {"cards", home.path()});
    figures.collect("topics", "bench-app", {"topics", home.path()});
    figures.collect("cart", "bench-app", {"cart", home.path()});
    figures.collect("page", "bench-app", {"page", forPages.path()});
    figures.collect("texts", "bench-app", {"texts", home.path()});
    // True for the walk only. The runs after it and those of the next round need the long lists
    // again.
    shop.isPlain = true;
    figures.collect("walk", "bench-walk", {forWalk.path()});
    shop.isPlain = false;
    // Put back to 1,000 below, for the long run and for the next round.
    shop.listLength = shortList;
    figures.collect("short", "bench-app", {"list", forShortList.path()});
    shop.listLength = longList;
    figures.collect("long", "bench-app", {"list", forLongList.path()});
    figures.collect("quick", "bench-quick-grid");
}

void print(const Figures& figures) {
    // The columns are 12 wide because each figure takes 9 characters, a space and a unit of two
    // letters, so the headings stand above their numbers.
    std::printf("\n%-52s%12s%12s\n", "A list of 1,000 products", "ours", "Qt Quick");
    figures.print("  a scrolled frame, main thread, mean", "ms", {"long.frame", "quick.frame"});
    figures.print("  the median frame", "ms", {"long.medianFrame", "quick.medianFrame"});
    figures.print("  the worst frame", "ms", {"long.worstFrame", "quick.worstFrame"});
    figures.print("  a frame with fetching and decoding, all threads", "ms",
                  {"long.frameWithWorkers", "quick.frameWithWorkers"});
    figures.print("  memory (ours: after all 1,000 were seen)", "MB", {"long.memory", "quick.memory"});
    figures.print("  of it not libraries and fonts", "MB", {"long.ownMemory", "quick.ownMemory"});
    std::puts("The app");
    figures.print("  opening a list of 1,000, and of 20, main thread", "ms", {"long.opening", "short.opening"});
    figures.print("  first screen from cached data, real time", "ms", {"start.firstScreen"});
    figures.print("  the same, all threads", "ms", {"start.firstScreenWork"});
    figures.print("  a reply of one megabyte, real time", "ms", {"reply.reply"});
    figures.print("  the same, main thread", "ms", {"reply.replyOnMainThread"});
    figures.print("  a product page: first frame, whole, main thread", "ms", {"page.firstFrame", "page.whole"});
    figures.print("  memory after 200 pages, beyond that after 20", "MB", {"page.growth"});
    figures.print("  a frame of 1,000 orders, mean and worst", "ms", {"orders.frame", "orders.worstFrame"});
    figures.print("  a frame of 1,000 reviews, mean and worst", "ms", {"reviews.frame", "reviews.worstFrame"});
    figures.print("  of 1,000 forum cards", "ms", {"cards.frame", "cards.worstFrame"});
    figures.print("  of 1,000 forum topics", "ms", {"topics.frame", "topics.worstFrame"});
    figures.print("  a new quantity in a cart of 100 lines, main thread", "ms", {"cart.quantity"});
    figures.print("  memory on the home screen", "MB", {"home.memory"});
    figures.print("  of it not libraries and fonts", "MB", {"home.ownMemory"});
    figures.print("  memory after a whole purchase, and at its peak", "MB", {"walk.memory", "walk.mostMemory"});
    figures.print("  of it not libraries and fonts", "MB", {"walk.ownMemory"});
    std::puts("100 KB of a stranger's worst text");
    figures.print("  a label of links, and of bold letters", "ms", {"texts.links", "texts.bold"});
    figures.print("  the tags of a form, and unclosed links", "ms", {"texts.form", "texts.anchors"});
    figures.print("  unescaping, styling, stripping", "ms", {"texts.unescape", "texts.rich", "texts.skip"});
    figures.print("  emoticons", "ms", {"texts.emoticons"});
    figures.print("  the most memory that any of them took", "MB", {"texts.memory"});

    // Stays 0 if the system gives no average. Only the one for the last minute is asked for; it
    // tells how far the real times may have been disturbed.
    double load = 0;
    getloadavg(&load, 1);
    std::printf("\nMedians of %d runs; processor time unless it says real time. Load %.1f on %d cores.\n", rounds, load,
                QThread::idealThreadCount());
}

}  // namespace

int main(int argc, char** argv) {
    // Has to be set before the application is made, since Qt chooses its platform then.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    Figures figures;
    {
        // The shop lives through all rounds and ends with this block, before the figures are
        // printed and the app is closed.
        BenchShop shop;
        qputenv("KELBRIN_DEMO_PORT", QByteArray::number(shop.port()));
        for (int round = 1; round <= rounds; ++round) {
            // Progress goes to the error stream, so the output itself holds nothing but the
            // figures.
            std::fprintf(stderr, "Run %d of %d\n", round, rounds);
            runRound(shop, figures);
        }
    }
    print(figures);
    closeApp();
}
