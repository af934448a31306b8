#include "home/wishes/history_page.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/store/cache_handler.h"
#include "home/wishes/drawer_product_list.h"
#include "home/wishes/wish_drawer_look.h"
#include "platform/core/global_queue.h"
#include "platform/core/main_queue.h"
#include "platform/core/notifications.h"
#include "toolkit/controls/empty_view.h"
#include "ui/base/alert_utils.h"
#include "ui/widgets/kelb_label.h"

namespace {

constexpr int pageSize = 20;

Json readPage(Database& database, int page) {
    Json stored;
    database.run([&](Sql& sql) {
        stored = sql.rows("select json from history order by updateTime desc, rowid desc limit ?,?",
                          (page - 1) * pageSize, pageSize);
    });
    Json products = Json::list();
    for (const Json& row : stored)
        if (const Json product = Json::parse(row["json"].toText()); product.isDict()) products.append(product);
    return products;
}

// Answers as the shop does, so that the pages are counted like those of any other list.
Ref<CloudFuture> getHistoryDatas(int page, const KQCloud::Finish& finish) {
    const auto read = [stores = IContext::getCtx()->cacheHandler, page, finish] {
        const Json reply{{"code", "00"}, {"result", readPage(stores->mainDBQueue, page)}};
        MainQueue::post([finish, reply] { finish(reply); });
    };
    GlobalQueue::post(read, GlobalQueue::Priority::High);
    return make<CloudFuture>();
}

}  // namespace

HistoryPage::HistoryPage(QRectF frame, KelbViewController& screen) : View(frame) {
    setCss("#ffffff");
    drawTitleBar();
    const QRectF belowTitle = bounds().adjusted(0, WishDrawerLook::titleViewHeight(), 0, 0);
    list_ =
        addSubview(make<DrawerProductList>(belowTitle, screen, DrawerProductList::Look::HistoryRow, &getHistoryDatas));
    list_->setIdentifier("HistoryList");
    reloadPageHistory();
    Notifications::observe(Notify::historyProdAdded, this, &HistoryPage::onNotifyHistoryProdAdded);
    Notifications::observe(Notify::languageChange, this, &HistoryPage::onNotifyLanguageChange);
}

void HistoryPage::drawTitleBar() {
    const auto bar = addSubview(make<View>(QRectF(0, 0, width(), WishDrawerLook::titleViewHeight())));
    bar->setCss(WishDrawerLook::barStyle);
    bar->addLineDown();
    const auto title = bar->addSubview(make<KelbLabel>(QRectF(10, 0, width() - 10 - bar->height(), bar->height())));
    title->setCss("b14,black");
    title->setLangableText("MENU.HISTORY");
    const auto trash = WishDrawerLook::addTrashBox(*bar);
    trash->setIdentifier("HistoryClear");
    trash->onTap(this, &HistoryPage::tapTrashHistory);
    bar->rtlChilds();
}

void HistoryPage::reloadPageHistory() {
    list_->loadFirstPage();
}

void HistoryPage::tapTrashHistory() {
    AlertUtils::confirm(KQLanguage::get("CONFIRM.HISTORY.ISSURE"), {this, &HistoryPage::clearHistory});
}

void HistoryPage::clearHistory() {
    IContext::getCtx()->cacheHandler->mainDBQueue.run([](Sql& sql) { sql.exec("delete from history"); });
    reloadPageHistory();
}

// Workers post this too.
void HistoryPage::onNotifyHistoryProdAdded(const Json& product) {
    MainQueue::post(this, [this, product] { list_->putFirst(product); });
}

void HistoryPage::onNotifyLanguageChange() {
    EmptyView::of(list_)->check();
}
