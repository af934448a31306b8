/*
 * Lists countries in a table that a panel of letters can narrow to the names beginning with the
 * marked letter. A tap changes the mark, after which showCountries() rebuilds shown_ from the full
 * list and reloads the table. Cells and the announced choice look up shown_ by row, so a change to
 * shown_ must be followed by a reload.
 */
#include "user/country/country_select_view_controller.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "platform/device/device.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "ui/widgets/ui_util.h"
#include "user/country/country_zones_handler.h"

namespace {

constexpr int lettersInRow = 7;
constexpr int letterHeight = 40;
constexpr int letterGap = 5;
constexpr QColor letterBorder{0xf1, 0xed, 0xf1};

}  // namespace

CountrySelectViewController::CountrySelectViewController(const QString& componentId, const QString& countryId)
    : PlaceSelectViewController(componentId), countryId_(countryId) {}

void CountrySelectViewController::viewDidLoad() {
    PlaceSelectViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("PAGE.TITLE.COUNTRYSELECT"));
    table->setHeaderView(makeLetterPanel());
    showCountries();
}

Ref<View> CountrySelectViewController::makeLetterPanel() {
    // 26 letters in rows of 7 take 4 rows, and 5 + 4 * 45 = 185.
    const auto panel = make<View>(QRectF(0, 0, ctx->envs->screenWidth, 185));
    panel->setCss("#ffffff");
    const int widthOnPhone = ctx->envs->isIPhoneBig ? 48 : 40;
    // On a pad, seven letters and eight gaps fill the width: 768 gives (768 - 5) / 7 - 5 = 104.
    const int width =
        Device::current().isPad() ? (int(panel->width()) - letterGap) / lettersInRow - letterGap : widthOnPhone;
    for (char character = 'A'; character <= 'Z'; ++character) {
        // Quotient and remainder are row and column: 'K' is 10 after 'A', so row 1, column 3.
        const auto [row, column] = std::div(character - 'A', lettersInRow);
        const QRectF frame(letterGap + column * (width + letterGap), letterGap + row * (letterHeight + letterGap),
                           width, letterHeight);
        const auto letter = panel->addSubview(make<Label>(frame));
        letter->setCss("16,black,#f7fbff,center");
        letter->setText(QChar(character));
        letter->setBorder(bw, letterBorder);
        // Captures a plain pointer, since a Ref in the label's own handler would keep the label
        // alive for good.
        letter->onTap(this, [this, tapped = letter.get()] { tapLetter(*tapped); });
    }
    return panel;
}

void CountrySelectViewController::tapLetter(Label& letter) {
    if (markedLetter_) markedLetter_->setBorderColor(letterBorder);
    // A second tap on the marked letter clears the mark and so the filter.
    markedLetter_ = markedLetter_ == &letter ? nullptr : &letter;
    if (markedLetter_) markedLetter_->setBorderColor(Qt::red);
    showCountries();
}

void CountrySelectViewController::showCountries() {
    // Starts from the full list each time, as the last filter has removed countries from shown_.
    shown_ = CountryZonesHandler::getCountrys();
    if (markedLetter_)
        shown_.removeIf([&](const Country& country) {
            return !country.name.startsWith(markedLetter_->text(), Qt::CaseInsensitive);
        });
    table->reload();
}

void CountrySelectViewController::fillCell(Cell& cell, int row) {
    // value() gives a default Country for a row out of range.
    const Country country = shown_.value(row);
    cell.textLabel()->setText(country.name);
    cell.imageView()->setImage(UIUtil::retinaImage(country.isoCode));
    cell.setChecked(country.nodeId == countryId_);
}

void CountrySelectViewController::announce(int row) {
    Notifications::post(Notify::countrySelected + componentId, make<ChosenCountry>(shown_.value(row)));
}
