#pragma once

#include "platform/core/callback.h"
#include "platform/net/decoded_image.h"

struct ImageOptions {
    // Ask again for an address that has failed in this run.
    bool retryFailed = false;
    // In pixels, see DecodedImage::decode. Without one the picture comes in full size.
    QSize drawnSize;
    Callback<void(qint64 received, qint64 expected)> onProgress;
};

struct LoadedImage {
    enum class Source { Net, Disk, Memory };

    // Empty when the load failed; `error` then says why.
    DecodedImage picture;
    QString error;
    Source source = Source::Net;
    QString url;
};

// The handle of a load. Dropping it changes nothing.
class ImageLoad {
public:
    ImageLoad() = default;
    explicit ImageLoad(const Ref<Counted>& wish) : wish_(wish) {}

    // The completion never comes, also when it is already queued.
    void cancel();

private:
    Weak<Counted> wish_;
};

// Pictures by address: from memory, else from disk, else from the net. Any thread; completions on the main thread.
class Images {
public:
    using Completion = Callback<void(const LoadedImage&)>;

    static ImageLoad load(const QString& url, const ImageOptions& options, Completion completion);
    // At once, from memory or disk; else empty.
    static DecodedImage cached(const QString& url, QSize drawnSize = {});
    static void prefetch(const QStringList& urls, Callback<void(int loaded, int failed)> done = {});

    static void forget(const QString& url);
    static void clearMemory();
    // Turns an address into its cache key. It is called on any thread.
    static void setKeyFilter(Callback<QString(const QString& url)> filter);
};
