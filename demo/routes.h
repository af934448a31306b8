#pragma once

#include "demo/reply.h"
#include "demo/request.h"

using DemoHandler = DemoReply (*)(DemoCall& request);

// For a call that the demo shop has nothing to say to and nothing to keep of.
DemoReply plainSuccess(DemoCall& request);

// Registers the calls of one "com" by their "t", whatever the file and host of the address:
//
//     const ComRoutes routes("parcel", {{"getList", list}, {"remove", remove}});
struct ComRoutes {
    struct Route {
        const char* t;
        DemoHandler handler;
    };

    ComRoutes(const char* com, std::initializer_list<Route> routes);
};

// Registers a page or picture by its path, on every host or on the one that the settings name `hostSetting`.
// A path that ends in "*" stands for all that begin so. The longest path wins, then the one with a host.
struct PathRoute {
    PathRoute(const char* path, DemoHandler handler) : PathRoute("", path, handler) {}
    PathRoute(const char* hostSetting, const char* path, DemoHandler handler);
};

bool pathMatches(const QString& pattern, const QString& path);

// The shop's own answer to a request.
DemoReply route(const DemoRequest& request, DemoShop& shop);
