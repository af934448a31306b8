#include "toolkit/web_engine/page_dialogues.h"

#include <QFileInfo>
#include <QWebEngineDownloadRequest>
#include <QWebEngineProfile>

#include "platform/device/device.h"
#include "platform/queues/busy.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/overlays/toast.h"
#include "toolkit/web/offered_file_name.h"
#include "toolkit/web/page_alerts.h"
#include "toolkit/web_engine/engine_page.h"
#include "toolkit/web_engine/page_address.h"
#include "toolkit/web_engine/page_windows.h"

namespace {

// The engine asks it in the way of a page's `confirm`.
constexpr auto leavingQuestion = "Are you sure you want to leave this page? Changes that you made may not be saved.";

constexpr double secondsToReadAFailure = 3;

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

void PageDialogues::offerFile(QWebEngineDownloadRequest& file) {
    const bool isPdf = file.mimeType() == u"application/pdf";
    if (std::exchange(savesPdf_, false) && !isPdf) return tellNotSaved();
    // A frame may have made it. Without a host its address does not tell whose, so nobody is named.
    const QString site = madeBy(file.url()).host(QUrl::FullyEncoded);
    const QString path = askForPlace(site, file.downloadFileName(), isPdf);
    if (path.isEmpty()) return;
    file.setDownloadDirectory(QFileInfo(path).path());
    file.setDownloadFileName(QFileInfo(path).fileName());
    QObject::connect(&file, &QWebEngineDownloadRequest::isFinishedChanged, &file, [&file] {
        if (file.state() == QWebEngineDownloadRequest::DownloadInterrupted)
            Toast::show(ControlWords::notLoaded(), secondsToReadAFailure);
    });
    file.accept();
}

// A phone has no printer.
void PageDialogues::offerPrint() const {
    const QString site = page_.hostOf(page_.document().origin);
    const QString path = askForPlace(site, page_.ownTitle(), true);
    if (path.isEmpty()) return;
    const auto tellFailure = [busy = Busy("print")](const QString&, bool isSaved) {
        if (!isSaved) tellNotSaved();
    };
    QObject::connect(&page_, &EnginePage::pdfPrintingFinished, &page_, tellFailure, Qt::SingleShotConnection);
    page_.printToPdf(path);
}

// From the engine's cache. What a server lets nobody keep is asked for again, but never the answer to a form.
void PageDialogues::savePdf() {
    savesPdf_ = true;
    windows_.alerts()->pageTapped();
    page_.triggerAction(QWebEnginePage::SavePage);
}
