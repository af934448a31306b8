#pragma once

#include <QStringList>

#include "toolkit/controls/photo_browser.h"

class WebView;

// The pictures of a description, for the photo browser. Its owner keeps it while the browser is open.
class DescriptionPhotos : public Counted, public PhotoBrowserDelegate {
public:
    // The page's own pictures are shown as they are; those drawn by the app are small copies of larger ones.
    enum class Source { WebPage, Block };

    explicit DescriptionPhotos(Source source) : source_(source) {}

    // Opens at the first place of `tapped`; for one that is not among them, where it opened last.
    void showPhotoViewer(const QStringList& urls, const QString& tapped);
    // Yes when the address is the page script's word that a picture was tapped; the browser then opens.
    bool takeImageTap(WebView& page, const QUrl& url);

    int photoCount(PhotoBrowser& browser) override { return int(urls_.size()); }
    Photo photoAt(PhotoBrowser& browser, int index) override;
    Photo thumbnailAt(PhotoBrowser& browser, int index) override;

private:
    Source source_;
    QStringList urls_;
    int current_ = 0;
};
