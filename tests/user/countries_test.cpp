/*
 * Checks where the country list comes from and how the country and zone pickers report a choice.
 * The list is taken from the stored copy, otherwise from the shipped resource, while a request to
 * the shop replaces it for later calls. The pickers receive the name of the row that opened them
 * and append it to the notification they post, so a listener observes the name for its own row.
 */
#include "app/core/notify.h"
#include "platform/core/notifications.h"
#include "platform/store/disk_cache.h"
#include "platform/store/resources.h"
#include "tests/support/app_test.h"
#include "tests/support/context_test.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "user/country/country_select_view_controller.h"
#include "user/country/country_zones_handler.h"
#include "user/country/zone_select_view_controller.h"

namespace {

constexpr auto zonesPath = "/index.php?com=ajax&t=getZonesList";

using Countries = ContextTest;

TEST_F(Countries, EachShippedOneHasAnIdOfItsOwnADiallingCodeAndAFlag) {
    const QList<Country> countries = CountryZonesHandler::getCountrys();
    EXPECT_GT(countries.size(), 200);
    // The map is keyed by id, so a repeated id would make it smaller than the list.
    EXPECT_EQ(CountryZonesHandler::getCountrysMap().size(), countries.size());
    for (const Country& country : countries)
        EXPECT_TRUE(Image::named(country.isoCode) && !country.areaCode.isEmpty()) << country.name.toStdString();
}

TEST_F(Countries, ABrokenStoredListGivesWayToTheShippedOneAndThatToTheShops) {
    // An unfinished JSON array stands for a damaged cache; the first call has to answer from the
    // shipped list at once, before the shop has replied.
    DiskCache().set("countryCaches", "[");
    shop.reply(zonesPath, Json::parse(R"([{"a": 1, "b": "Atlantis"}])"));
    EXPECT_GT(CountryZonesHandler::getCountrys().size(), 200);
    settle();

    // The reply clears the held list, but the held map keeps the shipped countries until
    // getCountrysMap is called and rebuilds it from the reply.
    EXPECT_FALSE(CountryZonesHandler::countrys());
    EXPECT_GT(CountryZonesHandler::countrysMap().size(), 200);
    EXPECT_EQ(CountryZonesHandler::getCountrysMap().keys(), QStringList{"1"});
}

TEST_F(Countries, AnEmptyListIsAskedForAgain) {
    Resources::replace("Zones.txt", "");
    shop.drop(zonesPath);
    // With neither resource nor reply the list stays empty. An empty result must not count as
    // loaded, so the second round sends a second request.
    for (int round = 0; round < 2; ++round) {
        EXPECT_TRUE(CountryZonesHandler::getCountrys().isEmpty());
        settle();
    }
    EXPECT_EQ(shop.requests(zonesPath).count(), 2);
}

class PlacePickers : public AppTest {
protected:
    // Climbs from the found label to the cell around it, and ends as null when the text is not
    // shown or no cell encloses it.
    Ref<Cell> rowOf(const QString& name) {
        Ref<View> view = app.find(name);
        while (view && !view.as<Cell>()) view = view->superview();
        return view.as<Cell>();
    }
};

TEST_F(PlacePickers, ALetterNarrowsTheCountriesUntilItIsTappedAgain) {
    // The first argument is the asking row, the second the id of the country to be marked, here
    // Germany.
    app.open<CountrySelectViewController>("row", "276");
    app.tap("X");
    EXPECT_FALSE(app.sees("Albania"));
    // Moves straight from one letter to another without clearing the first; tapping G a second
    // time is what brings the full list back.
    app.tap("G");
    EXPECT_TRUE(rowOf("Germany")->checked());
    EXPECT_FALSE(rowOf("Ghana")->checked());
    app.keepPicture("countries-en");
    app.tap("G");
    EXPECT_TRUE(app.sees("Albania"));
}

TEST_F(PlacePickers, OnlyTheRowThatAskedHearsTheCountry) {
    app.start({.userDefaults = {{"userlanguage", "ar-AR"}}});
    QStringList heard;
    for (const QString row : {"home", "office"})
        Notifications::observe(Notify::countrySelected + row,
                               [&heard, row](const Ref<ChosenCountry>& chosen) { heard << row + chosen->isoCode; });
    app.open<CountrySelectViewController>("office", "826");
    app.tap("U");
    app.keepPicture("countries-ar");
    app.tap("Ukraine");
    app.waitForScreens();

    EXPECT_EQ(heard, QStringList{"officeUA"});
    EXPECT_FALSE(app.top<CountrySelectViewController>());
}

TEST_F(PlacePickers, TheBlankLastZoneClearsTheChoice) {
    app.start();
    Ref<ChosenZone> chosen;
    Notifications::observe(Notify::zoneSelected + QString("row"), [&](const Ref<ChosenZone>& zone) { chosen = zone; });
    app.open<ZoneSelectViewController>("row", Country{.zones = {{"1", "Bavaria"}, {"2", "Berlin"}}}, "");
    // Cells count from 0, so 2 is the row after the two zones. It is checked because the picker
    // was opened with an empty zone id.
    const Ref<Cell> blank = rowOf("Berlin")->superview().as<TableView>()->cellAt(2);
    EXPECT_TRUE(blank->checked());
    app.keepPicture("zones-en");
    app.tap(blank);

    ASSERT_TRUE(chosen);
    EXPECT_EQ(chosen->nodeId, "");
}

}  // namespace
