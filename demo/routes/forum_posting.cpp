/*
 * Takes new posts for the forum and serves the small pages around posting. The handlers for text,
 * pictures and videos each turn their parameters into a DemoPost and hand it to publish, which
 * checks login, title and product before the post joins DemoForum. The pages for the terms and for
 * creating a channel are fixed and store nothing.
 */
#include <QImage>
#include <QUrlQuery>

#include "demo/records/catalog.h"
#include "demo/records/categories.h"
#include "demo/records/customers.h"
#include "demo/records/language.h"
#include "demo/records/reviews.h"
#include "demo/records/titled_page.h"
#include "demo/routes.h"

namespace {

using Kind = DemoPost::Kind;

// The one of the product's department, where questions about it stand.
QString forumAbout(const DemoProduct& product) {
    // Keyed by the first id on the product's category path. Several departments share forum "24",
    // and a department not listed here goes to "40".
    static const QHash<QString, QString> forums{{"1100", "21"}, {"1729", "22"}, {"1400", "23"}, {"1200", "24"},
                                                {"1300", "24"}, {"1600", "24"}, {"1800", "24"}, {"1900", "24"},
                                                {"2000", "24"}, {"1696", "25"}, {"1500", "26"}};
    return forums.value(DemoCategories::path(product.categoryId).value(0), "40");
}

// Adds the post in the name of the customer, about the product that the request names.
DemoReply publish(DemoCall& request, DemoPost post) {
    const DemoCustomer* customer = customerOf(request);
    if (!customer) return loginFirst(request);
    // Picture posts use their text as the title, so a picture without words is refused here as
    // well.
    if (post.title.trimmed().isEmpty()) return refusal(translated("Please write a few words.", request));
    post.productId = request.param("products_id");
    // A post that names its forum needs no known product. Picture and video posts never name one,
    // so they must be about a product in the catalogue, and their forumId stays empty.
    if (post.forumId.isEmpty()) {
        const DemoProduct* product = request.state<DemoCatalog>().find(post.productId);
        if (!product) return refusal(translated("Which product or forum is this about?", request));
        if (post.kind == Kind::Text) post.forumId = forumAbout(*product);
    }

    // The message is built anew from the customer and the text, so the picture, its size and the
    // video code have to be copied over before it replaces the one in the post.
    DemoMessage message = DemoMessage::of(*customer, post.message.text);
    message.picture = post.message.picture;
    message.pictureSize = post.message.pictureSize;
    message.videoCode = post.message.videoCode;
    post.message = message;
    request.state<DemoForum>().add(post);
    return success(translated("Thank you for your post.", request));
}

DemoReply postTopic(DemoCall& request) {
    return publish(request, {.title = request.param("title"),
                             .message = {.text = request.param("content")},
                             .forumId = request.param("forum_id")});
}

DemoReply postImages(DemoCall& request) {
    // Of several names only the first counts: "a.jpg,b.jpg" gives "a.jpg".
    const QString name = request.param("imageNames").section(',', 0, 0);
    // A name that was never uploaded yields no bytes and thus a null image, the same as a file
    // that is no picture.
    const QImage photo = QImage::fromData(request.state<DemoUploads>().byName.value(name));
    if (photo.isNull()) return refusal(translated("The picture is missing.", request));
    const QString text = request.param("txtContent");
    return publish(
        request,
        {.kind = Kind::Image,
         .title = text,
         .message = {.text = text, .picture = DemoUploads::address(request, name), .pictureSize = photo.size()}});
}

DemoReply postVideos(DemoCall& request) {
    // Only the query is read: "?v=abc&t=5" gives "abc". A link that carries its code in the path
    // is refused.
    const QString code = QUrlQuery(QUrl(request.param("video_url").trimmed())).queryItemValue("v");
    if (code.isEmpty()) return refusal(translated("The link names no video.", request));
    return publish(request,
                   {.kind = Kind::Video, .title = request.param("video_title"), .message = {.videoCode = code}});
}

DemoReply terms(DemoCall&) {
    return titledPage("Terms of the forum",
                      "<p>Be kind. Post only what is your own, and no advertising.</p>"
                      "<p><a id='close' href='cancel:terms'>Close</a></p>");
}

DemoReply createChannel(DemoCall&) {
    // The link must match the path of createdRoute below.
    return DemoReply::page("<h1>Your channel</h1><p><a id='create' href='/channel_creation_done'>Create</a></p>");
}

DemoReply channelCreated(DemoCall&) {
    return DemoReply::page("<h1>Your channel is ready</h1>");
}

const ComRoutes forum("forum", {{"postTopic", postTopic}});
const ComRoutes review("review", {{"postImages", postImages}, {"postVideos", postVideos}});
const ComRoutes setting("setting", {{"showEULA", terms}});
const PathRoute createRoute("videoMobile", "/create_channel", createChannel);
const PathRoute createdRoute("videoMobile", "/channel_creation_done", channelCreated);

}  // namespace
