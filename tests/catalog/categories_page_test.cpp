/*
 * Checks the category page that drops down below the navigation bar, with its column of roots
 * beside a table of categories, warehouses or brands. Each test builds a model, a delegate that
 * writes down the choices, and the page itself, then toggles the page open and taps by name. What
 * follows a tap is read from the delegate, the model, the screen that was pushed or the requests
 * that the shop received. Several tests restart the app with startIn, to see what was kept from
 * the run before; a page has to be built anew after that, since it belongs to the screen of its
 * run.
 */
#include "app/core/app_session.h"
#include "app/core/app_state.h"
#include "app/store/cache_handler.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/list/category_prods_view_controller.h"
#include "catalog/tree/category_page_view.h"
#include "routing/web/web_view_controller.h"
#include "search/brands/brand_prods_view_controller.h"
#include "tests/catalog/cate_selector_test.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "ui/widgets/kelb_linear_scroller.h"
#include "user/language/language_change.h"

namespace {

constexpr auto bannersPath = "/index.php?com=cate&t=getWarehouseBanners";
constexpr auto brandsPath = "/index.php?com=cate&t=getBrands";
const QString checkMark = QChar(0xf00c);

// Stands in for the list's bar and writes down each choice as id and name, such as "4012 Earbuds".
// The ids and names are copied at the time of the call, so later changes to the model do not alter
// them.
struct Bar : Counted, CategoryPageViewDelegate {
    void filtrateSourceModel(const Ref<CateNewestModel>& model) override {
        choices.append(model->currentQueryCateId + ' ' + model->cateName);
    }

    QStringList choices;
};

class CategoriesPage : public CateSelectorTest {
protected:
    // Makes a new model, bar and page without opening anything, so the choices of an earlier case
    // are not carried into the next.
    void prepare(const QString& cateId) {
        model = make<CateNewestModel>();
        model->defaultCateID = cateId;
        bar = make<Bar>();
        page = make<CategoryPageView>(screen.get(), model);
        page->delegate = bar;
    }

    void openOn(const QString& cateId) {
        prepare(cateId);
        toggle();
    }

    // The same call opens a closed page and closes an open one. The rest lets the movement finish,
    // because a call during it may count differently.
    void toggle() {
        page->showCateListView();
        rest();
    }

    // The active root is known by its white background. A root that is not there at all counts as
    // inactive, so a false result does not prove that it is shown.
    bool isActive(const QString& rootId) {
        const auto item = app.find("CateRoot_" + rootId);
        return item && item->background() == Qt::white;
    }

    Ref<CateNewestModel> model;
    Ref<Bar> bar;
    Ref<CategoryPageView> page;
};

TEST_F(CategoriesPage, OpensOnTheRootOfTheListAndTicksItsRow) {
    // A tick needs one category with a row of its own, as 4032 has. An unknown id falls back to
    // the root 1729, and a pair such as "4011,4012" finds its root but ticks neither row.
    const struct {
        QString cateId, root, rootName;
        bool isTicked;
    } cases[] = {{"4032", "1729", "Electronics", true},
                 {"2200", "2200", "Tools & Motor", false},
                 {"999999", "1729", "Electronics", false},
                 {"4011,4012", "1729", "Electronics", false}};
    for (const auto& [cateId, root, rootName, isTicked] : cases) {
        SCOPED_TRACE(qPrintable(cateId));
        openOn(cateId);
        EXPECT_TRUE(isActive(root));
        EXPECT_TRUE(app.sees(rootName));
        EXPECT_EQ(bool(app.sees(checkMark)), isTicked);
        EXPECT_EQ(app.find("CateSelector")->y(), screen->topNavBar()->bottom());
        toggle();
        EXPECT_FALSE(app.sees(rootName));
    }
}

TEST_F(CategoriesPage, AChoiceGoesToTheListWithoutTheOldAttributesAndCloses) {
    // The page stands on 4011 each time. "All" and the root's own title both choose 1729 but pass
    // on different names, and a tap on 4011 itself changes nothing, so the chosen attributes may
    // stay.
    const struct {
        QString tapped, choice;
        bool keepsAttributes;
    } cases[] = {{"Earbuds", "4012 Earbuds", false},
                 {"Audio", "4010 Audio", false},
                 {"All", "1729 All", false},
                 {"Electronics", "1729 Electronics", false},
                 {"Headphones", "4011 Headphones", true}};
    for (const auto& [tapped, choice, keepsAttributes] : cases) {
        SCOPED_TRACE(qPrintable(tapped));
        openOn("4011");
        model->filterJson = R"([{"filter_id":"12","filter_value_id":["345"]}])";
        app.tap(tapped);
        rest();
        EXPECT_EQ(bar->choices, QStringList{choice});
        EXPECT_EQ(model->defaultCateID, model->currentQueryCateId);
        EXPECT_EQ(!model->filterJson.isEmpty(), keepsAttributes);
        EXPECT_FALSE(page->getShowOrHidden());
        EXPECT_FALSE(app.sees("Audio"));
    }
}

TEST_F(CategoriesPage, ASecondTapOnWarehousesOrBrandsChoosesNothing) {
    openOn("1729");
    // Each root is tapped twice in a row; the second tap must neither close the page nor count as
    // a choice, as it does for an ordinary root.
    for (const char* root : {"CateRoot_direct", "CateRoot_direct", "CateRoot_brand", "CateRoot_brand"}) {
        app.tap(root);
        rest();
    }
    EXPECT_EQ(bar->choices, QStringList());
    EXPECT_TRUE(page->getShowOrHidden());
    EXPECT_TRUE(isActive("brand"));
    EXPECT_FALSE(isActive("1729"));
}

TEST_F(CategoriesPage, TheIntimateRootShowsOnlyWhereTheShopAllowsIt) {
    openOn("1729");
    EXPECT_FALSE(app.find("CateRoot_1600"));
    toggle();
    // Set while the page is closed and before openOn builds a new one, which then takes in the
    // additional root.
    ctx()->state->isOpenIntimate = true;
    openOn("1729");
    EXPECT_TRUE(app.find("CateRoot_1600"));
}

TEST_F(CategoriesPage, HastyTapsNeverLeaveItOpenButUnseen) {
    prepare("1729");
    // Hiding a page that is not open must leave no trace that would spoil the opening after it.
    page->hideCateSelector();
    page->showCateListView();
    clock.advance(0.1);
    // Comes 0.1 seconds into the opening and must not turn it back into a closing.
    page->showCateListView();
    EXPECT_TRUE(page->getShowOrHidden());

    page->hideCateSelector();
    // Taps every 0.05 seconds while the page is closing, for at most 60 × 0.05 = 3 seconds, until
    // it says that it is open. The tap on "Audio" afterwards proves that it can really be seen and
    // used.
    for (int step = 0; step < 60 && !page->getShowOrHidden(); ++step) {
        clock.advance(0.05);
        page->showCateListView();
    }
    rest();
    app.tap("Audio");
    EXPECT_EQ(bar->choices, QStringList{"4010 Audio"});
}

TEST_F(CategoriesPage, WarehouseBannersFollowTheirTitlesAndAreKeptForTheNextRun) {
    // Held so that the titles can be seen before any banner has come; they must not wait for the
    // pictures.
    shop.hold(bannersPath);
    openOn("1729");
    app.tap("CateRoot_direct");
    EXPECT_TRUE(app.sees("EU Direct"));
    EXPECT_FALSE(app.find("CateBanner_EU"));
    shop.release(bannersPath);
    app.settle();
    EXPECT_TRUE(app.find<ImageView>("CateBanner_EU")->drawnImage());
    app.tap("CateRoot_direct");
    EXPECT_EQ(shop.requests(bannersPath).count(), 1);

    startIn("en-GB");
    // The shop now fails, so a banner in this second run can come only from what the first one
    // stored.
    shop.fail(bannersPath, 503);
    openOn("1729");
    app.tap("CateRoot_direct");
    EXPECT_TRUE(app.find("CateBanner_US"));
}

TEST_F(CategoriesPage, WarehouseBannersDoNotComeBackInTheFormerLanguage) {
    // The banners arrive before the change of language in the first round and after it in the
    // second. In neither may the English ones be stored for the German run.
    for (const bool isLate : {false, true}) {
        startIn("en-GB");
        if (isLate) shop.hold(bannersPath);
        openOn("1729");
        app.tap("CateRoot_direct");
        adoptLanguage("de-DE");
        shop.recover(bannersPath);
        app.settle();

        startIn("de-DE");
        // With the shop failing, any banner seen here would be one left over from the former
        // language.
        shop.fail(bannersPath, 503);
        openOn("1729");
        app.tap("CateRoot_direct");
        EXPECT_FALSE(app.find("CateBanner_EU"));
        shop.recover(bannersPath);
    }
}

TEST_F(CategoriesPage, ABannerThatNoRouteTakesOpensAsAWebPageIfItHasALink) {
    const QString link = shop.address("web", "/no-such-route");
    // The US banner has no link, so a tap on it opens nothing. The EU banner has one that no route
    // knows, so it goes to the web view.
    ctx()->session->directHouseBanners = {{"EU", Json{{"img", "fail"}, {"banner", link}}},
                                          {"US", Json{{"img", "fail"}}}};
    openOn("1729");
    app.tap("CateRoot_direct");
    app.tap("CateBanner_US");
    EXPECT_FALSE(pushed());
    app.tap("CateBanner_EU");
    ASSERT_TRUE(pushed<WebViewController>());
    EXPECT_EQ(pushed<WebViewController>()->url(), link);
    EXPECT_TRUE(page->getShowOrHidden());
}

TEST_F(CategoriesPage, AWarehouseOpensItsOwnList) {
    openOn("1696");
    app.tap("CateRoot_direct");
    app.tap("US Direct");
    rest();
    const DemoRequest asked = shop.requests("cate", "showFilterProduct").first();
    // The list asks for 1729 although the page was opened on 1696, and the title "US Direct"
    // becomes the warehouse "USA".
    EXPECT_EQ(asked.param("cate_id"), "1729");
    EXPECT_EQ(asked.param("warehouse"), "USA");
    ctx()->rootNavController->pop(false);
    rest();
    EXPECT_FALSE(app.sees("US Direct"));
}

TEST_F(CategoriesPage, BrandsAreThoseOfTheStartAndTheShopsAreKeptForTheNext) {
    const auto brand = [](const char* id) { return Json{{"brand_id", id}, {"image_url", "fail"}, {"link", ""}}; };
    // These brands are shown throughout this run. The shop's answer, with 99 alone, is put by and
    // takes their place after the restart.
    ctx()->session->brands = Json::list({brand("0"), brand("7"), brand("8")});
    shop.reply(brandsPath, {{"code", "00"}, {"result", Json::list({brand("99")})}});
    openOn("1729");
    // Leaves the brands and comes back to them; the second visit must not ask the shop again.
    for (const char* root : {"CateRoot_brand", "CateRoot_2200", "CateRoot_brand"}) {
        app.tap(root);
        rest();
    }
    EXPECT_EQ(shop.requests(brandsPath).count(), 1);
    // An id of 0 stands for no brand that could be opened, whereas 8 leads to its own list.
    app.tap("CateBrand_0");
    EXPECT_FALSE(pushed());
    app.tap("CateBrand_8");
    ASSERT_TRUE(pushed<BrandProdsViewController>());
    EXPECT_EQ(pushed<BrandProdsViewController>()->brandId(), "8");

    startIn("en-GB");
    EXPECT_EQ(ctx()->session->brands, Json::list({brand("99")}));
}

TEST_F(CategoriesPage, ALongNameStaysInItsRowAndClearOfTheTick) {
    const QString name = QString("Rechargeable outdoor lamps, ").repeated(4);
    // The section's name ends in one more sign than the row's, so a search for the name finds the
    // row of 4011 and not its heading.
    const Json section{{"i", "4010"}, {"n", name + "…"}, {"c", Json::list({Json{{"i", "4011"}, {"n", name}}})}};
    SmartCateHandler::setLoadedCate(Json::list({Json{{"i", "1729"}, {"c", Json::list({section})}}}), "2", "en-GB");
    openOn("4011");
    const auto label = app.find(name);
    EXPECT_LE(label->bottom(), label->superview()->height());
    EXPECT_LE(label->right(), app.find(checkMark)->x());
    app.keepPicture("page-long");
}

TEST_F(CategoriesPage, NoRootNameBreaksInsideAWord) {
    for (const char* language :
         {"en-GB", "ru-RU", "es-ES", "it-IT", "fr-FR", "pt-BR", "de-DE", "jp-JP", "nl-NL", "ar-AR", "tr-TR"}) {
        startIn(language);
        // Set after the start and before the page is built, so that the name of the intimate root
        // is measured too.
        ctx()->state->isOpenIntimate = true;
        prepare("1729");
        page->showCateListView();
        for (const auto& item : app.find<KelbLinearScroller>("CateRoots")->linearChilds()) {
            const auto label = item->subviews().at(1).as<Label>();
            // A name may break at a space or after a hyphen. "Smart-Home" would be measured as
            // "Smart-" and "Home", and each part has to fit the label's width by itself.
            for (const QString& word : label->text().simplified().replace(u'-', "- ").split(u' '))
                EXPECT_LE(textSize(word, label->font()).width(), label->width()) << qPrintable(word);
        }
    }
}

TEST_F(CategoriesPage, ReadsFromTheTopAndFitsInEveryScript) {
    for (const QString language : {"en-GB", "de-DE", "jp-JP", "ar-AR"}) {
        SCOPED_TRACE(qPrintable(language));
        startIn(language);
        openOn("4032");
        // The views have different parents, so their own x and y cannot be compared; this turns
        // their bounds into places on the screen.
        const auto onScreen = [this](const char* name) { return app.find(name)->convert(app.find(name)->bounds()); };
        EXPECT_LT(onScreen("CateRoot_direct").y(), onScreen("CateRoot_1729").y());
        // The roots stand to the left of the table, except in Arabic, where the page is mirrored
        // and they stand to the right.
        EXPECT_EQ(onScreen("CateRoots").x() > onScreen("CateTable").x(), language == "ar-AR");
        EXPECT_FALSE(app.find<Label>(CateHandler::getCate("4032")->name)->isCutOff());
        // Without a valid tint the icon of this root, which is not the active one here, keeps its
        // own colours.
        EXPECT_FALSE(app.find("CateRoot_1100")->subviews().first().as<ImageView>()->tint().isValid());
        app.keepPicture("page-" + language);
        for (const QString root : {"direct", "brand"}) {
            app.tap("CateRoot_" + root);
            rest();
            app.keepPicture(root + "-" + language);
        }
    }
}

}  // namespace
