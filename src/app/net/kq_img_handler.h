#pragma once

#include "platform/json/json.h"
#include "platform/net/images.h"
#include "toolkit/pictures/image.h"

// How the addresses of the shop's pictures are built and rewritten. What is not found in a text is a null QString.
class KQImgHandler {
public:
    // Size keys: "view", "grid", "large".
    static QString getImgWebURL(const QString& path, const QString& sizeKey);
    // From "view" unless another key is given. Empty for an address that is no text.
    static QString changeImgSizeKey(const Json& url, const QString& toSizeKey);
    static QString changeImgSizeKey(const Json& url, const QString& fromSizeKey, const QString& toSizeKey);
    // The same picture on another host, with the parameter "try" counted up.
    static QString getNextImageServerURL(const QString& url);
    static QString replaceThumbImgToOrigin(const QString& url);
    // By file name alone.
    static bool isImgURLEqual(const QString& url, const QString& other);

    // The video id in a forum text; in a video address. The picture address in a forum text.
    static QString scanVCode(const QString& text);
    static QString scanURLVCode(const QString& url);
    static QString scanImg(const QString& text);
    static QString getYoutubeClipImage(const QString& videoId);
    static QString getYoutubeClipImageJustUpload(const QString& videoId);

    static Image getImageFromCache(const QString& url);
    static Image getImageFromCacheGridOrView(const QString& url);
    // The picture is empty when the download failed.
    static ImageLoad downImg(const QString& url, const Callback<void(const Image&)>& onComplete);
    // From now on a file is cached once, whichever image host it came from.
    static void configImageCache();

    static Image combineImagesToOne(const QList<Image>& images, double width, double padding = 0);
};
