#include "toolkit/controls/text_picker.h"

#include "toolkit/controls/control_look.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/view/button.h"

namespace {

constexpr double widest = 400;
constexpr double barHeight = 52;
constexpr double rowHeight = 40;
constexpr double padding = 12;
// Above and below the selected row.
constexpr int rowsAround = 2;

int nearestRow(double row, qsizetype count) {
    return std::clamp(qRound(row), 0, std::max(0, int(count) - 1));
}

}  // namespace

TextPicker::TextPicker(const QString& title, const QStringList& rows, int selection)
    : Popup(Entrance::Rise), selection_(nearestRow(selection, rows.size())) {
    setIdentifier("TextPicker");
    title_ = card()->addSubview(ControlLook::label(title, Font::bold(16), ControlLook::ink));
    title_->setLines(2);
    cancel_ = card()->addSubview(ControlLook::button(ControlWords::cancel(), Font(16), ControlLook::quietInk,
                                                     {this, &TextPicker::didTapOutside}));
    done_ = card()->addSubview(ControlLook::button(ControlWords::done(), Font::bold(16), ControlLook::accent,
                                                   {this, &TextPicker::didTapDone}));
    mark_ = card()->addSubview(make<View>());
    mark_->setBackground(ControlLook::fill);
    mark_->setCornerRadius(10);

    wheel_ = card()->addSubview(make<ScrollView>());
    wheel_->setIdentifier("PickerWheel");
    wheel_->setIndicators(false);
    wheel_->setScrollsToTop(false);
    wheel_->setDeceleration(ScrollView::Deceleration::Fast);
    for (const QString& text : rows) {
        const Ref<Label> row = wheel_->addSubview(ControlLook::label(text, Font(18), ControlLook::ink));
        row->setLines(1);
        row->onTap(this, [this, index = int(rows_.size())] { turnTo(index); });
        rows_.append(row);
    }
    wheel_->setContentOffset({0, selection_ * rowHeight});
    wheel_->setDelegate(this);
    shadeRows();
}

void TextPicker::setDoneTitle(const QString& title) {
    done_->setTitle(title);
}

QRectF TextPicker::arrangeCard(QRectF room) {
    const double width = std::min(widest, room.width());
    wheel_->setFrame({0, barHeight, width, (2 * rowsAround + 1) * rowHeight});
    wheel_->setContentSize({width, double(rows_.size() + 2 * rowsAround) * rowHeight});
    mark_->setFrame({padding, barHeight + rowsAround * rowHeight, width - 2 * padding, rowHeight});
    for (int row = 0; row < rows_.size(); ++row)
        rows_[row]->setFrame({2 * padding, (row + rowsAround) * rowHeight, width - 4 * padding, rowHeight});
    arrangeBar(width);
    return atBottom({width, wheel_->bottom() + padding}, room);
}

void TextPicker::arrangeBar(double width) {
    double taken = 0;
    for (const Ref<Button>& button : {cancel_, done_}) {
        const double side = std::min(button->sizeThatFits({}).width() + padding, width / 2);
        const bool standsLeft = (button == cancel_) == (direction() == Direction::LeftToRight);
        button->setFrame({standsLeft ? 0 : width - side, 0, side, barHeight});
        taken = std::max(taken, side);
    }
    title_->setFrame({taken, 0, width - 2 * taken, barHeight});
}

void TextPicker::didScroll(ScrollView& wheel) {
    if (wheel.isDragging() || wheel.isDecelerating())
        selection_ = nearestRow(wheel.contentOffset().y() / rowHeight, rows_.size());
    shadeRows();
}

void TextPicker::turnTo(int row) {
    selection_ = row;
    const QPointF rest(0, row * rowHeight);
    if (wheel_->contentOffset() != rest) wheel_->glideTo(rest, ControlLook::changeSeconds, Curve::EaseOut);
}

// Rows fade and shrink away from the middle, as on a drum.
void TextPicker::shadeRows() {
    for (int row = 0; row < rows_.size(); ++row) {
        const double away = std::min(std::abs(row - wheel_->contentOffset().y() / rowHeight), rowsAround + 1.0);
        rows_[row]->setAlpha(1 / (1 + 1.2 * away));
        rows_[row]->setTransform(Transform::scaled(1 - 0.06 * away, 1 - 0.06 * away));
    }
}

void TextPicker::didTapDone() {
    if (rows_.isEmpty()) return didTapOutside();
    finish([this] { onDone(selection_, rows_[selection_]->text()); });
}
