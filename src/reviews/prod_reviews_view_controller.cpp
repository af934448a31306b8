/*
 * Shows a product's reviews under three tabs. A page that was given the product's JSON draws at
 * once, one that has only an id loads the product first, and both paths meet in drawIt. That
 * creates the tabs, activates the default one and, when there is an order, goes on to the choices
 * for writing a review. pages_ keeps the views of each tab by its key, and activeTab fills in the
 * missing list and switches between them.
 */
#include "reviews/prod_reviews_view_controller.h"

#include "analytics/kq_analytics.h"
#include "analytics/statbox_tracker.h"
#include "app/core/kq_language.h"
#include "reviews/rows/review_table.h"
#include "reviews/write/review_writing.h"
#include "toolkit/text/label.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr int headerHeight = 50;

struct TabKind {
    const char* captionKey;
    // In the product's "reviewCount".
    const char* countKey;
    const char* path;
    ReviewRow::Kind rows;
};

// The rows stand in the order of the Tab enum, which begins at 1: Images is 2 and gives index 1.
// The key must be one of the three tabs, and a new tab needs a row at the matching place.
const TabKind& kindOf(int key) {
    static constexpr TabKind kinds[] = {
        {"REVIEWS", "reviews", "/index.php?com=detail&t=getReviewsNew&filter=0", ReviewRow::Kind::Review},
        {"IMAGES", "images", "/index.php?com=detail&t=getReviewsNew&filter=1", ReviewRow::Kind::PhotoReview},
        {"VIDEOS", "video", ReviewTable::filmsPath, ReviewRow::Kind::Film}};
    return kinds[key - ProdReviewsViewController::Reviews];
}

}  // namespace

Ref<ProdReviewsViewController> ProdReviewsViewController::withProdJson(const Json& product, int defaultTab) {
    const auto page = make<ProdReviewsViewController>(product.kq_productId());
    page->prodJson_ = product;
    page->defTab_ = defaultTab;
    return page;
}

Ref<ProdReviewsViewController> ProdReviewsViewController::withOrderId(const Json& product, const QString& orderId) {
    const auto page = withProdJson(product);
    page->orderId_ = orderId;
    return page;
}

void ProdReviewsViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Customer_Reviews");
    StatboxTracker::sharedIntance()->trackCall("", className());
    setNaviTitle(KQLanguage::get("PAGE.TITLE.MOREREVIEWS"));
    // Nothing is loaded or drawn in this case, so pages_ stays empty.
    if (isInitByRestoration()) return;
    prodJson_.isDict() ? drawIt() : loadProduct();
}

void ProdReviewsViewController::loadProduct() {
    loadPage("/cdn.html?com=detail&t=getDetailCDN", {{"products_id", prodId_}}, [this](const Json& reply) {
        prodJson_ = reply.result();
        drawIt();
    });
}

void ProdReviewsViewController::drawIt() {
    const auto header = containerView()->addSubview(make<View>(QRectF(0, 0, containerView()->width(), headerHeight)));
    for (const int key : {Reviews, Images, Videos}) createTab(*header, key);
    // Mirrors the tabs for right-to-left languages, so it has to follow the creation of all three.
    header->rtlChilds();
    activeTab(defTab_);
    if (!orderId_.isEmpty()) tapWriteReview();
}

void ProdReviewsViewController::createTab(View& header, int key) {
    const int width = int(header.width()) / 3;
    // The extra point leaves a gap for the vertical line. In a header 320 wide each tab is 106
    // wide, and they start at 0, 107 and 214.
    const auto tab = header.addSubview(make<View>(QRectF((key - Reviews) * (width + 1), 0, width, headerHeight)));
    tab->setIdentifier(format("ReviewsTab%i", key));
    UIUtil::addLine(tab, headerHeight - 1);
    UIUtil::addVLine(tab, QPointF(width, 0), headerHeight);
    const auto caption =
        tab->addLabel(QRectF(0, 5, width, 20), "b12,#000000,center", KQLanguage::get(kindOf(key).captionKey));
    tab->addLabel(QRectF(0, 25, width, 20), "b12,#faint,center",
                  format("(%i)", prodJson_["reviewCount"][kindOf(key).countKey].toInt()));
    tab->rtlChilds();
    tab->onTap(this, [this, key] { activeTab(key); });
    // The list is left null here; activeTab makes it when the tab is first shown.
    pages_.insert(key, {tab, caption});
}

// Ignores a key without a tab, and a tap that comes while a list is fetching a further page.
void ProdReviewsViewController::activeTab(int key) {
    if (!pages_.contains(key) || isLoadingNext()) return;
    if (!pages_[key].table) pages_[key].table = makeTable(key);
    for (const auto& [pageKey, page] : pages_.asKeyValueRange()) {
        const bool isActive = pageKey == key;
        page.caption->setColor(isActive ? QColor(0x00, 0x7a, 0xff) : QColor(Qt::black));
        page.tab->setBackground(isActive ? QColor(0xf8, 0xf8, 0xf8) : QColor());
        if (page.table) page.table->setHidden(!isActive);
    }
    // The flag falls when any list delivers a page. A second tab tapped before that still waits as
    // a loading page, a later one under the HUD.
    pages_[key].table->ensureFirstPage(isFirstTimeIn_ ? PagedRows::Wait::PageLoading : PagedRows::Wait::Hud);
}

Ref<ReviewTable> ProdReviewsViewController::makeTable(int key) {
    // The path is copied into the closure because the list goes on asking for pages after this
    // method has returned.
    const auto request = [this, path = kindOf(key).path](int page, const Finish& finish) {
        return httpGet(path, ReviewTable::pageParams(prodId_, page), finish);
    };
    const auto table =
        containerView()->addSubview(make<ReviewTable>(containerView()->bounds().adjusted(0, headerHeight, 0, 0), *this,
                                                      kindOf(key).rows, PagedRows::Request(this, request)));
    table->setIdentifier(format("ReviewsList%i", key));
    table->onPage = {this, [this](const PagedRows::Page&) { isFirstTimeIn_ = false; }};
    lookIn(*table);
    return table;
}

// A list that is still waiting for its first page does not count, so the customer can change tabs
// during that wait.
bool ProdReviewsViewController::isLoadingNext() const {
    return std::any_of(pages_.begin(), pages_.end(), [](const TabPage& page) {
        return page.table && page.table->hasFirstPage() && page.table->isLoading();
    });
}

void ProdReviewsViewController::tapWriteReview() {
    // The order's id is empty unless the page was made by withOrderId.
    ReviewWriting::showChoices(*this, prodId_, prodJson_, orderId_);
}
