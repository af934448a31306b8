#include "demo/routes.h"

namespace {

// What the console's "#test" opens: links that the app should answer with screens of its own.
DemoReply testPage(DemoCall&) {
    return DemoReply::page(
        "<meta name='viewport' content='width=device-width'><title>Test page</title><h2>Test page</h2>"
        "<p><a href='kelbrin://cart'>Cart</a><p><a href='kelbrin://rudiro'>Snap-up</a>"
        "<p><a href='/brands.html'>Brands</a>");
}

const PathRoute page("web", "/app-test.html", testPage);

}  // namespace
