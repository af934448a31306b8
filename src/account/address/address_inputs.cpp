/*
 * Builds the rows of the address form and turns what is typed back into data: localAddress() for a
 * guest's own copy, and fields(), built upon it, for the shop. The constructor draws the rows from
 * top to bottom and ends with followCountry(), which runs again when the country changes. The
 * record it was given stays as it was in address_, and still decides the state's name when no zone
 * is selected.
 */
#include "account/address/address_inputs.h"

#include "account/address/country_select_view.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/assumed.h"
#include "app/util/ex_util.h"
#include "toolkit/controls/floating_field.h"
#include "ui/style/decoration.h"
#include "ui/widgets/check_box.h"
#include "ui/widgets/ui_util.h"
#include "user/country/country_zones_handler.h"
#include "user/kq_user.h"
#include "user/social/social_login.h"

namespace {

constexpr double rowHeight = 45;

// Fields, guest copy and comparison all read the inputs through this, so spaces around a text do
// not count.
QString typed(const Ref<TextField>& field) {
    return field->text().trimmed();
}

// By its name or its code; "" when the country has no such zone.
QString zoneIdFor(const Country& country, const QString& state) {
    // The name matches in any case, the code only exactly: for a zone "California" with the code
    // "CA", "california" and "CA" find it, "ca" does not. An empty state finds nothing, even if a
    // zone has an empty code.
    for (const Zone& zone : country.zones)
        if (!state.isEmpty() && (zone.name.compare(state, Qt::CaseInsensitive) == 0 || zone.code == state))
            return zone.nodeId;
    return "";
}

}  // namespace

// An address that already has directions shows them in whatever country, since fields() sends
// hidden directions as empty and would lose them.
AddressInputs::AddressInputs(const AddressRecord& address, bool asksForStreet)
    : View(QRectF(0, 0, Decoration::screenWidth(), 0)),
      address_(address),
      asksForStreet_(asksForStreet || !address.street().isEmpty()) {
    drawNames();
    drawCountry();
    city_ = addField("AddressCity", "ADDRESS.CITY", address.city());
    street_ = addField("AddressStreet", "ADDRESS.STREET", address.street());
    line1_ = addField("AddressLine1", "ADDRESS.LINE1", address.streetAddress());
    line2_ = addField("AddressLine2", "ADDRESS.LINE2", address.streetAddress2());
    postcode_ = addField("AddressPostcode", "ADDRESS.POSTCODE", address.postcode());
    telephone_ = addField("AddressTelephone", "PHONE", address.telephone());
    telephone_->keyboardKind = KeyboardKind::Phone;
    drawDefaultBox();
    // Needs both street_ and country_, so it comes after the drawing.
    followCountry();
}

void AddressInputs::fillPlace(const Json& place) {
    // The code matches in any case, so "de" finds "DE". If no country matches, country and zone
    // stay as they are, while the texts below are still filled in.
    for (const Country& country : CountryZonesHandler::getCountrys()) {
        if (country.isoCode.compare(place.safeString("countryCode"), Qt::CaseInsensitive) != 0) continue;
        country_->setSelCountry(country);
        // Better none than the country's first, which would pass for a part of the position.
        country_->setSelZone({});
        country_->setZoneId(zoneIdFor(country, place.safeString("state")));
    }
    for (const auto& [field, key] : {std::pair{line1_, "street"}, {city_, "city"}, {postcode_, "postalCode"}})
        if (!place.safeString(key).isEmpty()) field->setText(place.safeString(key));
}

void AddressInputs::focusStreet() {
    street_->focus();
}

void AddressInputs::focusTelephone() {
    telephone_->focus();
}

// The merge adds what localAddress() does not hold separately: the two names, the directions and
// the default mark. Directions typed before a change of country go out empty once their row is
// hidden.
Json AddressInputs::fields() const {
    return localAddress().fields().merge(
        {{"first_name", typed(firstName_)},
         {"last_name", typed(lastName_)},
         {Assumed::field("addressSaveStreet"), showsStreet() ? typed(street_) : QString()},
         {"default", isDefault_->isOn() ? 1 : 0}});
}

bool AddressInputs::isFilledWith(const AddressRecord& address) const {
    // Both lists must keep the same order. The line break between the values keeps "ab", "c" apart
    // from "a", "bc". Zone, directions and default mark are left out, so a difference there does
    // not count.
    const QStringList filled{typed(firstName_), typed(lastName_), typed(line1_),     typed(line2_),
                             typed(city_),      typed(postcode_), typed(telephone_), country_->getSelectedCountryId()};
    const QStringList recorded{address.firstName(),      address.lastName(), address.streetAddress(),
                               address.streetAddress2(), address.city(),     address.postcode(),
                               address.telephone(),      address.countryId()};
    return filled.join(u'\n').compare(recorded.join(u'\n'), Qt::CaseInsensitive) == 0;
}

// The full name is trimmed once more after joining, so that "Ann" without a last name gives "Ann"
// and not "Ann ".
Address AddressInputs::localAddress() const {
    return {.fullname = (typed(firstName_) + u' ' + typed(lastName_)).trimmed(),
            .streetAddress = typed(line1_),
            .aptSuit = typed(line2_),
            .countryId = country_->getSelectedCountryId(),
            .areaId = country_->getZoneId(),
            .city = typed(city_),
            .zipCode = typed(postcode_),
            .zoneName = zoneName(),
            .telephone = typed(telephone_)};
}

// Rows are all made at the top; reorderSubviews() in followCountry() comes once they exist.
Ref<View> AddressInputs::addRow() {
    return addSubview(make<View>(QRectF(0, 0, width(), rowHeight)));
}

Ref<TextField> AddressInputs::addField(const QString& identifier, const QString& hintKey, const QString& text) {
    const auto field = UIUtil::insertFloatTextFieldFullWidth(KQLanguage::get(hintKey), addRow(), 0);
    field->setIdentifier(identifier);
    field->setText(text);
    return field;
}

void AddressInputs::drawNames() {
    const auto row = addRow();
    // Only a record without any entry takes the names kept under the social login's keys. An
    // existing address with an empty name stays empty.
    const bool isNew = address_.json.count() == 0;
    firstName_ = UIUtil::insertFloatTextFieldHalfLeftWidth(KQLanguage::get("ADDRESS.FIRST.NAME"), row, 0);
    firstName_->setIdentifier("AddressFirstName");
    firstName_->setText(isNew ? EXUtil::getVal(SocialLogin::givenNameKey) : address_.firstName());
    lastName_ = UIUtil::insertFloatTextFieldHalfRightNoLineWidth(KQLanguage::get("ADDRESS.LAST.NAME"), row, 0);
    lastName_->setIdentifier("AddressLastName");
    lastName_->setText(isNew ? EXUtil::getVal(SocialLogin::familyNameKey) : address_.lastName());
    row->rtlChilds();
}

void AddressInputs::drawCountry() {
    const QString countryId =
        address_.countryId().isEmpty() ? IContext::getCtx()->user->shippingToCountryCode : address_.countryId();
    // A zone that our list lacks must not turn into the country's first one.
    country_ = addSubview(make<CountrySelectView>(countryId, QString("")));
    country_->setZoneId(zoneIdFor(CountryZonesHandler::getCountrysMap().value(countryId), address_.state()));
    // Set after the zone found by the state's text, so that the record's own id has the last word.
    country_->setZoneId(address_.zoneId());
    // followCountry() uses street_, which the constructor makes only after this method.
    country_->onCountryChange = {this, &AddressInputs::followCountry};
}

void AddressInputs::drawDefaultBox() {
    const auto row = addRow();
    isDefault_ = row->addSubview(make<CheckBox>(QRectF(15, 12, 22, 22)));
    isDefault_->setOn(address_.isDefault());
    // Begins 10 after the box, which ends at 15 + 22 = 37, and leaves 15 free on the right: 47 +
    // width - 62 = width - 15.
    const auto title =
        row->addLabel({47, 0, width() - 62, rowHeight}, "14,#ink", KQLanguage::get("ADDRESS.SET.DEFAULT"));
    title->onTap(this, [this] { isDefault_->setOn(!isDefault_->isOn()); });
    row->rtlChilds();
}

void AddressInputs::followCountry() {
    // The row is made invisible, not removed, so its text is still there when she changes the
    // country and comes back. The height is told last, after the rows have been put in order.
    street_->superview()->setAlpha(showsStreet() ? 1 : 0);
    reorderSubviews();
    onHeightChange();
}

bool AddressInputs::showsStreet() const {
    // The keys may name either the country's id or its zone image, so both are looked up.
    const QStringList keys = IContext::getCtx()->state->middleEastKeys().toTexts();
    return asksForStreet_ || keys.contains(country_->getSelectedCountryId()) ||
           keys.contains(country_->getZoneImageName());
}

// A state that our list lacks is kept, as long as the customer chooses neither another country nor a zone.
QString AddressInputs::zoneName() const {
    if (const auto zone = country_->getSelectedZone()) return zone->name;
    return country_->getSelectedCountryId() == address_.countryId() ? address_.state() : QString();
}
