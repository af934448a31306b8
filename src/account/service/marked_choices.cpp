/*
 * Builds one row per text and keeps the marks in the same order, so a mark's place in marks_ is
 * the index that chosen() reports. The marks themselves hold what is selected; there is no second
 * record to keep in step. A tap anywhere on a row changes them by the rule of the kind.
 */
#include "account/service/marked_choices.h"

#include "toolkit/text/label.h"
#include "toolkit/view/button.h"

MarkedChoices::MarkedChoices(double width, Kind kind, const QStringList& texts) : View({0, 0, width, 0}), kind_(kind) {
    for (const QString& text : texts) addRow(text);
    setHeight(lastSubviewBottom());
}

QList<int> MarkedChoices::chosen() const {
    QList<int> indexes;
    for (int index = 0; index < marks_.size(); ++index)
        if (marks_[index]->selected()) indexes.append(index);
    return indexes;
}

void MarkedChoices::addRow(const QString& text) {
    const int index = int(marks_.size());
    const bool isOne = kind_ == Kind::One;
    const auto row = addSubview(make<View>(QRectF(0, index == 0 ? 0 : lastSubviewBottom() + 10, width(), 0)));
    const auto mark = row->addSubview(make<Button>(isOne ? QRectF(10, 0, 30, 30) : QRectF(10, 0, 15, 15)));
    mark->setImage(Image::named(isOne ? "ball" : "wel_uncheck"));
    mark->setImage(Image::named(isOne ? "ball_checked" : "wel_checked"), Button::Look::Selected);
    // The mark lets taps through to its row, which alone decides what becomes selected.
    mark->setUserInteraction(false);
    mark->setSelected(index == 0);
    marks_.append(mark);
    const double x = isOne ? 50 : 35;
    row->addLabel({x, isOne ? 6.5 : 0, width() - x - 10, 0}, "14,black,line0,fit", text);
    row->resizeHightToFitSubviews();
    row->rtlChilds();
    row->onTap(this, [this, index] { tapRow(index); });
}

// With Any, a tap turns its own row over, so none may be left chosen. With One, the tapped row is
// set and the others cleared, so tapping the chosen row again keeps it and exactly one stays.
void MarkedChoices::tapRow(int index) {
    if (kind_ == Kind::Any) return marks_[index]->setSelected(!marks_[index]->selected());
    for (const Ref<Button>& mark : std::as_const(marks_)) mark->setSelected(mark == marks_[index]);
}
