/*
 * Shows product records in a collection view, as cards or as rows, and checks what the cells
 * display when they are reused, when pictures are late or fail, in other languages and on a pad.
 * ProductList is both screen and list delegate and hands sizing and filling to ProductItems. The
 * fixture answers picture requests through the test shop, which can hold, release or fail them, so
 * the order of hold, open, refill and release decides what a picture test proves. The samples
 * route supplies demo products where realistic names and prices matter.
 */
#include "ui/cells/product_cells.h"

#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "catalog/list/category_prods_view_controller.h"
#include "catalog/tree/smart_cate_handler.h"
#include "demo/records/cards.h"
#include "demo/routes.h"
#include "home/wishes/wish_button.h"
#include "platform/device/device.h"
#include "platform/json/record.h"
#include "tests/support/app_test.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/lists/collection_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/cells/prod_row_cell.h"
#include "ui/cells/product_items.h"
#include "ui/widgets/star_view.h"
#include "user/user_keys.h"

namespace {

enum class ListStyle { Cards, Rows };

class ProductList : public KelbViewController, public CollectionViewDelegate {
public:
    // The style is fixed for the life of the screen, because layout, item size and kind of cell
    // are each chosen by isRows_ and have to agree.
    ProductList(ListStyle style, const Json& products)
        : items(make<RecordList>(products)), isRows_(style == ListStyle::Rows) {}

    void viewDidLoad() override {
        KelbViewController::viewDidLoad();
        const auto layout = ProductItems::createWaterFlowLayout();
        // Rows use the same water flow layout as cards, reconfigured before the list is built on
        // it.
        if (isRows_) ProductItems::configRowLayout(*layout);
        list = containerView()->addSubview(make<CollectionView>(containerView()->bounds(), layout));
        list->setBackground(isRows_ ? Qt::white : QColor("#f4f4f4"));
        list->setDelegate(this);
        // The cell kinds have to be known to the list before it asks the delegate for its first
        // cell.
        registerProductCells(*list);
    }
    int itemCount(CollectionView&) override { return items->count(); }
    QSizeF itemSize(CollectionView& list, int index) override {
        return isRows_ ? ProductItems::collectionViewRowSizeForItem(list, index, items)
                       : ProductItems::collectionViewSizeForItem(list, index, items);
    }
    Ref<Cell> itemCell(CollectionView& list, int index) override {
        return isRows_ ? cells_->collectionViewRowCellForItem(list, index, items->at(index))
                       : cells_->collectionViewCellForItem(list, index, items->at(index));
    }
    QStringList viewed() const { return cells_->viewedProdsInScene.keys(); }

    Ref<RecordList> items;
    Ref<CollectionView> list;

private:
    const Ref<ProductItems> cells_ = make<ProductItems>(*this);
    const bool isRows_;
};

// The longest and the shortest name, tall pictures, a badge, the highest and the lowest price.
DemoReply samples(DemoCall& request) {
    DemoProducts products;
    // The order counts: NoPriceIsCutOff changes the product at index 1 and takes its link names
    // from indexes 4 and 0.
    for (const char* id : {"1001", "1003", "1057", "1012", "1020", "1002"})
        products.append(request.state<DemoCatalog>().find(id));
    return success(productCards(request, products));
}

// Makes the samples available to KQCloud::get as com=cellTests with t=samples, so they come in as
// a reply from the cloud does.
const ComRoutes routes("cellTests", {{"samples", samples}});

const QString squarePicture = "/thumb/view/square/a.jpg";
const QString widePicture = "/thumb/view/wide/b.jpg";

class ProductCells : public AppTest {
protected:
    void SetUp() override {
        AppTest::SetUp();
        servePictures();
    }
    void TearDown() override {
        screen = {};
        AppTest::TearDown();
    }

    // The two pictures differ in size, 20 by 20 and 40 by 20, and showsPicture() tells them apart
    // by that. Kept apart from SetUp so that a test can bring the good replies back after it made
    // them fail.
    void servePictures() {
        shop.replyWith(squarePicture, {"image/png", Image::filled(Qt::red, {20, 20}).png()});
        shop.replyWith(widePicture, {"image/png", Image::filled(Qt::blue, {40, 20}).png()});
    }
    // The fields in more are merged over the defaults, so a test can replace a value such as the
    // discount of 20 as well as add one.
    Json product(const QString& id, const QString& picture, const Json& more = {}) const {
        return Json{{"products_id", id}, {"products_name", "Lamp " + id},
                    {"final_price", 5},  {"format_final_price", "US$5.00"},
                    {"discount", 20},    {"image_url", shop.address("images", picture)}}
            .merge(more);
    }
    // A record with mockItem set becomes an item of links instead of a product, with one label for
    // each entry of mockValue.
    static Json links(const Json& labels) { return {{"mockItem", "1"}, {"mockValue", labels}}; }

    void startIn(const QString& language) { app.start({.userDefaults = {{UserKey::language, language}}}); }
    void open(ListStyle style, const Json& products) { screen = app.open<ProductList>(style, products); }
    Ref<ProdCell> cell(int index = 0) const { return screen->list->cellAt(index).as<ProdCell>(); }
    // The first cell goes through the pool and shows another product.
    void refill(const Json& product) {
        // The record is changed in place and the list reloaded. The check at the end matters: if
        // the list handed out a different cell, the tests of reuse would pass without testing
        // anything. A failure there leaves this helper but not the test that called it.
        const auto before = cell();
        screen->items->at(0)->json = product;
        screen->list->reload();
        app.settle();
        ASSERT_EQ(cell(), before);
    }
    bool spins() const { return cell()->viewWithTag(-778).as<Spinner>()->isSpinning(); }
    bool showsPicture(QSizeF size) const { return cell()->loadedImage()->drawnImage().size() == size; }

    Weak<ProductList> screen;
};

TEST_F(ProductCells, AReusedCellKeepsNothingOfTheProductBefore) {
    const Json oneCent{{"final_price", 0.01}, {"activity_label", {{"logo", "player"}}}};
    open(ListStyle::Cards, Json::list({product("1", squarePicture, oneCent)}));
    EXPECT_EQ(cell()->price->color(), QColor("#ce020b"));
    EXPECT_EQ(cell()->price->font(), Font::bold(18));
    EXPECT_TRUE(cell()->activityImage->drawnImage());
    EXPECT_TRUE(showsPicture({20, 20}));
    // The discount is 20 here as well, but at a price of one cent no badge is shown even with the
    // picture there.
    EXPECT_FALSE(app.seesPart("OFF"));
    // Plants a view under the badge's tag, so that the refill has something left over to clear
    // away.
    cell()->addSubview(make<View>())->setTag(ProdCell::badgeTag);

    shop.hold(widePicture);
    // A price of 0.011 lies just above one cent and must get the ordinary colour and size back.
    // The picture's proportions change too, so the info container has to move to the new bottom of
    // the cell.
    refill(product("2", widePicture, {{"final_price", 0.011}, {"image_width", 400}, {"image_height", 200}}));
    EXPECT_EQ(cell()->price->color(), QColor("#fd6600"));
    EXPECT_EQ(cell()->price->font(), Font::bold(14));
    EXPECT_TRUE(cell()->activityImage->hidden());
    EXPECT_FALSE(cell()->viewWithTag(ProdCell::badgeTag));
    EXPECT_EQ(cell()->wishBtn->prodId(), "2");
    EXPECT_EQ(cell()->infoContainer->bottom(), cell()->height());
    // While the new picture is held, the cell shows neither the old picture nor a badge, just the
    // spinner. The badge comes with the picture.
    EXPECT_FALSE(cell()->loadedImage()->drawnImage());
    EXPECT_TRUE(spins());
    EXPECT_FALSE(app.seesPart("OFF"));

    shop.release(widePicture);
    EXPECT_TRUE(app.sees("20%\nOFF"));
    EXPECT_FALSE(spins());
}

TEST_F(ProductCells, ALatePictureStaysOffAReusedCell) {
    shop.hold(squarePicture);
    open(ListStyle::Cards, Json::list({product("1", squarePicture)}));
    // A discount of 0 means that any "OFF" on the screen could come only from product 1 and its
    // late picture.
    refill(product("2", widePicture, {{"discount", 0}}));
    shop.release(squarePicture);
    EXPECT_FALSE(app.seesPart("OFF"));
    EXPECT_TRUE(showsPicture({40, 20}));
    // Product 1 was replaced before its picture arrived, so it does not count as viewed.
    EXPECT_EQ(screen->viewed(), QStringList{"2"});
}

TEST_F(ProductCells, ALateSecondTryStaysOffAReusedCell) {
    const QString secondTry = squarePicture + "?try=1";
    // Just the first address fails. The second try has an address and a reply of its own, held
    // back until the cell already belongs to product 2.
    shop.fail(shop.address("images", squarePicture), 503);
    shop.replyWith(secondTry, {"image/png", Image::filled(Qt::red, {20, 20}).png()});
    shop.hold(secondTry);
    open(ListStyle::Rows, Json::list({product("1", squarePicture)}));
    // Nobody tapped anything, so this request was made by the cell itself after the 503, and the
    // spinner goes on meanwhile.
    ASSERT_EQ(shop.requests(secondTry).count(), 1);
    EXPECT_TRUE(spins());

    refill(product("2", widePicture));
    shop.release(secondTry);
    app.settle();
    EXPECT_TRUE(showsPicture({40, 20}));
}

TEST_F(ProductCells, AfterTwoFailuresTheCustomerMayReload) {
    // Failing the bare path covers the first request and the second try alike, which makes the two
    // requests counted below.
    shop.fail(squarePicture, 503);
    open(ListStyle::Cards, Json::list({product("1", squarePicture)}));
    ASSERT_EQ(shop.requests(squarePicture).count(), 2);
    EXPECT_FALSE(spins());
    app.tap("Reload");
    // The count goes from 2 to 3 and not to 4: a reload by hand that fails is not followed by
    // another try of its own.
    EXPECT_EQ(shop.requests(squarePicture).count(), 3);

    servePictures();
    app.tap("Reload");
    EXPECT_TRUE(showsPicture({20, 20}));
    EXPECT_TRUE(app.sees("20%\nOFF"));
    EXPECT_FALSE(app.sees("Reload"));
}

TEST_F(ProductCells, OnlyPicturesOfAnImageHostAreTriedAgainUnasked) {
    shop.fail(squarePicture, 404);
    // The same path, but on the web host instead of the images host. It is requested once, and the
    // customer is offered the reload straight away.
    open(ListStyle::Rows, Json::list({product("1", "", {{"image_url", shop.address("web", squarePicture)}})}));
    EXPECT_TRUE(app.sees("Reload"));
    EXPECT_EQ(shop.requests(squarePicture).count(), 1);
    refill(product("2", widePicture));
    EXPECT_FALSE(app.sees("Reload"));
}

TEST_F(ProductCells, LeavingTheScreenEndsItsPictures) {
    shop.hold(squarePicture);
    open(ListStyle::Cards, Json::list({product("1", squarePicture)}));
    // The fixture holds the screen weakly, so without this reference the popped screen could be
    // gone before its cell is looked at.
    const auto kept = screen.ref();
    kept->navigationController()->pop(false);
    shop.release(squarePicture);
    app.settle();
    EXPECT_FALSE(cell()->loadedImage()->drawnImage());
}

TEST_F(ProductCells, APictureFadesInWhenThatIsAskedFor) {
    app.start();
    // The flag belongs to the state of the running app, which is why the app is started before and
    // the list opened after.
    IContext::getCtx()->state->isUseAniProdShow = true;
    open(ListStyle::Cards, Json::list({product("1", squarePicture)}));
    // Red covers a light background, so the blue channel falls as the picture fades in, and 255
    // minus it climbs to 255 at full strength. Halfway, at 0.3 seconds, about 128 is expected; the
    // wide tolerance allows for the curve.
    const auto redness = [&] { return 255 - cell()->picture(1).pixels().pixelColor(90, 90).blue(); };
    clock.advance(0.3);
    EXPECT_NEAR(redness(), 128, 30);
    clock.advance(0.3);
    EXPECT_EQ(redness(), 255);
}

TEST_F(ProductCells, InArabicEveryFillingOfARowHasTheSameDirection) {
    startIn("ar-AR");
    open(ListStyle::Rows, Json::list({product("1", squarePicture)}));
    // Starting from an ordinary price, the row turns to one cent, stays there for another filling
    // and turns back. Mirroring that was applied once more with every filling would flip the row
    // on one of them.
    for (const double usd : {0.01, 0.01, 5.0}) {
        refill(product("1", squarePicture, {{"final_price", usd}, {"sold", "37"}}));
        const auto row = cell().as<ProdRowCell>();
        EXPECT_EQ(row->image->right(), row->width());
        EXPECT_EQ(row->price->right(), row->infoContainer->width());
        EXPECT_EQ(row->price->alignment(), Alignment::Right);
        // The source price stands to the left of the price with a gap of 10, the mirror image of
        // reading from left to right.
        EXPECT_EQ(row->srcPrice->right(), row->price->x() - 10);
        EXPECT_EQ(row->srcPrice->alignment(), Alignment::Right);
        EXPECT_TRUE(app.seesPart(":37"));
    }
}

TEST_F(ProductCells, ThePriceIsTheSalePrice) {
    for (const ListStyle style : {ListStyle::Cards, ListStyle::Rows}) {
        open(style, Json::list({product("1", squarePicture, {{"format_products_price", "US$6.25"}})}));
        EXPECT_EQ(cell()->price->text(), "US$5.00");
    }
}

TEST_F(ProductCells, ARowShowsTheRangeOfPricesTheReviewsAndTheNumberSold) {
    // The range takes the place of the single price, and the nested amount of 48 goes before the
    // plain review_amount of 3. The refill below leaves the nested one out, so 3 shows, and a sold
    // count of "0" hides that text altogether.
    const Json more{
        {"format_range_price", "$4 ~ $9"}, {"sold", 37}, {"review_amount", 3}, {"reviewAmount", {{"amount", "48"}}}};
    open(ListStyle::Rows, Json::list({product("1", squarePicture, more)}));
    for (const char* text : {"$4 ~ $9", "(48)", "Sold:37"}) EXPECT_TRUE(app.sees(text));
    refill(product("2", squarePicture, {{"sold", "0"}, {"review_amount", 3}}));
    EXPECT_TRUE(app.sees("(3)"));
    EXPECT_FALSE(app.seesPart("Sold"));
}

TEST_F(ProductCells, BesideAFlatPictureTheNameStaysAboveThePrice) {
    Json products = Json::list();
    // With a width of 400 these heights run from a square down to a very flat picture, while the
    // name has 80 characters and wants more lines than the flat rows can give.
    for (const int height : {400, 290, 200, 60})
        products.append(product(
            "1", widePicture,
            {{"products_name", QString("Long lamp ").repeated(8)}, {"image_width", 400}, {"image_height", height}}));
    open(ListStyle::Rows, products);
    app.keepPicture("rows-flat");
    for (int index = 0; index < products.count(); ++index) {
        const auto row = cell(index);
        // An empty rectangle would satisfy the next check as well, so the name has to show some
        // text first.
        EXPECT_FALSE(row->prodName->textRect().isEmpty()) << index;
        EXPECT_LE(row->prodName->textRect().bottom(), row->price->y()) << index;
        EXPECT_LE(row->stars->bottom(), row->height()) << index;
    }
}

TEST_F(ProductCells, OnlyAPadsCardHasStarsAndQuickBuy) {
    open(ListStyle::Cards, Json::list({product("1", squarePicture)}));
    EXPECT_FALSE(cell()->stars || cell()->buyBtn);
    // No picture size is given, so the card's picture is square and its width can stand for its
    // height; the rest of a phone's card takes 80 points.
    EXPECT_EQ(cell()->height(), cell()->image->width() + 80);

    // The kind of device is set while the app starts again, since cards are laid out for a phone
    // or a pad from the beginning.
    app.restart({.device = [](Device& device) {
        device.kind = Device::Kind::Pad;
        device.portraitSize = {768, 1024};
    }});
    open(ListStyle::Cards, KQCloud::get("/index.php?com=cellTests&t=samples").rows());
    app.keepPicture("cards-pad");
    EXPECT_TRUE(cell()->stars && cell()->buyBtn);
    EXPECT_EQ(cell()->height(), cell()->image->height() + 95);
    EXPECT_NEAR(cell()->image->width(), cell()->width(), 1);
}

TEST_F(ProductCells, ARowOfLinksIsAsHighAsItsLines) {
    open(ListStyle::Rows, Json::list({links(Json::list())}));
    Json labels = Json::list();
    // Lengths 2, 5, 8 and so on up to 38 end at the end of a word, so every name is different and
    // can be found by its full text. Each round adds one more label to the same list.
    for (int length = 2; length < 40; length += 3) {
        const QString name = QString("Ab cd ").repeated(7).left(length).trimmed();
        screen->items->at(0)->json = links(labels.append({{"name", name}}));
        screen->list->reload();
        app.settle();
        const auto label = app.find(name);
        // The newest label is the lowest one, so the row has to end 15 points beneath it however
        // the labels wrap.
        EXPECT_EQ(screen->list->frameOf(0).height(), label->bottom() + 15) << length;
        EXPECT_LE(label->right(), screen->list->frameOf(0).width()) << length;
    }
}

TEST_F(ProductCells, ALinkOpensWhatItNames) {
    using Mode = CategoryProdsViewController::ListMode;
    app.start();
    const QString cateId = SmartCateHandler::getRootSmartCates().first()->cateId;
    const QString smartIds = SmartCateHandler::getRootSmartCates().first()->queryStyleDot;
    // Without a dash the case with commas would be the same as the one before it and prove
    // nothing.
    ASSERT_TRUE(smartIds.contains('-'));

    struct Case {
        Json link;
        std::optional<Mode> opens;
        QString filter;
    };
    // A toCateId goes before a keyword, and an unknown one opens nothing instead of falling back
    // to the keyword. The filter goes along with joined ids and with cateId, but is dropped for a
    // single toCateId and for a keyword.
    const Case cases[] = {
        {{{"toCateId", cateId}, {"keyword", "lamp"}, {"filterJson", "{red}"}}, Mode::Category, ""},
        {{{"toCateId", smartIds}, {"filterJson", "{red}"}}, Mode::Category, "{red}"},
        {{{"toCateId", QString(smartIds).replace('-', ',')}, {"filterJson", "{red}"}}, Mode::Category, "{red}"},
        {{{"keyword", "lamp"}, {"filterJson", "{red}"}}, Mode::Search, ""},
        {{{"cateId", cateId}, {"filterJson", "{red}"}}, Mode::Category, "{red}"},
        {{{"toCateId", "999998,999999"}, {"keyword", "lamp"}}},
        {{{"cateId", "999999"}, {"filterJson", "{red}"}}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.link.serialize().toStdString());
        open(ListStyle::Cards, Json::list({links(Json::list({Json(each.link).set("name", "More")}))}));
        app.tap("More");
        app.waitForScreens();
        const auto opened = app.top<CategoryProdsViewController>();
        ASSERT_EQ(bool(opened), each.opens.has_value());
        if (!opened) continue;
        EXPECT_EQ(opened->listMode(), each.opens);
        EXPECT_EQ(opened->filterJson(), each.filter);
    }
    const auto reports = kits.asked("facebook.logEvent");
    const auto isJump = [](const Json& report) { return report.serialize().contains("Product_List Relate_Jump"); };
    // The two links that open nothing are reported like the others, so the count equals the number
    // of cases.
    EXPECT_EQ(std::ranges::count_if(reports, isJump), std::ssize(cases));
}

class ProductCellsIn : public ProductCells, public testing::WithParamInterface<const char*> {};

TEST_P(ProductCellsIn, NoPriceIsCutOff) {
    startIn(GetParam());
    Json products = KQCloud::get("/index.php?com=cellTests&t=samples").rows();
    // The indexes used below rely on six products, so the test stops here if there are fewer.
    ASSERT_EQ(products.count(), 6);
    // Makes the second product the hardest to fit, with a long range of prices and a discount with
    // decimals.
    products.setAt(1, Json(products.at(1)).set("format_range_price", "US$112.99 ~ 1,025.99").set("discount", 33.33));
    Json labels = Json::list();
    for (const int index : {4, 0}) labels.append({{"name", products.at(index)["products_name"]}});
    // The links take index 3 and push the later products down by one. The loop below leaves 3 out,
    // as links have no price, and reads the former fourth product at 4.
    products.insert(3, links(labels));

    for (const ListStyle style : {ListStyle::Cards, ListStyle::Rows}) {
        open(style, products);
        app.keepPicture(QString(style == ListStyle::Cards ? "cards-" : "rows-") + GetParam());
        for (const int index : {0, 1, 2, 4}) EXPECT_FALSE(cell(index)->price->isCutOff()) << index;
    }
}

INSTANTIATE_TEST_SUITE_P(Languages, ProductCellsIn, testing::Values("en-GB", "de-DE", "jp-JP", "ar-AR"));

}  // namespace
