/*
 * Lays out a product's category path as tappable labels in one scrolling line, followed by the
 * product id and, given a promotion address, a badge. Each part is placed at end_, then moves end_
 * to its own right edge and joins parts_, so the order of the calls in drawIt is the order on
 * screen. If the parts outgrow the bar, scrollToLastParts uses both to bring the end of the line
 * into sight.
 */
#include "catalog/tree/cate_path_view.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "catalog/tree/cate_handler.h"
#include "promotions/edm_page_web_view_controller.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/rich_text.h"
#include "ui/base/errands.h"
#include "ui/drawer/rtl_helper.h"
#include "ui/style/decoration.h"

namespace {

constexpr double margin = 10;
constexpr double barHeight = 35;
constexpr double heightWithoutPath = 10;
constexpr double unlimitedWidth = 1000;
// From this length on a path is likely to name categories twice.
constexpr int longPath = 7;
constexpr QColor linkGray(0xaa, 0xaa, 0xaa);
constexpr auto analyPage = "Product_Detail";

}  // namespace

CatePathView::CatePathView(const Json& product, const QString& edmUrl)
    : ScrollView(QRectF(margin, 0, IContext::getCtx()->envs->screenWidth - 2 * margin, barHeight)),
      idText_("ID" + product.kq_productId()),
      edmUrl_(edmUrl) {
    setIndicators(false);
    drawIt(product.safeString("cate_path"));
}

void CatePathView::drawIt(const QString& catePath) {
    QStringList cateIds = catePath.split(u'-');
    // Keeps the first of equal ids: "1-2-3-4-1-2-5" has seven parts and becomes 1, 2, 3, 4, 5.
    // Shorter paths are drawn as they come.
    if (cateIds.size() >= longPath) cateIds.removeDuplicates();
    for (const QString& cateId : cateIds)
        if (const Ref<CateNode> category = CateHandler::getCate(cateId)) addCrumb(*category);

    addLinkLabel(RichText(idText_, {.color = linkGray, .link = idText_}))->onLink = {this,
                                                                                     &CatePathView::tapCatePathSKU};
    if (TextUtil::isNotEmpty(edmUrl_)) addHotBadge();

    // Has to come before setContentSize, which takes over the height of the bar.
    if (TextUtil::isEmpty(catePath)) setHeight(heightWithoutPath);
    setContentSize({end_, height()});
    if (end_ > width()) scrollToLastParts();
}

void CatePathView::addCrumb(const CateNode& category) {
    const RichText name(
        category.name,
        {.color = linkGray, .underline = true, .underlineColor = QColor(0xcc, 0xcc, 0xcc), .link = category.nodeId});
    // In a right-to-left language a name in left-to-right script gets its separator in front,
    // pointing the other way. The separator lies outside the styled name and so carries no link.
    const bool isAgainstReading = RTLHelper::isRTL() && !RTLHelper::isRTLString(category.name);
    const RichText text = isAgainstReading ? RichText(" < ").append(name) : RichText(name).append(" > ");
    addLinkLabel(text)->onLink = {this, [this](Label&, const QString& cateId) { tapCatePathJump(cateId); }};
}

Ref<Label> CatePathView::addLinkLabel(const RichText& text) {
    // Starts far wider than needed so that the text stays on one line; sizeToFit then cuts the
    // label to its text. The full bar height is restored after that, and end_ is read last, from
    // the final width.
    const auto label = addSubview(make<Label>(QRectF(end_, 0, unlimitedWidth, barHeight)));
    label->setCss("14,black");
    label->setRichText(text);
    label->setUserInteraction(true);
    label->sizeToFit();
    label->setHeight(barHeight);
    parts_.append(label);
    end_ = label->right();
    return label;
}

void CatePathView::addHotBadge() {
    const QColor red(0xce, 0x02, 0x0b);
    const auto badge = addSubview(make<Label>(QRectF(end_ + 5, 6, unlimitedWidth, barHeight - 12)));
    badge->setText(KQLanguage::get("MENU.HOT"));
    badge->setCssa({14, red, "fitWidth10", Style::Border{red, Decoration::hairline()}, 6, "center"});
    badge->onTap(this, &CatePathView::tapEdmPage);
    parts_.append(badge);
    end_ = badge->right();
}

// The bar begins with a whole part, the first from which on the rest is in sight.
void CatePathView::scrollToLastParts() {
    // With a width of 300, parts at 0, 120 and 250 and an end at 500, the remainders are 500, 380
    // and 250, so the third part is chosen. If even the last part is wider than the bar, nothing
    // is found and the line stays at its beginning.
    const auto first = std::ranges::find_if(parts_, [&](const Ref<View>& part) { return end_ - part->x() <= width(); });
    if (first == parts_.end()) return;
    // Widens the content so that the offset can be reached: in the same example 250 + 300 + 10 =
    // 560 allows an offset of 250, where a content of 500 would end at 200.
    setContentSize({(*first)->x() + width() + margin, barHeight});
    setContentOffset({(*first)->x(), 0});
}

void CatePathView::tapCatePathJump(const QString& cateId) {
    KQAnalytics::logEvent(analyPage, "Cate_Path_Category");
    // Looked up again, since the tree may have been replaced after the crumb was drawn. The event
    // is logged even if the category is gone.
    const Ref<CateNode> category = CateHandler::getCate(cateId);
    if (!category) return;
    IContext::getCtx()->session->lastListCateId = cateId;
    CateHandler::openCate(category);
}

void CatePathView::tapCatePathSKU() {
    KQAnalytics::logEvent(analyPage, "Cate_Path_SKU");
    copyAndTell(idText_);
}

void CatePathView::tapEdmPage() {
    KQAnalytics::logEvent(analyPage, "Edm_Jump");
    IContext::getCtx()->rootNavController->push(make<EDMPageWebViewController>(edmUrl_));
}
