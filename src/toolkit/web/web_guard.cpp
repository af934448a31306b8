#include "toolkit/web/web_guard.h"

#include "platform/core/per_app.h"

namespace {

PerApp<Callback<bool(const WebRequest&)>> guard;

}  // namespace

void WebGuard::set(Callback<bool(const WebRequest&)> rule) {
    *guard = rule;
}

bool WebGuard::allows(const WebRequest& request) {
    return !*guard || (*guard)(request);
}
