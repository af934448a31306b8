#include "toolkit/web/web_guard.h"

#include "platform/core/per_app.h"

namespace {

struct Guard {
    Callback<bool(const WebRequest&)> mayGoOut;
    Callback<> tellRefused;
};
PerApp<Guard> guard;

}  // namespace

void WebGuard::set(Callback<bool(const WebRequest&)> mayGoOut, Callback<> tellRefused) {
    *guard = {mayGoOut, tellRefused};
}

bool WebGuard::mayGoOut(const WebRequest& request) {
    return !guard->mayGoOut || guard->mayGoOut(request);
}

void WebGuard::tellRefused() {
    if (guard->tellRefused) guard->tellRefused();
}
