#pragma once

#include "demo/reply.h"

// A web page with a heading, in the demo's plain look. Both texts are HTML.
DemoReply titledPage(const QString& title, const QString& body);
