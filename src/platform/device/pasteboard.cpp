#include "platform/device/pasteboard.h"

#include <QClipboard>
#include <QGuiApplication>

QString Pasteboard::text() {
    return QGuiApplication::clipboard()->text();
}

void Pasteboard::setText(const QString& text) {
    QGuiApplication::clipboard()->setText(text);
}
