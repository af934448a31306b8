/*
 * Shows the chosen country and, if a zone id was given, its zone on a second line. A tap pushes a
 * picker that carries componentId_, and the answer comes back as a notification under that id.
 * Both answers end in setSelCountry or setSelZone, as do setCountryId and setZoneId. These two
 * store the value, redraw through showChoice and call the callbacks last, so a listener that asks
 * the view reads the new state.
 */
#include "account/address/country_select_view.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/text_util.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"
#include "user/country/country_select_view_controller.h"
#include "user/country/country_zones_handler.h"
#include "user/country/zone_select_view_controller.h"

namespace {

constexpr double lineHeight = 45;

// While nothing is chosen, the line says in grey what it is for.
void showName(Label& label, const QString& name, QColor color, const QString& hintKey) {
    label.setText(name.isEmpty() ? KQLanguage::get(hintKey) : name);
    label.setColor(name.isEmpty() ? QColor(0xb4, 0xb4, 0xba) : color);
}

}  // namespace

// An unknown id finds no entry in the map and gives a default Country, so the line then shows its
// hint.
CountrySelectView::CountrySelectView(const QString& countryId, const std::optional<QString>& zoneId)
    : View(QRectF(0, 0, Decoration::screenWidth(), lineHeight)),
      componentId_(TextUtil::uuidString()),
      country_(CountryZonesHandler::getCountrysMap().value(countryId)) {
    drawCountryLine();
    if (zoneId) drawZoneLine();
    // Needs country_ set already, since the zones searched are those of that country. An id not
    // among them falls back to the first zone, while an empty id leaves zone_ unset and the line
    // shows its hint.
    if (zoneId && !zoneId->isEmpty()) {
        zone_ = zoneWithId(*zoneId);
        if (!zone_) zone_ = firstZone();
    }
    showChoice();

    Notifications::observe(Notify::countrySelected + componentId_, this, &CountrySelectView::onCountryChanged);
    Notifications::observe(Notify::zoneSelected + componentId_, this, &CountrySelectView::onZoneChanged);
}

void CountrySelectView::onZoneChanged(const Ref<ChosenZone>& zone) {
    setSelZone(*zone);
}

void CountrySelectView::onCountryChanged(const Ref<ChosenCountry>& country) {
    setSelCountry(*country);
}

void CountrySelectView::setSelCountry(const Country& country) {
    const bool isOther = country.nodeId != country_.nodeId;
    country_ = country;
    // Choosing the same country again keeps the zone. For another country the old zone no longer
    // fits; one without zones leaves zone_ unset.
    if (zoneRow_ && isOther) zone_ = firstZone();
    showChoice();
    onCountryChange(country.nodeId);
    onCountryObjChange(country);
}

void CountrySelectView::setSelZone(const Zone& zone) {
    zone_ = zone;
    showChoice();
    onChangeZone(zone.nodeId);
}

void CountrySelectView::setCountryId(const QString& countryId) {
    const QHash<QString, Country> countries = CountryZonesHandler::getCountrysMap();
    // Asked first because value() would give a blank country for an unknown id and so wipe the
    // choice.
    if (countries.contains(countryId)) setSelCountry(countries.value(countryId));
}

void CountrySelectView::setZoneId(const QString& zoneId) {
    if (const auto zone = zoneWithId(zoneId)) setSelZone(*zone);
}

void CountrySelectView::drawCountryLine() {
    const auto line = addSubview(make<View>(QRectF(10, 2.5, width() - 20, 40)));
    line->setIdentifier("CountryLine");
    flag_ = line->addSubview(make<View>(QRectF(11, 8, 35, 23)));
    countryLabel_ = line->addLabel({61, 10, line->width() - 90, 20}, "13,black");
    UIUtil::addArrow10(line);
    line->onTap(this, &CountrySelectView::tapCountry);
    line->rtlChilds();
    addLine(lineHeight);
}

void CountrySelectView::drawZoneLine() {
    zoneRow_ = addSubview(make<View>(QRectF(0, lineHeight, width(), lineHeight)));
    const auto line = zoneRow_->addSubview(make<View>(QRectF(10, 0, width() - 20, lineHeight)));
    line->setIdentifier("ZoneLine");
    UIUtil::addArrow10(line);
    zoneLabel_ = line->addLabel({61, 12.5, line->width() - 70, 20}, "14,black");
    line->onTap(this, &CountrySelectView::tapZone);
    line->rtlChilds();
    zoneRow_->addLine(lineHeight);
}

void CountrySelectView::showChoice() {
    flag_->setContents(UIUtil::retinaImage(country_.isoCode));
    showName(*countryLabel_, country_.name, QColor(0x1f, 0x65, 0xc9), "ADDRESS.COUNTRY");
    if (!zoneRow_) return;
    showName(*zoneLabel_, zone_ ? zone_->name : QString(), Qt::black, "ADDRESS.ZONE");
    zoneRow_->setHidden(country_.zones.isEmpty());
    // A visible zone row ends at 45 + 45 = 90; a hidden one gives its space back and leaves 45.
    setHeight(zoneRow_->hidden() ? lineHeight : zoneRow_->bottom());
}

std::optional<Zone> CountrySelectView::zoneWithId(const QString& zoneId) const {
    // Compares zoneId with each nodeId. The result is a copy, so zone_ outlives a change of
    // country_ and its list.
    const auto found = std::ranges::find(country_.zones, zoneId, &Zone::nodeId);
    return found == country_.zones.end() ? std::nullopt : std::optional(*found);
}

std::optional<Zone> CountrySelectView::firstZone() const {
    return country_.zones.isEmpty() ? std::nullopt : std::optional(country_.zones.first());
}

void CountrySelectView::tapCountry() {
    openPicker(make<CountrySelectViewController>(componentId_, country_.nodeId));
}

void CountrySelectView::tapZone() {
    openPicker(make<ZoneSelectViewController>(componentId_, country_, getZoneId()));
}

void CountrySelectView::openPicker(const Ref<ViewController>& picker) {
    // The form's text fields lie beside this view, not inside it, so editing has to be ended from
    // the parent.
    if (const Ref<View> form = superview()) form->endEditing();
    IContext::getCtx()->rootNavController->push(picker);
}
