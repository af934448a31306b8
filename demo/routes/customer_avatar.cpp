/*
 * Takes a customer's picture and serves it again. upload() keeps the bytes in the request's state
 * under a path and gives the customer its address; photo() finds them by that path.
 */
#include "demo/records/customers.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

constexpr auto photoFolder = "/images/customers/";

struct Photos {
    QHash<QString, QByteArray> byPath;
};

DemoReply upload(DemoCall& request) {
    DemoCustomer* customer = customerOf(request);
    if (!customer) return loginFirst(request);
    const QByteArray photo = request.file("avatar").bytes;
    if (photo.isEmpty()) return refusal(translated("The picture is missing.", request));

    // A new address each time, since the app keeps pictures by theirs.
    QHash<QString, QByteArray>& photos = request.state<Photos>().byPath;
    // Pictures are never removed here, so the count gives a new number each time: the first is
    // 1.jpg, the next 2.jpg.
    const QString path = photoFolder + QString::number(photos.size() + 1) + ".jpg";
    photos.insert(path, photo);
    customer->photoAddress = request.address("images", path);
    return success().set("avatar_url", customer->photoAddress);
}

DemoReply photo(DemoCall& request) {
    // value() gives empty bytes for an unknown path, and upload() refuses empty pictures, so empty
    // always means not found.
    const QByteArray bytes = request.state<Photos>().byPath.value(request.path());
    return bytes.isEmpty() ? DemoReply::notFound() : DemoReply("image/jpeg", bytes);
}

const ComRoutes routes("customer", {{"uploadAvatar", upload}});
const PathRoute uploaded("/images/customers/*", photo);

}  // namespace
