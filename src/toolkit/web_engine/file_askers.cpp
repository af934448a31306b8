/*
 * A file goes to the last living page that has asked for its address; entries of deleted pages
 * leave at the next `add`.
 */
#include "toolkit/web_engine/file_askers.h"

void FileAskers::add(const QUrl& url, EnginePage& page) {
    askers_.removeIf([&](const auto& asker) { return !asker.second || (asker.second == &page && asker.first == url); });
    askers_.prepend({url, &page});
}

EnginePage* FileAskers::of(const QUrl& file) const {
    for (const auto& [url, page] : askers_)
        if (page && url == file) return page;
    return nullptr;
}
