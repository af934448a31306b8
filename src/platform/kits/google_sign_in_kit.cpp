/*
 * Starts the Google log-in through StandIn and offers opened addresses to the service. The answer
 * and the requests to present or dismiss the screen reach the delegate by separate callbacks.
 */
#include "platform/kits/google_sign_in_kit.h"

#include "platform/kits/kit.h"
#include "platform/kits/stand_in.h"

void GoogleSignInKit::signIn(const Weak<GoogleSignInDelegate>& delegate) {
    // The callbacks hold the delegate weakly, so a log-in that outlives it ends without a call.
    StandIn::ask("googleSignIn.signIn", {{"clientId", Kit::setting("googleSignIn.clientId")}},
                 Kit::toDelegate(delegate, &GoogleSignInDelegate::didSignIn),
                 {.present = Kit::toDelegate(delegate, &GoogleSignInDelegate::presentSignIn),
                  .dismiss = Kit::toDelegate(delegate, &GoogleSignInDelegate::dismissSignIn)});
}

bool GoogleSignInKit::openAddress(const QString& address, const QString& sourceApp) {
    return Kit::offerAddress("googleSignIn.openAddress", address, sourceApp).value.toBool();
}
