#include "toolkit/web_engine/file_askers.h"

#include <QWebEngineDownloadRequest>

#include "toolkit/web_engine/page_address.h"

void FileAskers::add(const QUrl& url, EnginePage& page) {
    askers_.removeIf([](const auto& asker) { return !asker.second; });
    askers_.prepend({url, &page});
}

EnginePage* FileAskers::of(const QWebEngineDownloadRequest& file) const {
    // What a page has made itself comes at once.
    if (!isWebAddress(file.url())) return static_cast<EnginePage*>(file.page());
    for (const auto& [url, page] : askers_)
        if (page && url == file.url()) return page;
    return nullptr;
}
