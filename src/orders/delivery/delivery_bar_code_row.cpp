/*
 * Builds a field, a scan button and a help link, and decides what a scanned code does. The
 * constructor fills the field with the order id; the button presents a reader, whose result comes
 * back through takeScannedCode and ends as an opened address, a call to the shop, a search or new
 * field text. code() reads the field afresh, so typed and scanned text reach the caller alike. The
 * two static helpers touch no state of the row.
 */
#include "orders/delivery/delivery_bar_code_row.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "catalog/list/category_prods_view_controller.h"
#include "platform/device/other_apps.h"
#include "routing/kq_zbar_reader_view_controller.h"
#include "routing/route_handler.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/text_field.h"
#include "toolkit/view/button.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/kq_ui_handler.h"

namespace {

// Anybody can print a code, and the call goes out with the customer's session.
void callOnceAgreed(const QString& path) {
    AlertUtils::confirm(path, [path] {
        // The progress display starts while these arguments are built, because the capture of the
        // last handler calls showHUD; the same handle hides it when that handler runs.
        KQCloud::changeByGet(path, Json::dict(),
                             {.done = [](const Json& reply) { AlertUtils::ok(reply.msg()); },
                              .refused = tellRefusal,
                              .unknown = tellAnswerLost,
                              .always = [hud = KQUIHandler::showHUD()] { hud->hide(); }});
    });
}

void searchSku(const QString& sku) {
    lookUp("/cdn.html?com=search&t=getSearchData", {{"keyword", sku}}, [sku](const Json& reply) {
        if (!reply.isOK()) return;
        // A single hit opens the product itself. No hit or several push the list, in search mode
        // with the same keyword.
        if (reply.rows().count() == 1) return RouteHandler::openProdDetail(reply.rows().at(0).kq_productId());
        IContext::getCtx()->rootNavController->push(make<CategoryProdsViewController>(sku, ProdListQuery::Mode::Search),
                                                    true);
    });
}

}  // namespace

DeliveryBarCodeRow::DeliveryBarCodeRow(double width, const QString& deliveryOrderId) : View(QRectF(0, 0, width, 0)) {
    // The row is created with no height, so clipping keeps its children out of sight until the row
    // is given one. They are laid out for fullHeight: the link starts at 60 and ends at 80.
    setClips(true);
    setIdentifier("BarCodeRow");
    field_ = addSubview(make<TextField>(QRectF(10, 10, width - 70, 40)));
    field_->setCss("#f4f4f4,6");
    field_->setAlignment(Alignment::Left);
    field_->capitals = Capitals::None;
    field_->returnKey = ReturnKey::Done;
    field_->setPlaceholder("  " + KQLanguage::get("BARCODE.TIPS"));
    field_->onChange = {this, &DeliveryBarCodeRow::fitFont};
    setCode(deliveryOrderId);

    const auto scan = addSubview(make<Button>(QRectF(width - 60, 0, 60, 60)));
    scan->setIdentifier("BarCodeScan");
    scan->setImage(Image::named("ico_confirmDelivery_scan"));
    scan->setInsets({10, 10, 10, 10});
    scan->onTap(this, &DeliveryBarCodeRow::showBarScanner);

    const auto help = addSubview(make<HtmlLabel>(QRectF(10, 60, width - 20, 20)));
    help->setCss("14,black,lh1.5,line0,interaction");
    help->setHtml(format("<a href='barcode'>%@</a>", KQLanguage::get("WHERE.BARCODE")));
    help->onLink = {this, [this](Label&, const QString& target) { openLink(target); }};
}

DeliveryBarCodeRow::~DeliveryBarCodeRow() = default;

// A field holding nothing but blanks counts as empty.
QString DeliveryBarCodeRow::code() const {
    return field_->text().trimmed();
}

// Fits the font itself, so the size is right whether or not the field reports a text that was set
// by code.
void DeliveryBarCodeRow::setCode(const QString& code) {
    field_->setText(code);
    fitFont();
}

void DeliveryBarCodeRow::fitFont() {
    field_->setFont(Font(field_->text().isEmpty() ? 12 : 18));
}

void DeliveryBarCodeRow::showBarScanner() {
    const auto reader = make<KQZBarReaderViewController>();
    reader->tipKey = "SCAN.TIPS";
    reader->onCode = {this, &DeliveryBarCodeRow::takeScannedCode};
    controller()->present(reader, false);
}

void DeliveryBarCodeRow::takeScannedCode(const QString& code) {
    IContext::debugLog(format("scaned bar code is:%@", code));
    if (code.startsWith(u"http://", Qt::CaseInsensitive))
        OtherApps::open(code);
    else if (code.startsWith(u"api://", Qt::CaseInsensitive) && IContext::debugLevel() > 10)
        callOnceAgreed(u'/' + code.mid(6));
    else if (code.startsWith(u"SKU") || code.startsWith(u"sku"))
        searchSku(code);
    else
        setCode(code);
}

void DeliveryBarCodeRow::openLink(const QString& target) {
    if (target == u"barcode") return showBarCodeTips();
    IContext::getCtx()->rootNavController->push(make<WebViewController>(target), true);
}

// Adds 100 on the left, on the right and below, but nothing above. A finder at (100, 200) of 200
// by 100 in a reader of 400 by 800 gives x 0, y 0.25, width 1 and height 0.25. Bounds without an
// area give an empty rectangle instead of a division by zero.
QRectF DeliveryBarCodeRow::getScanCrop(QRectF finder, QRectF readerBounds) {
    const double width = readerBounds.width(), height = readerBounds.height();
    if (width <= 0 || height <= 0) return {};
    return {(finder.x() - 100) / width, finder.y() / height, (finder.width() + 200) / width,
            (finder.height() + 100) / height};
}

void DeliveryBarCodeRow::addViewWithFrame(QRectF frame, ViewController& reader) {
    const auto shade = reader.view()->addSubview(make<View>(frame));
    shade->setBackground(Qt::black);
    shade->setAlpha(0.3);
}

// The browser gets this row as its delegate and asks it for the one picture, which is why the grid
// is off.
void DeliveryBarCodeRow::showBarCodeTips() {
    const PhotoBrowser::Options options{.showsActionButton = false, .hasGrid = false};
    const auto browser = make<PhotoBrowser>(this, options);
    browser->setTransition(ViewController::Transition::CrossDissolve);
    controller()->present(browser, true);
}
