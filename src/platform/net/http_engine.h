#pragma once

#include "platform/net/http.h"

// The network thread, which carries all HTTP. Only for the classes of this folder.
class HttpEngine {
public:
    static void start(const Ref<HttpTransfer>& transfer, HttpRequest request);
    // Closes the connection of a transfer that has been given up.
    static void abort(const Ref<HttpTransfer>& transfer);
    // Of a load that has had no answer on a connection that had rested: it goes out on a new one.
    static void leaveSilentConnection(const Ref<HttpTransfer>& transfer);
    // See SystemProxies::askAgain().
    static void askForProxy(const Callback<>& then);
};
