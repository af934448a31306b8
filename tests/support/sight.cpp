/*
 * Works out what a user could see and touch, and finds the point at which a named view can be
 * tapped. A Sight is a snapshot: it walks the windows' view trees once, and has to be made anew
 * after scrolling. aimAt() looks a name up there, leafs through the lists if need be, scrolls the
 * view into reach and asks the touch system what really lies at the chosen point. If that fails,
 * the test fails with a description of the screen.
 */
#include "tests/support/sight.h"

#include "tests/support/platform_test.h"
#include "tests/support/test_app.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/screens/view_controller.h"
#include "toolkit/touch/gestures.h"
#include "toolkit/touch/touches.h"
#include "toolkit/window/phone_screen.h"
#include "toolkit/window/window.h"

namespace {

// A bound for each list, so that one without an end cannot keep the search going.
constexpr int mostPagesSearched = 50;

QRectF frameOnScreen(const Ref<View>& view) {
    return view->convert(view->bounds()).translated(view->window()->origin());
}

// An invisible button that lies on a text beside it is how that text is tapped.
bool isButtonOver(const Ref<View>& hit, const Ref<View>& view, QPointF point) {
    const bool wantsTap =
        hit->takesTap(fromScreen(point, hit)) ||
        std::ranges::any_of(hit->recognizers(), [](const auto& one) { return bool(one.template as<Tap>()); });
    // A button with a visible background would hide the text, so only a clear one counts. The text
    // must also be its sibling and take no touches itself.
    const bool isClear = !hit->background().isValid() || hit->background().alpha() == 0;
    return !view->userInteraction() && hit->superview() == view->superview() && wantsTap && isClear;
}

bool isReachedAt(const Ref<View>& view, QPointF point) {
    const Ref<View> hit = Touches::hitTest(point);
    // Both directions count: a label inside a button may be hit itself, or the button around it
    // may take the touch.
    return hit && (hit->isInside(view) || view->isInside(hit) || isButtonOver(hit, view, point));
}

// Of what is in sight of it.
std::optional<QPointF> middleOf(const Ref<View>& view) {
    const Sight sight;
    const Sight::Item* item = sight.itemOf(view);
    if (!item || item->visible.isEmpty()) return {};
    // A frame from 400 to 600 on a screen 480 high has its centre at 500, out of sight; the
    // visible part from 400 to 480 gives 440.
    return item->visible.contains(item->frame.center()) ? item->frame.center() : item->visible.center();
}

void scrollWithin(const Ref<ScrollView>& list, QPointF offset) {
    const QPointF least = list->minOffset(), most = list->maxOffset();
    // An offset of 900 in a list that ends at 600 becomes 600. If the end lies before the
    // beginning, the beginning wins.
    list->setContentOffset({qMax(least.x(), qMin(offset.x(), most.x())), qMax(least.y(), qMin(offset.y(), most.y()))});
    settle();
}

void scrollToMiddle(const Ref<View>& view) {
    // Goes from the innermost list outwards. The place is converted anew for each list, since
    // scrolling an inner one has moved the view.
    for (Ref<View> above = view->superview(); above; above = above->superview()) {
        const auto list = above.as<ScrollView>();
        if (!list || !list->scrollEnabled() || !view->isInside(list)) continue;
        const QPointF middle = view->convert(view->bounds().center(), list);
        // With the offset at 100, the view's middle at 500 and the list's at 200, the new offset
        // is 400, cut to the list's range.
        scrollWithin(list, list->contentOffset() + middle - list->bounds().center());
    }
}

// Lists make their cells only near the screen, so they are leafed through.
Ref<View> searchList(const Ref<ScrollView>& list, const QString& name) {
    const QPointF before = list->contentOffset();
    const QPointF page = list->canScroll(Qt::Vertical) ? QPointF(0, list->height()) : QPointF(list->width(), 0);
    for (int number = 0; number < mostPagesSearched; ++number) {
        const QPointF last = list->contentOffset();
        scrollWithin(list, list->minOffset() + number * page);
        // The list stays where the view was found, ready for the tap. Only a search in vain puts
        // the old offset back.
        if (const Ref<View> found = Sight().find(name)) return found;
        // An offset that no longer changes means the end. The first page is exempt, because the
        // list may have stood at its beginning already.
        if (number > 0 && list->contentOffset() == last) break;
    }
    list->setContentOffset(before);
    return nullptr;
}

Ref<View> search(const QString& name) {
    const Sight sight;
    if (const Ref<View> found = sight.find(name)) return found;
    for (const Sight::Item& item : sight.items) {
        const auto list = item.view.as<ScrollView>();
        // Lists out of sight, and those with nowhere to scroll, are passed over.
        if (!list || !item.isInSight() || list->minOffset() == list->maxOffset()) continue;
        if (const Ref<View> found = searchList(list, name)) return found;
    }
    return nullptr;
}

}  // namespace

Sight::Sight() {
    int number = 0;
    for (const Ref<Window>& window : Window::stack()) {
        // Frames are read right afterwards, so pending layout has to be done first.
        window->layoutIfNeeded();
        collect(window, PhoneScreen::bounds(), 1, ++number);
    }
    // The last window of the stack comes first, then views go from top to bottom and left to
    // right. Being stable, the sort keeps a parent before a child that starts at the same corner.
    std::ranges::stable_sort(
        items, {}, [](const Item& item) { return std::tuple(-item.window, item.frame.top(), item.frame.left()); });
}

void Sight::collect(const Ref<View>& view, QRectF clip, double alpha, int window) {
    // Leaves out the whole branch, since children of an invisible view are not seen either.
    if (view->hidden() || view->alpha() <= 0.01) return;
    alpha *= view->alpha();
    const QRectF frame = frameOnScreen(view);
    const QRectF visible = frame & clip;
    // The items so far were painted earlier, so an opaque view may cover them, though not the
    // views that contain it. Only an item whose whole visible part is hidden counts as covered; a
    // half-transparent parent keeps its children from covering anything.
    if (alpha == 1 && view->background().isValid() && view->background().alpha() == 255)
        for (Item& below : items)
            if (visible.contains(below.visible) && !view->isInside(below.view)) below.isCovered = true;
    items.append({view, frame, visible, window});

    QList<Ref<View>> children = view->subviews();
    // Children are visited in painting order, on which the covering above relies; those of equal
    // zPosition keep their order.
    std::ranges::stable_sort(children, {}, [](const Ref<View>& child) { return child->zPosition(); });
    // Only a view that clips narrows the area for its children; otherwise they may be seen beyond
    // its frame.
    for (const Ref<View>& child : children) collect(child, view->clips() ? visible : clip, alpha, window);
}

Ref<View> Sight::find(const QString& name) const {
    // Otherwise an empty name would match the first view without an identifier.
    if (name.isEmpty()) return nullptr;
    // What is in sight goes before what is not, and within that an identifier goes before a shown
    // text.
    for (const bool inSight : {true, false})
        for (const auto nameOf : {&View::identifier, &View::shownText})
            for (const Item& item : items)
                if (item.isInSight() == inSight && (*item.view.*nameOf)() == name) return item.view;
    return nullptr;
}

const Sight::Item* Sight::itemOf(const Ref<View>& view) const {
    const auto found = std::ranges::find_if(items, [&](const Item& item) { return item.view == view; });
    // Points into items, so it must not outlive this Sight.
    return found == items.end() ? nullptr : &*found;
}

QStringList Sight::texts() const {
    QStringList texts;
    for (const Item& item : items)
        if (item.isInSight() && !item.view->shownText().isEmpty()) texts.append(item.view->shownText());
    return texts;
}

std::string Sight::describe() const {
    QStringList identifiers;
    for (const Item& item : items)
        if (item.isInSight() && !item.view->identifier().isEmpty()) identifiers.append(item.view->identifier());
    identifiers.removeDuplicates();
    const Ref<ViewController> screen = frontmostScreen();
    return QString("\n  screen:      %1\n  texts:       %2\n  identifiers: %3")
        .arg(screen ? screen->className() : "none", texts().join(" | "), identifiers.join(", "))
        .toStdString();
}

std::optional<Aim> aimAt(const Target& target) {
    const Ref<View> view = target.view ? target.view.as<View>() : search(target.name);
    // Records the failure and returns nothing, so the caller has no point to touch.
    const auto failure = [&](const QString& what) {
        const QString name = target.view ? describeView(view) : '"' + target.name + '"';
        ADD_FAILURE() << name.toStdString() << " " << what.toStdString() << Sight().describe();
        return std::nullopt;
    };
    if (!view) return failure("is not on the screen.");

    std::optional<QPointF> point = middleOf(view);
    // A view that can be reached already is left in place; scrolling happens only when needed.
    if (!point || !isReachedAt(view, *point)) {
        scrollToMiddle(view);
        // A list may have given the view to another row meanwhile.
        const Ref<View> named = Sight().find(target.name);
        if (named && named != view) return aimAt(named);
        point = middleOf(view);
    }
    if (!point) return failure("cannot be seen: it is hidden, transparent, without a size or outside the screen.");
    if (isReachedAt(view, *point)) return Aim{view, *point};
    const Ref<View> cover = Touches::hitTest(*point);
    return failure(cover ? "is covered by " + describeView(cover) + "." : "lies where no view takes touches.");
}

// The last window in the stack that has a root decides. Windows without one are skipped, and with
// no root at all the result is null.
Ref<ViewController> frontmostScreen() {
    Ref<ViewController> root;
    for (const Ref<Window>& window : Window::stack())
        if (window->root()) root = window->root();
    return root ? root->frontScreen() : nullptr;
}

QString describeView(const Ref<View>& view) {
    if (!view) return "What was given as a view";
    const QString name = view->identifier().isEmpty() ? view->shownText() : view->identifier();
    const QString own = name.isEmpty() ? view->className() : view->className() + " \"" + name + '"';
    // A nameless view is described by its surroundings, up to the nearest one with a name, as in:
    // Label in Cell "Row".
    return name.isEmpty() && view->superview() ? own + " in " + describeView(view->superview()) : own;
}
