/*
 * Draws the price fields and the switches of the filter and writes each choice into the
 * CateNewestModel it shares with its owner. A switch writes at once; prices are taken when the
 * keypad's Done is pressed or the keypad goes, after a check of both bounds. onChange follows when
 * the model is up to date. In the other direction, showChoices copies the model into the controls.
 */
#include "catalog/filter/cate_filter_footer.h"

#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/filter/filter_look.h"
#include "catalog/list/list_codes.h"
#include "toolkit/controls/switch.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/text_field.h"
#include "ui/base/alert_utils.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/reply_picture.h"

namespace {

// A fixed switch: its option, title, the model's member that holds its value, and the event to
// log. The member pointer lets one piece of code read and write all of them.
struct Flag {
    const char* option;
    const char* titleKey;
    QString CateNewestModel::*value;
    const char* event;
};

constexpr Flag flags[] = {
    {"discount", "DISCOUNT", &CateNewestModel::isDiscount, "Filter Discount"},
    {"clearance", "CATE.FILTER.CLEARANCE", &CateNewestModel::isClearance, "Filter Clearance"},
    {"shipInHour", "CATE.FILTER.SHIP.24.HOUR", &CateNewestModel::isShipInHour, "Filter Ship in 24 hour"},
    {"presale", "CATE.FILTER.PRESALE", &CateNewestModel::isPresale, "Filter Presale"},
};

constexpr double switchRoom = 60;
constexpr double priceRoom = 190;
constexpr double logoSide = 40;

// Null means that the option is the keyword of an activity, which is kept in checkActivity
// instead.
const Flag* flagOf(const QString& option) {
    for (const Flag& flag : flags)
        if (option == flag.option) return &flag;
    return nullptr;
}

void logChoice(const char* label) {
    KQAnalytics::logEvent("Product_List", label);
}

}  // namespace

// The heading must come first, because each row is placed below the last subview.
CateFilterFooter::CateFilterFooter(const Ref<CateNewestModel>& model)
    : View({0, 0, FilterLook::width(), 0}), model_(model), activities_(model->activityInfo) {
    FilterLook::addHeading(*this, 0, KQLanguage::get("NOT.SATI.REASON.9"));
    drawRows();
    setHeight(height() + 5);
}

// activities_ stays empty here, so drawRows adds no switch for them.
CateFilterFooter::CateFilterFooter(const Ref<CateNewestModel>& model, double width)
    : View({0, 0, width, 0}), model_(model) {
    drawRows();
}

void CateFilterFooter::drawRows() {
    addPriceRow();
    for (const Json& activity : std::as_const(activities_))
        addSwitchRow(activity.safeString("activity_name"), activity.safeString("filter_keyword"),
                     activity.safeString("logo"));
    for (const Flag& flag : flags) addSwitchRow(KQLanguage::get(flag.titleKey), flag.option);
    setHeight(lastSubviewBottom());
    // Needs the price fields and all switches to exist, so it follows the rows.
    showChoices();
    Keyboard::onChange().add(this, &CateFilterFooter::keypadDidMove);
}

Ref<View> CateFilterFooter::addRow(const QString& title, double controlWidth) {
    const auto row = addSubview(make<View>(QRectF(0, lastSubviewBottom(), width(), FilterLook::rowHeight)));
    row->addLineDown();
    const auto label = row->addSubview(make<Label>(QRectF(10, 0, 0, row->height())));
    label->setText(title);
    label->setCss("15,#3D464A,line2");
    // The label starts at 10, so 15 leaves a gap of 5 before the control: in a width of 300 with
    // 60 for a switch it may be 225 wide and ends at 235 at most.
    label->autoMaxWidth(int(width() - controlWidth - 15));
    return row;
}

void CateFilterFooter::addPriceRow() {
    const Ref<View> row = addRow(KQLanguage::get("PRICE"), priceRoom);
    const Callback<> done{this, &CateFilterFooter::finishPrice};
    txtMinPrice_ = FilterLook::addPriceField(*row, {width() - priceRoom, 12.5}, "MinPrice", done);
    const auto dash = row->addSubview(make<Label>(QRectF(txtMinPrice_->right(), 0, 20, row->height())));
    dash->setText("-");
    dash->setCss("14,#aaaaaa,center");
    txtMaxPrice_ = FilterLook::addPriceField(*row, {dash->right(), 12.5}, "MaxPrice", done);
    row->rtlChilds();
    for (const Ref<TextField>& field : {txtMinPrice_, txtMaxPrice_}) field->setAlignment(Alignment::Center);
}

void CateFilterFooter::addSwitchRow(const QString& title, const QString& option, const QString& logo) {
    // In a width of 300 a row with a logo leaves the label 300 - 105 - 15 = 180. It ends by 190,
    // the logo stands 10 further, from 200 to 240, and there the switch begins.
    const Ref<View> row = addRow(title, switchRoom + (logo.isEmpty() ? 0 : logoSide + 5));
    // The last subview is still the title here; anything added to the row earlier would shift the
    // logo.
    const QRectF logoFrame(row->subviews().last()->right() + 10, 2.5, logoSide, logoSide);
    if (!logo.isEmpty()) addReplyPicture(*row, logoFrame, logo, ContentMode::Fit);

    const auto toggle = row->addSubview(make<Switch>(QPointF(width() - switchRoom, 7)));
    toggle->setIdentifier("Switch:" + option);
    toggle->setTint(ShopLook::accent);
    toggle->setTransform(Transform::scaled(0.7, 0.7));
    toggle->onChange = {this, [this, option](bool on) { changeSwitch(option, on); }};
    switchesByOption_.append({option, toggle});
    row->rtlChilds();
}

void CateFilterFooter::showChoices() {
    txtMinPrice_->setText(model_->lastMinPrice);
    txtMaxPrice_->setText(model_->lastMaxPrice);
    for (const auto& [option, toggle] : std::as_const(switchesByOption_)) toggle->setOn(isChosen(option));
}

// Empties only the controls, so the model and the controls differ until showChoices is called or a
// new choice is made.
void CateFilterFooter::showNoChoices() {
    for (const Ref<TextField>& field : {txtMinPrice_, txtMaxPrice_}) field->setText("");
    for (const auto& [option, toggle] : std::as_const(switchesByOption_)) toggle->setOn(false, true);
}

bool CateFilterFooter::isChosen(const QString& option) const {
    const Flag* flag = flagOf(option);
    // A value of 0 and one never set both count as off.
    return flag ? (*model_).*flag->value == u"1" : model_->checkActivity.has(option);
}

void CateFilterFooter::changeSwitch(const QString& option, bool on) {
    if (!on) model_->checkActivity.remove(option);
    // Switching on needs the activity itself, for its id; switching off above needs only the
    // keyword.
    for (const Json& activity : std::as_const(activities_))
        if (on && activity.safeString("filter_keyword") == option)
            model_->checkActivity.set(option, {{"filter_keyword", option}, {"activityID", activity["id"]}});

    if (const Flag* flag = flagOf(option)) {
        (*model_).*flag->value = on ? "1" : "0";
        logChoice(flag->event);
    }
    onChange();
}

void CateFilterFooter::finishPrice() {
    // endEditing makes the keypad go, which calls keypadDidMove; without this mark the prices
    // would be taken and onChange called twice.
    isFinishingPrice_ = true;
    endEditing();
    if (priceRanking()) onChange();
    isFinishingPrice_ = false;
}

void CateFilterFooter::keypadDidMove(const Keyboard::Change& change) {
    // An empty frame before means that the keypad is just coming up, with nothing typed yet.
    if (!change.before.isEmpty() && !isFinishingPrice_ && priceRanking()) onChange();
}

bool CateFilterFooter::priceRanking() {
    const QString lower = txtMinPrice_->text(), upper = txtMaxPrice_->text();
    // Unchanged bounds count as accepted and are not logged again, so onChange follows even if
    // nothing was typed.
    if (lower == model_->lastMinPrice && upper == model_->lastMaxPrice) return true;

    // Returns before the model is written, so the last accepted bounds stay in it while the wrong
    // field is emptied.
    if (const auto wrong = PriceRange::wrongBound(lower, upper)) {
        AlertUtils::error(KQLanguage::get("PRICE.NOT.VALIDATE"));
        (wrong == PriceRange::Bound::Lower ? txtMinPrice_ : txtMaxPrice_)->setText("");
        return false;
    }
    // One event at most is logged: 10 to 50 logs the minimum only, an upper bound alone the
    // maximum, and two emptied fields nothing, though they still clear the model's bounds.
    if (!lower.isEmpty())
        logChoice("Filter MinPrice");
    else if (!upper.isEmpty())
        logChoice("Filter MaxPrice");
    model_->lastMinPrice = lower;
    model_->lastMaxPrice = upper;
    return true;
}
