#pragma once

#include <QStringList>

#include "platform/core/ref.h"

class QUrl;
class WebView;

// The pictures of a description, for the photo browser.
class DescriptionPhotos : public Counted {
public:
    // The page's own pictures are shown as they are; those drawn by the app are small copies of larger ones.
    enum class Source { WebPage, Block };

    explicit DescriptionPhotos(Source source) : source_(source) {}

    // Opens at the first place of `tapped`; for one that is not among them, where it opened last.
    void showPhotoViewer(const QStringList& urls, const QString& tapped);
    // Yes when the address is the page script's word that a picture was tapped; the browser then opens.
    bool takeImageTap(WebView& page, const QUrl& url);

private:
    Source source_;
    int current_ = 0;
};
