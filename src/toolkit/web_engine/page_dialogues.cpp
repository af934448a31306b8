#include "toolkit/web_engine/page_dialogues.h"

#include <QDialog>
#include <QFileInfo>
#include <QPointer>
#include <QTimer>
#include <QWebEngineDownloadRequest>
#include <QWebEngineProfile>

#include "platform/device/device.h"
#include "platform/queues/busy.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "platform/store/whole_file.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/overlays/toast.h"
#include "toolkit/web/offered_file_name.h"
#include "toolkit/web/page_alerts.h"
#include "toolkit/web_engine/engine_page.h"
#include "toolkit/web_engine/page_address.h"
#include "toolkit/web_engine/page_windows.h"

namespace {

using namespace std::chrono_literals;

// The engine asks it in the way of a page's `confirm`.
constexpr auto leavingQuestion = "Are you sure you want to leave this page? Changes that you made may not be saved.";

constexpr double secondsToReadAFailure = 3;

constexpr auto timeToPrint = 60s;

// The engine prints one at a time. When the page asks for the next one meanwhile, it loses the first, and does none of
// that page from then on. So the page's own call waits. By itself, the name may stand for something else there.
constexpr auto holdsPrints =
    "(own => { self.print = () => { self.print.isWanted = true }; self.print.own = own })(self.print)";
constexpr auto releasesPrints =
    "if (self.print.own) { const {own, isWanted} = self.print; self.print = own; if (isWanted) own() }";

void tellNotLoaded() {
    Toast::show(ControlWords::notLoaded(), secondsToReadAFailure);
}

void tellNotSaved() {
    Toast::show(ControlWords::notSaved(), secondsToReadAFailure);
}

}  // namespace

bool PageDialogues::mayTell(const QUrl& origin) const {
    // Otherwise a frame without one could be anybody's.
    const bool isNamed = !origin.host().isEmpty() || page_.document().origin.host().isEmpty();
    return isNamed && windows_.isInSight();
}

void PageDialogues::tell(const QUrl& origin, const QString& message) const {
    if (mayTell(origin)) windows_.alerts()->show(page_.pane(), page_.hostOf(origin), message);
}

// The engine waits for the answer, which only a dialogue of the desktop can do. Its own one names the page, also when
// another site's frame asks.
bool PageDialogues::ask(const QUrl& origin, const QString& message, QString* answer) const {
    // Unasked, she could not leave a page that has a frame without an origin.
    if (message == leavingQuestion) return ask(page_.shownUrl(), ControlWords::leavePage());
    return Device::current().reachesDesktop && mayTell(origin) &&
           windows_.alerts()->ask(page_.pane(), page_.hostOf(origin), message, answer);
}

QString PageDialogues::askForPlace(const QString& site, const QString& name, bool isPdf) const {
    if (!Device::current().reachesDesktop || !windows_.isInSight()) return {};
    // Always in the same folder: one that a site chooses could be that of the programs which start with the desktop.
    return windows_.alerts()->askForPlace(page_.pane(), site, page_.profile()->downloadPath(),
                                          offeredFileName(name, site, isPdf));
}

// She may leave a page before it is printed. That needs the page to the end, so it waits for this as for any of its
// dialogues. Nobody sees it, and it does nothing more.
QDialog* PageDialogues::keepPage() const {
    auto* kept = new QDialog(&page_.pane());
    QObject::connect(kept, &QDialog::rejected, &page_, [this] { windows_.freeze(page_); });
    return kept;
}

// After a break the engine asks for a file up to five times more, for the answer to a form too, but without the form:
// what came could be another page.
bool PageDialogues::endIfBrokenOff(const QWebEngineDownloadRequest& file) {
    for (auto* former : file.parent()->findChildren<QWebEngineDownloadRequest*>()) {
        if (former == &file || former->id() != file.id()) continue;
        former->deleteLater();
        tellNotLoaded();
        return true;
    }
    return false;
}

void PageDialogues::offerFile(QWebEngineDownloadRequest& file) {
    const bool isPdf = file.mimeType() == u"application/pdf";
    if (std::exchange(savesPdf_, false) && !isPdf) return tellNotSaved();
    // A frame may have made it. Without a host its address does not tell whose, so nobody is named.
    const QString site = madeBy(file.url()).host(QUrl::FullyEncoded);
    // Until it gets a folder, a page that is saved is called "Downloads" since Qt 6.8.
    file.setDownloadDirectory(page_.profile()->downloadPath());
    const QString path = askForPlace(site, file.downloadFileName(), isPdf);
    if (path.isEmpty()) return;
    file.setDownloadDirectory(QFileInfo(path).path());
    file.setDownloadFileName(QFileInfo(path).fileName());
    const QString part = path + ".download";
    const bool isNewPart = !QFile::exists(part);
    QObject::connect(&file, &QWebEngineDownloadRequest::stateChanged, &file, [=, &file](auto state) {
        if (state == QWebEngineDownloadRequest::DownloadInProgress) return;
        file.deleteLater();
        if (state != QWebEngineDownloadRequest::DownloadInterrupted) return;
        const bool isDisks = file.interruptReason() < QWebEngineDownloadRequest::NetworkFailed;
        isDisks ? tellNotSaved() : tellNotLoaded();
        // The engine would leave a full disk full.
        if (isNewPart) QFile::remove(part);
    });
    file.accept();
}

// A phone has no printer.
void PageDialogues::offerPrint() {
    if (isPrinting_) return void(printsAgain_ = true);
    isPrinting_ = true;
    const QString site = page_.hostOf(page_.document().origin);
    const QString path = askForPlace(site, page_.ownTitle(), true);
    if (path.isEmpty()) return endPrint();
    const QPointer<QDialog> printing = keepPage();
    QObject::connect(printing, &QObject::destroyed, [busy = Busy("print")] {});
    const auto end = [=, this] {
        printing->deleteLater();
        page_.run(releasesPrints, {});
        endPrint();
    };
    // The engine says nothing of a page that hangs or has crashed.
    const auto giveUp = [=] {
        end();
        tellNotSaved();
    };
    QTimer::singleShot(timeToPrint, printing, giveUp);
    QObject::connect(&page_, &EnginePage::renderProcessTerminated, printing, giveUp);
    // By itself it would leave half a file on a full disk, also in place of a former one.
    const auto take = [=](const QByteArray& pdf) {
        if (!printing) return;
        end();
        GlobalQueue::post([=] {
            if (pdf.isEmpty() || !WholeFile::write(path, pdf)) MainQueue::post(&tellNotSaved);
        });
    };
    page_.run(holdsPrints, [=, this] {
        if (printing) page_.printToPdf(take);
    });
}

void PageDialogues::endPrint() {
    isPrinting_ = false;
    if (std::exchange(printsAgain_, false)) QTimer::singleShot(0, &page_, [this] { offerPrint(); });
}

// From the engine's cache. What a server lets nobody keep is asked for again, but never the answer to a form.
void PageDialogues::savePdf() {
    savesPdf_ = true;
    windows_.alerts()->pageTapped();
    page_.triggerAction(QWebEnginePage::SavePage);
}
