#include "app/core/notify.h"
#include "product/options/change_prod_qty_view_controller.h"
#include "product/options/quick_option_view.h"
#include "product/options/unbeat_package_view.h"
#include "product/options/warehouse_view.h"
#include "product/options/x_quick_option.h"
#include "product/options/x_quick_value_label.h"
#include "tests/support/context_view_test.h"
#include "tests/support/heard.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/text/text_field.h"

namespace {

class OptionRows : public ContextViewTest {
protected:
    Ref<QuickOptionView> rows(const Json& cartLine = {}, bool isViewOnly = false) {
        return make<QuickOptionView>(product["options"], product, cartLine, false, "-id", isViewOnly);
    }
    bool isGreyed(const QString& id) { return app.find<XQuickValueLabel>("OptionValue" + id)->nostock(); }

    Json product = Json::parse(R"({
        "options": [
            {"option_id": "1", "name": " Colour ", "values": [
                {"options_id": "1", "options_values_id": "12", "value_name": "Red", "image_path": "square/mug-red-1.jpg"},
                {"options_id": "1", "options_values_id": "13", "value_name": "Blue", "image_path": "square/mug-blue-1.jpg"}]},
            {"option_id": "2", "name": "Fit", "values": [
                {"options_id": "2", "options_values_id": "7", "value_name": "S", "image_path": "square/mug-red-2.jpg"},
                {"options_id": "2", "options_values_id": "8", "value_name": "M"},
                {"options_id": "2", "options_values_id": "9", "value_name": "L"}]}],
        "options_poa": {"7.12": "RS", "8.12": "RM", "9.12": "RL", "8.13": "BM", "9.13": "BL"},
        "options_poa_isdisplay": {"RS": 0, "RM": 1, "RL": 1, "BM": 1, "BL": 0},
        "def_poa": "BM"})");
};

TEST_F(OptionRows, ATapChangesTheChoiceAndTheMarks) {
    const auto heard = make<Heard>(
        QStringList{(Notify::productPoaChanged + "-id").name, (Notify::productSwipeImgChange + "-id").name});
    const auto view = app.show(rows());
    EXPECT_EQ(view->getSelectedPOAS(), "BM");
    EXPECT_EQ(view->getDefPoaImage(), "square/mug-blue-1.jpg");
    EXPECT_TRUE(isGreyed("9"));
    EXPECT_TRUE(app.sees("S")) << "one value without a picture makes them all texts";

    app.tap("L");
    EXPECT_TRUE(isGreyed("13"));
    app.tap("OptionValue12");
    EXPECT_FALSE(isGreyed("9"));
    EXPECT_EQ(view->getSelectedPOAS(), "RL");
    EXPECT_EQ(view->getOptionPostValue(), "1-12|2-9");
    EXPECT_EQ(view->getSelectedStringFormat(), "Red|L");
    ASSERT_EQ(heard->names.size(), 3);
    EXPECT_EQ(heard->payloads.last().json(), Json("square/mug-red-1.jpg"));
}

TEST_F(OptionRows, TheWholeNameOfAChosenPictureIsInSight) {
    for (const char* language : {"en-GB", "ar-AR"}) {
        restartIn(language);
        Json values = Json::list();
        for (const char* id : {"21", "22", "23", "24"})
            values.append({{"options_id", "1"},
                           {"options_values_id", id},
                           {"value_name", QString("Midnight Blue with a Golden Rim and Handle ") + id},
                           {"image_path", "square/mug-red-1.jpg"}});
        product = {{"options", Json::list({Json{{"option_id", "1"}, {"name", "Colour"}, {"values", values}}})}};
        app.show(rows());
        for (const Json& value : values) {
            app.tap("OptionValue" + value.safeString("options_values_id"));
            clock.advance(1);
            const Ref<Label> name = app.find<Label>(value.safeString("value_name"));
            const QRectF place = name->convert(name->bounds());
            EXPECT_GE(place.left(), 0) << language;
            EXPECT_LE(place.right(), 375) << language;
            EXPECT_GE(place.width(), name->currentTextWidth()) << language;
            app.keepPicture("caption-" + value.safeString("options_values_id") + language);
        }
    }
}

TEST_F(OptionRows, TheFirstChoiceIsTheLinesElseTheDefaultElseTheRememberedWithStock) {
    EXPECT_EQ(rows({{"attributes", Json::list()}, {"cart_id", "5{1}12{2}7"}})->getSelectedPOAS(), "RS");
    EXPECT_EQ(rows({{"cart_id", "5{1}12{2}7"}})->getSelectedPOAS(), "BM");

    product.remove("def_poa");
    EXPECT_EQ(app.show(rows())->getSelectedPOAS(), "RS");
    app.tap("L");
    EXPECT_EQ(rows()->getSelectedPOAS(), "RL");
    app.tap("S");
    EXPECT_EQ(rows()->getSelectedPOAS(), "RM");
}

TEST_F(OptionRows, ToReadTheyHaveNoChoiceButALinkToTheSizeChart) {
    EXPECT_FALSE(rows({}, true)->viewWithTag(XQuickOption::sizeChartTag));
    product.set("sizeChart", Json::dict());
    EXPECT_FALSE(rows()->viewWithTag(XQuickOption::sizeChartTag));

    const auto heard = make<Heard>(QStringList{(Notify::productSizeChartClick + "-id").name});
    const auto view = app.show(rows({}, true));
    EXPECT_EQ(view->getSelectedCartFormat(), "");
    EXPECT_TRUE(app.sees("Colour:"));
    EXPECT_TRUE(app.sees("S,M,L"));
    app.tap("Size Chart");
    const auto link = heard->payloads.value(0).object<View>();
    ASSERT_TRUE(link);
    EXPECT_EQ(link->value(XQuickOption::rowHeightKey).json().toFloat(), link->superview()->height());
    app.keepPicture("options-to-read");
}

TEST_F(OptionRows, WarehousesWrapAndAnswerTheirOwnCodes) {
    const auto chooser = app.show(make<WarehouseView>(QRectF(0, 0, 220, 70)));
    chooser->setWarehouses(Json::parse(R"([{"warehouse": "CN"}, {"warehouse": "UK"}, {"warehouse": "USA"}])"));
    QStringList told;
    chooser->onChange = [&](const QString& code) { told.append(code); };
    for (const char* name : {"EU Direct", "US Direct", "US Direct"}) app.tap(name);
    EXPECT_EQ(told, QStringList({"UK", "USA", "USA"}));
    EXPECT_EQ(app.find("US Direct")->origin(), QPointF(0, 40));
    EXPECT_NE(app.find("US Direct")->borderColor(), app.find("EU Direct")->borderColor());
}

TEST_F(OptionRows, AccessoriesStayAsSheHasTickedThemAndTheOthersFollowTheShopOrTheCaller) {
    const auto listed = [](const QString& bound, const QString& offered) {
        Json rows;
        for (const QChar id : bound + offered)
            rows.append({{"accesory_prodcuts_attr_id", QString(id)}, {"is_bind", int(bound.contains(id))}});
        return Json{{"accesoryProducts", rows}};
    };
    const auto bundle = app.show(make<UnbeatPackageView>(listed("abe", "f")));
    for (const char* tapped : {"Accessorya", "Accessoryf"}) app.tap(tapped);
    bundle->updateAccNode({});
    EXPECT_EQ(bundle->height(), 0);
    bundle->updateAccNode(listed("abc", "ef"));
    EXPECT_EQ(bundle->getCheckedAttrIds(), QStringList({"b", "c", "f"}));
    bundle->setCheckedAttrIds({"c", "a"});
    bundle->updateAccNode(listed("abd", "c"));
    EXPECT_EQ(bundle->getCheckedAttrIds(), QStringList({"a", "c"}));
}

TEST_F(OptionRows, TheQuantityPopUpRefusesZeroAndTellsAfterClosing) {
    app.show(make<View>());
    const auto popUp = make<ChangeProdQtyViewController>(7);
    int told = 0;
    popUp->onQtyChange = [&](int quantity) { told = quantity; };
    make<FormSheet>(popUp, QSizeF(300, 130))->open(false);
    app.keepPicture("quantity-pop-up");
    app.type("StepperField", "\b0");
    app.tap("OK");
    EXPECT_TRUE(app.sees("At lease 1"));

    app.type("StepperField", "\b23");
    app.tap("OK");
    EXPECT_EQ(told, 0);
    clock.advance(1);
    EXPECT_EQ(told, 23);
}

}  // namespace
