/*
 * Collects category data for the files that ship with the app, in two separate jobs. One walks the
 * sorted category ids on a worker and logs two lists of pictures: those already in the table, then
 * one in which missing or repeated pictures give way to a product's. The other asks for the
 * category tree in each language and writes the replies to files.
 */
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/dev/dev_utils.h"
#include "app/net/kq_cloud.h"
#include "app/net/kq_img_handler.h"
#include "app/util/file_utils.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "platform/core/journal.h"
#include "platform/queues/clock.h"
#include "platform/queues/global_queue.h"
#include "platform/store/settings.h"
#include "platform/text/format.h"
#include "user/language/language_handler.h"

namespace {

// Id 12 with picture a.jpg gives "12":"a.jpg"; joined with commas, such lines can be pasted into a
// JSON object.
QString line(const QString& cateId, const QString& image) {
    return format("\"%@\":\"%@\"", cateId, image);
}

void logLines(const QString& heading, const QStringList& lines) {
    log(heading + u'\n' + lines.join(",\n"));
}

QString gridPath(const Json& imageUrl) {
    const QString prefix = "://" + Settings::text("hosts.images") + "/thumb/grid/";
    return KQImgHandler::changeImgSizeKey(imageUrl, "grid").remove("https" + prefix).remove("http" + prefix);
}

void logShippedImages(const QStringList& cateIds, const Json& images) {
    QStringList lines;
    for (const QString& id : cateIds)
        if (const QString image = images.safeString(id); !image.isEmpty()) lines.append(line(id, image));
    logLines("tmp:", lines);
}

// Where a category has no picture, or shares it with another, one of its products lends its own.
void logDistinctImages(const QStringList& cateIds, const Json& images) {
    QSet<QString> used;
    QStringList lines;
    for (const QString& id : cateIds) {
        // The shipped table holds whole addresses, while products' pictures are told apart by their paths.
        if (const QString image = images.safeString(id); !image.isEmpty() && !used.contains(gridPath(image))) {
            used.insert(gridPath(image));
            lines.append(line(id, image));
            continue;
        }
        log("query cate products : " + id);
        // This call waits for its reply, so the loop must stay off the main thread.
        const Json rows = KQCloud::get("/cdn.html?com=cate&t=showFilterProduct", Json{{"cate_id", id}}).rows();
        if (rows.count() == 0) {
            log("cate result count empty:" + id);
            continue;
        }
        lines.append(line(id, DevUtils::getAvaliableImgUrlFromResult(rows, used)));
        log(lines.last());
        // One second passes between requests to spare the server. A false result ends the walk
        // without the closing list.
        if (!Clock::sleep(1)) return;
    }
    logLines("All need add to cates:", lines);
}

}  // namespace

void DevUtils::outputAllCateImsg() {
    GlobalQueue::post([] {
        const Ref<CategoryGroup> tree = CateHandler::kelbCates();
        QStringList cateIds = tree ? tree->map.keys() : QStringList();
        // The order decides who keeps a shared picture: if 12 and 15 have the same one, 12 keeps
        // it and 15 borrows a product's. Sorting makes that the same on each run.
        cateIds.sort();
        const Json images = CateHandler::cateImgs();
        logShippedImages(cateIds, images);
        logDistinctImages(cateIds, images);
    });
}

QString DevUtils::getAvaliableImgUrlFromResult(const Json& rows, QSet<QString>& used) {
    QString chosen;
    for (const Json& row : rows) {
        const QString path = gridPath(row["image_url"]);
        if (path.isEmpty()) continue;
        const bool isUsed = used.contains(path);
        if (isUsed) log("Image repeated, taking the next one:" + path);
        // A free path replaces whatever was chosen before, a used one counts only while nothing is
        // chosen. With a used, b free, c used and d free the result is d; with all of them used it
        // is a.
        if (!isUsed || chosen.isEmpty()) chosen = path;
    }
    if (!chosen.isEmpty()) used.insert(chosen);
    return chosen;
}

void DevUtils::downRemoteCateDefines() {
    const QString host = IContext::getCtx()->envs->hostServer;
    for (const QString& key : LanguageHandler::getLanguageKeys()) {
        const QString address =
            format("%@/cdn.html?com=cate&t=getCatTree&lang=%@&v=%@", host, key, SmartCateHandler::shippedVersion);
        // Replies may arrive in any order, so each callback carries its own file name, such as
        // Cate-en.json. A failed request writes nothing and leaves a file from an earlier run
        // alone.
        KQCloud::get(address, [fileName = format("Cate-%@.json", key)](const Json& reply) {
            if (reply.isError()) return;
            if (FileUtils::writeTextToDocument(QString::fromUtf8(reply.serialize()), fileName))
                log("File written:" + fileName);
        });
    }
}
