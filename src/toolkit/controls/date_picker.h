#pragma once

#include <QDate>
#include <QLocale>

#include "toolkit/view/view.h"

class Button;
class Popup;

// One month of the Gregorian calendar, with arrows to the months before and after.
class DatePicker : public View {
public:
    explicit DatePicker(QRectF frame);

    // Ringed. At first the clock's.
    void setToday(QDate today);
    // Filled; its month is shown.
    QDate selected() const { return selected_; }
    void setSelected(QDate day);

    // In its frame, over a dimmed view, until a day is picked or the customer taps beside it.
    void showOver(const Ref<View>& host);

    Callback<void(int year, int month, int day)> onPick;

protected:
    void layoutSubviews() override;

private:
    void showMonth(QDate anyDay);
    void styleDay(Button& button, QDate day) const;
    void pick(QDate day);
    QRectF cell(int row, int column) const;

    QLocale locale_;
    QDate today_, selected_, month_;
    Ref<Label> title_;
    Ref<Button> previous_, next_;
    QList<Ref<Label>> weekdays_;
    QList<Ref<Button>> days_;
    Weak<Popup> popup_;
};
