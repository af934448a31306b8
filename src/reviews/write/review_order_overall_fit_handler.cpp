/*
 * Shows three rows that open a picker each: fit, weight and height. Weight and height share one
 * path, driven by a Measure that holds range, default, unit and storage keys. A pick updates the
 * field that is read on sending, the label and the stored value together, and the next drawing
 * starts from what was stored. Drawing has to come first, as it fills both the fields and the
 * labels.
 */
#include "reviews/write/review_order_overall_fit_handler.h"

#include "app/core/kq_language.h"
#include "app/util/ex_util.h"
#include "platform/store/user_defaults.h"
#include "toolkit/controls/text_picker.h"
#include "toolkit/text/label.h"

struct ReviewOrderOverallFitHandler::Measure {
    // Falls back to the usual number when nothing is stored, so the result is never empty.
    QString remembered() const {
        const QString value = EXUtil::getVal(valueKey);
        return value.isEmpty() ? QString::number(usual) : value;
    }
    // For labels; the fields and the store hold the bare number.
    QString withUnit(const QString& value) const { return value + KQLanguage::get(unitKey); }

    int least, most, usual;
    const char* unitKey;
    // In the user defaults.
    const char* valueKey;
    // Holds a row of the picker, not a number. Changing `least` would shift what is already
    // stored: 45 kilograms is row 44 when the list begins at 1.
    const char* indexKey;
};

using Fit = ReviewOrderOverallFitHandler;
const Fit::Measure Fit::weight{1, 200, 50, "WHITE.REVIEW.KG", "UserWeight", "UserWeightIndex"};
const Fit::Measure Fit::height{120, 250, 170, "WHITE.REVIEW.CM", "UserHeight", "UserHeightIndex"};

namespace {

void showPicker(const QStringList& rows, int selection, const Callback<void(int, const QString&)>& onDone) {
    const auto picker = make<TextPicker>("", rows, selection);
    picker->setDoneTitle(KQLanguage::get("DONE"));
    picker->onDone = onDone;
    picker->show();
}

}  // namespace

void ReviewOrderOverallFitHandler::drawIt() {
    userWeight_ = weight.remembered();
    userHeight_ = height.remembered();
    // The caption shown must match the index that the field begins with, 1.
    overallFitLabel_ =
        addRow(0, KQLanguage::get("OVERALL.FIT"), KQLanguage::get("FIT.PERFECT"), {this, &Fit::tapOverallFit});
    weightLabel_ = addRow(1, KQLanguage::get("FIT.WEIGHT"), weight.withUnit(userWeight_), {this, &Fit::tapWeight});
    heightLabel_ = addRow(2, KQLanguage::get("FIT.HEIGHT"), height.withUnit(userHeight_), {this, &Fit::tapHeight});
    // Three rows of 50 end at 150.
    box_->setHeight(box_->addGrayBand(150)->bottom());
}

// Clears the store alone. A section that is already drawn keeps its values; one drawn later begins
// with 50 and 170.
void ReviewOrderOverallFitHandler::forgetMeasures() {
    for (const Measure& measure : {weight, height})
        for (const char* key : {measure.valueKey, measure.indexKey}) UserDefaults::remove(key);
}

Ref<Label> ReviewOrderOverallFitHandler::addRow(int index, const QString& caption, const QString& value,
                                                const View::Action& onTap) {
    const double width = box_->width();
    const auto row = box_->addSubview(make<View>(QRectF(10, 50 * index, width - 20, 50)));
    row->addLabel(QRectF(0, 0, width - 200, 50), "14,#3D464A", caption);
    // Ends 25 before the row's right edge, which leaves room for the arrow.
    const auto label = row->addLabel(QRectF(width - 200, 0, 155, 50), "14,#9E9E9E,right", value);
    row->addArrow10();
    if (index < 2) row->addLineDown();
    row->onTap(onTap);
    row->rtlChilds();
    return label;
}

void ReviewOrderOverallFitHandler::tapOverallFit() {
    const auto take = [this](int row, const QString& text) {
        // The row number itself is the answer that is read later, so the order of the picker's
        // rows must stay small, perfect, large.
        userOverallFitIndex_ = row;
        overallFitLabel_->setText(text);
    };
    showPicker({KQLanguage::get("FIT.SMALL"), KQLanguage::get("FIT.PERFECT"), KQLanguage::get("FIT.LARGE")}, 1,
               {this, take});
}

void ReviewOrderOverallFitHandler::tapWeight() {
    pickMeasure(weight, userWeight_, weightLabel_);
}

void ReviewOrderOverallFitHandler::tapHeight() {
    pickMeasure(height, userHeight_, heightLabel_);
}

// `value` and `measure` are kept by reference until the picker is done, so they must be a field of
// this object and one of the static measures.
void ReviewOrderOverallFitHandler::pickMeasure(const Measure& measure, QString& value, const Ref<Label>& label) {
    QStringList rows;
    for (int number = measure.least; number <= measure.most; ++number) rows.append(QString::number(number));
    const QString lastRow = EXUtil::getVal(measure.indexKey);
    const auto take = [&measure, &value, label](int row, const QString& text) {
        value = text;
        label->setText(measure.withUnit(text));
        EXUtil::setKey(measure.valueKey, text);
        EXUtil::setKey(measure.indexKey, QString::number(row));
    };
    // The first time, the picker opens at the usual number: 50 - 1 = row 49 for weight, 170 - 120
    // = row 50 for height.
    showPicker(rows, lastRow.isEmpty() ? measure.usual - measure.least : lastRow.toInt(), {this, take});
}
