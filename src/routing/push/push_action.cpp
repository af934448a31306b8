/*
 * Turns the payload of a push into a screen. The fields are unwrapped first; then a deep link, if
 * there is one, wins over the type, whose row in the table below names the function to run. Most
 * of these functions take their argument from "p". pushMayNeedCustomer reads the payload by the
 * same steps but opens nothing, so both agree on what a push is.
 */
#include "routing/push/push_action.h"

#include "account/points/points_history_view_controller.h"
#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/util/app_utils.h"
#include "catalog/list/category_prods_view_controller.h"
#include "catalog/tree/cate_handler.h"
#include "community/media_topic_view_controller.h"
#include "home/menu/menu_key.h"
#include "orders/order_detail_view_controller.h"
#include "platform/text/links.h"
#include "promotions/deals/new_flash_deal_view_controller.h"
#include "promotions/lists/recommendation_view_controller.h"
#include "promotions/snap_up/rudiro_view_controller.h"
#include "routing/links/link_action.h"
#include "routing/route_handler.h"
#include "toolkit/screens/navigation_controller.h"

namespace {

void show(const Ref<ViewController>& screen) {
    IContext::getCtx()->rootNavController->push(screen, true);
}

void logPush(const QString& label) {
    KQAnalytics::logEvent("Push", label);
}

QString parameter(const Json& push) {
    return push["p"].toText();
}

void openCart(const Json&) {
    Notifications::post(Notify::centerNavTo, MenuKeyOrWishGroup(MenuKey::cart));
    logPush("Cart_Pull_Back");
}

void openOrder(const Json& push) {
    logPush("Order_Detail");
    RouteHandler::loginThenGoToVC(make<OrderDetailViewController>(parameter(push)));
}

void openCategory(const Json& push) {
    // An id that the category tree does not know opens nothing.
    if (const Ref<CateNode> node = CateHandler::getCate(parameter(push))) show(make<CategoryProdsViewController>(node));
}

void openSearch(const Json& push) {
    show(make<CategoryProdsViewController>(parameter(push), CategoryProdsViewController::ListMode::Search));
}

void openProduct(const Json& push) {
    logPush("Wish_Discount_Pull");
    RouteHandler::openProdDetail(parameter(push));
}

void openNewsletter(const Json& push) {
    // Text that is not a web address is dropped before the event is logged.
    if (!hasWebScheme(parameter(push))) return;
    LinkSteps::openWebPage(parameter(push));
    logPush("EDM");
}

void openForumPost(const Json& push) {
    logPush("Forum_Pull");
    // Here "p" holds the kind and "i" the id. An unknown kind is logged but opens nothing.
    const QString kind = parameter(push), id = push["i"].toText();
    if (kind == u"video") show(MediaTopicViewController::withVideoId(id, true));
    if (kind == u"image") show(MediaTopicViewController::withImageId(id, true));
    if (kind == u"text") show(MediaTopicViewController::withTopicId(id, true));
}

void openSnapUp(const Json&) {
    logPush("Rudiro_Time_Reach");
    // If the screen is already on top, a second one is not stacked over it.
    if (!IContext::getCtx()->rootNavController->top().as<RudiroViewController>()) show(make<RudiroViewController>());
}

void offerNewVersion(const Json& push) {
    // This row also gets ordinary messages without a type, so the beginning of the alert decides
    // whether the store opens.
    if (!push["aps"]["alert"].toText().startsWith("New version")) return;
    logPush("New_Version_Pull");
    AppUtils::openAppInStore();
}

struct PushType {
    const char* key;
    void (*open)(const Json& push);
    bool isAboutAccount = false;
};

// Keys are compared whole, so "p" and "ph" do not clash, and their order does not matter. The
// empty key stands for a push without a type.
constexpr PushType pushTypes[] = {
    {"c", openCart, true},
    {"o", openOrder, true},
    {"g", openCategory},
    {"s", openSearch},
    {"r", [](const Json&) { show(make<RecommendationViewController>()); }},
    {"f", [](const Json&) { show(make<FlashDealViewController>()); }},
    {"p", openProduct},
    {"w", openProduct},
    {"e", openNewsletter},
    {"t", openForumPost},
    {"ph", [](const Json&) { RouteHandler::loginThenGoToVC(make<PointsHistoryViewController>()); }, true},
    {"su", openSnapUp},
    {"", offerNewVersion},
};

// The fields may lie under "custom" and "a" or directly in the payload; the functions above see
// one form.
Json unwrapped(const Json& payload) {
    return payload.has("custom") ? payload["custom"]["a"].toDict() : payload;
}

QString linkOf(const Json& push) {
    return push["deeplink"].toText().trimmed();
}

// Points into the constant table, so the result stays valid; null means an unknown type.
const PushType* typeOf(const Json& push) {
    for (const PushType& type : pushTypes)
        if (push["t"].toText() == type.key) return &type;
    return nullptr;
}

}  // namespace

void handlePushAction(const Json& payload) {
    const Json push = unwrapped(payload);
    const QString link = linkOf(push);
    const PushType* type = typeOf(push);
    // A push that is only a message opens no screen, and leaves the customer where they are.
    if (!link.isEmpty() || (type && *type->key)) LinkSteps::uncoverStack();
    if (!link.isEmpty())
        RouteHandler::canHandelURLByString(link);
    else if (type)
        type->open(push);
}

bool pushMayNeedCustomer(const Json& payload) {
    const Json push = unwrapped(payload);
    const PushType* type = typeOf(push);
    // A link counts as yes without a look at where it leads, hence "may".
    return !linkOf(push).isEmpty() || (type && type->isAboutAccount);
}
