#include "toolkit/web/web_plugin.h"

#include <QCoreApplication>
#include <QLibrary>

namespace {

std::atomic<bool> hasLoaded = false;

}  // namespace

const WebPlugin& WebPlugin::get() {
    QLibrary library(QCoreApplication::applicationDirPath() + "/kelbrin-web");
    const auto entry = reinterpret_cast<decltype(&kelbrinWebPlugin)>(library.resolve("kelbrinWebPlugin"));
    if (!entry) qFatal("A part of the program is missing. %s", qPrintable(library.errorString()));
    hasLoaded = true;
    return *entry();
}

bool WebPlugin::isLoaded() {
    return hasLoaded;
}
