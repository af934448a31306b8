/*
 * Builds one of five looks out of labels and writes the remaining time into those kept in digits_.
 * Their number decides how redraw() writes: three labels take one number each, a single one takes
 * the whole line. Counting starts a tenth of a second after construction.
 */
#include "ui/countdown/time_count_view.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "toolkit/text/label.h"

namespace {

constexpr QColor boxGray{0x65, 0x69, 0x6c};
constexpr QColor lastHourRed{0xc7, 0x03, 0x03};

}  // namespace

TimeCountView::TimeCountView(QRectF frame, Look look) : Countdown(frame, 0), look_(look) {
    switch (look) {
        case Look::SmallBoxes: drawSmallBoxes(); break;
        case Look::DealHeader: drawDealHeader(); break;
        case Look::SnapUp: drawSnapUp(); break;
        case Look::ProductPage:
            // Invisible until the first redraw that has time left.
            digits_ = {addLabel({10, 5, 80, 20}, "b12,#ce020b,#ffffff,center,4,{#ce020b:1}")};
            digits_.first()->setAlpha(0);
            break;
        case Look::Plain:
            digits_ = {addLabel(bounds(), "12,#4c4c4c,#ffffff,center")};
            digits_.first()->setAlpha(0);
            break;
    }
    // Until this runs, setSeconds() only stores its number, since the count has not reached zero
    // yet.
    MainQueue::after(0.1, this, [this] { updateTimer(); });
}

TimeCountView::~TimeCountView() {
    IContext::debugLog("/////TimeCountView dealloc");
}

void TimeCountView::setBGColor(QColor color) {
    for (const auto& label : std::as_const(digits_)) label->setBackground(color);
}

void TimeCountView::drawSmallBoxes() {
    for (const double x : {0, 20, 40}) digits_.append(addLabel({x, 4, 15, 15}, "b9,#ffffff,#65696c,center,2", "0"));
    // The colons stay out of digits_, so redraws and setBGColor() leave them alone.
    for (const double x : {16, 36}) addLabel({x, 3, 10, 15}, "b10,#65696c", ":");
}

void TimeCountView::drawDealHeader() {
    const double side = std::trunc(height());
    // A height of 40.6 gives a side of 40 and an icon 20 wide.
    addIcon("ico_chronograph", {10, 10, side - 20, side - 20});
    addLabel({side, 0, 200, side}, "b13,#ffffff", KQLanguage::getColon("LABEL.TIMECOUNT.VIEW"));
    digits_ = {addLabel({std::trunc(width() - 90), 0, 90, side}, "b14,#ffffff", "0")};
}

void TimeCountView::drawSnapUp() {
    for (const double x : {0, 30, 60}) digits_.append(addLabel({x, 5, 20, 20}, "14,#ffffff,#000000,center,2"));
    for (const double x : {20, 50}) addLabel({x, 3, 10, 20}, "b10,#000000,center", ":");
}

// A time reads left to right in every language.
Ref<Label> TimeCountView::addLabel(QRectF frame, const Style& style, const QString& text) {
    const auto label = addSubview(make<Label>(frame));
    label->setCss(style);
    if (label->alignment() == Alignment::Natural) label->setAlignment(Alignment::Left);
    label->setText(text);
    return label;
}

void TimeCountView::redraw(int seconds) {
    const int left = std::max(seconds, 0);
    // Days are not split off: 90000 seconds show as 25 hours.
    const int hours = left / 3600, minutes = left / 60 % 60;
    if (digits_.size() > 1) return showInBoxes(hours, minutes, left % 60);
    for (const auto& label : std::as_const(digits_)) {
        label->text("%02i : %02i : %02i", hours, minutes, left % 60);
        // A single label vanishes at zero, while the boxes go on showing 0.
        label->setAlpha(left > 0 ? 1 : 0);
    }
}

void TimeCountView::showInBoxes(int hours, int minutes, int seconds) {
    digits_[0]->setText(QString::number(hours));
    // Hours have no upper limit, unlike minutes and seconds, which stay below 60.
    digits_[0]->autoFontSize();
    digits_[1]->setText(QString::number(minutes));
    digits_[2]->setText(QString::number(seconds));
    if (look_ == Look::SmallBoxes) setBGColor(hours % 24 == 0 ? lastHourRed : boxGray);
}
