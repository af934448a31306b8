/*
 * Takes a picture of the whole page and cuts it where the comments begin. The element's position
 * is asked for first and handed on to the picture's callback, so the completion runs after both
 * answers.
 */
#include "routing/web/web_screenshot.h"

#include <QPainter>

namespace {

constexpr double extraHeight = 40;
constexpr double bandHeight = 30;

Image cutBelow(const Image& page, double end) {
    // With an end of 500 the picture is 540 high: the page shows down to 510, and the last 30 stay
    // white.
    const QSizeF size(page.width(), end + extraHeight);
    return Image::draw(size, page.scale(), [&](QPainter& painter) {
        painter.fillRect(QRectF({}, size), Qt::white);
        painter.setClipRect(QRectF(0, 0, size.width(), size.height() - bandHeight));
        page.paint(painter, QRectF({}, page.size()));
    });
}

}  // namespace

void WebScreenshot::screenShot(const Ref<WebView>& view, const Callback<void(const Image&)>& completion) {
    positionOfElementWithId(*view, "post1", [view, completion](QRectF post) {
        view->pagePicture([post, completion](const Image& page) {
            // A top of 0 counts as no such element and keeps the full page; an empty picture is
            // passed on uncut.
            completion(page ? cutBelow(page, post.y() > 0 ? std::min(post.y(), page.height()) : page.height()) : page);
        });
    });
}

void WebScreenshot::positionOfElementWithId(WebView& view, const QString& id,
                                            const Callback<void(QRectF)>& completion) {
    // Backslashes are doubled before quotes are escaped, or the escapes themselves would be
    // doubled.
    view.elementRect(QString(R"([id="%1"])").arg(QString(id).replace('\\', R"(\\)").replace('"', R"(\")")), completion);
}
