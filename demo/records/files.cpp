/*
 * Reads JSON from the demo's own folder or the app's data folder, both found from the resources
 * folder, and ends the process when a file gives no JSON.
 */
#include "demo/records/files.h"

#include "platform/store/resources.h"
#include "platform/store/whole_file.h"

namespace {

Json required(const QString& name, const QByteArray& content) {
    const Json json = Json::parse(content);
    // qFatal() does not return, so callers can use the result without a test.
    if (json.isAbsent()) qFatal("The demo shop cannot read %s", qPrintable(name));
    return json;
}

}  // namespace

QByteArray demoFile(const QString& name) {
    return WholeFile::read(Resources::folder() + "/../demo-data/" + name);
}

Json demoJson(const QString& name) {
    return required(name, demoFile(name));
}

Json shippedJson(const QString& name) {
    return required(name, WholeFile::read(Resources::folder() + "/data/" + name));
}
