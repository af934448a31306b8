/*
 * Once constructed, it answers menu targets and shop links by itself; the one call left to others
 * closes the drawer.
 */
#pragma once

#include "platform/core/ref.h"

class IContext;
class Json;
class KelbViewController;
class MenuKeyOrWishGroup;
class QString;
class ViewController;
class WishGroup;

// Opens what the customer chose in a drawer, and closes that drawer.
class MenuNavigator : public Counted {
public:
    explicit MenuNavigator(KelbViewController& home);

    void focusCenterArea();

private:
    void onNotifyCenterNavTo(const MenuKeyOrWishGroup& target);
    void openMenuEntry(const QString& key);
    void openWishGroup(const Ref<WishGroup>& group);
    void onNotifyNavDeepLink(const Json& entry);
    void push(const Ref<ViewController>& screen);

    IContext* const ctx;
    // Weak, so that the navigator does not keep the home screen alive.
    const Weak<KelbViewController> home_;
};
