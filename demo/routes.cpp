/*
 * Finds the handler for a request, runs it and adds the session cookie. Static ComRoutes and
 * PathRoute objects fill one table before main() begins; route() then reads it for each request. A
 * "com" and "t" pair is looked up first, then the best fitting path, and missing() answers the
 * rest.
 */
#include "demo/routes.h"

#include <QUrlQuery>

namespace {

constexpr int sessionSeconds = 30 * 24 * 3600;

struct PathEntry {
    // The longest path first; then a whole path before a beginning, then the one with a host.
    auto rank() const { return std::tuple(QString(path).remove('*').size(), !path.endsWith('*'), hostSetting.size()); }

    QString hostSetting;
    QString path;
    DemoHandler handler;
};

// Filled before main() begins, constant afterwards.
struct Table {
    QHash<std::pair<QString, QString>, DemoHandler> calls;
    QList<PathEntry> paths;
};

// Made at first use, because the static objects that register routes stand in several source files
// and the order in which those are initialised is not fixed.
Table& table() {
    static Table routes;
    return routes;
}

DemoHandler pathHandler(const DemoRequest& request, const Json& hosts) {
    const PathEntry* best = nullptr;
    for (const PathEntry& entry : std::as_const(table().paths)) {
        const bool isOnHost = entry.hostSetting.isEmpty() || hosts[entry.hostSetting].toText() == request.host();
        // Only a higher rank replaces the best, so of equal entries the first registered stays.
        if (isOnHost && pathMatches(entry.path, request.path()) && (!best || entry.rank() > best->rank()))
            best = &entry;
    }
    return best ? best->handler : nullptr;
}

DemoReply missing(DemoCall& request) {
    // Without "com" it was a page or picture, so plain text will do. A call gets an envelope that
    // names it, also with status 404.
    if (!request.has("com")) return DemoReply::notFound();
    DemoReply reply =
        refusal(QString("The demo shop has no com=%1&t=%2").arg(request.param("com"), request.param("t")));
    reply.status = 404;
    return reply;
}

// The address decides: the form of a visit beacon can hold the "com" and "t" of the visited link.
QString routeWord(const DemoRequest& request, const QString& name) {
    const QString inAddress = QUrlQuery(request.url).queryItemValue(name);
    return inAddress.isEmpty() ? request.param(name) : inAddress;
}

DemoHandler handlerFor(const DemoRequest& request, const Json& hosts) {
    if (const DemoHandler call = table().calls.value({routeWord(request, "com"), routeWord(request, "t")})) return call;
    const DemoHandler path = pathHandler(request, hosts);
    return path ? path : missing;
}

}  // namespace

DemoReply plainSuccess(DemoCall&) {
    return success();
}

ComRoutes::ComRoutes(const char* com, std::initializer_list<Route> routes) {
    for (const auto& [t, handler] : routes) {
        // Several ComRoutes may share a "com" as long as each "t" is new. A second one stops the
        // program at its start instead of silently replacing the first.
        if (table().calls.contains({com, t})) qFatal("The demo shop has two routes for com=%s&t=%s", com, t);
        table().calls.insert({com, t}, handler);
    }
}

PathRoute::PathRoute(const char* hostSetting, const char* path, DemoHandler handler) {
    table().paths.append({hostSetting, path, handler});
}

bool pathMatches(const QString& pattern, const QString& path) {
    return pattern.endsWith('*') ? path.startsWith(pattern.chopped(1)) : path == pattern;
}

DemoReply route(const DemoRequest& request, DemoShop& shop) {
    DemoCall call(request, shop);
    DemoReply reply = handlerFor(request, shop.hosts)(call);
    // Asked after the handler has run, since a session may begin only there. A visitor who came
    // with a cookie gets no new one, so its 30 days count from the first reply.
    if (!call.newSessionId().isEmpty())
        reply.setCookie(DemoCall::sessionCookie, call.newSessionId(),
                        QString("Domain=%1; Max-Age=%2").arg(shop.hosts["domain"].toText()).arg(sessionSeconds));
    return reply;
}
