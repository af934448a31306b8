#pragma once

#include <optional>

#include "app/net/country.h"
#include "toolkit/view/view.h"

struct ChosenCountry;
struct ChosenZone;

// The row of a form that shows a country and, on a second line if wanted, its state or province. A tap opens a picker.
class CountrySelectView : public View {
public:
    // With a zone id, an empty one too, it has the second line, except for a country without zones. An unknown country
    // is none.
    explicit CountrySelectView(const QString& countryId, const std::optional<QString>& zoneId = {});

    // These four call the callbacks; an unknown id changes nothing. Another country brings its first zone, without
    // telling.
    void setSelCountry(const Country& country);
    void setSelZone(const Zone& zone);
    void setCountryId(const QString& countryId);
    void setZoneId(const QString& zoneId);

    // All are empty or 0 while nothing is chosen.
    QString getSelectedCountryId() const { return country_.nodeId; }
    // Despite its name, the country's id.
    QString getSelectedZoneId() const { return getSelectedCountryId(); }
    QString getZoneId() const { return zone_ ? zone_->nodeId : QString(); }
    std::optional<Zone> getSelectedZone() const { return zone_; }
    // The country's code, which names its flag.
    QString getZoneImageName() const { return country_.isoCode; }
    QString getZoneAreaCode() const { return country_.areaCode; }
    int getZoneCount() const { return int(country_.zones.size()); }

    Callback<void(const QString& countryId)> onCountryChange;
    Callback<void(const Country&)> onCountryObjChange;
    Callback<void(const QString& zoneId)> onChangeZone;

private:
    void drawCountryLine();
    void drawZoneLine();
    void showChoice();
    std::optional<Zone> zoneWithId(const QString& zoneId) const;
    std::optional<Zone> firstZone() const;
    void tapCountry();
    void tapZone();
    void openPicker(const Ref<ViewController>& picker);
    void onCountryChanged(const Ref<ChosenCountry>& country);
    void onZoneChanged(const Ref<ChosenZone>& zone);

    // The pickers answer under it, so that two rows on one screen do not hear each other.
    const QString componentId_;
    Country country_;
    std::optional<Zone> zone_;
    Ref<View> flag_;
    Ref<Label> countryLabel_;
    // Nothing without the second line.
    Ref<View> zoneRow_;
    Ref<Label> zoneLabel_;
};
