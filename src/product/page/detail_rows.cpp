/*
 * Builds the plain rows of the product page from the product's record. The functions of DetailRows
 * each put together a finished view, sized from its content and mirrored for right to left, and
 * some return nullptr where the row would say nothing useful. Taps and choices go out through the
 * callbacks passed in or open a screen directly. DetailStockLine differs in that it lives on: its
 * text, colour and spinner change with each stock question.
 */
#include "product/page/detail_rows.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "catalog/list/list_mode_switcher.h"
#include "platform/device/device.h"
#include "product/options/option_look.h"
#include "product/options/warehouse_view.h"
#include "product/page/detail_links.h"
#include "reviews/prod_questions_view_controller.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"

namespace {

// Compared with the codes in the record; as the only warehouse it needs no row.
constexpr auto mainWarehouse = u"CN";
constexpr double bandHeight = 15;

// A developer who looks at another warehouse is not offered the main one.
Json offeredWarehouses(const Json& product, bool wasOpenedForWarehouse) {
    const Json all = product["warehouse"].toList();
    const bool isElsewhere = wasOpenedForWarehouse || product.safeString("cur_warehouse") != mainWarehouse;
    // The filter needs a debug level above 10, at least two warehouses and a page that is not on
    // the main one. With "CN" and "US" and the page on "US", only "US" is left; at level 10 or
    // below both stay.
    if (IContext::debugLevel() <= 10 || all.count() < 2 || !isElsewhere) return all;
    Json others = Json::list();
    for (const Json& entry : all)
        if (entry.safeString("warehouse") != mainWarehouse) others.append(entry);
    return others;
}

Ref<View> guaranteeRow(double width, const Callback<void(const QString&)>& onLink) {
    const auto row = make<View>(QRectF(0, bandHeight, width, 0));
    row->setIdentifier("GrantRow");
    // A tap on the row opens the guarantee, while a link inside the text goes to onLink.
    row->onTap([] { DetailLinks::tapGranDetail(); });
    const auto icon = row->addIcon("ic_guarantee", {10, 0, 62, 54});

    const int fontSize = Device::current().isPad() ? 16 : 14;
    const auto text = row->addSubview(make<HtmlLabel>(QRectF(icon->right() + 10, 0, width - icon->right() - 20, 40)));
    text->setCss({fontSize, "#ink", "center", "line0", "lh1.2", "interaction"});
    text->setLinkCss(fontSize, {0x3b, 0x59, 0x99});
    text->setHtml(KQLanguage::get("DETAIL.GUARA"));
    text->sizeToFit();
    text->onLink = [onLink](Label&, const QString& link) { onLink(link); };

    // The taller of icon and text decides. With an icon of 54 and a text of 40 the content takes
    // 54 and the row 69, which leaves a band of 15 below to match the 15 above.
    const double height = std::ceil(std::max(icon->height(), text->height()));
    // The width is cut to the content first, so that centring moves icon and text together.
    row->setSize({text->right() + 10, height + bandHeight});
    row->setCenterX(width / 2);
    icon->setCenterY(height / 2);
    text->setCenterY(height / 2);
    row->rtlChilds();
    return row;
}

void tapAskQuestion(const Json& product) {
    DetailRows::openQuestions(product, "Answer_Middle");
}

}  // namespace

Ref<View> DetailRows::drawSold(const Json& product) {
    const KQUser& user = *IContext::getCtx()->user;
    const bool isPresale = product.intValueForKey("isPresell") == 1;
    const bool isPreorder = product.intValueForKey("isBookingProduct") == 1;
    const int sold = product.intValueForKey("sold");
    // Nothing sold means no row for anyone. Otherwise dropshippers and wholesalers see the number
    // for any product, other customers just for a presale or a preorder.
    if (sold < 1 || !(user.isDropshipUser || user.isWholeSaler || isPresale || isPreorder)) return nullptr;

    const auto row = make<DetailFlow>();
    row->setHeight(DetailFlow::rowHeight);
    // A product that is both counts as a presale.
    row->addFlowSubject(isPresale ? "ON.ALERT" : isPreorder ? "PREORDER.COUNT" : "SOLD");
    row->addLabel({DetailFlow::contentX, 0, 100, row->height()}, "14,black", QString::number(sold))
        ->setIdentifier("ProdSold");
    row->addLineDown();
    row->rtlChilds();
    return row;
}

Ref<View> DetailRows::drawWarehouse(const Json& product, bool wasOpenedForWarehouse,
                                    const Callback<void(const QString&)>& onChange) {
    const Json warehouses = offeredWarehouses(product, wasOpenedForWarehouse);
    const QString current = product.safeString("cur_warehouse");
    // A single main warehouse, or a single one while the record names no current one, leaves
    // nothing to choose or tell. If the page was opened for a warehouse, even a single one is
    // shown.
    const bool goesWithoutSaying =
        warehouses.count() == 1 && (current.isEmpty() || current == mainWarehouse) && !wasOpenedForWarehouse;
    if (warehouses.count() == 0 || goesWithoutSaying) return nullptr;

    const auto row = make<DetailFlow>();
    row->setIdentifier("ProdWarehouses");
    row->addFlowSubject("SHIP.FROM");
    const auto chooser =
        row->addSubview(make<WarehouseView>(QRectF(DetailFlow::contentX, 10, row->width() - DetailFlow::contentX, 0)));
    chooser->onChange = onChange;
    chooser->setWarehouses(warehouses);
    chooser->setCurrentUse(current);
    // The chooser gets its height from the warehouses set above, and the row takes its own from
    // the chooser, so the sizes have to be settled in this order. The line below comes last, at
    // the final bottom.
    chooser->resizeHightToFitSubviews(10);
    chooser->rtlChilds();
    row->resizeHightToFitSubviews();
    row->addLineDown();
    row->rtlChilds();
    return row;
}

Ref<View> DetailRows::drawAskQuestion(const Json& product) {
    const auto row = make<DetailFlow>();
    row->addGrayBand(0);
    const auto line = row->addSubview(make<View>(QRectF(0, bandHeight, row->width(), DetailFlow::rowHeight)));
    line->setIdentifier("AskAQuestion");
    // The product is captured by value, because the tap comes long after this function has
    // returned.
    line->onTap([product] { tapAskQuestion(product); });
    const auto title =
        line->addLabel({10, 0, 0, line->height()}, "16,black,fitWidth", KQLanguage::get("ASK.A.QUESTION"));
    // The number stands right after the title, whose width follows the translated text. With no
    // questions it is left out rather than shown as (0).
    if (const int questions = product.safeIntKeyPath("discussion_num.text_num"); questions > 0)
        line->addLabel({title->right() + 5, 0, 100, line->height()}, "16,#aaaaaa", format("(%i)", questions));
    UIUtil::addArrow10(line);
    line->rtlChilds();
    // Covers the gray band as well as the line itself.
    row->setHeight(line->bottom());
    return row;
}

void DetailRows::openQuestions(const Json& product, const char* event) {
    KQAnalytics::logEvent(DetailFlow::analyPage, event);
    IContext::getCtx()->rootNavController->push(ProdQuestionsViewController::withProdJson(product));
}

Ref<View> DetailRows::drawRelates(const Json& product, int listStyle, const Callback<void(int)>& onListStyle,
                                  const Callback<void(const QString&)>& onLink) {
    // Without related products the guarantee is not drawn either, as both share this row.
    if (!TextUtil::isArrayNoNULL(product["relate"])) return nullptr;
    const auto row = make<DetailFlow>();
    const auto ground = row->addSubview(make<View>(row->bounds()));
    ground->setCss("#page");
    // The ground ends where the guarantee ends, and the guarantee's height depends on its text.
    // The title and the switch are therefore placed from that bottom: at 84 the title starts at 92
    // and the switch at 87.
    ground->setHeight(ground->addSubview(guaranteeRow(row->width(), onLink))->bottom());
    ground->addLineUpDown();

    const double y = ground->bottom();
    row->addLabel({10, y + 8, row->width() - 60, 30}, "16,black", KQLanguage::get("LABEL.DETAIL.ALSO.LIKE"));
    row->addSubview(make<ListModeSwitcher>(QRectF(row->width() - 40, y + 3, 40, 40), DetailFlow::analyPage, listStyle))
        ->onChange = onListStyle;
    row->setHeight(y + DetailFlow::rowHeight);
    row->addLineDown();
    row->rtlChilds();
    return row;
}

DetailStockLine::DetailStockLine() {
    setHeight(rowHeight);
    // Shows a loading text until the first setText or showChecking.
    lbStockShortInfo_ = addLabel({10, 0, width() - 20, rowHeight}, {14, plain, "line2"}, KQLanguage::get("LOADING"));
    lbStockShortInfo_->setIdentifier("ProdStock");
    lbStockShortInfo_->rtlToParent();
    addLineDown();
}

void DetailStockLine::showChecking() {
    // The text has to be set before the spinner is added, since setText removes a running spinner.
    setText(OptionLook::getPaddingLoading());
    const Ref<Spinner> spinner = lbStockShortInfo_->addSpin();
    spinner->setX(0);
    spinner->rtlToParent();
}

void DetailStockLine::setText(const QString& text) {
    // Whatever text arrives ends the checking, so callers need not stop the spinner themselves.
    // The colour stays as it was and has to be set apart.
    lbStockShortInfo_->removeSpin();
    lbStockShortInfo_->setText(text);
}

void DetailStockLine::setColor(QColor color) {
    lbStockShortInfo_->setColor(color);
}
