/*
 * Runs a drop-down filter panel whose rows, price footer and button bar are built on the first
 * show() and kept afterwards. A choice is written into the shared CateNewestModel and the labels
 * are redrawn. The list then hears of it through the cateFilterReload notification, or through the
 * delegate if a category came from the selector. Opening and closing are each a chain of two
 * animations. isAnimate_ blocks a second run meanwhile, and isShow_ lets a show() that arrives
 * during closing reopen the panel afterwards.
 */
#include "catalog/header/cate_newest.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "catalog/filter/cate_filter_footer.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/filter/filter_look.h"
#include "catalog/filter/list_bar.h"
#include "catalog/list/list_codes.h"
#include "catalog/tree/cate_selector.h"
#include "catalog/tree/x_smart_cate.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/motion/animation.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/style/decoration.h"

namespace {

constexpr double rowHeight = FilterLook::rowHeight;
constexpr double bottomHeight = 50;

QString orAll(const QString& text) {
    return text.isEmpty() ? KQLanguage::get("ALL") : text;
}

}  // namespace

// Starts with height 0 and clipping on, so nothing is visible until show() gives it a frame. The
// selector gets the largest float as its z position, which puts it above the panel's own 999.
CateNewest::CateNewest(KelbViewController* controller, const Ref<CateNewestModel>& model, const Ref<View>& followView)
    : View(QRectF(0, 0, Decoration::screenWidth(), 0)),
      newestModel_(model),
      followView_(followView),
      selector_(make<CateSelector>(controller, CateSelector::Look{.zPosition = std::numeric_limits<float>::max(),
                                                                  .checkMark = CateRootTable::CheckMark::Accessory})) {
    setClips(true);
    setZPosition(999);
    selector_->onChoose = {this, &CateNewest::doControllerGoCate};
}

void CateNewest::setNewSourceModel(const Ref<CateNewestModel>& model) {
    newestModel_ = model;
    // The footer exists only after the first show(). Before that, storing the model is enough,
    // because drawIt() hands it to the footer.
    if (priceAndSwitches_) priceAndSwitches_->setModel(model);
}

void CateNewest::disableCloseButton() {
    selector_->isCloseBtnHideMode = true;
}

// Runs once, from the first show(). The order matters: drawRowLeftTitle() places a row by whether
// categoryLabel_ is set, and drawBottomView() puts the bar at maxScrollHeight_, which must already
// include the attribute row.
void CateNewest::drawIt() {
    maskView_ = addSubview(make<View>(QRectF(0, 0, width(), IContext::getCtx()->envs->screenHeight)));
    maskView_->setBackground(QColor::fromRgbF(0, 0, 0, 0.3f));
    maskView_->setAlpha(0);
    maskView_->onTap(this, &CateNewest::hidden);

    const auto rows = addSubview(make<KeyboardScrollView>(QRectF(0, 0, width(), 0)));
    rows->setBackground(Qt::white);
    rowsScrollView_ = rows;
    const Json& list = newestModel_->cateListJson;
    // An empty name in the list result leaves the model's own name in place.
    if (const QString name = list.safeString("cate_name"); !name.isEmpty()) newestModel_->cateName = name;
    categoryLabel_ = drawRowLeftTitle("PanelCategory", "LABEL.BESTSELLING.CATE", {this, &CateNewest::openCategory});
    showCategory(newestModel_->cateName);
    if (list["attr"].toList().count() > 0) {
        attributeLabel_ =
            drawRowLeftTitle("PanelAttribute", "CATE.NEWEST.ATTRIBUTE", {this, &CateNewest::openAttributeList});
        redrawAttribute();
        maxScrollHeight_ += rowHeight;
    }
    priceAndSwitches_ = rows->addSubview(make<CateFilterFooter>(newestModel_, width()));
    priceAndSwitches_->setY(attributeLabel_ ? 2 * rowHeight : rowHeight);
    priceAndSwitches_->onChange = {this, &CateNewest::reloadCategoryProds};
    rows->fitContent();

    drawBottomView();
    addLineUp();
}

Ref<Label> CateNewest::drawRowLeftTitle(const QString& identifier, const char* titleKey, const Action& action) {
    // The first call finds categoryLabel_ still null and lands at 0; the attribute row then goes
    // one row down.
    const auto row =
        rowsScrollView_->addSubview(make<View>(QRectF(0, categoryLabel_ ? rowHeight : 0, width(), rowHeight)));
    row->setIdentifier(identifier);
    row->onTap(action);
    const auto title = row->addLabel({10, 0, 0, rowHeight}, "15,#3D464A,fitWidth", KQLanguage::get(titleKey));
    // The value is 200 wide unless a long title pushes its left edge. At width 375, a title ending
    // at 100 gives left 145 and width 200, and one ending at 180 gives left 185 and width 160.
    const double left = std::max(width() - 230, title->right() + 5);
    const auto value = row->addLabel({left, 0, width() - 30 - left, rowHeight}, "13,#CACACA,right");
    Decoration::addArrow(*row, {width() - 20, 0, 20, rowHeight}, Glyph::angleRight, QColor(0xc7, 0xc7, 0xcc));
    row->addLineDown();
    row->rtlChilds();
    return value;
}

void CateNewest::drawBottomView() {
    bottomView_ = addSubview(make<View>(QRectF(0, maxScrollHeight_, width(), 0)));
    bottomView_->setBackground(Qt::white);
    bottomView_->setAlpha(0);
    bottomView_->addLineUp()->setShadow(
        {.offset = {0, -2}, .radius = 1, .opacity = 0.8, .color = QColor::fromRgbF(0, 0, 0, 0.25f)});
    bottomView_->addLabel({10, 0, 150, bottomHeight}, "15,#CACACA", KQLanguage::get("CATE.NEWEST.RESET"))
        ->onTap(this, &CateNewest::tapResetAll);
    const auto done =
        bottomView_->addLabel({width() - 200, 0, 190, bottomHeight}, "b14,#accent,right", KQLanguage::get("DONE"));
    done->setIdentifier("PanelDone");
    done->onTap(this, &CateNewest::tapDone);
    bottomView_->rtlChilds();
}

void CateNewest::showCategory(const QString& name) {
    if (categoryLabel_) categoryLabel_->setText(orAll(name));
}

// Joins the "v" of the chosen values, as in "Red,Blue". With none chosen the joined text is empty
// and orAll() puts the ALL text there.
void CateNewest::redrawAttribute() {
    QStringList names;
    for (const Json::Entry& chosen : newestModel_->lastAttributeDic.entries())
        names.append(chosen.value.safeString("v"));
    if (attributeLabel_) attributeLabel_->setText(orAll(names.join(u',')));
}

void CateNewest::updateFrame() {
    // followView_ is measured in the screen's container but the panel in the screen's view, hence
    // the added bar height.
    const double top = followView_->bottom() + KelbNaviBar::barHeight;
    setFrame({0, top, width(), IContext::getCtx()->envs->screenHeight - top});
}

void CateNewest::show() {
    // Set before the animation check, so that a call during closing is not lost: hidden() looks at
    // it when it finishes.
    isShow_ = true;
    if (!maskView_) drawIt();
    if (std::exchange(isAnimate_, true)) return;
    // Needed at each opening, since hidden() leaves the height at 0 and the followed view may have
    // moved.
    updateFrame();
    slideRows(true, {this, [this] { slideBottomView(true, {this, [this] { isAnimate_ = false; }}); }});
}

void CateNewest::hidden() {
    // The mask is tested first, so a panel that was never drawn returns without setting
    // isAnimate_. Nothing would clear the flag then, and show() would stay blocked. A call during
    // a running animation is dropped.
    if (!maskView_ || std::exchange(isAnimate_, true)) return;
    endEditing();
    isShow_ = false;
    const Callback<> finish(this, [this] {
        setHeight(0);
        // Must be cleared before show(), which would otherwise return at its own check.
        isAnimate_ = false;
        // It was asked for again meanwhile.
        if (isShow_) show();
    });
    slideBottomView(false, {this, [this, finish] { slideRows(false, finish); }});
}

// `change` refers to locals, so animate() has to call it before this method returns. `then` runs
// later and is therefore copied into the completion.
void CateNewest::slideRows(bool isOpen, const Callback<>& then) {
    const auto change = [&] {
        maskView_->setAlpha(isOpen ? 1 : 0);
        rowsScrollView_->setHeight(isOpen ? maxScrollHeight_ : 0);
    };
    animate(0.3, change, [then] { then(); });
}

void CateNewest::slideBottomView(bool isOpen, const Callback<>& then) {
    const auto change = [&] {
        bottomView_->setAlpha(isOpen ? 1 : 0);
        bottomView_->setHeight(isOpen ? bottomHeight : 0);
    };
    // So short that it is practically a jump, but its completion still carries the chain on to the
    // next step.
    animate(0.01, change, [then] { then(); });
}

// With the keyboard up, a tap only closes the keyboard. Otherwise it toggles the selector, which
// opens at the model's defaultCateID.
void CateNewest::openCategory() {
    ListBar::logTap("Filter Category");
    if (Keyboard::isShowing()) return endEditing();
    if (selector_->isPoping()) return;
    selector_->isShowingCateSelector() ? selector_->hideCateSelector()
                                       : selector_->showCateSelector(newestModel_->defaultCateID);
}

void CateNewest::doControllerGoCate(const XSmartCate& entry) {
    // An entry named like the translated ALL changes the id but keeps the name: coming from
    // "Shoes", the row still reads "Shoes".
    const bool keepsName = entry.name == KQLanguage::get("ALL");
    newestModel_->chooseCategory(entry.cateId, keepsName ? newestModel_->cateName : entry.name);
    newestModel_->defaultCateID = entry.cateId;
    selector_->setCurrentCateId(entry.cateId);
    if (!keepsName) showCategory(entry.name);
    redrawAttribute();
    priceAndSwitches_->showChoices();
    if (delegate) delegate->filtrateSourceModel(newestModel_);
}

// Unlike doControllerGoCate(), this takes the name as it comes and posts the reload instead of
// calling the delegate.
void CateNewest::categoryChooseItem(const Json&, const QString& name, const QString& cateId) {
    newestModel_->chooseCategory(cateId, name);
    newestModel_->defaultCateID = cateId;
    showCategory(name);
    redrawAttribute();
    priceAndSwitches_->showChoices();
    reloadCategoryProds();
}

void CateNewest::openAttributeList() {
    ListBar::logTap("Filter Attribute");
    const auto chooser =
        make<AttributeViewController>(newestModel_->cateListJson["attr"], newestModel_->lastAttributeDic);
    chooser->setDelegate(this);
    IContext::getCtx()->rootNavController->push(chooser, true);
}

// The chooser files all values under the last group, so each is looked up in its own again.
void CateNewest::attributeViewChooseItems(const Json& chosenById) {
    Json chosen = chosenById;
    // Example: a group with "fi" 5 holds a value with "vi" 12. If 12 was chosen, its entry is
    // replaced by a copy of that value with filterId 5. Chosen ids found in no group stay as they
    // came.
    for (const Json& group : newestModel_->cateListJson["attr"])
        for (const Json& value : group["items"])
            if (const QString id = value.safeString("vi"); chosen.has(id))
                chosen.set(id, Json(value).set("filterId", group.safeString("fi")));
    attributeViewChooseItem(chosen, AttributeFilter::text(chosen));
}

// Keeps three forms of one choice in step: by id, as a list and as filter text. All are written
// before the reload is posted, because the notification carries this model.
void CateNewest::attributeViewChooseItem(const Json& chosenById, const QString& filterJson) {
    newestModel_->lastAttributeDic = chosenById;
    newestModel_->attributeNames = Json::list();
    for (const Json::Entry& entry : chosenById.entries()) newestModel_->attributeNames.append(entry.value);
    newestModel_->filterJson = filterJson;
    redrawAttribute();
    reloadCategoryProds();
}

void CateNewest::tapResetAll() {
    endEditing();
    ListBar::logTap("Filter Reset");
    showCategory(newestModel_->cateListJson.safeString("cate_name"));
    newestModel_->clearAttributes();
    redrawAttribute();
    priceAndSwitches_->showNoChoices();
    // Comes before the reload, since the owner resets the prices and switches here and the reload
    // should find them reset.
    if (delegate) delegate->filtrateReset();
    reloadCategoryProds();
}

void CateNewest::tapDone() {
    if (Keyboard::isShowing()) return endEditing();
    ListBar::logTap("Filter Done");
    // The pair holds copies, so `announced` keeps the old bounds even if priceRanking() changes
    // those in the model.
    const auto bounds = [this] { return std::pair(newestModel_->lastMinPrice, newestModel_->lastMaxPrice); };
    const auto announced = bounds();
    if (!priceAndSwitches_->priceRanking()) return;
    // What is left of a refused range counts from now on, and the list has not heard of it.
    if (bounds() != announced) reloadCategoryProds();
    if (delegate) delegate->doneHidden();
}

void CateNewest::reloadCategoryProds() {
    Notifications::post(Notify::cateFilterReload, newestModel_);
}
