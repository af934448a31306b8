#include "app/start/connect_controls.h"

#include "app/core/kq_language.h"
#include "platform/kits/rating_kit.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/stand_in_screen.h"

namespace {

// Turns the tapped button into one of three words for the rating kit: rate, later or never. The
// answer is copied into the button callbacks, because the alert is still open when this function
// returns.
void askForRating(const KitCompletion& answer) {
    const auto answering = [answer](const char* choice) { return [=] { answer(KitAnswer::done(choice)); }; };
    const auto alert = make<Alert>(KQLanguage::get("RATING.TITLE"), KQLanguage::get("RATING.MESSAGE"));
    alert->addAction(KQLanguage::get("RATING.NOW"), answering("rate"));
    alert->addAction(KQLanguage::get("RATING.LATER"), answering("later"));
    alert->addCancel(KQLanguage::get("RATING.NEVER"), answering("never"));
    alert->show();
}

}  // namespace

void connectControls() {
    ControlWords::setLookUp([](const QString& key, const QString& english) { return KQLanguage::get(key, english); });
    StandInScreen::install();
    RatingKit::setPrompt(&askForRating);
}
