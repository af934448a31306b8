#pragma once

#include <QUrl>

class EnginePage;
class PageWindows;
class QDialog;
class QWebEngineDownloadRequest;

// What a page tells the customer, asks her and gives her to keep: only while she sees it, and in the name of the site
// whose script it is.
class PageDialogues {
public:
    PageDialogues(EnginePage& page, const PageWindows& windows) : page_(page), windows_(windows) {}

    void tell(const QUrl& origin, const QString& message) const;
    // Whether she says yes. She may change `answer` first.
    bool ask(const QUrl& origin, const QString& message, QString* answer = nullptr) const;
    // Whether it has broken off before, and the engine asks for it anew. Then she is told, and it ends.
    static bool endIfBrokenOff(const QWebEngineDownloadRequest& file);
    // Both are saved where she says, or not at all.
    void offerFile(QWebEngineDownloadRequest& file);
    void offerPrint();
    // The one that the page shows.
    void savePdf();

private:
    bool mayTell(const QUrl& origin) const;
    QDialog* keepPage() const;
    void endPrint();
    QString askForPlace(const QString& site, const QString& name, bool isPdf) const;

    EnginePage& page_;
    const PageWindows& windows_;
    bool savesPdf_ = false;
    // From the question to the file.
    bool isPrinting_ = false;
    bool printsAgain_ = false;
};
