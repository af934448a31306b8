/*
 * Takes push tokens, which are checked for presence and then dropped, and reads or changes the
 * push choices that pushChoicesOf holds for the request.
 */
#include "demo/records/customers.h"
#include "demo/records/push_choices.h"
#include "demo/routes.h"

namespace {

// The demo shop sends no pushes, so it keeps no tokens.
DemoReply askForCartReminder(DemoCall& request) {
    return request.param("token").isEmpty() ? refusal("The push token is missing.") : success();
}

DemoReply takeToken(DemoCall& request) {
    // The login is checked before the parameters, so a visitor without one is sent to log in even
    // if the token is missing too.
    if (!customerOf(request)) return loginFirst(request);
    if (request.param("token").isEmpty() || request.param("playerId").isEmpty())
        return refusal("The push token is missing.");
    return success();
}

DemoReply readChoices(DemoCall& request) {
    return customerOf(request) ? success(pushChoicesOf(request)) : loginFirst(request);
}

DemoReply writeChoices(DemoCall& request) {
    if (!customerOf(request)) return loginFirst(request);
    Json& choices = pushChoicesOf(request);
    // Goes by the kinds already held: one named "x" is read from "notify[x]". Kinds left out of
    // the request keep their value, and unknown ones are ignored.
    for (const QString& kind : choices.keys())
        if (const QString name = "notify[" + kind + "]"; request.has(name)) choices.set(kind, request.intParam(name));
    return success();
}

const ComRoutes routes("device", {{"setPushShopcart", askForCartReminder},
                                  {"setFirebaseToken", takeToken},
                                  {"getNotifySettings", readChoices},
                                  {"setNotifySettings", writeChoices}});

}  // namespace
