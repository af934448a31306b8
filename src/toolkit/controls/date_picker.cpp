/*
 * Shows one month as a grid of day buttons and reports the day that is tapped. month_ holds the
 * first day of the month shown, and the 31 buttons serve every month: showMonth sets the title and
 * asks for layout, which then places, hides and styles them. A tap goes through pick, which
 * selects the day, closes the popup if there is one and calls onPick.
 */
#include "toolkit/controls/date_picker.h"

#include "platform/queues/clock.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/overlays/popup.h"
#include "toolkit/view/button.h"
#include "toolkit/view/reading_direction.h"

namespace {

constexpr double barHeight = 52;
constexpr double weekdayHeight = 26;
constexpr double padding = 10;
// Enough for any month: one of 31 days that begins in the last column fills 37 cells of 42.
constexpr int weeks = 6;

// Shows a view where its frame says.
class FramePopup : public Popup {
public:
    // The frame is remembered before the content moves to the card's origin, so the card can open
    // exactly there.
    explicit FramePopup(const Ref<View>& content) : Popup(Entrance::Grow), place_(content->frame()) {
        card()->addSubview(content)->setOrigin({});
    }

    using Popup::open;

protected:
    QRectF arrangeCard(QRectF) override { return place_; }

private:
    QRectF place_;
};

}  // namespace

DatePicker::DatePicker(QRectF frame) : View(frame), locale_(ControlWords::locale()), today_(Clock::date().date()) {
    setIdentifier("DatePicker");
    setBackground(Qt::white);
    title_ = addSubview(ControlLook::label({}, Font::bold(17), ControlLook::ink));
    const Image back = ControlLook::backSign(*this);
    previous_ =
        addSubview(ControlLook::signButton("PreviousMonth", back, {this, [this] { showMonth(month_.addMonths(-1)); }}));
    next_ = addSubview(
        ControlLook::signButton("NextMonth", back.mirrored(), {this, [this] { showMonth(month_.addMonths(1)); }}));

    for (int column = 0; column < 7; ++column) {
        // Qt numbers the days from Monday as 1 to Sunday as 7. For a week that begins on Sunday,
        // column 0 gives 7 and column 1 gives 1.
        const int weekday = (locale_.firstDayOfWeek() - 1 + column) % 7 + 1;
        const QString name = locale_.standaloneDayName(weekday, QLocale::ShortFormat);
        weekdays_.append(addSubview(ControlLook::label(name, Font(12), ControlLook::quietInk)));
        weekdays_.last()->setLines(1);
    }
    for (int day = 1; day <= 31; ++day) {
        // month_ is read at the tap, not here, so the button means its day in the month then
        // shown.
        const Callback<> tap(this, [this, day] { pick(month_.addDays(day - 1)); });
        days_.append(addSubview(ControlLook::button(QString::number(day), {}, {}, tap)));
        // Without the side insets of a usual button, two digits have room in a small circle.
        days_.last()->setInsets({});
    }
    showMonth(today_);
}

void DatePicker::setToday(QDate today) {
    today_ = today;
    showMonth(selected_.isValid() ? selected_ : today);
}

void DatePicker::setSelected(QDate day) {
    // An invalid date clears the selection and leaves the month as it is.
    selected_ = day;
    showMonth(day);
}

void DatePicker::showOver(const Ref<View>& host) {
    const auto popup = make<FramePopup>(this);
    // The popup holds this view as its content, so a weak reference back keeps the two from
    // holding each other forever.
    popup_ = popup;
    popup->open(host);
}

void DatePicker::showMonth(QDate anyDay) {
    if (anyDay.isValid()) month_ = QDate(anyDay.year(), anyDay.month(), 1);
    const QString name = locale_.standaloneMonthName(month_.month());
    const QString year = QString::number(month_.year());
    // Japanese puts the year first. Elsewhere the first letter is made a capital, since some
    // languages write months small: French "mars" becomes "Mars".
    title_->setText(locale_.language() == QLocale::Japanese ? year + u'年' + name
                                                            : name.left(1).toUpper() + name.mid(1) + ' ' + year);
    setNeedsLayout();
}

void DatePicker::layoutSubviews() {
    previous_->setFrame(inReadingDirection({padding, 0, barHeight, barHeight}, *this));
    next_->setFrame(inReadingDirection({width() - padding - barHeight, 0, barHeight, barHeight}, *this));
    title_->setFrame({padding + barHeight, 0, width() - 2 * (padding + barHeight), barHeight});
    for (int column = 0; column < 7; ++column)
        weekdays_[column]->setFrame({cell(0, column).x(), barHeight, cell(0, column).width(), weekdayHeight});

    // A month that begins on Wednesday, 3, in a week from Sunday, 7, starts in column 3; adding 7
    // keeps the remainder from going negative.
    const int firstColumn = (month_.dayOfWeek() - locale_.firstDayOfWeek() + 7) % 7;
    for (int index = 0; index < days_.size(); ++index) {
        const QRectF place = cell((firstColumn + index) / 7, (firstColumn + index) % 7);
        const double side = std::min(place.width(), place.height()) - 2;
        const Ref<Button> button = days_[index];
        // In a month of 30 days the button with index 30 would stand for the next month's first
        // day.
        button->setHidden(index >= month_.daysInMonth());
        button->setSize({side, side});
        button->setCenter(place.center());
        button->setCornerRadius(side / 2);
        styleDay(*button, month_.addDays(index));
    }
}

// Sets every trait each time, because a button may have been the selected day or today in the
// month shown before.
void DatePicker::styleDay(Button& button, QDate day) const {
    const bool isSelected = day == selected_, isToday = day == today_;
    button.setFont(isSelected || isToday ? Font::bold(16) : Font(16));
    button.setTitleColor(isSelected ? Qt::white : isToday ? ControlLook::accent : ControlLook::ink);
    button.setBackground(isSelected ? ControlLook::accent : QColor());
    button.setBorder(isToday ? 1 : 0, ControlLook::accent);
}

void DatePicker::pick(QDate day) {
    setSelected(day);
    if (popup_) popup_->close();
    // Comes last, so the handler finds the new selection and a popup already told to close.
    onPick(day.year(), day.month(), day.day());
}

QRectF DatePicker::cell(int row, int column) const {
    const double top = barHeight + weekdayHeight;
    // At 320 by 320 a cell is about 42.9 wide and 38.7 high. Columns count in reading direction,
    // so column 0 lies at the right where text runs from right to left.
    const QSizeF size((width() - 2 * padding) / 7, (height() - top - padding) / weeks);
    return inReadingDirection({{padding + column * size.width(), top + row * size.height()}, size}, *this);
}
