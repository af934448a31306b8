#pragma once

#include <QString>

// What tells one payment page from another. The checkout lists it by its PayMethod, an unpaid order by its SheetMethod.
struct WebPayMethod {
    enum Trait { Plain, ScalesToFit, NeedsEuro };

    // Nothing for a code that is not paid in a web page.
    static const WebPayMethod* find(const QString& payCode);
    // PayPal as a page of the shop's own checkout. No code leads to it.
    static const WebPayMethod& directPaypal();

    QString title() const;

    const char* payCode;
    // The shop's "t" that starts the payment.
    const char* submitAction;
    // The screen's name in statistics and to the screen below.
    const char* screenName;
    // Empty where the text table has the title.
    const char* brand;
    const char* successKey;
    // Of the console's lines.
    const char* logName;
    Trait trait = Plain;
};
