/*
 * Draws the demo's pictures when they are asked for and answers with JPEG or PNG bytes. A path is
 * first looked up in a shared cache; if it is not there, it is tried against a table of patterns,
 * and the first match passes its captures to a drawing function. A null image from any of them
 * becomes a 404. One mutex covers lookup, drawing and storing, so pictures are drawn one at a
 * time.
 */
#include "demo/pictures/pictures.h"

#include <QBuffer>
#include <QCache>
#include <mutex>

#include "demo/pictures/addresses.h"
#include "demo/pictures/drawing.h"
#include "demo/routes.h"

namespace {

constexpr int longestSide = 3000;

// A picture follows from its path alone, so all shops of a process share them: every test that starts the app asks
// for the twenty of the home screen.
struct DrawnPictures {
    // Needed for lookups too, because QCache::object marks what it finds as recently used and so
    // changes the cache.
    std::mutex mutex;
    // The cost is in bytes.
    QCache<QString, QByteArray> byPath{64 << 20};
};

using Match = QRegularExpressionMatch;

// Without a size key it is the full picture under "/images/".
QImage product(const Match& match) {
    // For "/thumb/KEY/tall/red-lamp-2.jpg" the captures are the size key, "tall", "red-lamp" and
    // "2"; the name may itself contain hyphens.
    const Drawing drawing(match.captured(3));
    const QSize size = pictureSize(match.hasCaptured(1) ? match.captured(1) : "large", match.captured(2) == "tall");
    return drawing.exists() && !size.isEmpty() ? drawProduct(drawing, match.captured(4).toInt(), size) : QImage();
}

QImage icon(const Match& match) {
    const Drawing drawing(match.captured(3));
    // The key is read as that of a square picture, so the width alone gives the side.
    const int side = pictureSize(match.captured(1), false).width();
    if (!drawing.exists() || side <= 0) return {};
    return match.captured(2) == "tile" ? drawTile(drawing, side) : drawIcon(drawing, side);
}

QImage banner(const Match& match) {
    // Digits beyond the range of int convert to 0, so such a size is empty and ends as a 404 like
    // a real zero.
    const QSize size(match.captured(1).toInt(), match.captured(2).toInt());
    if (size.isEmpty() || std::max(size.width(), size.height()) > longestSide) return {};
    // The path has these two captures in the opposite order to the parameters.
    return drawBanner(match.captured(4), match.captured(3), size);
}

QImage videoStill(const Match& match) {
    const Drawing drawing(match.captured(1));
    // The file name after the id is matched but not used, so each name gives the same still.
    return drawing.exists() ? drawProduct(drawing, 1, {480, 360}) : QImage();
}

QImage draw(const QString& path) {
    struct Kind {
        QRegularExpression pattern;
        QImage (*draw)(const Match&);
    };
    // Static, so that the patterns are built once. Each is anchored at both ends, and \w matches
    // no slash, so the brand pattern does not catch the paths of brand covers.
    static const Kind kinds[] = {
        {QRegularExpression(R"(^/(?:thumb/(\w+)|images)/(square|tall)/([\w-]+)-([1-3])\.jpg$)"), product},
        {QRegularExpression(R"(^/thumb/(\w+)/(icon|tile)/([\w-]+)\.png$)"), icon},
        {QRegularExpression(R"(^/images/banner/(\d+)x(\d+)/(\w+)/([\w-]+)\.jpg$)"), banner},
        {QRegularExpression(R"(^/vi/([\w-]+)/\w+\.jpg$)"), videoStill},
        {QRegularExpression(R"(^/images/guide/(.*)\.png$)"),
         [](const Match& match) { return drawSizeGuide(match.captured(1).split('-')); }},
        {QRegularExpression(R"(^/images/badge/(\w+)\.png$)"),
         [](const Match& match) { return drawBadge(match.captured(1)); }},
        {QRegularExpression(R"(^/images/brand/(\w+)\.png$)"),
         [](const Match& match) { return drawBrand(match.captured(1)); }},
        {QRegularExpression(R"(^/images/brand/cover/(\w+)\.png$)"),
         [](const Match& match) { return drawBrandCover(match.captured(1)); }},
        {QRegularExpression(R"(^/images/avatar/(.*)\.png$)"),
         [](const Match& match) { return drawAvatar(match.captured(1)); }}};
    for (const Kind& kind : kinds)
        if (const Match match = kind.pattern.match(path); match.hasMatch()) return kind.draw(match);
    return {};
}

QByteArray encoded(const QImage& image, const QByteArray& format) {
    QBuffer buffer;
    buffer.open(QBuffer::WriteOnly);
    // For JPEG the number is the picture's quality. PNG loses nothing, so there it only steers the
    // compression.
    image.save(&buffer, format, format == "jpeg" ? 92 : 70);
    return buffer.data();
}

DemoReply picture(DemoCall& request) {
    const QString path = request.path();
    // The patterns for PNG pictures end in .png and the others in .jpg, so the suffix is enough to
    // choose the format.
    const QByteArray format = path.endsWith(".png") ? "png" : "jpeg";
    static DrawnPictures drawn;
    // Kept until the function returns: known points into the cache, and an insert by another
    // thread could evict it before the reply is made.
    const std::lock_guard lock(drawn.mutex);
    if (const QByteArray* known = drawn.byPath.object(path)) return {"image/" + format, *known};

    const QImage image = draw(path);
    // Returns before the insert, so paths without a picture take no room in the cache.
    if (image.isNull()) return DemoReply::notFound();
    const QByteArray bytes = encoded(image, format);
    // The cache owns the new array and deletes it at once if it is larger than the whole limit.
    // The reply is therefore made from bytes and not from the cached copy.
    drawn.byPath.insert(path, new QByteArray(bytes), bytes.size());
    return {"image/" + format, bytes};
}

const PathRoute sized("/thumb/*", picture);
const PathRoute whole("/images/*", picture);
const PathRoute stills("/vi/*", picture);

}  // namespace
