/*
 * Lets the customer pick photos and films, and saves files to the album. Picks wait in one list
 * and chosen files in another, and the two are paired in order as soon as both have an entry; the
 * dialog delivers through feed() just as an outside caller does. Copying and decoding run on the
 * global queue, and completions of that work come back on the main queue.
 */
#include "platform/device/album.h"

#include <QFileDialog>
#include <QImageReader>
#include <QMimeDatabase>
#include <QPointer>
#include <QStandardPaths>
#include <QWindow>

#include "platform/core/per_app.h"
#include "platform/device/application.h"
#include "platform/device/device.h"
#include "platform/device/media_files.h"
#include "platform/device/permission.h"
#include "platform/kits/kit.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "platform/store/folders.h"

namespace {

using FilesPicked = Callback<void(const QStringList&)>;

// Twice what is ever sent of a photo, so that it comes out as sharp. In full size a few would fill a phone's memory.
constexpr double longerSide = 1600;
constexpr double shorterSide = 800;

// Behind the app nobody would find it, and the app would seem to hang. It is not modal, because Qt would then not let
// her close the app; it closes first instead.
class FileWindow : public QFileDialog {
public:
    using QFileDialog::QFileDialog;

    void showBefore(QWindow* app) {
        // Creates the native window, without which windowHandle() would be null.
        winId();
        windowHandle()->setTransientParent(app);
        if (app) app->installEventFilter(this);
        show();
    }

protected:
    bool eventFilter(QObject* watched, QEvent* event) override {
        // Rejecting emits finished, so the waiting pick is answered with no files before the app's
        // window closes.
        if (watched->isWindowType() && event->type() == QEvent::Close) reject();
        return QFileDialog::eventFilter(watched, event);
    }
};

struct Picking {
    // The dialog has no parent that would delete it when a run ends while it is open.
    ~Picking() { delete dialog; }

    // When serveWaiting() has finished, at most one of these two lists has entries.
    QList<QStringList> fed;
    QList<FilesPicked> waiting;
    QPointer<QFileDialog> dialog;
};

PerApp<Picking> picking;

void serveWaiting() {
    // Both entries have left their lists before the callback runs, so it may pick or feed again.
    while (!picking->fed.isEmpty() && !picking->waiting.isEmpty())
        picking->waiting.takeFirst()(picking->fed.takeFirst());
}

void openDialog(Album::Kind kind, int most) {
    // Rejecting feeds an empty list, which answers the oldest waiting pick. With A's dialog open
    // and B just added, A gets nothing and B is left for the new dialog.
    if (picking->dialog) picking->dialog->reject();
    const auto place = kind == Album::Kind::Film ? QStandardPaths::MoviesLocation : QStandardPaths::PicturesLocation;
    auto* dialog = new FileWindow(nullptr, {}, QStandardPaths::writableLocation(place));
    picking->dialog = dialog;
    dialog->setFileMode(most > 1 ? QFileDialog::ExistingFiles : QFileDialog::ExistingFile);
    dialog->setNameFilter(kind == Album::Kind::Film ? "*.mp4 *.mov *.m4v *.webm *.mkv"
                                                    : "*.jpg *.jpeg *.png *.gif *.webp *.bmp");
    QObject::connect(dialog, &QDialog::finished, [dialog](int result) {
        // Its list of suggestions would stay on the screen with it.
        dialog->deleteLater();
        // The dialog is deleted only in a later turn. Were it still noted here, the next
        // openDialog() would reject it again and feed a second empty list, meant for nobody.
        picking->dialog = nullptr;
        Album::feed(result == QDialog::Accepted ? dialog->selectedFiles() : QStringList());
    });
    dialog->showBefore(Application::window());
}

// The larger factor wins, so that neither side falls below its bound: 4000 by 3000 gets 0.4 and
// becomes 1600 by 1200, while a panorama of 8000 by 1000 gets 0.8 and becomes 6400 by 800. Small
// photos are never enlarged, and an unknown size gives 1.
double scaleToHold(QSize photo) {
    if (photo.isEmpty()) return 1;
    const auto [shorter, longer] = std::minmax({photo.width(), photo.height()});
    return std::min(1.0, std::max(longerSide / longer, shorterSide / shorter));
}

Album::Item load(const QString& file) {
    const auto copy = make<TemporaryFile>(MediaFiles::copy(file, Folders::temporary()));
    if (QMimeDatabase().mimeTypeForFile(file).name().startsWith("video/")) return {Album::Kind::Film, copy, {}};
    QImageReader reader(file);
    // The reader's size is the one before turning. The scale is the same either way, as it looks
    // only at the longer and the shorter side.
    reader.setAutoTransform(true);
    const double scale = scaleToHold(reader.size());
    // What other formats hide under transparency would show at its edges.
    const bool shrinksWhileRead = reader.format() == "jpeg";
    if (shrinksWhileRead && scale < 1) reader.setScaledSize(reader.size() * scale);
    QImage photo = reader.read();
    if (!shrinksWhileRead && scale < 1)
        photo = photo.scaled(photo.size() * scale, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    return {Album::Kind::Photo, copy, photo, scale};
}

void handOut(const QStringList& files, const Callback<void(const QList<Album::Item>&)>& completion) {
    GlobalQueue::post([=] {
        QList<Album::Item> items;
        for (const QString& file : files) items.append(load(file));
        MainQueue::post([=] { completion(items); });
    });
}

QString albumFolder() {
    if (Device::current().reachesDesktop) return QStandardPaths::writableLocation(QStandardPaths::MoviesLocation);
    return Folders::documents() + "/Album";
}

}  // namespace

void Album::pick(Kind kind, int most, const Callback<void(const QList<Item>&)>& completion) {
    Kit::note("album.pick", {{"kind", kind == Kind::Film ? "film" : "photo"}, {"most", most}});
    Permission::ask(Permission::Kind::Album, [=](bool allowed) {
        if (!allowed || most < 1) return completion({});
        // The dialog sets no upper limit on several files: with `most` at 3 and five chosen, the
        // first three count.
        picking->waiting.append([=](const QStringList& files) { handOut(files.mid(0, most), completion); });
        // The pick must already be waiting here, because openDialog() may answer an older one by
        // position. Files fed beforehand make a dialog needless.
        if (picking->fed.isEmpty() && Device::current().reachesDesktop) openDialog(kind, most);
        serveWaiting();
    });
}

void Album::save(const QString& file, const Callback<void(bool)>& completion) {
    Kit::note("album.save", {{"file", QFileInfo(file).fileName()}});
    Permission::ask(Permission::Kind::Album, [=](bool allowed) {
        if (!allowed) return completion(false);
        // The folder is worked out before the worker starts, which then needs only its copies.
        GlobalQueue::post([=, folder = albumFolder()] {
            const bool saved = !MediaFiles::copy(file, folder).isEmpty();
            MainQueue::post([=] { completion(saved); });
        });
    });
}

void Album::feed(const QStringList& files) {
    // The list goes in as one entry, so even an empty one uses up a waiting pick.
    picking->fed.append(files);
    serveWaiting();
}
