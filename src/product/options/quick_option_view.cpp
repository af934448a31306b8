/*
 * Stacks one row per option, makes a first choice in each and answers the chosen combination in
 * several text forms. The choice itself lives in the rows and is read from them each time, while
 * codes and available combinations are taken from the product once, at construction. A tap comes
 * in as a notification; the stock marks are then renewed and the tap remembered before listeners
 * hear of the change.
 */
#include "product/options/quick_option_view.h"

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/store/cache_handler.h"
#include "platform/core/notifications.h"
#include "product/options/option_combinations.h"
#include "product/options/x_quick_option.h"
#include "product/options/x_quick_value_label.h"
#include "ui/style/decoration.h"

namespace {

// The last tap on an option is remembered for all products, under the option's name and under its id.
QString remembered(const QString& nameOrId) {
    return IContext::getCtx()->cacheHandler->getVal("POA" + nameOrId).toText();
}

void remember(const QString& nameOrId, const QString& text) {
    IContext::getCtx()->cacheHandler->save("POA" + nameOrId, text);
}

}  // namespace

QuickOptionView::QuickOptionView(const Json& options, const Json& product, const Json& cartLine, bool isQuickBuyMode,
                                 const QString& uuid, bool isViewOnly)
    : uuid_(uuid), codes_(product["options_poa"]), available_(OptionCombinations::available(product, isQuickBuyMode)) {
    const XQuickOption::Mode mode{isQuickBuyMode, isViewOnly, product["sizeChart"].isDict()};
    for (const Json& option : options) {
        const auto row = addSubview(make<XQuickOption>(option, uuid, mode));
        rows_.append(row);
        // rows_ already holds this row, so in quick buy mode the last one gets no line: with three
        // options the third fails 3 < 3.
        if (!isQuickBuyMode || rows_.size() < options.count()) row->addLine(row->height() - Decoration::hairline());
    }
    resizeHeightWithAllSubOptions();
    optionViewHeight_ = int(height());
    setSize(QSizeF(Decoration::screenWidth(), optionViewHeight_));
    // A view that is only looked at makes no choice, marks no stock and hears no taps.
    if (isViewOnly) return;

    // A cart line with attributes brings its own choice, read from its cart id. Otherwise the
    // product's defaults apply.
    const QStringList preselectedIds = cartLine["attributes"].isNothing()
                                           ? OptionCombinations::defaultIds(product)
                                           : OptionCombinations::idsInCartId(cartLine["cart_id"].toText());
    for (const auto& row : std::as_const(rows_)) chooseFirstValue(*row, preselectedIds);
    // Has to wait until each row has had its first choice, since the marks are worked out from the
    // chosen ids of all rows together.
    updateAllPOAStatus();
    Notifications::observe(Notify::poaSelected + uuid, this, &QuickOptionView::onNotifyPOASelected);
}

QuickOptionView::QuickOptionView(const Json& options, const Json& product, bool isQuickBuyMode, const QString& uuid)
    : QuickOptionView(options, product, {}, isQuickBuyMode, uuid, false) {}

QString QuickOptionView::getSelectedPOAS() const {
    // The chosen ids are joined to a key and looked up among the product's codes. A combination
    // that is not listed there gives an empty text.
    return codes_[OptionCombinations::key(chosen(&XQuickOption::getSelectedValueId))].toText();
}

QString QuickOptionView::getSelectedCartFormat() const {
    return chosen(&XQuickOption::getSelectedValuePostId).join('|');
}

QString QuickOptionView::getSelectedStringFormat() const {
    return chosen(&XQuickOption::getSelectedValueName).join('|');
}

QString QuickOptionView::getOptionPostValue() const {
    // With two rows and a choice in only one, getSelectedCartFormat() answers "1-107" but this
    // answers nothing.
    return getOptionSelectedValues().isEmpty() ? QString() : getSelectedCartFormat();
}

QStringList QuickOptionView::getOptionSelectedValues() const {
    const QStringList ids = chosen(&XQuickOption::getSelectedValueId);
    // chosen() skips rows without a choice, so a shorter list means that one is missing.
    return ids.size() == rows_.size() ? ids : QStringList();
}

void QuickOptionView::choose(const QStringList& valueIds) {
    // A value that is already selected gets no tap, so nothing is sent where nothing changes.
    for (const auto& row : std::as_const(rows_))
        for (const auto& value : row->getOptionObjs())
            if (valueIds.contains(value->valueId()) && !value->selected()) row->tapValueLabel(*value);
}

bool QuickOptionView::isPOAHasStock(const QString& valueId) const {
    // Looks for the value in any available combination, whatever the other rows have chosen. With
    // 107+203 and 108+204 available, 204 counts as in stock even while 107 is chosen.
    return std::ranges::any_of(available_, [&](const QStringList& ids) { return ids.contains(valueId); });
}

void QuickOptionView::updateAllPOAStatus() {
    QList<OptionCombinations::Row> rows;
    for (const auto& row : std::as_const(rows_)) {
        rows.append({.chosenId = row->getSelectedValueId()});
        for (const auto& value : row->getOptionObjs()) rows.last().valueIds.append(value->valueId());
    }
    const QSet<QString> inStock = OptionCombinations::idsInStock(rows, available_);
    for (const auto& row : std::as_const(rows_))
        for (const auto& value : row->getOptionObjs()) value->setNostock(!inStock.contains(value->valueId()));
}

double QuickOptionView::getLastPosY() const {
    return rows_.isEmpty() ? 0 : rows_.last()->bottom();
}

// Each row starts where the one before it ends: heights of 50 and 70 give the positions 0 and 50
// and a total of 120.
void QuickOptionView::resizeHeightWithAllSubOptions() {
    double y = 0;
    for (const auto& row : std::as_const(rows_)) {
        row->setY(y);
        y = row->bottom();
    }
    setHeight(y);
}

// Tries the preselected ids, then the value remembered under the option's name, then the one under
// its id, and at last the first value. Only a remembered value must have stock; a preselected or
// first one is taken even without it.
void QuickOptionView::chooseFirstValue(const XQuickOption& row, const QStringList& preselectedIds) {
    const auto& values = row.getOptionObjs();
    for (const auto& value : values) {
        if (!preselectedIds.contains(value->valueId())) continue;
        if (defPoaImage_.isEmpty()) defPoaImage_ = value->imagePath();
        return value->setSelected(true);
    }
    const auto chooseRemembered = [&](const QString& wanted, auto textOf) {
        const auto found = std::ranges::find_if(values, [&](const Ref<XQuickValueLabel>& value) {
            // The test for an empty text keeps a missing memory from matching a value that has no
            // text.
            return !wanted.isEmpty() && textOf(*value) == wanted && isPOAHasStock(value->valueId());
        });
        if (found != values.end()) (*found)->setSelected(true);
        return found != values.end();
    };
    if (chooseRemembered(remembered(row.getName()), [](auto& value) { return value.text(); })) return;
    if (chooseRemembered(remembered(row.getOptionId()), [](auto& value) { return value.optionId(); })) return;
    // A row without values is left without a choice, and chosen() passes over it.
    if (!values.isEmpty()) values.first()->setSelected(true);
}

void QuickOptionView::onNotifyPOASelected(const Ref<View>& tapped) {
    const auto value = tapped.as<XQuickValueLabel>();
    const auto row = std::ranges::find_if(rows_, [&](const auto& each) { return value && value->isInside(each); });
    // Also ends here when the notification brings a view of another class or one outside these
    // rows.
    if (row == rows_.end()) return;
    updateAllPOAStatus();
    remember((*row)->getOptionId(), value->optionId());
    remember((*row)->getName(), value->text());
    // Sent only when marks and memory are up to date, because listeners read the new choice at
    // once. A value without a picture sends no second notification, so the picture shown stays.
    Notifications::post(Notify::productPoaChanged + uuid_);
    if (!value->imagePath().isEmpty()) Notifications::post(Notify::productSwipeImgChange + uuid_, value->imagePath());
}

// The texts keep the order of the rows but not their positions: if the second of three rows has no
// choice, the third row's text comes second.
QStringList QuickOptionView::chosen(QString (XQuickOption::*text)() const) const {
    QStringList texts;
    for (const auto& row : rows_)
        if (row->selectedValue()) texts.append((*row.*text)());
    return texts;
}
