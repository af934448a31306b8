/*
 * Runs the selecting mode over the products of one wish group and carries out what its bar offers.
 * doEdit reloads the list so that decorate can lay a check box over the cells, and the ticks are
 * written into the rows' own Json, where demandSelection finds them again. A move is handed on as
 * a notification, while removing, renaming and deleting go through send, which deals with refusals
 * and lost answers in one place. The bar's actions read group_ without a check, so setGroup must
 * come before they can be tapped.
 */
#include "home/wishes/wish_group_editor.h"

#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "home/wishes/wish_batch.h"
#include "home/wishes/wish_group.h"
#include "home/wishes/wish_group_selector.h"
#include "home/wishes/wish_handler.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/action_sheet.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/text_field.h"
#include "toolkit/touch/recognizer.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/paged_products.h"
#include "ui/widgets/check_box.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr int checkBoxTag = -11;
constexpr int veilTag = -12;
// The mark lives in the record and not in the cell, so it outlasts the cell's reuse. A row without
// the key counts as not selected.
constexpr auto markKey = "ios.checked";
constexpr double barHeight = 50;

bool isSelected(const Record& row) {
    return row.json.safeString(markKey) == u"1";
}

void leaveDeleted(const Weak<KelbViewController>& screen) {
    AlertUtils::ok(KQLanguage::get("MSG.WISHLIST.DELETE.OK"));
    // The screen may have gone by the time the shop answers. The message and the reload of the
    // groups are due even then, and only the way back to the root needs the screen.
    if (const auto stack = screen ? screen->navigationController() : nullptr) stack->popToRoot(true);
    Notifications::post(Notify::wishGroupReload);
}

QStringList getSelectedIds(const QList<Json>& selection) {
    QStringList ids;
    for (const Json& product : selection) ids.append(product.safeString("products_id"));
    return ids;
}

}  // namespace

WishGroupEditor::WishGroupEditor(KelbViewController* screen, const Ref<PagedProducts>& list)
    : screen_(screen), list_(list) {}

void WishGroupEditor::setGroup(const Ref<WishGroup>& group) {
    group_ = group;
    // The doubt belonged to the group shown before.
    isInDoubt_ = false;
    if (isSelecting_) doCancel();
}

void WishGroupEditor::doEdit() {
    // Set before the reload, because decorate reads it while the cells are filled again.
    isSelecting_ = true;
    list_->reload();
    showBottomBar();
}

// Needs the bar that doEdit builds, which is why setGroup calls it only while selecting.
void WishGroupEditor::doCancel() {
    isSelecting_ = false;
    list_->reload();
    hideBottomBar();
}

void WishGroupEditor::decorate(View& cell, const Ref<Record>& row) {
    // Cells are reused, so the veil and box of an earlier row go first, also when browsing.
    // Otherwise they would pile up or stay behind after the selecting has ended.
    cell.removeChildByTag(checkBoxTag);
    cell.removeChildByTag(veilTag);
    if (!isSelecting_) return;

    const auto veil = cell.addSubview(make<View>(cell.bounds()));
    veil->setTag(veilTag);
    veil->setBackground(QColor::fromRgbF(0, 0, 0, 0.1f));
    const auto box = cell.addSubview(make<CheckBox>(QRectF(0, 0, 40, 40)));
    box->setTag(checkBoxTag);
    box->setIdentifier("WishCheck" + row->json.safeString("products_id"));
    box->setOn(isSelected(*row));
    // The callback holds the record, not the cell, so a tick reaches the right product whatever
    // the cell shows later.
    box->onChange = [row](bool on) { row->json.set(markKey, on ? "1" : "0"); };

    for (const Ref<View>& view : {veil, Ref<View>(box)}) {
        view->setAlpha(0);
        animate(0.5, [&] { view->setAlpha(1); });
    }
}

void WishGroupEditor::flip(const Ref<Record>& row) {
    // The change goes through the check box, whose callback writes the mark. A row without a cell
    // or a box at the moment stays as it is.
    const Ref<Cell> cell = list_->cellAt(int(list_->rows()->records.indexOf(row)));
    if (const auto box = cell ? cell->viewWithTag(checkBoxTag).as<CheckBox>() : nullptr)
        box->setOnAndFireCallback(!box->isOn());
}

void WishGroupEditor::showBottomBar() {
    const Ref<View> page = screen_->view();
    if (!bottomBar_) {
        // Built once and placed just below the page's lower edge, from where slideBar brings it
        // up.
        bottomBar_ = page->addSubview(make<View>(QRectF(0, page->height(), page->width(), barHeight)));
        bottomBar_->setCss("#f3f6f8");
        UIUtil::addLine(bottomBar_, 0);
        addBarButton("MOVE", 10, 110, &WishGroupEditor::tapBatchMove);
        addBarButton("REMOVE", 130, 110, &WishGroupEditor::tapBatchRemove);
        addBarButton("MORE", page->width() - 70, 60, &WishGroupEditor::tapMore);
    }
    page->bringToFront(bottomBar_);
    slideBar(barHeight, 0.3);
}

void WishGroupEditor::hideBottomBar() {
    slideBar(0, 0.5);
}

void WishGroupEditor::addBarButton(const char* titleKey, double x, double width, void (WishGroupEditor::*action)()) {
    const auto button = bottomBar_->addLabel({x, 10, width, 30}, "14,black,center", KQLanguage::get(titleKey));
    // The text gets 4 less than the button, so a width of 110 leaves 106 for a long translation.
    button->autoFontSizeFix(int(width) - 4, 14);
    button->setBackground(QColor(0xd8, 0xdd, 0xe0));
    button->setCornerRadius(4);
    button->setClips(true);
    button->setFrame(button->isRTL() ? button->toRtlFrame(button) : button->frame());
    button->onTap(this, [this, action](Recognizer& tap) {
        UIUtil::aniClickDown(tap.view());
        (this->*action)();
    });
}

void WishGroupEditor::slideBar(double shownHeight, double seconds) {
    // The list ends where the bar begins, and both move in one animation so that no gap opens. On
    // a page 700 high with the list at 44, showing 50 puts the bar at 650 and makes the list 606
    // high. Showing 0 gives 700 and 656.
    animate(seconds, [&] {
        bottomBar_->setY(screen_->view()->height() - shownHeight);
        list_->setHeight(bottomBar_->y() - list_->y());
    });
}

QList<Json> WishGroupEditor::demandSelection() const {
    QList<Json> products;
    // Looks through the loaded records and not the cells, so ticked products that have been
    // scrolled away count too.
    for (const Ref<Record>& row : list_->rows()->records)
        if (isSelected(*row)) products.append(row->json);
    if (products.isEmpty()) AlertUtils::error(KQLanguage::get("MSG.WISHLIST.NOPROD.MOVE"));
    return products;
}

void WishGroupEditor::tapBatchMove() {
    const QList<Json> products = demandSelection();
    if (products.isEmpty()) return;
    // Nothing is sent to the shop here. The batch carries the ids as one text such as "12,15", the
    // group they leave and the picture of the last chosen product, and the listeners of wishEdit
    // take it from there.
    const auto batch = make<WishBatch>();
    batch->batchProdIds = getSelectedIds(products).join(u',');
    batch->fromGroupId = group_->groupId;
    batch->batchMainCover = products.last().safeString("image_url");
    Notifications::post(Notify::wishEdit, batch);
}

void WishGroupEditor::tapBatchRemove() {
    const QStringList ids = getSelectedIds(demandSelection());
    if (ids.isEmpty()) return;
    // The ids are fixed before the question is asked, so what she confirms is what was ticked at
    // that time.
    AlertUtils::confirm(KQLanguage::get("MSG.WISHLIST.REMOVE.PROD"), {this, [this, ids] { remove(ids); }},
                        KQLanguage::get("REMOVE"));
}

void WishGroupEditor::remove(const QStringList& ids) {
    // The callback captures the ids and a weak list but not the editor, so the hearts and the
    // groups hear of the removal even after the editor has gone.
    send("deleteWishlist", {{"products_id", ids.join(u',')}},
         [ids, list = Weak<PagedProducts>(list_)](const Json& reply) {
             WishHandler::announceRemoved(ids);
             AlertUtils::ok(reply.msg());
             if (list) {
                 // They must not stay, should the reload fail.
                 for (const QString& id : ids) list->removeRowWithId(id);
                 list->refresh(PagedRows::Wait::Unseen);
             }
             Notifications::post(Notify::wishGroupReload);
         });
}

void WishGroupEditor::tapMore() {
    const auto sheet = make<ActionSheet>(KQLanguage::get("LABEL.WISHLIST.MOREACTS"));
    sheet->addAction(KQLanguage::get("LABEL.WISHLIST.RENAME"), {this, &WishGroupEditor::renameList});
    sheet->addAction(KQLanguage::get("LABEL.WISHLIST.DELETE"), {this, &WishGroupEditor::askToDeleteList});
    sheet->setCancel(KQLanguage::get("CANCEL"));
    sheet->show(screen_->view());
}

void WishGroupEditor::renameList() {
    const auto alert = make<Alert>(KQLanguage::get("LABEL.WISHLIST.ENTERNAME"), "");
    const Ref<TextField> field = alert->addField(group_->name);
    field->setIdentifier("WishGroupName");
    alert->addCancel(KQLanguage::get("CANCEL"));
    alert->addAction(KQLanguage::get("LABEL.WISHLIST.RENAME"), {this, [this, field] { doRename(field->text()); }});
    alert->show();
}

void WishGroupEditor::doRename(const QString& name) {
    // Only the check is trimmed. The name goes to the shop as it was typed, with any spaces around
    // it.
    if (name.trimmed().isEmpty()) return (void)AlertUtils::error(KQLanguage::get("LABEL.WISHLIST.NEWNAME"));
    send("renameWishGroup", {{"group_id", group_->groupId}, {"name", name}},
         [name, group = group_, self = weak(this)](const Json& reply) {
             AlertUtils::ok(reply.msg());
             Notifications::post(Notify::wishGroupReload);
             // The editor may show another group by now, whose title must not take this name.
             if (self && self->screen_ && self->group_ == group) self->screen_->setNaviTitle(name);
         });
}

void WishGroupEditor::askToDeleteList() {
    // A list that failed to load may hold products too.
    if (list_->hasFirstPage() && list_->rows()->isEmpty()) return doDeleteList();
    AlertUtils::confirm(KQLanguage::get("ERRMSG.WISHLIST.NOEMPTY"), {this, &WishGroupEditor::doDeleteList},
                        KQLanguage::get("DELETE"));
}

void WishGroupEditor::doDeleteList() {
    send("removeWishGroup", {{"group_id", group_->groupId}}, [screen = screen_](const Json& reply) {
        // Only the weak screen is captured, since the group is gone and the editor may be too. The
        // reply's rows are read as the ids of the products that went with the group, so their
        // hearts are cleared as well.
        leaveDeleted(screen);
        WishHandler::announceRemoved(reply.rows());
    });
}

void WishGroupEditor::send(const QString& call, const Json& params, const Callback<void(const Json&)>& onDone) {
    const auto lookAfterLoss = [self = weak(this)] {
        // Whether the shop made the change is unknown, so the hearts and the groups are asked for
        // afresh first, which works without the editor. With the editor still there, the products
        // are loaded again too, and lookAgain finds out whether the group still exists before she
        // is told.
        WishHandler::lookAgain();
        Notifications::post(Notify::wishGroupReload);
        if (!self) return tellAnswerLost();
        self->list_->refresh(PagedRows::Wait::Unseen);
        self->lookAgain(&tellAnswerLost);
    };
    // The shop also refuses to change what it has removed already.
    const auto refuse = [self = weak(this)](const Json& refusal) {
        // A refusal after a lost answer may only mean that the earlier attempt did work. While in
        // doubt the group is looked up first, and the refusal is shown only if it is still there
        // or the doubt remains.
        const auto tell = [refusal] { tellRefusal(refusal); };
        self && self->isInDoubt_ ? self->lookAgain(tell) : tell();
    };
    KQCloud::change("/index.php?com=customer&t=" + call, WishHandler::deviceParams().merge(params),
                    {.done = onDone,
                     .refused = refuse,
                     .unknown = lookAfterLoss,
                     .always = [hud = Weak<ProgressOverlay>(screen_->showHUD())] {
                         if (hud) hud->hide(true);
                     }});
}

void WishGroupEditor::lookAgain(const Callback<>& tell) {
    // Remembers which group was meant, because setGroup may have changed it before the answer
    // comes. In that case the outcome is told and nothing on the screen is touched.
    const auto show = [this, tell, shown = group_](const Json& reply) {
        if (group_ != shown) return tell();
        // A failed look keeps the doubt, so that the next refusal looks again.
        isInDoubt_ = !reply.isOK();
        for (const Json& group : reply.rows()) {
            if (WishGroupSelector::idOf(group) != shown->groupId) continue;
            if (screen_) screen_->setNaviTitle(WishGroupSelector::nameOf(group));
            return tell();
        }
        // The group was not among the rows. If the look itself failed, that proves nothing and
        // tell still runs. After a good reply the group is gone, and leaveDeleted brings its own
        // message in place of tell.
        isInDoubt_ ? tell() : leaveDeleted(screen_);
    };
    KQCloud::get(WishGroupSelector::groupsPath, WishHandler::deviceParams(), {this, show});
}
