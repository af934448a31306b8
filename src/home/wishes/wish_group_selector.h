#pragma once

#include "platform/json/json.h"
#include "toolkit/view/view.h"

class KelbViewController;
class ScrollView;

// The panel of wish groups that drops from the drawer's title bar, with the mask that dims the list meanwhile.
// A group is a row of the shop's reply; "all groups" is an absent one.
class WishGroupSelector : public View {
public:
    static constexpr auto groupsPath = "/index.php?com=customer&t=wishGroup";
    static QString idOf(const Json& group);
    static QString nameOf(const Json& group);

    WishGroupSelector(QRectF frame, KelbViewController& screen);

    void toggle();
    void hideWishFilterView(Callback<> finish = {});
    // The groups are asked for again at the next opening.
    void setGroupDataToDirty() { isGroupDataDirty_ = true; }
    void setCurrentGroup(const Json& group);
    // Closes it at once and forgets the panel.
    void discardPanel();

    // Also with "all groups" when the current one was removed.
    Callback<void(const Json& group)> onChoose;

private:
    void showWishFilterView();
    void showWishMaskView();
    void loadPanel();
    void takeGroups(const Json& reply);
    void unfoldTo(double panelHeight);
    void hightlightCurrentGroup();

    Ref<View> addRow(const Json& group);
    void drawAllRow();
    void drawGroupRow(const Json& group, bool isLast);

    void tapGroupRow(const Json& group);
    void tapGroupEdit();
    void tapTrashGroup(const Ref<View>& box, const Json& group);
    void doTrash(const Ref<View>& box, const QString& groupId);
    void reloadGroups();
    void didRemoveGroup(const QString& groupId);

    const Weak<KelbViewController> screen_;
    Ref<View> mask_;
    // Cuts the panel and its shadow off as far as they are folded away.
    Ref<View> fold_;
    Ref<View> shadow_;
    // Nothing until the first opening.
    Ref<ScrollView> panel_;
    Weak<View> loadingRow_;
    QString currentId_;
    bool isOpen_ = false;
    bool isGroupDataDirty_ = false;
    bool isShowingTrash_ = false;
};
