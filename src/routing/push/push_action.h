#pragma once

class Json;

// Opens what a push is about: its "deeplink", or else the screen of its type "t" with the parameter "p". The second
// push service wraps these in "custom" and "a". A payload that names nothing known does nothing.
void handlePushAction(const Json& payload);

// Yes when the automatic login should come first: else a customer would meet the login screen, or a guest's cart.
bool pushMayNeedCustomer(const Json& payload);
