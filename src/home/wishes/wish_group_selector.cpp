/*
 * Drops a panel of wish groups out of a clipping fold and reports the chosen one through onChoose.
 * The first opening builds the panel with a loading row and asks the shop, and takeGroups then
 * puts the real rows in. Later openings reuse the panel unless it was marked dirty, which makes
 * showWishFilterView discard it and ask again. A row keeps its group's Json under groupKey, and
 * the highlighting compares that with currentId_. Deleting a group announces its products as
 * removed and then has the panel loaded anew.
 */
#include "home/wishes/wish_group_selector.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "app/util/text_util.h"
#include "home/wishes/wish_drawer_look.h"
#include "home/wishes/wish_handler.h"
#include "home/wishes/wish_pages.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/motion/animation.h"
#include "toolkit/pictures/image_view.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/widgets/reply_picture.h"

namespace {

constexpr auto defaultGroupId = "0";
constexpr auto groupKey = "group";
constexpr int nameTag = -1;
constexpr int trashTag = -2;
constexpr double rowHeight = 50;
constexpr double textX = 50;
constexpr double shadowHeight = 5;

Ref<Label> addFittedLabel(View& row, double x, const Style& style, const QString& text, double mostWidth) {
    const auto label = row.addSubview(make<Label>(QRectF(x, 0, 0, rowHeight)));
    label->css(style, "%@", text);
    label->fitWidth();
    // The label is as wide as its text but never wider than mostWidth, so neighbours can be placed
    // by its real width.
    label->setWidth(std::min(label->width(), mostWidth));
    return label;
}

void addRowLine(View& row) {
    // Begins under the name and stops 10 before the row's end: a row 320 wide gets a line of 260.
    row.addLine(textX, rowHeight - 1, row.width() - textX - 10, Decoration::hairline(), "#e6e6e6");
}

Ref<View> addLoadingRow(View& panel) {
    const double side = panel.height();
    const auto row = panel.addSubview(make<View>(panel.bounds()));
    row->addSubview(make<View>(QRectF(0, 0, side, side)))->addSpin();
    row->addSubview(make<Label>(QRectF(side, 0, row->width() - side, side)))
        ->css("12,black", "%@", KQLanguage::get("LOADING"));
    row->rtlChilds();
    return row;
}

}  // namespace

QString WishGroupSelector::idOf(const Json& group) {
    // Giving the absent group an id of its own lets it be compared with currentId_ like the
    // others.
    return group.isAbsent() ? WishPages::allGroups : group.safeString("id");
}

QString WishGroupSelector::nameOf(const Json& group) {
    return group.isAbsent() ? KQLanguage::get("ALL.CATE") : TextUtil::unescape(group.safeString("group_name"));
}

WishGroupSelector::WishGroupSelector(QRectF frame, KelbViewController& screen)
    : View(frame), screen_(&screen), currentId_(WishPages::allGroups) {
    setAutoresizing(FlexibleHeight);
    // The view keeps its full frame while closed, so it must not take the touches meant for what
    // lies beneath.
    setUserInteraction(false);
    mask_ = addSubview(make<View>(bounds()));
    mask_->setIdentifier("WishGroupsMask");
    mask_->setAutoresizing(FlexibleHeight);
    mask_->setBackground(QColor::fromRgbF(0, 0, 0, 0.05F));
    mask_->setAlpha(0);
    mask_->onTap(this, [this] { hideWishFilterView(); });

    fold_ = addSubview(make<View>(QRectF(0, 0, width(), 0)));
    // The fold starts with no height, and clipping is what hides the panel and the shadow while it
    // is closed.
    fold_->setClips(true);
    shadow_ = fold_->addIcon("detail_shadowDown.png", {0, 0, width(), shadowHeight});
    shadow_->setAlpha(0.6);
}

void WishGroupSelector::toggle() {
    isOpen_ ? hideWishFilterView() : showWishFilterView();
}

void WishGroupSelector::showWishFilterView() {
    if (isGroupDataDirty_ && panel_) {
        // Must come before isOpen_ is set, since discarding resets it along with the touches and
        // the mask. With panel_ empty, the loadPanel below then starts afresh.
        discardPanel();
        isGroupDataDirty_ = false;
    }
    isOpen_ = true;
    showWishMaskView();
    if (!panel_) loadPanel();
    // A new panel is just as high as its loading row. takeGroups unfolds it a second time once the
    // real height is known.
    unfoldTo(panel_->height());
}

void WishGroupSelector::showWishMaskView() {
    setUserInteraction(true);
    animate(WishDrawerLook::slideSeconds, [this] { mask_->setAlpha(1); });
}

void WishGroupSelector::hideWishFilterView(Callback<> finish) {
    // Cleared before the animation starts, so that groups arriving meanwhile do not unfold the
    // panel again. The panel itself is kept for the next opening.
    isOpen_ = false;
    setUserInteraction(false);
    const auto foldAway = [this] {
        fold_->setHeight(0);
        mask_->setAlpha(0);
    };
    animate(WishDrawerLook::slideSeconds, foldAway, [finish](bool) { finish(); });
}

void WishGroupSelector::discardPanel() {
    isOpen_ = false;
    setUserInteraction(false);
    mask_->setAlpha(0);
    fold_->setHeight(0);
    shadow_->setY(0);
    // panel_ is emptied here, and an answer still under way for the old panel no longer matches it
    // and is dropped in loadPanel.
    if (const auto panel = std::exchange(panel_, nullptr)) panel->removeFromSuperview();
}

void WishGroupSelector::unfoldTo(double panelHeight) {
    animate(WishDrawerLook::slideSeconds, [&] {
        // The shadow hangs below the panel, so a panel of 200 needs a fold of 205 with the shadow
        // at 200.
        fold_->setHeight(panelHeight + shadowHeight);
        shadow_->setY(panelHeight);
    });
}

void WishGroupSelector::loadPanel() {
    panel_ = fold_->addSubview(make<ScrollView>(QRectF(0, 0, width(), WishDrawerLook::titleViewHeight())));
    panel_->setIdentifier("WishGroups");
    panel_->setBackground(Qt::white);
    loadingRow_ = addLoadingRow(*panel_);
    const auto finish = [this, asking = Weak<ScrollView>(panel_)](const Json& reply) {
        // The panel may have been discarded or replaced since the asking, and only the one that
        // asked may take the groups.
        if (panel_ && asking.ref() == panel_) takeGroups(reply);
    };
    screen_->httpGet(groupsPath, WishHandler::deviceParams(), {this, finish});
}

void WishGroupSelector::takeGroups(const Json& reply) {
    loadingRow_->removeFromSuperview();
    if (reply.isError()) {
        isOpen_ = false;
        // The failed panel holds no groups, so the next opening has to replace it.
        isGroupDataDirty_ = true;
        return animate(WishDrawerLook::slideSeconds, [this] { fold_->setHeight(0); });
    }

    const Json groups = reply.rows();
    // The content height serves as the place for the next row and therefore starts at zero.
    panel_->setContentSize({width(), 0});
    drawAllRow();
    for (int index = 0; index < groups.count(); ++index) drawGroupRow(groups.at(index), index == groups.count() - 1);
    IContext::debugLog(format("wish group selector height:%f", panel_->contentSize().height()));
    // Never higher than the selector itself. Thirteen rows of 50 make 650, and in a height of 500
    // the panel stays at 500 and scrolls.
    panel_->setHeight(std::min(panel_->contentSize().height(), height()));
    hightlightCurrentGroup();
    // She may have closed it while it was loading. The rows are then ready but stay folded away.
    if (isOpen_) unfoldTo(panel_->height());
    // It may have been removed, though the answer was lost, or on another device.
    const auto isCurrent = [this](const Json& group) { return idOf(group) == currentId_; };
    // currentId_ is not changed here. The owner hears of "all groups" through onChoose, and
    // setCurrentGroup is what moves the mark.
    if (currentId_ != WishPages::allGroups && std::ranges::none_of(groups, isCurrent)) onChoose({});
}

Ref<View> WishGroupSelector::addRow(const Json& group) {
    // Each row goes where the content ends and then extends it: the first at 0, the second at 50,
    // after which the content is 100 high.
    const auto row = panel_->addSubview(make<View>(QRectF(0, panel_->contentSize().height(), width(), rowHeight)));
    panel_->setContentSize({width(), row->bottom()});
    row->S(groupKey, group);
    row->onTap(this, [this, group] { tapGroupRow(group); });
    return row;
}

void WishGroupSelector::drawAllRow() {
    const auto row = addRow({});
    addFittedLabel(*row, textX, "12,black", nameOf({}), width() - textX)->setTag(nameTag);
    addRowLine(*row);
    const auto edit = addFittedLabel(*row, 0, "12,#999999", format("- %@", KQLanguage::get("EDIT")), 140);
    edit->setWidth(edit->width() + 10);
    edit->setRight(width());
    edit->onTap(this, &WishGroupSelector::tapGroupEdit);
    row->rtlChilds();
}

void WishGroupSelector::drawGroupRow(const Json& group, bool isLast) {
    const auto row = addRow(group);
    addReplyPicture(*row, {10, 10, rowHeight - 20, rowHeight - 20}, group["cover"].at(0).toText(), ContentMode::Fit);
    // A long name gives way to the count and the bin.
    const double room = width() - textX - WishDrawerLook::titleViewHeight();
    // The count is measured first because the name gets what is left, and it takes its place only
    // when the name's width is known. In a row of 320 with a bin 44.5 wide the room is 225.5, so a
    // count of 30 leaves 190.5 for the name.
    const auto count = addFittedLabel(*row, 0, "12,#cccccc", format("(%i)", group.intValueForKey("total")), room);
    const auto name = addFittedLabel(*row, textX, "12,black", nameOf(group), room - 5 - count->width());
    name->setTag(nameTag);
    count->setX(name->right() + 5);
    if (!isLast) addRowLine(*row);

    // The default group gets no bin and so cannot be deleted from here.
    if (idOf(group) != defaultGroupId) {
        const auto box = WishDrawerLook::addTrashBox(*row);
        box->setIdentifier("WishGroupTrash" + idOf(group));
        box->setTag(trashTag);
        // The bin is there from the start and is only transparent outside the edit mode. As the
        // flag outlives the panel, a reloaded one shows its bins as before.
        box->setAlpha(isShowingTrash_);
        // The handler belongs to the box, so a strong reference in it would keep the box alive
        // through itself.
        box->onTap(this, [this, group, box = Weak<View>(box)] { tapTrashGroup(box.ref(), group); });
    }
    row->rtlChilds();
}

void WishGroupSelector::setCurrentGroup(const Json& group) {
    currentId_ = idOf(group);
    // Without a panel only the id is kept, and takeGroups colours the row later.
    if (panel_) hightlightCurrentGroup();
}

void WishGroupSelector::hightlightCurrentGroup() {
    for (const Ref<View>& row : panel_->subviews())
        if (const auto name = row->childWithTag(nameTag).as<Label>())
            name->setColor(idOf(row->V(groupKey).json()) == currentId_ ? QColor(0x0e, 0x81, 0xff) : Qt::black);
}

void WishGroupSelector::tapGroupRow(const Json& group) {
    hideWishFilterView();
    // A row without an id only closes the panel.
    if (idOf(group).isEmpty()) return;
    onChoose(group);
    KQAnalytics::logEvent("My_WishList", "Change_Group");
}

void WishGroupSelector::tapGroupEdit() {
    isShowingTrash_ = !isShowingTrash_;
    for (const Ref<View>& row : panel_->subviews())
        if (const auto box = row->childWithTag(trashTag)) box->setAlpha(isShowingTrash_);
}

void WishGroupSelector::tapTrashGroup(const Ref<View>& box, const Json& group) {
    // A group without products goes at once, since nothing in it could be lost.
    if (group.intValueForKey("total") <= 0) return doTrash(box, idOf(group));
    AlertUtils::confirm(KQLanguage::get("REMOVE.WISH.GROUP"), {this, [this, box, group] { doTrash(box, idOf(group)); }},
                        KQLanguage::get("REMOVE"));
}

// The hearts of the whole app must hear of it, also when this drawer has been replaced meanwhile.
void WishGroupSelector::doTrash(const Ref<View>& box, const QString& groupId) {
    box->addSpinWithMaskWhite();
    // Only this step is bound to the selector. didRemove captures no selector, so the products are
    // announced without it.
    const Callback<> removeRow{this, [this, groupId] { didRemoveGroup(groupId); }};
    const auto didRemove = [removeRow](const Json& reply) {
        KQAnalytics::logEvent("My_WishList", "Delete_Group");
        WishHandler::announceRemoved(reply.rows());
        removeRow();
    };
    // The group may be gone or not. The hearts and the panel are therefore both asked for again,
    // and no product is announced as removed.
    const auto lookAgain = [reload = Callback<>(this, &WishGroupSelector::reloadGroups)] {
        tellAnswerLost();
        WishHandler::lookAgain();
        reload();
    };
    KQCloud::change(
        "/index.php?com=customer&t=removeWishGroup", WishHandler::deviceParams().set("group_id", groupId),
        {.done = didRemove, .refused = tellRefusal, .unknown = lookAgain, .always = [box = Weak<View>(box)] {
             if (box) box->removeSpin();
         }});
}

void WishGroupSelector::reloadGroups() {
    isGroupDataDirty_ = true;
    // An open panel folds away first and then opens again, where the dirty mark makes it load. A
    // closed one waits for its next opening.
    if (isOpen_) hideWishFilterView({this, &WishGroupSelector::showWishFilterView});
}

void WishGroupSelector::didRemoveGroup(const QString& groupId) {
    reloadGroups();
    if (groupId == currentId_) onChoose({});
}
