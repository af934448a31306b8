/*
 * Answers what web pages may ask for by handing each question to the one rule that `set` last
 * stored for the app.
 */
#include "toolkit/web/web_guard.h"

#include "platform/core/per_app.h"

namespace {

PerApp<WebGuard::Rule> rule;

}  // namespace

void WebGuard::set(const Rule& newRule) {
    *rule = newRule;
}

WebWish WebGuard::wishOf(const QUrl& page) {
    return rule->speaksForShop(page) ? WebWish::ShopsPage : WebWish::Others;
}

bool WebGuard::mayGoOut(const WebRequest& request) {
    return !rule->mayGoOut || rule->mayGoOut(request);
}

void WebGuard::tellRefused() {
    rule->tellRefused();
}
