/*
 * Declares a country picker on top of a general place picker, together with the object that
 * carries the choice in a notification.
 */
#pragma once

#include "app/net/country.h"
#include "user/country/place_select_view_controller.h"

// Adds Counted to a copy of the country, so that the choice can be made with make<>().
struct ChosenCountry : Counted, Country {
    explicit ChosenCountry(const Country& country) : Country(country) {}
};

// All countries under a panel of first letters. Posts a ChosenCountry as `Notify::countrySelected` + the component id.
class CountrySelectViewController : public PlaceSelectViewController {
public:
    CountrySelectViewController(const QString& componentId, const QString& countryId);

    void viewDidLoad() override;
    int rowCount(TableView& table, int section) override { return int(shown_.size()); }

protected:
    void fillCell(Cell& cell, int row) override;
    void announce(int row) override;

private:
    Ref<View> makeLetterPanel();
    void tapLetter(Label& letter);
    void showCountries();

    const QString countryId_;
    QList<Country> shown_;
    // Null while no letter is marked; then all countries show.
    Ref<Label> markedLetter_;
};
