#include "toolkit/lists/row_swipe.h"

#include "toolkit/lists/table_view.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/gestures.h"

namespace {

constexpr double slideSeconds = 0.2;
constexpr double titleSize = 15;

}  // namespace

RowSwipe::RowSwipe(const Ref<TableView>& table, const QString& title)
    : table_(table),
      title_(title),
      buttonWidth_(std::max(74.0, std::ceil(textSize(title, Font(titleSize)).width()) + 30)),
      fromLeft_(table->direction() == Direction::RightToLeft) {
    pan_ = table->addRecognizer(make<Pan>(View::Action(this, &RowSwipe::follow)));
    pan_->setDelegate(this);
    pan_->mayBegin = {this, &RowSwipe::mayBegin};
    // A touch beside the button only closes the row.
    pan_->catchesMotion = {this, [this] {
                               const bool wasOpen = isOpen();
                               close(true);
                               return wasOpen;
                           }};
    table->onOffset.add(this, [this] { close(false); });
    table->onContentSize.add(this, [this] { close(false); });
    table->onReload.add(this, [this] { close(false); });
}

RowSwipe::~RowSwipe() {
    if (table_) table_->removeRecognizer(pan_);
}

bool RowSwipe::shouldReceiveTouch(Recognizer&, const Touch& touch) {
    return !button_ || touch.view() != button_;
}

double RowSwipe::opening(QPointF way) const {
    return fromLeft_ ? way.x() : -way.x();
}

Ref<Cell> RowSwipe::touchedCell() const {
    const auto path = table_->pathAt(pan_->touch().startLocation(table_.ref()));
    return path ? table_->cellAt(*path) : nullptr;
}

bool RowSwipe::mayBegin() const {
    const QPointF way = pan_->translation(table_.ref());
    return opening(way) > std::abs(way.y()) && touchedCell();
}

void RowSwipe::follow() {
    if (pan_->state() == Recognizer::State::Began) begin();
    if (!isOpen()) return;

    const double way = opening(pan_->translation(table_.ref()));
    if (pan_->isRunning()) return reveal(cell_.ref(), button_, std::clamp(way, 0.0, buttonWidth_));
    const double momentum = opening(pan_->velocity(table_.ref())) * slideSeconds;
    if (pan_->state() != Recognizer::State::Ended || way + momentum < buttonWidth_ / 2) return close(true);
    animate(slideSeconds, [this] { reveal(cell_.ref(), button_, buttonWidth_); });
}

void RowSwipe::begin() {
    const auto cell = touchedCell();
    if (!cell) return;
    cell_ = cell;
    button_ = table_->addSubview(make<View>());
    button_->setBackground(QColor(0xf0, 0x44, 0x38));
    button_->setClips(true);
    button_->onTap(this, &RowSwipe::deleteRow);

    const auto title = button_->addSubview(make<Label>(QRectF(0, 0, buttonWidth_, cell->height())));
    title->setText(title_);
    title->setFont(Font(titleSize));
    title->setColor(Qt::white);
    title->setAlignment(Alignment::Center);
}

void RowSwipe::reveal(const Ref<Cell>& cell, const Ref<View>& button, double width) const {
    cell->setTransform(Transform::shifted(fromLeft_ ? width : -width, 0));
    button->setFrame({fromLeft_ ? 0 : cell->width() - width, cell->y(), width, cell->height()});
}

void RowSwipe::close(bool animated) {
    const auto cell = std::exchange(cell_, nullptr).ref();
    const auto button = std::exchange(button_, nullptr);
    if (!button) return;
    if (cell && animated) {
        button->setUserInteraction(false);
        return animate(
            slideSeconds, [&] { reveal(cell, button, 0); }, [button] { button->removeFromSuperview(); });
    }
    if (cell) reveal(cell, button, 0);
    button->removeFromSuperview();
}

void RowSwipe::deleteRow() {
    const auto table = table_.ref();
    if (const auto path = table->pathOf(cell_.ref())) table->onDelete(*path);
}
