// Pages to read: a product's description, the newsletter, the blog, and a stand-in for the translation service.

#include "demo/pictures/addresses.h"
#include "demo/records/catalog.h"
#include "demo/records/descriptions.h"
#include "demo/records/language.h"
#include "demo/routes.h"
#include "platform/text/html.h"

namespace {

// The first marker takes the title and the second the body. QString::arg leaves the percent signs
// of the styles alone because no digit follows them; one with a digit after it would be taken for
// a marker.
constexpr auto frame = R"(<!doctype html><html><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>%1</title>
<style>
body { margin: 12px; font: 15px/1.6 Inter, sans-serif; color: #333 }
h1 { font-size: 20px; line-height: 1.3 } a { color: #ff6600 }
img, iframe { display: block; width: 100%; margin: 10px 0; border: 0 } iframe { aspect-ratio: 4 / 3 }
table { width: 100%; border-collapse: collapse } td { padding: 6px; border: 1px solid #eee }
textarea { box-sizing: border-box; width: 100%; height: 160px; padding: 8px; font: inherit }
</style></head><body dir="auto">%2</body></html>)";

// Escapes the title but puts the body in as markup, so callers have to escape the plain text they
// build into it. Both go into one arg call, so a "%2" within the title is not filled with the
// body.
DemoReply page(const QString& title, const QString& body) {
    return DemoReply::page(QString(frame).arg(Html::escape(title), body));
}

DemoReply description(DemoCall& request) {
    // An unknown pid is answered with a 404, before the name and the description are read from the
    // product.
    const DemoProduct* product = request.state<DemoCatalog>().find(request.param("pid"));
    if (!product) return DemoReply::notFound();
    return page(inLanguage(product->name, request), descriptionFields(request, *product).safeString("desc"));
}

// Links with picture and name for the first three finds at most, or an empty string if there are
// none. The name is escaped here because page() will not do it.
QString firstProducts(DemoCall& request, const DemoQuery& query) {
    QString html;
    for (const DemoProduct* product : DemoCatalog::page(request.state<DemoCatalog>().search(query), 1, 3))
        html +=
            QString(R"(<a href="%1"><img src="%2">%3</a>)")
                .arg(request.address("web", "/product-p-" + product->id + ".html"),
                     pictureAddress(request, product->picturePath()), Html::escape(inLanguage(product->name, request)));
    return html;
}

// Laid out like a mail opened in the browser: a line above the mail, a banner, then the first
// flash deals.
DemoReply whatsHot(DemoCall& request) {
    const QString header = R"(<div class="headlink_layout">Cannot see this mail? Open it in your browser.</div>)";
    return page("What's hot", header + QString(R"(<img src="%1">)").arg(bannerAddress(request, "deals")) +
                                  firstProducts(request, {.onlyFlashDeals = true}));
}

// Newest only sets the order and filters nothing, so the latest products show up whatever their
// age.
DemoReply blog(DemoCall& request) {
    return page("Blog", "<h1>New on our shelves</h1>" + firstProducts(request, {.sort = DemoQuery::Sort::Newest}));
}

// Does not look at the request, and the page has no script, so text typed into the field stays as
// it is.
DemoReply translation(DemoCall&) {
    return page(
        "Translate",
        R"(<style>html { background: #dce9fb }</style><h1 style="margin-top: 52px">Translate</h1><textarea id="source" dir="auto"></textarea>
<p>The demo shop only stands in for the translation service.</p>)");
}

// These two are reached by the com and t parameters, as in "com=detail&t=getDesc"; the two below
// by host and path.
const ComRoutes detailRoutes("detail", {{"getDesc", description}});
const ComRoutes indexRoutes("index", {{"whatshot", whatsHot}});
const PathRoute blogRoute("web", "/blog/", blog);
const PathRoute translationRoute("translation", "/m", translation);

}  // namespace
