#pragma once

#include <QList>

#include "platform/core/ref.h"

class View;

// The writing direction of the app. Screens lay themselves out left to right and then mirror, once, with View's
// rtlToParent() and its kin.
class RTLHelper {
public:
    // Any thread.
    static bool isRTL();
    // Takes the direction from the language. Views that exist keep theirs.
    static void initRTL();
    // Builds the drawer anew for the direction, with the menu on the side where reading begins.
    static void setController();

    // By the first letter that has a direction; without one, the app's.
    static bool isRTLString(const QString& text);
    // Of the device's language, whatever the app's is.
    static bool isAppUsingRTLLanguage();

    // A date that follows a caption. Right after Arabic letters its parts would be drawn in reverse order.
    static QString dateAfterCaption(const QString& date);
    // A delivery time that follows a price. Its leading digits would be drawn with the price, apart from their words.
    static QString timeAfterPrice(const QString& time);

    // rtlChilds() of each.
    static void rtlChilds(const QList<Ref<View>>& views);
};

// A view that mirrors its own content. rtlToParent() calls this and leaves the view's frame alone.
class RTLArrange {
public:
    virtual ~RTLArrange() = default;

    virtual void rtlContents() = 0;
};
