/*
 * Builds a page when its view loads: a scrolling column is laid over the view, then the entry's
 * function fills it. The height of the column's content is the cursor. A placed view starts where
 * the content ends and moves that end down by its own height plus the gap, so rows and openers
 * stack in the order of the calls.
 */
#include "demo/gallery/gallery.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/view/button.h"
#include "toolkit/view/reading_direction.h"

namespace {

constexpr double margin = 16;
constexpr double gap = 12;

}  // namespace

GalleryPage::GalleryPage(const QString& title, Fill fill) : fill_(fill) {
    setTitle(title);
}

void GalleryPage::viewDidLoad() {
    view()->setBackground(QColor(0xf7, 0xf7, 0xf9));
    column_ = addFilling(make<KeyboardScrollView>());
    column_->setContentSize({0, margin});
    // Comes last, because place() reads the column's width and content height.
    fill_(*this);
}

void GalleryPage::addOpener(const QString& title, Callback<> action) {
    const Ref<Button> button = ControlLook::filledButton(title, ControlLook::accent, Qt::white, action);
    button->setHeight(50);
    openers_.append(add(button));
}

void GalleryPage::place(const Ref<View>& view) {
    // Of the given frame, just the height survives. A first view 50 high takes 16 to 66, and the
    // next one starts at 78.
    view->setFrame({margin, column_->contentSize().height(), column_->width() - 2 * margin, view->height()});
    column_->addSubview(view);
    column_->setContentSize({0, view->bottom() + gap});
}

void GalleryPage::placeInRow(const QString& caption, const Ref<View>& control) {
    // A control 24 high gets a row of 54, one 56 high a row of 76. The width of 0 is replaced in
    // add(), so the origin below can be computed only after it.
    const Ref<View> row = add(make<View>(QRectF(0, 0, 0, std::max(54.0, control->height() + 20))));
    row->setBackground(Qt::white);
    row->setCornerRadius(ControlLook::buttonRadius);
    const QPointF origin(row->width() - margin - control->width(), (row->height() - control->height()) / 2);
    const auto label = row->addSubview(ControlLook::label(caption, Font(16), ControlLook::ink, Alignment::Natural));
    label->setFrame(inReadingDirection({margin, 0, origin.x() - margin - gap, row->height()}, *row));
    row->addSubview(control)->setFrame(inReadingDirection({origin, control->size()}, *row));
}

void GalleryPage::placeFilling(const Ref<View>& whole) {
    whole->setFrame(view()->bounds());
    whole->setAutoresizing(FlexibleSize);
    view()->addSubview(whole);
}
