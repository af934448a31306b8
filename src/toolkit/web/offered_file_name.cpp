#include "toolkit/web/offered_file_name.h"

#include <QRegularExpression>
#include <QStringDecoder>

namespace {

// In bytes. Disks take 255, and while a file is being written its name is longer.
constexpr qsizetype longest = 200;
constexpr qsizetype longestKind = 10;

QString plain(const QString& wanted) {
    // "gpj.exe" can read as "exe.jpg" by one of these.
    static const QRegularExpression unseenMarks(R"(\p{Cf}+)");
    // The desktop's dialogue takes what stands in quotes for the name. Memory sticks refuse most of the others.
    static const QRegularExpression specialSigns(R"([\p{Cc}\\/:*?"<>|]+)");
    // Of hidden files, and of another user's home.
    static const QRegularExpression front(R"(^[.~\s]+)");
    // By way of UTF-8, since no pattern finds anything in a text with half a character.
    return QString::fromUtf8(wanted.toUtf8()).remove(unseenMarks).replace(specialSigns, " ").simplified().remove(front);
}

}  // namespace

QString offeredFileName(const QString& wanted, const QString& site, bool isPdf) {
    QString name = plain(wanted);
    if (name.isEmpty()) name = plain(site);
    if (name.isEmpty()) name = "file";
    const qsizetype dot = name.lastIndexOf(u'.');
    QString kind = dot > 0 && name.size() - dot <= longestKind ? name.mid(dot) : QString();
    if (isPdf && kind.toLower() != u".pdf")
        kind = ".pdf";
    else
        name.chop(kind.size());
    // Leaves out the last character where it has room in part only.
    QStringDecoder wholeCharacters(QStringDecoder::Utf8);
    const QString shortName = wholeCharacters(name.toUtf8().left(longest - kind.toUtf8().size()));
    return shortName + kind;
}
