// The memory of the whole app after one customer has gone from her first start to her review, with the tests' finger:
//
//     KELBRIN_DEMO_PORT=8080 bench-walk FOLDER

#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "bench/measured_app.h"
#include "bench/meter.h"
#include "platform/queues/clock.h"
#include "platform/queues/runtime.h"
#include "tests/support/sight.h"
#include "tests/support/test_app.h"
#include "toolkit/screens/view_controller.h"
#include "toolkit/window/phone_screen.h"

namespace {

constexpr auto lamp = "Adjustable LED Desk Lamp";

// Shared by all the steps below. It is constructed before main() runs, but started only in
// measureWalk(), once the clock stands and the screen is open.
TestApp app;

QString text(const QString& key) {
    return KQLanguage::get(key);
}

// Every frame of these seconds is painted.
void look() {
    StandingClock::advance(3);
    // A failure that the test helpers record does not stop a program by itself, so it is asked for
    // after every step. Otherwise the walk would go on and report the memory of some other path.
    if (testing::Test::HasFailure()) qFatal("The customer is stuck.\n%s", Sight().describe().c_str());
}

void tap(const QStringList& targets) {
    for (const QString& target : targets) {
        app.tap(target);
        // Three seconds pass after every tap, so a target may be something that only the tap
        // before it brings up.
        look();
    }
}

void fill(std::initializer_list<std::pair<const char*, QString>> fields) {
    for (const auto& [field, value] : fields) app.type(field, value);
    look();
}

void giveFiveStars(const QStringList& rows) {
    // The point is given in the row's own coordinates and converted before the tap. A row without
    // an aim is passed over, and the stars are painted with the caller's next tap() or fill().
    for (const QString& row : rows)
        if (const std::optional<Aim> aim = aimAt(row)) app.tapAt(aim->view->convert(QPointF(110, 10)));
}

// She declines to rate the app, and agrees to everything else.
void closeAlerts() {
    // One alert may follow another, so this goes on until none is left. If the text APP.100 is on
    // the screen, the word for declining is CANCEL, otherwise RATING.NEVER. An alert that does not
    // show the chosen word gets OK.
    while (app.find("Alert")) {
        const QString decline = text(app.sees(text("APP.100")) ? "CANCEL" : "RATING.NEVER");
        tap({app.sees(decline) ? decline : text("OK")});
    }
}

void goHome() {
    // Goes back one screen at a time, with whichever of the two back buttons the top screen has.
    while (app.top()->className() != u"HomeViewController")
        tap({app.find("TopBackBtn") ? "TopBackBtn" : "DetailBackPrevBtn"});
}

void fillCart() {
    tap({"StickBarSearch"});
    // The line break at the end stands for the return key, so no search button has to be tapped.
    fill({{"Search.field", "desk lamp\n"}});
    tap({lamp, "DetailAddToCart", "StepperPlus", "SelectorButton", "DetailGoCart", "CartCheckout"});
}

void signUpAndPay() {
    tap({"Pay-braintree", "PlaceOrder", text("LABEL.WELCOME.SIGNUP")});
    // The shop keeps its customers through all rounds, so the process number goes into the address
    // to make each round's customer a new one.
    const QString mail = QString("lena%1@shop.example").arg(QCoreApplication::applicationPid());
    fill({{"SignupMail", mail}, {"SignupPass", "secret-1"}, {"SignupRepass", "secret-1"}});
    tap({"SignupSubmit"});
    closeAlerts();
    tap({"OrderAddress", "CountryLine", "Australia", "ZoneLine", "Queensland"});
    fill({{"AddressFirstName", "Lena"},
          {"AddressLastName", "Okonkwo"},
          {"AddressCity", "Cairns"},
          {"AddressLine1", "12 Quince Lane"},
          {"AddressPostcode", "4870"},
          {"AddressTelephone", "0755501234"}});
    tap({"AddressSave", "CouponRow"});
    fill({{"CouponField", "WELCOME10"}});
    tap({"CouponUse", "PlaceOrder", "Pay"});
    closeAlerts();
}

void receiveAndReview() {
    // Asked for after paying and before the order list is opened, so that tracking and confirming
    // find an order that has been shipped.
    KQCloud::get("/index.php?com=bench&t=letADayPass");
    tap({text("VIEW.ORDER.LIST"), text("TRACK"), "TopBackBtn", text("CONFIRM.DELIVERY")});
    giveFiveStars({"ServiceStars"});
    tap({"ConfirmDelivery"});
    closeAlerts();
    tap({lamp, text("LABEL.DETAIL.WRITE"), text("WRITE.A.REVIEW")});
    giveFiveStars({"GradePrice", "GradeQuality", "GradeAppearance"});
    fill({{"ReviewTitle", "Good light"}, {"ReviewText", "Bright enough to read by."}});
    tap({text("SUBMIT")});
    closeAlerts();
}

void askInTheForum() {
    goHome();
    tap({"TopMenuBtn", "Community", text("ADD"), text("LABEL.COMMUNITY.ADDTOPIC")});
    fill({{"PostTitle", "Which bulb fits the lamp?"}, {"PostText", "Mine came without one."}});
    tap({text("SUBMIT")});
    closeAlerts();
}

void measureWalk() {
    StandingClock::stand(Clock::now());
    PhoneScreen::open();
    app.start();
    look();
    // Each step begins on the screen where the one before it ended: the cart stops at the
    // checkout, where signing up and paying goes on. Their order cannot be changed.
    fillCart();
    signUpAndPay();
    receiveAndReview();
    askInTheForum();
    goHome();
    tap({"TopMenuBtn", "MenuHeader", text("ACCOUNT.LOGOUT")});
    closeAlerts();
    reportMemory();
    // The highest resident size so far, so it covers the whole walk, however much has been given
    // back by now.
    report("mostMemory", megabytes("VmHWM"));
}

}  // namespace

int main(int argc, char** argv) {
    if (argc != 2) qFatal("This program is started by kelbrin-bench.");
    measureIn(argv[1], measureWalk, argc, argv);
}
