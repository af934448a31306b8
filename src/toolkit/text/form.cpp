/*
 * Moves the focus between text fields and taps a marked button, driven by keys. Each call walks
 * the view tree anew from the screen or covering sheet, collects the wanted views that can be
 * reached, sorts them by position and acts on the neighbour. The mark on a button is the one thing
 * kept between calls.
 */
#include "toolkit/text/form.h"

#include "platform/json/json.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/overlays/touch_shield.h"
#include "toolkit/screens/view_controller.h"
#include "toolkit/text/text_input.h"
#include "toolkit/touch/touch.h"
#include "toolkit/touch/touches.h"
#include "toolkit/window/window.h"

namespace {

const QString buttonMark = QStringLiteral("formButton");

bool isField(const Ref<View>& view) {
    const auto input = view.as<TextInput>();
    return input && input->enabled();
}

bool isButton(const Ref<View>& view) {
    return view->value(buttonMark).json().toBool();
}

// A wanted view is taken without looking at its children. A clipping view outside the reach ends
// its branch; one that does not clip is searched further, since its children may stick out of it.
void collect(const Ref<View>& view, QRectF reach, bool (*isWanted)(const Ref<View>&), QList<Ref<View>>& found) {
    const QRectF place = view->convert(view->bounds());
    if (view->hidden() || view->alpha() == 0 || !view->userInteraction()) return;
    if (view->clips() && !place.intersects(reach)) return;
    if (isWanted(view) && place.intersects(reach)) return found.append(view);
    if (const auto scroller = view.as<ScrollView>(); scroller && scroller->contentSize().height() > view->height()) {
        // Widens the reach to the whole height of the content: with the top at 100, an offset of
        // 40 and content of 900 it runs from 60 to 960.
        reach.setTop(place.top() - scroller->contentOffset().y());
        reach.setHeight(scroller->contentSize().height());
    } else if (view->clips()) {
        reach &= place;
    }
    for (const Ref<View>& child : view->subviews()) collect(child, reach, isWanted, found);
}

// Its screen, or the sheet that covers the rest of it.
Ref<View> formOf(const TextInput& input) {
    const Ref<View> screen = input.controller() ? input.controller()->view() : Ref<View>(input.window());
    for (Ref<View> above = input.superview(); above && above != screen; above = above->superview())
        if (above.as<TouchShield>()) return above;
    return screen;
}

// In the order of reading.
QList<Ref<View>> reachable(const TextInput& input, bool (*isWanted)(const Ref<View>&)) {
    QList<Ref<View>> found;
    if (const Ref<View> form = formOf(input)) collect(form, form->convert(form->bounds()), isWanted, found);

    const double forwards = View::defaultDirection() == Direction::RightToLeft ? -1 : 1;
    std::ranges::stable_sort(found, {}, [forwards](const Ref<View>& view) {
        // Rounding puts fields of one row together: middles at 99.8 and 100.2 both count as 100,
        // and then x decides, negated for right-to-left.
        const QPointF middle = view->convert(view->bounds().center());
        return std::pair(qRound(middle.y()), forwards * middle.x());
    });
    return found;
}

Ref<TextInput> neighbour(TextInput& input, int step) {
    const QList<Ref<View>> fields = reachable(input, &isField);
    const qsizetype place = fields.indexOf(Ref<View>(&input));
    // Without the check a field that is not in the list would lead to the first one, as -1 + 1 is
    // 0. Beyond either end value() gives null.
    return place < 0 ? nullptr : fields.value(place + step).as<TextInput>();
}

void scrollIntoSight(const Ref<View>& view) {
    // From the inside out, so that each outer scroller gets the place the view has after the inner
    // ones have moved.
    for (Ref<View> above = view->superview(); above; above = above->superview())
        if (const auto scroller = above.as<ScrollView>())
            scroller->scrollRectToVisible(view->convert(view->bounds(), scroller), false);
}

void goTo(TextInput& input, const Ref<TextInput>& next) {
    if (!next) return input.blur();
    scrollIntoSight(next);
    next->focus();
}

// As a finger does, so that nothing is tapped that a finger could not reach. Answers whether it was reached.
bool tap(const Ref<View>& button) {
    scrollIntoSight(button);
    const QPointF middle = toScreen(button->bounds().center(), button);
    const Ref<View> hit = Touches::hitTest(middle);
    if (!hit || !hit->isInside(button)) return false;
    Touches::press(middle);
    Touches::release(middle);
    return true;
}

}  // namespace

void Form::setButton(View& button) {
    button.setValue(buttonMark, Json(true));
}

void Form::goOn(TextInput& input) {
    // After a successful tap the field is not blurred here.
    if (const Ref<TextInput> next = neighbour(input, 1)) return goTo(input, next);
    const Ref<View> button = reachable(input, &isButton).value(0);
    if (!button || !tap(button)) input.blur();
}

void Form::goToNext(TextInput& input) {
    goTo(input, neighbour(input, 1));
}

void Form::goToFormer(TextInput& input) {
    goTo(input, neighbour(input, -1));
}
