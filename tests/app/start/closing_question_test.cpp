/*
 * Checks that closing the main window asks about unsaved address forms one after another, and that
 * the window stays open until the last has been discarded.
 */
#include "app/start/closing_question.h"

#include <QWidget>

#include "account/address/address_modify_view_controller.h"
#include "app/core/kq_language.h"
#include "tests/support/app_test.h"
#include "toolkit/window/phone_screen.h"

namespace {

class ClosingTheWindow : public AppTest {};

TEST_F(ClosingTheWindow, AsksAboutEachFormThatIsHalfWritten) {
    app.start();
    QWidget& window = PhoneScreen::open();
    ClosingQuestion::watch(window);
    for (int form = 0; form < 2; ++form) {
        app.open<AddressModifyViewController>(Json());
        app.type("AddressCity", "Boston");
    }
    // CANCEL keeps both forms and the window. The next close() asks again, the first DISCARD leads
    // to the second form's question, and the last one lets the window go.
    for (const char* answer : {"CANCEL", "DISCARD", "DISCARD"}) {
        // The second form asks by itself once the first has gone.
        if (!app.sees(KQLanguage::get("CONFIRM.DISCARD"))) window.close();
        EXPECT_TRUE(window.isVisible());
        app.tap(KQLanguage::get(answer));
    }
    EXPECT_FALSE(window.isVisible());
    // With no form left, closing goes through without a question.
    window.show();
    window.close();
    EXPECT_FALSE(window.isVisible());
}

}  // namespace
