/*
 * Opens the sheets for the shipping method and for the consent to save a card, and collects what
 * they report in answers. Each sheet is opened by a helper that connects its callback, and closed
 * with closeBy(), which moves the clock on until the answer is there. The last test draws both
 * sheets in three languages and looks for texts that do not fit.
 */
#include "app/core/kq_language.h"
#include "checkout/shipping/select_shipment_view_controller.h"
#include "payment/card/bt_agree_view_controller.h"
#include "tests/support/app_test.h"
#include "tests/support/cut_off_texts.h"
#include "tests/support/logged_events.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/overlays/form_sheet.h"
#include "user/user_keys.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class FormSheets : public AppTest {
protected:
    // The methods differ in form on purpose: "odd" has two pairs of brackets and "sea" has no
    // time. "fast" is the one chosen before, and "HK" is the warehouse that comes back with the
    // answer.
    void openShipping(const QString& title, const QString& order) {
        const Json ships = {{"air", "Air mail (Free&7-20 days)"},
                            {"odd", "Pick-up (here) (US$1.00&today)"},
                            {"fast", "Express (US$12.40&3 days)"},
                            {"sea", "By sea (US$3.10)"}};
        const auto screen = make<SelectShipmentViewController>(ships, "fast", "HK", title, order);
        screen->onShipChange = [this](const QString& code, const QString& warehouse) {
            answers.append(code + u' ' + warehouse);
        };
        open(screen, {300, 280});
    }
    void openConsent() {
        const auto screen = make<BTAgreeViewController>();
        screen->onBTAgree = [this](const QString& answer) { answers.append(answer); };
        // The view is built first, so that the height can be read. It has to be the one the sheet
        // is opened with below.
        screen->view();
        EXPECT_EQ(screen->getTotalHeight(), 224);
        open(screen, {375, 224});
    }
    void open(const Ref<ViewController>& screen, QSizeF size) {
        make<FormSheet>(screen, size)->open();
        clock.advance(1);
    }
    // The answer may not come with the tap itself but only after the sheet has closed, so a
    // receiver can open the next screen.
    void closeBy(const Target& what) {
        const QStringList before = answers;
        app.tap(what);
        EXPECT_EQ(answers, before);
        clock.advance(1);
    }
    QString htmlOf(const QString& code) { return app.find("Ship-" + code)->subviews().first().as<HtmlLabel>()->html(); }

    QStringList answers;
};

}  // namespace

TEST_F(FormSheets, AShippingMethodIsReportedWithItsWarehouseOnceTheSheetHasClosed) {
    app.start();
    openShipping("", "sea,odd,fast,gone,air");
    EXPECT_TRUE(app.sees("✈ Shipping method"));
    EXPECT_FALSE(app.find("Ship-odd"));
    // "odd" and "gone" drop out of the order, which leaves sea, fast and air, with air in third
    // place. Without an order, further down, sea is third.
    EXPECT_EQ(app.find("Ship-air")->y(), 120);
    EXPECT_TRUE(htmlOf("air").contains("#5abf41' size='14'>Free</font> & 7-20 days<"));
    EXPECT_TRUE(htmlOf("fast").contains("#f23d1f' size='14'>US$12.40</font> & 3 days<"));
    // A price without a time is grey, neither green nor red.
    EXPECT_EQ(htmlOf("sea"), "By sea<br><font color='#aaaaaa' size='14'>US$3.10</font>");
    closeBy("Ship-sea");
    EXPECT_THAT(answers, ElementsAre("sea HK"));

    openShipping("From Hong Kong", "");
    EXPECT_TRUE(app.sees("✈ From Hong Kong"));
    EXPECT_EQ(app.find("Ship-sea")->y(), 120);
}

TEST_F(FormSheets, TheConsentPageAnswersWhatItsSwitchShows) {
    app.start();
    const QString switchText = KQLanguage::get("BRAINTREE.TIPS");
    // The switch starts on, which answers "1". Two taps on its text bring it back to "1"; one tap
    // on the switch or on the text gives "2".
    for (const QStringList& taps : QList<QStringList>{{}, {switchText, switchText}, {"SaveCard"}, {switchText}}) {
        openConsent();
        for (const QString& what : taps) app.tap(what);
        closeBy(KQLanguage::get("CONTINUE.TO.PAY"));
    }
    EXPECT_THAT(answers, ElementsAre("1", "1", "2", "2"));
    // Taps on the text are logged and the one on the switch itself is not: two events from the
    // second round, none from the third and one from the fourth.
    EXPECT_THAT(loggedEvents("Save Payment"),
                ElementsAre("Save Payment YES2NO", "Save Payment NO2YES", "Save Payment YES2NO"));
}

class FormSheetsLook : public FormSheets, public testing::WithParamInterface<const char*> {};

TEST_P(FormSheetsLook, NoTextIsCutOff) {
    app.start({.userDefaults = {{UserKey::language, GetParam()}}});
    app.open<KelbViewController>();
    openShipping("", "");
    EXPECT_THAT(cutOffTexts(), IsEmpty());
    app.keepPicture(QString("shipping-") + GetParam());
    // The first sheet has to be gone, or its texts would be measured along with those of the
    // second.
    closeBy("Ship-air");
    openConsent();
    EXPECT_THAT(cutOffTexts(), IsEmpty());
    app.keepPicture(QString("consent-") + GetParam());
}

INSTANTIATE_TEST_SUITE_P(Languages, FormSheetsLook, testing::Values("en-GB", "de-DE", "ar-AR"));
