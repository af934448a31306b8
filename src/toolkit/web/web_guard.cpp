#include "toolkit/web/web_guard.h"

#include "platform/core/per_app.h"

namespace {

struct Guard {
    Callback<WebAnswer(const WebRequest&)> rule;
    Callback<> tellRefused;
};
PerApp<Guard> guard;

}  // namespace

void WebGuard::set(Callback<WebAnswer(const WebRequest&)> rule, Callback<> tellRefused) {
    *guard = {rule, tellRefused};
}

WebAnswer WebGuard::answerTo(const WebRequest& request) {
    return guard->rule ? guard->rule(request) : WebAnswer::Yes;
}

void WebGuard::tellRefused() {
    if (guard->tellRefused) guard->tellRefused();
}
