/*
 * Reads and writes the system's clipboard through Qt.
 */
#include "platform/device/pasteboard.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QImage>
#include <QMimeData>

QString Pasteboard::text() {
    // Other systems break lines in their own way.
    return QGuiApplication::clipboard()->text().replace("\r\n", "\n");
}

void Pasteboard::setText(const QString& text) {
    QGuiApplication::clipboard()->setText(text);
}

void Pasteboard::setTextAndPicture(const QString& text, const QImage& picture) {
    auto* const data = new QMimeData;
    // Both go into one entry, since a second call to the clipboard would replace the first.
    if (!text.isEmpty()) data->setText(text);
    if (!picture.isNull()) data->setImageData(picture);
    // The clipboard takes ownership of `data`, so it must not be deleted here.
    QGuiApplication::clipboard()->setMimeData(data);
}
