/*
 * Gives the kits a plain screen that stands in for a service: a bar with its name, a scrolling
 * card with the given values, and a column of buttons at the bottom. install() registers how such
 * a screen is made, presented and dismissed. The screen keeps no answer itself: taps, appearing
 * and leaving are passed on to the StandIn it holds.
 */
#include "toolkit/overlays/stand_in_screen.h"

#include "platform/device/device.h"
#include "platform/kits/stand_in.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/screens/navigation_bar.h"
#include "toolkit/view/button.h"
#include "toolkit/window/window.h"

namespace {

constexpr double margin = 16;

void presentOver(const Ref<Counted>& screen, const Ref<Counted>& from) {
    // The presenter is looked for in order: the given controller, then the root of the key window.
    Ref<ViewController> presenter = from.as<ViewController>();
    if (!presenter && Window::key()) presenter = Window::key()->root();
    // A screen that stands nowhere presents over the app.
    if (!presenter) presenter = make<ViewController>();
    presenter->present(screen.as<ViewController>());
}

// It goes alone, also when its owner has dismissed it already.
void takeOff(const Ref<Counted>& screen) {
    if (const Ref<ViewController> presenter = screen.as<ViewController>()->presenter()) presenter->dismiss();
}

// "summaryTitle" reads "Summary title".
QString spelledOut(QString key) {
    // The pattern matches the empty place before a capital, so the space is put in and no letter
    // is lost: "summaryTitle" becomes "summary Title" and then "summary title".
    key = key.replace(QRegularExpression("(?=[A-Z])"), " ").toLower();
    return key.left(1).toUpper() + key.mid(1);
}

// Flattens nested values by calling itself: a list of "a", an empty text and a list of "b" and "c"
// reads "a, b, c". Of a dictionary the values are shown, without their keys.
QString readable(const Json& value) {
    if (!value.isList() && !value.isDict()) return value.toText();
    QStringList parts;
    for (const Json& element : value) parts.append(readable(element));
    for (const Json::Entry& entry : value.entries()) parts.append(readable(entry.value));
    parts.removeAll(QString());
    return parts.join(", ");
}

}  // namespace

void StandInScreen::install() {
    StandIn::setScreens({.make = [](const Ref<StandIn>& standIn) { return make<StandInScreen>(standIn); },
                         .present = &presentOver,
                         .dismiss = &takeOff});
}

StandInScreen::StandInScreen(const Ref<StandIn>& standIn) : standIn_(standIn) {
    setHidesSystemBar(true);
}

void StandInScreen::viewDidLoad() {
    view()->setIdentifier("StandIn");
    view()->setBackground(ControlLook::fill);
    const QRectF barFrame(0, Device::current().statusBarHeight(), view()->width(), NavigationBar::barHeight);
    const auto bar = view()->addSubview(make<NavigationBar>(barFrame));
    bar->setAutoresizing(FlexibleWidth);
    const QString leave = standIn_->leftButtonTitle.isEmpty() ? ControlWords::cancel() : standIn_->leftButtonTitle;
    bar->show({.title = standIn_->name, .left = {.text = leave, .action = {standIn_, &StandIn::tapLeftButton}}});

    // The choices stay in sight, however much was given.
    const auto choices = view()->addSubview(make<View>(QRectF(0, 0, view()->width(), 0)));
    // addChoices() needs just the width of its page, so the view starts with no height and takes
    // the returned one. This has to come before the scroll view, whose height is what the choices
    // leave over.
    choices->setHeight(addChoices(*choices, margin));
    choices->setY(view()->height() - choices->height());
    choices->setAutoresizing(FlexibleWidth | FlexibleTop);

    const auto page =
        view()->addSubview(make<ScrollView>(view()->bounds().adjusted(0, bar->bottom(), 0, -choices->height())));
    page->setAutoresizing(FlexibleSize);
    page->setContentSize({0, addGiven(*page, margin)});
    // Done once the children have their frames, so that they follow later changes of width from
    // there.
    for (const Ref<View>& child : page->subviews() + choices->subviews()) child->setAutoresizing(FlexibleWidth);
}

// Returns where the next content may begin. The card is filled before it joins the page, so that
// with nothing readable the page stays empty and top comes back unchanged.
double StandInScreen::addGiven(View& page, double top) {
    const auto card = make<View>(QRectF(margin, top, page.width() - 2 * margin, 0));
    const auto addLine = [&](const QString& text, Font font, QColor color, double gap) {
        const Ref<Label> line = card->addSubview(ControlLook::label(text, font, color, Alignment::Natural));
        line->setAutoresizing(FlexibleWidth);
        // The height of the card doubles as the running bottom edge: a line is placed below it and
        // then extends it.
        card->setHeight(ControlLook::stack(*line, margin, card->height(), card->width() - 2 * margin, gap));
    };
    for (const auto& [key, value] : standIn_->given.entries()) {
        if (readable(value).isEmpty()) continue;
        addLine(spelledOut(key), Font(12), ControlLook::quietInk, 14);
        addLine(readable(value), Font(16), ControlLook::ink, 2);
    }
    if (card->subviews().isEmpty()) return top;
    // The same space below the last value as there is above the first key.
    card->setHeight(card->height() + 14);
    card->setBackground(Qt::white);
    card->setCornerRadius(ControlLook::buttonRadius);
    return page.addSubview(card)->bottom() + 1.5 * margin;
}

// Returns the height used, with the gap after the last button: from a top of 16, three buttons
// start at 16, 74 and 132, and the result is 190.
double StandInScreen::addChoices(View& page, double top) {
    for (int index = 0; index < standIn_->choices.size(); ++index) {
        const StandIn::Choice& choice = standIn_->choices[index];
        // The colour for a failed answer shows from the second button on; the first is white on
        // the accent colour whatever its answer.
        const QColor plain = choice.answer.isFailed() ? ControlLook::bad : ControlLook::ink;
        const Ref<Button> button = ControlLook::filledButton(choice.title, index == 0 ? Qt::white : plain,
                                                             index == 0 ? ControlLook::accent : Qt::white,
                                                             {this, [this, index] { standIn_->choose(index); }});
        page.addSubview(button)->setFrame({margin, top, page.width() - 2 * margin, 48});
        top = button->bottom() + 10;
    }
    return top;
}

void StandInScreen::viewDidAppear(bool) {
    standIn_->didAppear();
}

void StandInScreen::didLeave() {
    standIn_->didLeave();
}
