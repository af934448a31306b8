#pragma once

#include "toolkit/controls/photo_browser.h"

// The pictures of option values in the photo browser. Whoever shows them keeps this object.
class OptionPhotos : public Counted, public PhotoBrowserDelegate {
public:
    struct Picture {
        QString address;
        QString thumbnail;
        QString caption;
    };

    explicit OptionPhotos(QList<Picture> pictures) : pictures_(std::move(pictures)) {}

    void presentFrom(ViewController& screen, const PhotoBrowser::Options& options);

private:
    int photoCount(PhotoBrowser&) override { return int(pictures_.size()); }
    Photo photoAt(PhotoBrowser&, int index) override { return {pictures_[index].address, pictures_[index].caption}; }
    Photo thumbnailAt(PhotoBrowser&, int index) override { return {pictures_[index].thumbnail}; }

    QList<Picture> pictures_;
};
