/*
 * Rewrites picture addresses by replacing parts of their text, finds video ids and picture
 * addresses in texts, and fetches, looks up and joins pictures. The host names below are shared by
 * two tasks: a retry moves an address from one host to another, and the cache key maps them all to
 * one. Lookups and downloads that start from a raw address first repair its encoding in the same
 * way, so that both ask for the same address. configImageCache() puts the cache key to use.
 */
#include "app/net/kq_img_handler.h"

#include "app/core/i_context.h"
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "platform/core/ratio.h"
#include "platform/store/settings.h"
#include "platform/text/format.h"
#include "routing/web/html_util.h"
#include "toolkit/media/video_player.h"
#include "toolkit/pictures/image_of.h"

namespace {

// The slashes before and the dot after tie a match to the start of the host name, so "//img." does
// not match "//img1.".
constexpr auto plainHost = "//img.";
constexpr const char* numberedHosts[] = {"//img3.", "//img2.", "//img1."};

// From after `start` up to the first match of `end`, or to the end of the text.
QString textAfter(const QString& text, QStringView start, const QRegularExpression& end) {
    const qsizetype found = text.indexOf(start);
    if (found < 0) return {};
    const QString rest = text.mid(found + start.size());
    // Without an end mark indexOf() gives -1, and left(-1) returns the whole text.
    return rest.left(rest.indexOf(end));
}

QString fileNameOf(const QString& url) {
    static const QRegularExpression pathEnd("[?#]");
    return url.left(url.indexOf(pathEnd)).section(u'/', -1, -1, QString::SectionSkipEmpty);
}

// A numbered host goes back to "//img." and returns at once, or the last line would turn it into
// "//img1.". "//img." itself becomes "//img1.", and so does "//imgapp.", by way of "//img.". An
// address on another host stays as it is.
QString onNextHost(QString url) {
    url.replace("//imgapp.", plainHost);
    for (const char* host : numberedHosts)
        if (url.contains(host)) return url.replace(host, plainHost);
    return url.replace(plainHost, "//img1.");
}

// Apart from the scheme, "//img2.h/a.jpg?v=1&w=2" becomes "//img.h/a.jpg-v=1-w=2". The parameters
// stay in the key, so addresses that differ in them are cached apart.
QString cacheKeyOf(const QString& url) {
    QString key = KelbString::replaceHTTPS(url).replace("//imgapp.", plainHost);
    for (const char* host : numberedHosts) key.replace(host, plainHost);
    return key.replace(u'?', u'-').replace(u'&', u'-');
}

}  // namespace

QString KQImgHandler::getImgWebURL(const QString& path, const QString& sizeKey) {
    // One leading slash is dropped, because the pattern already puts one before the path.
    return format("https://%@/thumb/%@/%@", Settings::text("hosts.images"), sizeKey,
                  path.startsWith(u'/') ? path.mid(1) : path);
}

QString KQImgHandler::changeImgSizeKey(const Json& url, const QString& toSizeKey) {
    return changeImgSizeKey(url, "view", toSizeKey);
}

QString KQImgHandler::changeImgSizeKey(const Json& url, const QString& fromSizeKey, const QString& toSizeKey) {
    if (!url.isText()) return "";
    // The slashes on both sides keep the change to whole folder names: "/view/a.jpg" becomes
    // "/grid/a.jpg", while "/preview/" and "view.jpg" are left alone.
    return url.toText().replace(u'/' + fromSizeKey + u'/', u'/' + toSizeKey + u'/');
}

QString KQImgHandler::getNextImageServerURL(const QString& url) {
    // Cut to an int but held in 64 bits, so that adding one cannot overflow. "try=2" becomes
    // "try=3".
    const qint64 tries = int(Json(HtmlUtil::getUrlParam(url, "try")).toInt());
    return HtmlUtil::setUrlParam(onNextHost(url), "try", QString::number(tries + 1));
}

QString KQImgHandler::replaceThumbImgToOrigin(const QString& url) {
    return QString(url).replace("/thumb/wap360/", "/images/");
}

bool KQImgHandler::isImgURLEqual(const QString& url, const QString& other) {
    // An empty address equals nothing, not even another empty one.
    if (TextUtil::isEmpty(url) || TextUtil::isEmpty(other)) return false;
    IContext::debugLog("checking thumb image is same by ignore host and directory");
    IContext::debugLog(fileNameOf(url) + u' ' + fileNameOf(other));
    return fileNameOf(url) == fileNameOf(other);
}

QString KQImgHandler::scanVCode(const QString& text) {
    static const QRegularExpression end(R"(\[/youtube\])");
    return textAfter(text, u"/watch?v=", end);
}

// Tries the watch form first and then the embed form: "/embed/abc?rel=0" gives "abc". If neither
// is there, the result is a null text.
QString KQImgHandler::scanURLVCode(const QString& url) {
    static const QRegularExpression end("[?&#]");
    const QString id = textAfter(url, u"/watch?v=", end);
    return id.isEmpty() ? textAfter(url, u"/embed/", end) : id;
}

QString KQImgHandler::scanImg(const QString& text) {
    static const QRegularExpression end(R"(\[/img\])");
    return textAfter(text, u"[img]", end);
}

QString KQImgHandler::getYoutubeClipImage(const QString& videoId) {
    return VideoPlayer::stillAddress(videoId);
}

QString KQImgHandler::getYoutubeClipImageJustUpload(const QString& videoId) {
    return format("https://%@/vi/%@/mqdefault.jpg", Settings::text("hosts.videoStillsFresh"), videoId);
}

Image KQImgHandler::getImageFromCache(const QString& url) {
    return imageOf(Images::cached(url));
}

// Looks for the address itself first and then for the other size: "view" is swapped for "grid",
// and anything else has "grid" swapped for "view". A picture already at hand in either size will
// do.
Image KQImgHandler::getImageFromCacheGridOrView(const QString& url) {
    const QString address = TextUtil::fixUrlEncode4ImageUrl(url);
    if (const Image image = getImageFromCache(address)) return image;
    return getImageFromCache(address.contains(u"/view/") ? changeImgSizeKey(address, "grid")
                                                         : changeImgSizeKey(address, "grid", "view"));
}

ImageLoad KQImgHandler::downImg(const QString& url, const Callback<void(const Image&)>& onComplete) {
    return Images::load(TextUtil::fixUrlEncode4ImageUrl(url), {.retryFailed = true},
                        [onComplete](const LoadedImage& loaded) { onComplete(imageOf(loaded.picture)); });
}

void KQImgHandler::configImageCache() {
    Images::setKeyFilter([](const QString& url) { return cacheKeyOf(url); });
}

// Stacks the pictures from top to bottom, each scaled to the given width, with padding between
// them but not around them. For width 100 and padding 10, pictures of 200x100 and 100x100 get the
// heights 50 and 100 and the tops 0 and 60, on a canvas of 100x160.
Image KQImgHandler::combineImagesToOne(const QList<Image>& images, double width, double padding) {
    if (images.isEmpty()) return {};
    QList<QRectF> frames;
    for (const Image& image : images) {
        const double top = frames.isEmpty() ? 0 : frames.last().bottom() + padding;
        frames.append({0, top, width, width * ratio(image.height(), image.width(), 0)});
    }
    // All frames must be known before drawing starts, since the bottom of the last one is the
    // height of the canvas.
    return Image::draw({width, frames.last().bottom()}, 1, [&](QPainter& painter) {
        for (qsizetype index = 0; index < images.size(); ++index) images[index].paint(painter, frames[index]);
    });
}
