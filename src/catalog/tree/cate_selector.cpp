/*
 * Runs the category panel: it is drawn once on first show, put on top of the controller's view,
 * fitted below the bar and slid open or shut. A tap on a root in the column fills the table beside
 * it; a tap on a category, or a second tap on an ordinary root, goes out through onChoose.
 * isShowing_ tells where the panel is heading and isPoping_ that it is still moving, and together
 * they decide which taps count. onChoose must be set before the panel is used.
 */
#include "catalog/tree/cate_selector.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "catalog/list/category_prods_view_controller.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/cate_root_column.h"
#include "catalog/tree/smart_cate_handler.h"
#include "toolkit/motion/animation.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/style/decoration.h"

namespace {

constexpr double animationSeconds = 0.3;
constexpr double closeButtonSide = 50;
// The category that the overseas warehouses stock.
constexpr auto warehouseCateId = "1729";

// Top ids are tried first, so an id that is both a root and a child of another root opens its own
// root. The second lookup falls back to the first root, so the result is null only when no roots
// are loaded.
Ref<XSmartCate> rootOf(const QString& cateId) {
    const auto root = SmartCateHandler::getSmartCateByTopCateId(cateId);
    return root ? root : SmartCateHandler::getSmartCateBySubCateId(cateId);
}

}  // namespace

CateSelector::CateSelector(KelbViewController* controller, const Look& look) : controller_(controller), look_(look) {}

void CateSelector::showCateSelector(const QString& currentCateId) {
    if (!controller_) return;
    if (!table_) drawCateSelector();
    KQAnalytics::logEvent("Categories");
    isShowing_ = isPoping_ = true;
    currentCateId_ = currentCateId;
    // Touches follow the order of the children, not the z position.
    controller_->view()->addSubview(this);
    // A closing slide may still be running when the panel is shown again, and it would work
    // against the opening one.
    removeAnimations(this);
    // The last close left the panel at its closed frame, so the full size has to be restored
    // before it is read as the target below.
    fitBelowBar();
    if (const auto root = rootOf(currentCateId)) showRootCate(root);

    const QRectF open = frame();
    setFrame(closedFrame());
    // hideCateSelector() fades the panel to 0 after closing.
    setAlpha(1);
    // If a close began during the opening, isShowing_ is already false here, and isPoping_ stays
    // set until that close has ended.
    animate(animationSeconds, [this, open] { setFrame(open); }, {this, [this](bool) { isPoping_ = !isShowing_; }});
}

void CateSelector::hideCateSelector() {
    if (isCloseBtnHideMode || !isShowing_) return;
    isShowing_ = false;
    isPoping_ = true;
    popFrame(closedFrame(), {this, [this] {
                                 animate(animationSeconds, [this] { setAlpha(0); });
                                 isPoping_ = false;
                             }});
}

void CateSelector::drawCateSelector() {
    setIdentifier("CateSelector");
    setWidth(IContext::getCtx()->envs->screenWidth);
    setBackground(Qt::white);
    setZPosition(look_.zPosition);
    setClips(true);

    column_ = addSubview(make<CateRootColumn>());
    column_->onRoot = {this, &CateSelector::tapRootCateView};
    // The height is 0 for now; fitBelowBar() sets it on each show, when the bar's position is
    // known.
    const QRectF beside(column_->right(), 0, width() - column_->right(), 0);
    table_ = addSubview(make<CateRootTable>(beside, look_.checkMark));
    table_->onCategory = {this, &CateSelector::choose};
    table_->onWarehouse = {this, &CateSelector::tapWarehouseCateJump};
    drawCloseButton();

    // Only the frames: mirroring turns a scroll view, which would stand the column on its head.
    if (isRTL())
        for (const auto& child : subviews()) child->setFrame(toRtlFrame(child));
}

void CateSelector::drawCloseButton() {
    closeBtn_ = addSubview(make<View>(QRectF(width() - closeButtonSide, 0, closeButtonSide, closeButtonSide)));
    closeBtn_->setIdentifier("CateSelectorClose");
    closeBtn_->onTap(this, &CateSelector::tapCloseCateView);
    const auto cross = Decoration::addGlyph(*closeBtn_, {10, 10, 30, 30}, QChar(0xf00d), 20, QColor(0xee, 0xee, 0xee));
    cross->setAlignment(Alignment::Center);
    cross->setBackground(QColor::fromRgbF(0, 0, 0, 0.3));
    cross->setCornerRadius(15);
}

void CateSelector::fitBelowBar() {
    const auto bar = controller_->topNavBar();
    const double top = bar ? bar->bottom() : 0;
    // With a bar ending at 64 on a screen 667 high, the panel starts at 64 and is 603 high. The
    // column, table and close button follow that height.
    setFrame({0, top, width(), IContext::getCtx()->envs->screenHeight - top});
    column_->setHeight(height());
    table_->setHeight(height());
    closeBtn_->setBottom(height());
}

// Dropping down starts from height 0. Sliding keeps the size and moves one width aside: for a
// width of 375, x is -375, or 375 when mirrored. The sideways case reads y() and size(), so
// fitBelowBar() has to run first.
QRectF CateSelector::closedFrame() const {
    if (!isShowFromLeft) return {0, 0, width(), 0};
    return {QPointF(look_.mirrorsSlide && isRTL() ? width() : -width(), y()), size()};
}

void CateSelector::showRootCate(const Ref<XSmartCate>& root) {
    KQAnalytics::logSmartCateTap("Categories", root);
    column_->activate(root->cateId);
    table_->show(root, currentCateId_);
}

// The first tap on a root shows it, and a tap on the root already shown chooses it. The direct and
// brand roots are excluded from that second step, as they are no categories to choose.
void CateSelector::tapRootCateView(const Ref<XSmartCate>& root) {
    if (isPoping_) return;
    const bool isDirect = root->cateId == QStringView(CateRootColumn::directId);
    if (isDirect) table_->initDirectBanners();
    if (!table_->root() || table_->root()->cateId != root->cateId) return showRootCate(root);
    if (!isDirect && root->cateId != QStringView(CateRootColumn::brandId)) choose(*root);
}

// Taps that arrive while the panel closes are dropped. The listener runs before the panel starts
// to close.
void CateSelector::choose(const XSmartCate& entry) {
    if (!isShowing_) return;
    onChoose(entry);
    if (!isShowFromLeft) hideCateSelector();
}

void CateSelector::tapWarehouseCateJump(int warehouse) {
    const auto node = CateHandler::getCate(warehouseCateId);
    // Without a node in the tree the list is made from the bare id. The warehouse is set before
    // the push, so the list has it when it appears.
    const auto list =
        node ? make<CategoryProdsViewController>(node) : make<CategoryProdsViewController>(QString(warehouseCateId));
    list->updateWarehouse(warehouse);
    IContext::getCtx()->rootNavController->push(list, true);
    hideCateSelector();
}

void CateSelector::tapCloseCateView() {
    if (!isCloseBtnHideMode) return hideCateSelector();
    // The controller is held weakly and may be gone, or may stand outside a navigation stack; then
    // nothing happens.
    if (const auto stack = controller_ ? controller_->navigationController() : nullptr) stack->pop(true);
}
