#pragma once

#include <QApplication>

#include "platform/core/per_app.h"
#include "platform/net/local_proxy.h"
#include "platform/queues/process.h"
#include "platform/store/folders.h"
#include "platform/store/secret_store.h"
#include "platform/store/settings.h"
#include "toolkit/window/desktop.h"

// Runs a measurement without a display and at double resolution, on that data folder and against the bench's shop.
inline void measureIn(const QString& folder, void (*measure)(), int& argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_SCALE_FACTOR", "2");
    prepareProcess();
    const auto application = Desktop::makeApplication(argc, argv);
    Folders::setRoot(folder);
    SecretStore::setCurrent(std::make_shared<MemorySecretStore>());
    LocalProxy::useFromEnvironment();
    Settings::set("kits.standIns", true);
    measure();
    closeApp();
}
