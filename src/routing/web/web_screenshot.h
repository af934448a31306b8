#pragma once

#include "toolkit/web/web_view.h"

// The picture of a web page that goes with a share.
class WebScreenshot {
public:
    // The page down to its element "post1", where its comments begin, with a white band below. Nothing while the view
    // cannot be seen.
    static void screenShot(const Ref<WebView>& view, const Callback<void(const Image&)>& completion);
    // Empty when there is no such element.
    static void positionOfElementWithId(WebView& view, const QString& id, const Callback<void(QRectF)>& completion);
};
