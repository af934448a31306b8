/*
 * Serves pictures by address from memory, disk or the net, and lets loads of one key share the
 * work. Images::load() posts a Wish to the main thread, where begin() answers it or hands it to
 * the Fetch of its key. A Fetch tries the disk, then downloads, and decodes on background queues.
 * Results return to the main thread, which alone touches the fetches, their wishes and the
 * remembered errors.
 */
#include "platform/net/images.h"

#include <QCache>

#include "platform/core/per_app.h"
#include "platform/core/shared.h"
#include "platform/net/http.h"
#include "platform/net/picture_file.h"
#include "platform/queues/clock.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "platform/queues/serial_queue.h"
#include "platform/store/disk_cache.h"

namespace {

using Source = LoadedImage::Source;

constexpr qsizetype memoryBytes = 12'000'000;
constexpr double secondsOnDisk = 7 * 24 * 3600;

DiskCache disk() {
    return DiskCache("images");
}

// The pictures used last, each in the size in which it was decoded last. Any thread.
class Memory {
public:
    // Empty unless what is kept is sharp at that size.
    DecodedImage get(const QString& key, QSize drawnSize) {
        // Held until the copy is made: an insert on another thread may delete the object that
        // `kept` points to.
        const std::lock_guard lock(mutex_);
        const DecodedImage* kept = pictures_.object(key);
        return kept && kept->isSharpAt(drawnSize) ? *kept : DecodedImage();
    }

    void keep(const QString& key, const DecodedImage& picture) {
        const std::lock_guard lock(mutex_);
        // The cache owns the new object, and it replaces what was kept under the key, even a
        // larger picture.
        pictures_.insert(key, new DecodedImage(picture), picture.byteCount());
    }

    void remove(const QString& key) {
        const std::lock_guard lock(mutex_);
        pictures_.remove(key);
    }

    void clear() {
        const std::lock_guard lock(mutex_);
        pictures_.clear();
    }

private:
    std::mutex mutex_;
    QCache<QString, DecodedImage> pictures_{memoryBytes};
};

// One call of Images::load.
class Wish : public Counted {
public:
    Wish(const QString& url, const QString& key, const ImageOptions& options, Images::Completion completion)
        : url(url), key(key), options(options), completion(completion) {}

    void complete(const DecodedImage& picture, Source source, const QString& error = {}) {
        // Whoever sets isOver first wins, here or in ImageLoad::cancel(), so the completion runs
        // at most once.
        if (!isOver.exchange(true)) completion({picture, error, source, url});
    }

    const QString url;
    const QString key;
    const ImageOptions options;
    const Images::Completion completion;
    std::atomic<bool> isOver = false;
};

// Gets the file of one key, for all who wish for it. Main thread.
class Fetch : public Counted {
public:
    explicit Fetch(const Ref<Wish>& first) : url_(first->url), key_(first->key), wishes_{first} {}

    void init() override { decode({}); }
    void join(const Ref<Wish>& wish) { wishes_.append(wish); }
    void leave(const Ref<Wish>& wish);

private:
    void download();
    // From the disk, when nothing has been downloaded.
    void decode(const Ref<PictureFile>& downloaded);
    void decoded(const DecodedImage& picture, const Ref<PictureFile>& downloaded);
    void fail(const QString& error);

    const QString url_;
    const QString key_;
    QList<Ref<Wish>> wishes_;
    HttpCall call_;
};

struct State {
    State() {
        GlobalQueue::post([] { disk().removeOlderThan(Clock::now() - secondsOnDisk); },
                          GlobalQueue::Priority::Background);
    }

    Memory memory;
    Shared<Callback<QString(const QString&)>> keyFilter;
    // One at a time, while small pictures pass by.
    SerialQueue largePictures{"large pictures"};
    // These two on the main thread only.
    QHash<QString, Ref<Fetch>> fetches;
    // By address, not by key. An entry makes later loads fail at once, unless they set retryFailed
    // or memory has the picture.
    QHash<QString, QString> errorsByUrl;
};

PerApp<State> state;

// Addresses that the filter maps to one key share memory, disk file and fetch: if it cuts the
// query, a.png?v=1 and a.png?v=2 are one picture.
QString keyOf(const QString& url) {
    const auto filter = state->keyFilter.get();
    return filter ? filter(url) : url;
}

DecodedImage kept(const DecodedImage& picture, const QString& key) {
    if (picture && !picture.isReduced) state->memory.keep(key, picture);
    return picture;
}

// With the last wish gone the download stops, and the fetch leaves the map so that queued tasks,
// which hold it weakly, can end early. A wish that is not in the list changes nothing: the fetch
// found under its key may be a later one.
void Fetch::leave(const Ref<Wish>& wish) {
    if (!wishes_.removeOne(wish) || !wishes_.isEmpty()) return;
    call_.cancel();
    state->fetches.remove(key_);
}

void Fetch::download() {
    HttpRequest request = HttpRequest::get(url_);
    request.lane = HttpRequest::Lane::Pictures;
    request.onDownload = {this, [this](qint64 received, qint64 expected) {
                              // A cancelled wish stays in the list until its posted leave() runs,
                              // hence the test of isOver.
                              for (const Ref<Wish>& wish : QList(wishes_))
                                  if (!wish->isOver) wish->options.onProgress(received, expected);
                          }};
    const auto file = make<PictureFile>();
    request.takeBody = [file](const QByteArray& piece) { return file->append(piece); };
    call_ = Http::send(request, {this, [this, file](const HttpReply& reply) {
                                     reply.isSuccess() ? decode(file) : fail(reply.problem());
                                 }});
}

// For the size of the first wish; whoever needs more pixels is served in a further round.
void Fetch::decode(const Ref<PictureFile>& downloaded) {
    // Read here because the tasks below run off the main thread and must not touch wishes_. If the
    // first wish wants 100 pixels and the second 400, this round decodes for 100; decoded() starts
    // another if that is not sharp enough for the second.
    const QSize size = wishes_.first()->options.drawnSize;
    const auto read = [downloaded, key = key_] { return downloaded ? downloaded->read() : disk().data(key); };
    const auto finish = [=, fetch = weak(this), key = key_](const DecodedImage& picture, const QByteArray& file) {
        if (downloaded && picture.fillsFile) disk().setData(key, file);
        // kept() runs before the post, so memory is filled by the time the fetch leaves the map
        // and a load that begins just after can find the picture there.
        MainQueue::post([=, picture = kept(picture, key)] {
            if (fetch) fetch->decoded(picture, downloaded);
        });
    };
    GlobalQueue::post([=, fetch = weak(this), key = key_] {
        if (!fetch) return;
        if ((downloaded ? downloaded->size() : disk().size(key)) <= PictureFile::mostBytesOfSmall) {
            const QByteArray file = read();
            if (const auto picture = DecodedImage::decodeSmall(file, size)) return finish(*picture, file);
        }
        // Takes large files and those that decodeSmall() turned down. The file is read when its
        // turn comes, so a waiting task carries no file bytes; the wishes may have left meanwhile,
        // so the fetch is tested again.
        state->largePictures.post([=] {
            if (!fetch) return;
            const QByteArray file = read();
            finish(DecodedImage::decode(file, size), file);
        });
    });
}

void Fetch::decoded(const DecodedImage& picture, const Ref<PictureFile>& downloaded) {
    // Nothing usable on disk leads to a download, but nothing usable in the download is final, so
    // this cannot go round forever.
    if (!picture) return downloaded ? fail("The file is not a picture") : download();

    QList<Ref<Wish>> served;
    for (const Ref<Wish>& wish : std::exchange(wishes_, {}))
        (picture.isSharpAt(wish->options.drawnSize) ? served : wishes_).append(wish);
    if (wishes_.isEmpty())
        state->fetches.remove(key_);
    else
        decode(downloaded);

    for (const Ref<Wish>& wish : served) {
        state->errorsByUrl.remove(wish->url);
        wish->complete(picture, downloaded ? Source::Net : Source::Disk);
    }
}

void Fetch::fail(const QString& error) {
    state->errorsByUrl.insert(url_, error);
    state->fetches.remove(key_);
    for (const Ref<Wish>& wish : std::exchange(wishes_, {})) wish->complete({}, Source::Net, error);
}

// The order counts: a picture in memory beats a remembered error, and the error is looked up
// before a fetch is joined or started.
void begin(const Ref<Wish>& wish) {
    if (wish->isOver) return;
    if (const DecodedImage picture = state->memory.get(wish->key, wish->options.drawnSize))
        wish->complete(picture, Source::Memory);
    else if (!wish->options.retryFailed && state->errorsByUrl.contains(wish->url))
        wish->complete({}, Source::Net, state->errorsByUrl.value(wish->url));
    else if (const Ref<Fetch> running = state->fetches.value(wish->key))
        running->join(wish);
    else
        state->fetches.insert(wish->key, make<Fetch>(wish));
}

}  // namespace

void ImageLoad::cancel() {
    const Ref<Wish> wish = wish_.ref().as<Wish>();
    if (!wish || wish->isOver.exchange(true)) return;
    // The completion is already silenced; only leaving the fetch must wait for the main thread,
    // where the map lives.
    MainQueue::post([wish] {
        if (const Ref<Fetch> fetch = state->fetches.value(wish->key)) fetch->leave(wish);
    });
}

ImageLoad Images::load(const QString& url, const ImageOptions& options, Completion completion) {
    const auto wish = make<Wish>(url, keyOf(url), options, completion);
    MainQueue::post([wish] { begin(wish); });
    return ImageLoad(wish);
}

// Reads and decodes on the calling thread, so a miss in memory makes the caller wait for the disk.
DecodedImage Images::cached(const QString& url, QSize drawnSize) {
    const QString key = keyOf(url);
    const DecodedImage picture = state->memory.get(key, drawnSize);
    return picture ? picture : kept(DecodedImage::decode(disk().data(key), drawnSize), key);
}

void Images::prefetch(const QStringList& urls, Callback<void(int, int)> done) {
    struct Tally {
        int loaded = 0;
        int failed = 0;
    };
    if (urls.isEmpty()) return MainQueue::post([done] { done(0, 0); });
    const auto tally = std::make_shared<Tally>();
    for (const QString& url : urls)
        load(url, {}, [tally, done, count = urls.count()](const LoadedImage& result) {
            // Completions run on the main thread, so the tally needs no lock. With three addresses
            // of which one fails, the third completion calls done(2, 1).
            ++(result.picture ? tally->loaded : tally->failed);
            if (tally->loaded + tally->failed == count) done(tally->loaded, tally->failed);
        });
}

void Images::forget(const QString& url) {
    const QString key = keyOf(url);
    state->memory.remove(key);
    disk().remove(key);
}

void Images::clearMemory() {
    state->memory.clear();
}

// Keys are worked out at each call, so pictures stored under a former filter's keys are found only
// if the new one gives the same keys.
void Images::setKeyFilter(Callback<QString(const QString&)> filter) {
    state->keyFilter = filter;
}
