/*
 * Shows a card with a scrolling list of actions and a cancel button below it. The constructor
 * makes the list and the button, then addAction() and setHeader() fill the list. show() draws
 * lines between the rows it finds and opens the popup, so the actions have to be added before it.
 * arrangeCard() lays the parts out in the given room and returns the place of the card.
 */
#include "toolkit/overlays/action_sheet.h"

#include "platform/device/device.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/view/button.h"

namespace {

constexpr double widest = 400;
constexpr double padding = 16;
constexpr double rowHeight = 54;
constexpr double cancelHeight = 48;

}  // namespace

ActionSheet::ActionSheet(const QString& title) : Popup(Entrance::Rise) {
    setIdentifier("ActionSheet");
    list_ = card()->addSubview(make<ScrollView>());
    if (!title.isEmpty()) setHeader(ControlLook::label(title, Font(14), ControlLook::quietInk));
    cancel_ = card()->addSubview(ControlLook::filledButton(ControlWords::cancel(), ControlLook::ink, ControlLook::fill,
                                                           {this, &ActionSheet::didTapOutside}));
}

void ActionSheet::addAction(const QString& title, Callback<> action, ActionStyle style) {
    // An action of this style makes no row; it changes the button that is already there.
    if (style == ActionStyle::Cancel) return setCancel(title, action);
    const QColor color = style == ActionStyle::Destructive ? ControlLook::bad : ControlLook::ink;
    const Ref<Button> row = ControlLook::button(title, Font(17), color, {this, [this, action] { finish(action); }});
    row->setBackgroundImage(Image::filled(ControlLook::fill), Button::Look::Highlighted);
    rows_.append(list_->addSubview(row));
}

void ActionSheet::setCancel(const QString& title, Callback<> action) {
    // An empty title keeps the present one, but the action is replaced in either case.
    if (!title.isEmpty()) cancel_->setTitle(title);
    onCancel_ = action;
}

void ActionSheet::setHeader(const Ref<View>& header) {
    // The title given to the constructor is a header too, so another header takes its place.
    if (header_) header_->removeFromSuperview();
    header_ = list_->addSubview(header);
}

void ActionSheet::show(const Ref<View>& in) {
    // The first row gets a line above it only when a header stands there.
    for (const Ref<Button>& row : rows_.mid(header_ ? 0 : 1)) {
        const Ref<View> line = row->addSubview(make<View>(QRectF(0, 0, row->width(), Device::current().hairline())));
        line->setBackground(ControlLook::line);
        line->setAutoresizing(FlexibleWidth);
    }
    open(in);
}

QRectF ActionSheet::arrangeCard(QRectF room) {
    const double width = std::min(widest, room.width());
    // 8 above the button, its own 48 and 16 under it make 72. Three rows without a header give a
    // list of 162 and a card of 234; in a room 200 high the list gets 128 and its rows scroll.
    const double below = cancelHeight + 1.5 * padding;
    // The rows are arranged first, because the height of the list, the place of the button and the
    // size of the card all follow from their bottom.
    list_->setContentSize({width, arrangeList(width)});
    list_->setFrame({0, 0, width, std::max(0.0, std::min(list_->contentSize().height(), room.height() - below))});
    cancel_->setFrame({padding, list_->bottom() + padding / 2, width - 2 * padding, cancelHeight});

    const QSizeF size(width, list_->bottom() + below);
    const Ref<View> anchor = anchorView_.ref();
    if (!anchor || !anchor->window() || !Device::current().isPad()) return atBottom(size, room);
    return beside(convertFrom(anchor->convert(anchor->bounds())), size, room);
}

double ActionSheet::arrangeList(double width) {
    double bottom = 0;
    if (header_) {
        const double inner = width - 2 * padding;
        header_->setFrame({padding, padding, inner, std::ceil(header_->sizeThatFits({inner, 0}).height())});
        bottom = header_->bottom() + padding;
    }
    for (const Ref<Button>& row : std::as_const(rows_)) {
        row->setFrame({0, bottom, width, rowHeight});
        bottom = row->bottom();
    }
    ControlLook::fitTitles(rows_, 17, 14);
    return bottom;
}
