#pragma once

#include "platform/json/record.h"
#include "toolkit/view/view.h"

class KelbViewController;
class PagedProducts;
class WishGroup;

// The edit mode of a wish group's screen: check boxes over the products, and the bar that moves or removes the chosen
// ones and renames or deletes the group. A change that the shop has made is announced also when the screen has gone.
class WishGroupEditor : public Counted {
public:
    WishGroupEditor(KelbViewController* screen, const Ref<PagedProducts>& list);

    // Ends the selecting.
    void setGroup(const Ref<WishGroup>& group);
    bool isSelecting() const { return isSelecting_; }
    void doEdit();
    // The marks stay with the rows.
    void doCancel();

    // For every cell that is filled, also while browsing.
    void decorate(View& cell, const Ref<Record>& row);
    void flip(const Ref<Record>& row);

private:
    void showBottomBar();
    void hideBottomBar();
    void addBarButton(const char* titleKey, double x, double width, void (WishGroupEditor::*action)());
    void slideBar(double shownHeight, double seconds);

    // Says so when there are none.
    QList<Json> demandSelection() const;
    void tapBatchMove();
    void tapBatchRemove();
    void remove(const QStringList& ids);
    void tapMore();
    void renameList();
    void doRename(const QString& name);
    void askToDeleteList();
    void doDeleteList();
    void send(const QString& call, const Json& params, const Callback<void(const Json& reply)>& onDone);
    // Shows the group as the shop has it now, and tells her how the change went unless the group is gone.
    void lookAgain(const Callback<>& tell);

    const Weak<KelbViewController> screen_;
    const Ref<PagedProducts> list_;
    Ref<WishGroup> group_;
    Ref<View> bottomBar_;
    bool isSelecting_ = false;
    // It may have been removed, and nobody could say.
    bool isInDoubt_ = false;
};
