/*
 * Loads the web engine from the library file that `hold` has opened, even if another has since
 * taken its path.
 */
#include "toolkit/web/web_plugin.h"

#include <QCoreApplication>
#include <QFile>
#include <QLibrary>

namespace {

std::atomic<bool> hasLoaded = false;

QFile& file() {
    static QFile file(QCoreApplication::applicationDirPath() + "/libkelbrin-web.so");
    return file;
}

}  // namespace

void WebPlugin::hold() {
    (void)file().open(QFile::ReadOnly);
}

const WebPlugin& WebPlugin::get() {
    // The descriptor still leads to the file opened first. One that isn't open has handle -1, so
    // the path serves.
    const QString held = QString("/proc/self/fd/%1").arg(file().handle());
    QLibrary library(QFile::exists(held) ? held : file().fileName());
    const auto entry = reinterpret_cast<decltype(&kelbrinWebPlugin)>(library.resolve("kelbrinWebPlugin"));
    if (!entry) qFatal("A part of the program is missing. %s", qPrintable(library.errorString()));
    hasLoaded = true;
    return *entry();
}

bool WebPlugin::isLoaded() {
    return hasLoaded;
}
