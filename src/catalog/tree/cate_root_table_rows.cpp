/*
 * Builds what the table displays for the active root: warehouse rows with a banner, brand rows
 * with up to two logos, category rows with a tile and name, and tappable section headers. Sizes
 * come from the table's current width, so that width has to be set before rows are filled. Taps on
 * warehouses and headers leave through onWarehouse and onCategory, while banners and brands open
 * their screens directly. Banners and brands are read from the session at the moment a row is
 * filled.
 */
#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "catalog/list/list_codes.h"
#include "catalog/tree/cate_root_table.h"
#include "catalog/tree/x_smart_cate.h"
#include "routing/route_handler.h"
#include "routing/web/web_view_controller.h"
#include "search/brands/brand_prods_view_controller.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/style/decoration.h"
#include "ui/widgets/reply_picture.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr double bannerTop = 60;
constexpr double bannerRatio = 0.8181818;

// An empty address does nothing, and a link for which the route handler answers yes does not get
// the web page pushed as well.
void tapDirectProd(const QString& address) {
    const Link link = Link::ofShop(address);
    if (address.isEmpty() || RouteHandler::canHandelURLByString(link)) return;
    IContext::getCtx()->rootNavController->push(make<WebViewController>(link), true);
}

}  // namespace

// At a width of 320 this gives 320 * 0.8181818 + 60, about 322. The picture is based on the
// narrower title, 300 wide and about 245 high, so it ends near 305 and leaves a gap below.
double CateRootTable::warehouseRowHeight() const {
    return width() * bannerRatio + bannerTop;
}

void CateRootTable::fillWarehouseRow(View& row, int index) {
    // Rows count from 0 but warehouses from 1: row 0 looks up warehouse 1 and hands 1 to
    // onWarehouse.
    const int warehouse = index + 1;
    const QString region = ListWarehouse::at(warehouse).label;
    const auto title = row.addSubview(make<Label>(QRectF(10, 10, width() - 20, 40)));
    title->setIdentifier("CateWarehouse_" + region);
    title->setCss("14,#ffffff,#accent,center");
    title->text("%@ %@", region, KQLanguage::get("DIRECT"));
    UIUtil::addArrow(title, Qt::white);
    title->rtlChilds();
    title->onTap(this, [this, warehouse] { onWarehouse(warehouse); });

    const Json banner = IContext::getCtx()->session->directHouseBanners[region];
    // A region without a banner keeps just its title; warehouseRowHeight() does not take that into
    // account.
    if (!banner.isDict()) return;
    const QRectF frame(10, bannerTop, title->width(), title->width() * bannerRatio);
    const auto picture = addReplyPicture(row, frame, banner.safeString("img"));
    picture->setIdentifier("CateBanner_" + region);
    picture->onTap(this, [link = banner.safeString("banner")] { tapDirectProd(link); });
}

void CateRootTable::fillBrandRow(View& row, int index) {
    const IContext* ctx = IContext::getCtx();
    const double margin = ctx->envs->isIPhoneBig ? 20 : 10;
    // Two logos and three margins share the width, with 100 as the cap: a width of 200 with margin
    // 10 gives 85, a width of 300 gives 100.
    const QSizeF size(std::min((width() - 3 * margin) / 2, 100.0), 45);
    for (const int column : {0, 1}) {
        // Row 3 shows brands 6 and 7. The row ends at the first missing brand, so an odd count
        // leaves one logo in the last row.
        const Json brand = ctx->session->brands.at(2 * index + column);
        if (brand.isNothing()) return;
        const QPointF origin(margin + column * (margin + 100), margin);
        const auto logo = addReplyPicture(row, {origin, size}, brand.safeString("image_url"));
        logo->setMode(ContentMode::Fit);
        logo->setIdentifier("CateBrand_" + brand.safeString("brand_id"));
        logo->onTap(this, [brand] { BrandProdsViewController::open(brand); });
    }
}

void CateRootTable::fillCategoryRow(Cell& cell, const XSmartCate& entry) {
    const auto row = cell.content();
    const bool isCurrent = entry.cateId == currentCateId_;

    const auto tile = row->addSubview(make<View>(QRectF(10, 10, 80, 80)));
    tile->setCss("#f9f9f9,4");
    tile->setClips(true);
    if (!entry.imgUrl.isEmpty())
        addReplyPicture(*tile, tile->bounds(), entry.imgUrl);
    else if (IContext::debugLevel() > 1)
        IContext::debugLog("Category has no image id:" + entry.cateId);

    // The name of the current row ends at width - 35, which keeps it clear of the glyph that
    // starts at width - 30. The same room is kept when the mark is an accessory.
    const double roomForMark = isCurrent ? 25 : 0;
    const auto name = row->addSubview(make<Label>(QRectF(100, 20, width() - 110 - roomForMark, 30)));
    name->setCss(isCurrent ? "16,#accent" : "16,#666666");
    name->setAlignment(Alignment::Left);
    name->setLines(4);
    name->setText(entry.name);
    // Must follow the text, font and line limit, since the fitted height depends on them.
    name->sizeToFit();

    cell.setChecked(isCurrent && checkMark_ == CheckMark::Accessory);
    if (isCurrent && checkMark_ == CheckMark::Label)
        Decoration::addGlyph(*row, {width() - 30, 0, 20, 100}, QChar(0xf00c), 14, UIUtil::appOrange);
}

Ref<View> CateRootTable::makeSectionHeader(const Ref<XSmartCate>& entry) {
    const auto header = make<View>(QRectF(0, 0, width(), headerHeight));
    header->setCss("#f7f7f7");
    // The handler holds its own reference, so the entry outlives a replacement of the loaded
    // categories while the header exists.
    header->onTap(this, [this, entry] { onCategory(*entry); });

    const auto title = header->addSubview(make<Label>(QRectF(10, 0, width() - 30, headerHeight)));
    title->setFont(Font::bold(14));
    title->setAlignment(Alignment::Left);
    title->setLines(2);
    title->setText(entry->name);
    Decoration::addArrow(*header, {width() - 20, 0, 20, headerHeight}, Glyph::angleRight, QColor(0xdd, 0xdd, 0xdd))
        ->setAlignment(Alignment::Left);
    UIUtil::addLine(header, headerHeight - 1);
    header->rtlChilds();
    return header;
}
