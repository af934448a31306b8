/*
 * Remembers the language, and unless told otherwise the currency, in which a screen was drawn, and
 * swaps the screen for a new one in its navigation stack once they differ.
 */
#include "ui/base/renewal.h"

#include "platform/queues/main_queue.h"
#include "toolkit/screens/navigation_controller.h"
#include "user/currency/currency_handler.h"
#include "user/language/language_handler.h"

// present() reads after_, which therefore has to be initialised before drawnIn_.
Renewal::Renewal(After after) : after_(after), drawnIn_(present()) {}

QString Renewal::present() const {
    const QString language = LanguageHandler::languageKey();
    return after_ == After::Language ? language : language + ' ' + CurrencyHandler::usingCurrencyName();
}

void Renewal::replaceIfOutdated(ViewController& screen, const Callback<Ref<ViewController>()>& makeAnew) const {
    if (drawnIn_ != present()) replace(screen, makeAnew);
}

void Renewal::replace(ViewController& screen, const Callback<Ref<ViewController>()>& makeAnew) {
    // A turn later the stack has ended its own change.
    MainQueue::post(&screen, [&screen, makeAnew] {
        const Ref<NavigationController> stack = screen.navigationController();
        QList<Ref<ViewController>> screens = stack ? stack->screens() : QList<Ref<ViewController>>();
        // Without a stack the list is empty and this gives -1 too.
        const qsizetype place = screens.indexOf(&screen);
        // It has gone meanwhile, or has been replaced already.
        if (place < 0) return;
        // Takes the same place, so the screens above and below stay.
        screens.replace(place, makeAnew());
        stack->setScreens(screens);
    });
}
