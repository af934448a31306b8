/*
 * Shows the customer's notices in a paged, grouped list with a bar under it that removes them all.
 * drawIt hangs the request, the drawing and the actions on the table, drawButtonView puts the bar
 * under it, and the first page is asked for last, when every hook is in place. Answers come back
 * through didLoadPage, and changes of the rows through reloadTableView. One notice leaves the list
 * before the shop has answered, all of them together only after its yes.
 */
#include "account/messages/message_notify_view_controller.h"

#include "account/messages/message_notify_cell.h"
#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "app/util/ex_util.h"
#include "routing/route_handler.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/paged_table.h"
#include "ui/drawer/drawer_controller.h"
#include "ui/style/decoration.h"

SCREEN(MessageNotifyViewController);

namespace {

constexpr double barHeight = 50;

QString customerPath(const char* call) {
    return QString("/index.php?com=customer&t=") + call;
}

void report(const char* label) {
    KQAnalytics::logEvent("Notifications", label);
}

Ref<View> band(double height, const Style& style) {
    const auto view = make<View>(QRectF(0, 0, Decoration::screenWidth(), height));
    view->setCss(style);
    return view;
}

// The time shown is that of the last notice in the group. In the first header, 40 high, the 15
// high text is centred at (40 - 15) / 2 = 12.5. Later headers start it at 0, as the footer of the
// group above already keeps 15 free.
Ref<View> timeHeader(const Json& group, int section) {
    const Ref<View> header = band(section == 0 ? 40 : 30, "#F5F6F8");
    header->addLabel({0, section == 0 ? 12.5 : 0, header->width(), 15}, "12,#9E9E9E,center",
                     group.at(group.count() - 1).safeString("time"));
    return header;
}

// A notice without a product ignores the tap. The title decides what is reported: "New PRICE"
// counts as Price_Drop, any other text as In_Stock, and a blank title opens the product
// unreported.
void openProduct(const Ref<Record>& notice) {
    const Json product = notice->json.safeDict("product");
    if (product.count() == 0) return;
    if (const QString title = notice->json.safeString("title"); !title.trimmed().isEmpty())
        report(title.contains(u"price", Qt::CaseInsensitive) ? "Price_Drop" : "In_Stock");
    RouteHandler::openProdDetailFromJson(product);
}

}  // namespace

void MessageNotifyViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("LABEL.NOTIFY.TITLE"));
    containerView()->setCss("#page");
    drawIt();
    drawButtonView();
    tableView_->loadFirstPage(PagedRows::Wait::PageLoading);
}

// A sideways drag belongs to the rows.
void MessageNotifyViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    if (const auto drawer = drawerController()) drawer->setOpenDrawerGestureModeMask(DrawerController::OpenNever);
}

// Gives back what viewWillAppear took, so that the drawer can be dragged open again on the next
// screen, and ends a row's editing.
void MessageNotifyViewController::viewWillDisappear(bool animated) {
    KelbViewController::viewWillDisappear(animated);
    tableView_->setEditing(false);
    if (const auto drawer = drawerController())
        drawer->setOpenDrawerGestureModeMask(DrawerController::OpenByPanOnCenter);
}

void MessageNotifyViewController::drawIt() {
    const QRectF frame = containerView()->bounds().adjusted(0, 0, 0, -barHeight);
    tableView_ = containerView()->addSubview(make<PagedTable>(
        frame, *this, PagedRows::Request(this, &MessageNotifyViewController::askPage), TableView::Kind::Grouped));
    tableView_->setIdentifier("Messages");
    tableView_->setCss("#page");
    tableView_->setSeparator({});
    tableView_->setDeceleration(ScrollView::Deceleration::Fast);
    tableView_->hasSections = true;
    tableView_->tellsFailedNextPage = true;
    tableView_->removal = RowAnimation::Fade;
    tableView_->useNoDatasView();
    tableView_->headerFor = &timeHeader;
    tableView_->footerFor = [](const Json&, int) { return band(15, "#page"); };
    // The frame is captured by copy, because heights are asked for long after drawIt has returned.
    tableView_->heightFor = [frame](const Json& notice) { return MessageNotifyCell::heightFor(notice, frame.width()); };
    tableView_->setCell<MessageNotifyCell>(
        [](MessageNotifyCell& cell, const Ref<Record>& notice) { cell.setItemSource(notice->json); });
    tableView_->setDeleteTitle(KQLanguage::get("DELETE"));
    tableView_->onDelete = {this, &MessageNotifyViewController::removeNotice};
    tableView_->onSelect = &openProduct;
    tableView_->onPage = {this, &MessageNotifyViewController::didLoadPage};
}

// Needs the table from drawIt, whose bottom edge and width place the bar. The bar starts
// invisible, since no rows are there yet.
void MessageNotifyViewController::drawButtonView() {
    removeAll_ = containerView()->addLabel({0, tableView_->bottom(), tableView_->width(), barHeight},
                                           "15,black,white,center", KQLanguage::get("LABEL.NOTIFY.REMOVE.ALL"));
    removeAll_->addLineUpDown();
    removeAll_->setAlpha(0);
    removeAll_->onTap(this, [this] {
        AlertUtils::confirm(KQLanguage::get("CONFIRM.NOTIFY.REMOVE.ALL"),
                            {this, &MessageNotifyViewController::removeAllNotify});
    });
    tableView_->onRowsChange = {this, &MessageNotifyViewController::reloadTableView};
}

// Runs through onRowsChange, so the methods that load or remove notices need not touch the bar
// themselves.
void MessageNotifyViewController::reloadTableView() {
    removeAll_->setAlpha(tableView_->rows()->isEmpty() ? 0 : 1);
}

// The list is tested first: while it is empty, isFirstTimeUse is not even asked, and the tip waits
// for a first page that has notices.
void MessageNotifyViewController::drawPrompt() {
    if (tableView_->rows()->isEmpty() || !EXUtil::isFirstTimeUse("MessageNotifyVC")) return;
    const double width = tableView_->width();
    // Starts without height at the top of the bar, because the height follows from the text, which
    // is fitted further down.
    popWin_ = containerView()->addSubview(make<View>(QRectF(0, removeAll_->y(), width, 0)));
    popWin_->setBackground(QColor::fromRgbF(0, 0, 0, 0.8));
    // The text leaves 10 free on its left and 40 for the closing glyph on its right: at a width of
    // 375 it runs from 10 to 335, where the glyph begins.
    const auto tip = popWin_->addSubview(make<HtmlLabel>(QRectF(10, 10, width - 50, 0)));
    tip->setHtml(KQLanguage::get("LABEL.FIRST.OPEN.MSG.NOTIFY"));
    tip->setCss("14,white,line0,lh1.2,fit");
    const auto close = Decoration::addGlyph(*popWin_, {width - 40, 0, 40, 40}, QChar(0xf00d), 14, Qt::white);
    close->setAlignment(Alignment::Center);
    close->setIdentifier("MessageTipClose");
    close->onTap(this, &MessageNotifyViewController::tapCloseLater);
    popWin_->setHeight(tip->bottom() + 10);
    popWin_->rtlChilds();
    // The slide is posted, so it begins after this call has placed the tip. It moves up by its own
    // height until it stands on the bar.
    MainQueue::post(this, [this] { animate(0.3, [this] { popWin_->setBottom(removeAll_->y()); }); });
}

// Slides the tip below the container's lower edge, and takes it out only when that movement has
// ended.
void MessageNotifyViewController::tapCloseLater() {
    animate(0.3, [this] { popWin_->setY(containerView()->height()); },
            {this, [this] { popWin_->removeFromSuperview(); }});
}

// Page 1 goes out as a POST and later pages as a GET, with the same path and parameter. The answer
// reaches the table through finish.
Ref<CloudFuture> MessageNotifyViewController::askPage(int page, const Finish& finish) {
    const QString path = customerPath("getMessageList");
    const Json params{{"page", page}};
    return page == 1 ? httpPost(path, params, finish) : httpGet(path, params, finish);
}

// A failed page leaves lastPage_ alone: after pages 1 and 2 and a failure of 3 it is still 2, the
// number that removeAllNotify hands back to the table.
void MessageNotifyViewController::didLoadPage(const PagedRows::Page& page) {
    if (!page.failed()) lastPage_ = page.number;
    if (page.isFirst) drawPrompt();
}

void MessageNotifyViewController::removeNotice(IndexPath path) {
    report("Remove");
    const Ref<Record> notice = tableView_->rowAt(path);
    // The path may no longer lead to a row, and then nothing is sent.
    if (!notice) return;
    // It is deleted also when the customer leaves at once.
    KQCloud::change(customerPath("deleteMessage"), {{"id", notice->json.safeString("id")}},
                    {.done = [] {}, .refused = tellRefusal, .unknown = {this, [this] { tableView_->refresh(); }}});
    // The row goes without waiting for the answer, which is why done has nothing to do. When the
    // outcome stays unknown, the refresh shows what the shop still has.
    tableView_->removeRowAt(path);
}

void MessageNotifyViewController::removeAllNotify() {
    report("Remove_All");
    // The progress display is put up while these arguments are built, so before the request
    // starts, and always takes it down whatever the outcome.
    changeByGet(customerPath("deleteAllMessage"), {},
                {.done = [this] { tableView_->setRows({}, lastPage_); },
                 .refused = tellRefusal,
                 .unknown = [this] { tableView_->refresh(); },
                 .always = [hud = showHUD()] { hud->hide(); }});
}
