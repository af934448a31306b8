/*
 * Puts a product into the device's search once a run. The entry point marks the SKU in the
 * session, then leaves the picture work to the global queue; the finished details return to the
 * main queue, where the entry is published. The product and the picture are captured by copy, so
 * the queued work does not lean on the caller's references.
 */
#include "routing/links/app_indexing_handler.h"

#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/net/kq_img_handler.h"
#include "app/util/text_util.h"
#include "platform/device/application.h"
#include "platform/device/device.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "toolkit/pictures/image.h"

namespace {

// The entries stay in memory for the whole run.
constexpr QSizeF thumbnailRoom(180, 180);

// Splits at spaces and drops the empty words that double spaces would leave.
QStringList wordsOf(const Json& product) {
    return product.kq_productName().split(u' ', Qt::SkipEmptyParts);
}

Json detailsOf(const Json& product, const Image& image) {
    Json details{{"contentType", "image"},
                 {"title", product.kq_productName()},
                 {"contentDescription", product.safeString("format_final_price")},
                 {"keywords", wordsOf(product) << product.kq_productSku()}};
    const QString address = TextUtil::fixUrlEncode4ImageUrl(product.safeString("image_url"));
    // The caller's picture wins; otherwise the cache is asked under the corrected address. If that
    // misses too, the details carry the address in place of the picture's data.
    const Image picture = image ? image : KQImgHandler::getImageFromCache(address);
    if (!picture) return details.set("thumbnailURL", address);
    // Proportions are kept and a small picture grows: 360 x 720 becomes 90 x 180, and 60 x 90
    // becomes 120 x 180.
    const Image thumbnail = picture.resized(picture.size().scaled(thumbnailRoom, Qt::KeepAspectRatio), 1);
    return details.set("thumbnailData", QString(thumbnail.png().toBase64()));
}

void publish(const Json& product, Json details) {
    const QString address = product.safeString("url").replace("//ios.", "//m.");
    // Gets the details as they are before the merge below, so without the three flags.
    if (IContext::debugLevel() > 10) Application::addToSearchIndex(address, "prods.index", details);

    QStringList keywords = wordsOf(product);
    keywords.removeDuplicates();
    details.merge({{"eligibleForHandoff", false}, {"eligibleForSearch", true}, {"eligibleForPublicIndexing", true}});
    Application::addActivity({AppIndexingHandler::activityKind, address, product.kq_productName(), keywords, details});
    IContext::debugLog("Searchable item indexed:" + product.kq_productSku());
}

}  // namespace

void AppIndexingHandler::addProdToAppIndexing(const Json& product, const Image& image) {
    if (!Device::current().isSystemAtLeast("9.0")) return;
    Json& indexed = IContext::getCtx()->session->indexedSKUS;
    const QString sku = product.kq_productSku();
    if (indexed.has(sku)) return IContext::debugLog(sku + " has been indexed");
    // Marked before the work is queued, so that a second call in the meantime stops above. No
    // later step takes the mark back.
    indexed.set(sku, "1");
    GlobalQueue::post([product, image] {
        MainQueue::post([product, details = detailsOf(product, image)] { publish(product, details); });
    });
}
