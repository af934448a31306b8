#include "toolkit/web/web_guard.h"

#include "platform/core/per_app.h"

namespace {

PerApp<Callback<WebAnswer(const WebRequest&)>> guard;

}  // namespace

void WebGuard::set(Callback<WebAnswer(const WebRequest&)> rule) {
    *guard = rule;
}

WebAnswer WebGuard::answerTo(const WebRequest& request) {
    return *guard ? (*guard)(request) : WebAnswer::Yes;
}
