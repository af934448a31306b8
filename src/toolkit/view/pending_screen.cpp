/*
 * Fills a page with a badge, a note and a navigation bar titled after a class name. viewDidLoad()
 * builds these parts, and viewWillAppear() then sets the bar's title and back button, so `bar_`
 * must exist by then. goBack() leaves the page by a pop where canBePopped() allows it, and
 * otherwise by a dismissal.
 */
#include "toolkit/view/pending_screen.h"

#include "toolkit/controls/control_words.h"
#include "toolkit/view/label.h"
#include "toolkit/view/navigation_bar.h"
#include "toolkit/view/navigation_controller.h"

namespace {

constexpr QChar wrench(0xf0ad);

// "OrderListViewController" reads "Order List".
QString spelledOut(QString className) {
    // The suffix needs a character before it, so a class called just "Screen" keeps its name.
    className.remove(QRegularExpression("(?<=.)(ViewController|Controller|Screen)$"));
    // Splits between a small letter and a capital, and before the last capital of a run:
    // "OrderURLList" becomes "Order URL List". The matches are empty, so no letter is lost.
    return className.replace(QRegularExpression("(?<=[a-z])(?=[A-Z])|(?<=[A-Z])(?=[A-Z][a-z])"), " ");
}

Ref<View> makeBadge() {
    const auto badge = make<Label>(QRectF(0, 0, 96, 96));
    badge->setBackground(QColor(0xe9, 0xec, 0xf0));
    // Half of the side of 96, which makes the square a circle.
    badge->setCornerRadius(48);
    badge->setFont(Font::icon(38));
    badge->setColor(QColor(0xa3, 0xb0, 0xb6));
    badge->setAlignment(Alignment::Center);
    badge->setText(wrench);
    badge->setAutoresizing(FlexibleMargins);
    return badge;
}

Ref<View> makeNote(QRectF frame) {
    const auto note = make<Label>(frame);
    note->setFont(Font(15));
    note->setColor(QColor(0x66, 0x66, 0x66));
    note->setAlignment(Alignment::Center);
    note->setLines(0);
    note->setText(ControlWords::get("PENDING.NOTE", "Coming soon!\nWe are still working on this page."));
    note->setAutoresizing(FlexibleMargins);
    return note;
}

// The text table knows a pending screen by its class.
QString titleOf(const QString& className) {
    return ControlWords::get("Pending." + className, spelledOut(className));
}

}  // namespace

PendingScreen::PendingScreen(const QString& className) : className_(className) {
    setHidesSystemBar(true);
}

QString PendingScreen::className() const {
    // makeScreen() hands over the name it could not find; without one, the class answers for
    // itself.
    return className_.isEmpty() ? ViewController::className() : className_;
}

void PendingScreen::viewDidLoad() {
    view()->setIdentifier("PendingScreen");
    view()->setBackground(QColor(0xf7, 0xf8, 0xfa));
    const Ref<View> badge = view()->addSubview(makeBadge());
    badge->setCenter(view()->bounds().center() - QPointF(0, 40));
    // The badge is centred first, since the note's place is taken from its bottom edge. A view 375
    // wide gives a note 295 wide.
    view()->addSubview(makeNote({40, badge->bottom() + 10, view()->width() - 80, 60}));
    bar_ = view()->addSubview(make<NavigationBar>(QRectF(0, 20, view()->width(), NavigationBar::barHeight)));
    bar_->setAutoresizing(FlexibleWidth);
}

void PendingScreen::viewWillAppear(bool) {
    // A title set on the screen wins over the one made from the class name. With neither a screen
    // behind nor a presenter there is nowhere to go back to, and no callback is passed.
    bar_->show({.title = title().isEmpty() ? titleOf(className()) : title()},
               canBePopped() || presenter() ? Callback<>(this, &PendingScreen::goBack) : nullptr);
}

bool PendingScreen::canBePopped() const {
    return navigationController() && navigationController()->backViewController();
}

// The test is made again at the call, so a screen presented with its own stack is popped while
// something lies behind it, and dismissed only after that.
void PendingScreen::goBack() {
    if (canBePopped())
        navigationController()->pop();
    else
        dismiss();
}
