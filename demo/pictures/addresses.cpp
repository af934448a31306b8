/*
 * Builds the addresses under which the pictures are asked for, each through the request's
 * address() for the "images" host name. Sizes, languages and words become parts of the path.
 */
#include "demo/pictures/addresses.h"

#include "demo/records/language.h"

QString pictureAddress(const DemoCall& request, const QString& path, const QString& size) {
    return request.address("images", "/thumb/" + size + '/' + path);
}

// The height follows from the width: "view" gives 600 x 600, or 600 x 750 when tall. An unknown
// size has the width 0 and so gives an empty QSize.
QSize pictureSize(const QString& size, bool isTall) {
    static const QHash<QString, int> widths{{"grid", 240}, {"wap360", 360}, {"view", 600}, {"large", 1200}};
    const int width = widths.value(size);
    return {width, isTall ? width * 5 / 4 : width};
}

QString bannerAddress(const DemoCall& request, const QString& name, QSize size) {
    return request.address(
        "images",
        QString("/images/banner/%1x%2/%3/%4.jpg").arg(size.width()).arg(size.height()).arg(languageOf(request), name));
}

QString iconAddress(const DemoCall& request, const QString& drawing, const QString& colour) {
    return pictureAddress(request, "icon/" + drawing + '-' + colour + ".png", "grid");
}

QString sizeGuideAddress(const DemoCall& request, const QStringList& names) {
    return request.address("images", "/images/guide/" + names.join('-') + ".png");
}

QString badgeAddress(const DemoCall& request, const QString& word) {
    return request.address("images", "/images/badge/" + word + ".png");
}

// Only the first letter counts, in upper case. It is percent-encoded so that a letter such as "Ä"
// can stand in a path.
QString avatarAddress(const DemoCall& request, const QString& nickname) {
    return request.address("images", "/images/avatar/" + QUrl::toPercentEncoding(nickname.left(1).toUpper()) + ".png");
}
