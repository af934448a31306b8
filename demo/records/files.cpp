#include "demo/records/files.h"

#include <QFile>

#include "platform/store/resources.h"

namespace {

QByteArray contentOf(const QString& path) {
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

Json required(const QString& name, const QByteArray& content) {
    const Json json = Json::parse(content);
    if (json.isAbsent()) qFatal("The demo shop cannot read %s", qPrintable(name));
    return json;
}

}  // namespace

QByteArray demoFile(const QString& name) {
    return contentOf(Resources::folder() + "/../demo-data/" + name);
}

Json demoJson(const QString& name) {
    return required(name, demoFile(name));
}

Json shippedJson(const QString& name) {
    return required(name, contentOf(Resources::folder() + "/data/" + name));
}
