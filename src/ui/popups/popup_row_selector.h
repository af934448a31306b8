#pragma once

#include "toolkit/view/view.h"

class PopupRowSelector;
class ScrollView;

class PopupRowSelectorDelegate {
public:
    virtual ~PopupRowSelectorDelegate() = default;

    // The customer chose a row. A text arrives as a dictionary with the key "name".
    virtual void popupRowSelector(PopupRowSelector& selector, const Json& item, int index) {}
    // The text of a row whose item is a record.
    virtual QString getMenuName(PopupRowSelector& selector, const Json& item) { return {}; }
    // What the chosen item is found by after a reload. Records whose other fields change need their id here.
    virtual Json getMenuId(PopupRowSelector& selector, const Json& item) { return item; }

    virtual void popEventShowSelector(PopupRowSelector& selector) {}
    virtual void popEventHideSelector(PopupRowSelector& selector) {}
};

// A short list that drops down over the rest of the screen to pick one value. The screen adds it to its view.
class PopupRowSelector : public View {
public:
    // Nothing for a list without items.
    static Ref<PopupRowSelector> withMenus(const Json& items, const Ref<View>& followViewBottom);
    static Ref<PopupRowSelector> withMenus(const Json& items, double followViewBottomY);

    PopupRowSelector(const Json& items, const Ref<View>& anchor, double top);

    Weak<PopupRowSelectorDelegate> delegate() const { return delegate_; }
    void setDelegate(const Weak<PopupRowSelectorDelegate>& delegate) { delegate_ = delegate; }

    // Changes as the animation starts.
    bool isShowing() const { return isShowing_; }
    void show();
    void hide();
    void showHide();

    // -1 marks no row.
    void setDefaultSelected(int index);
    // The mark follows the chosen item to its new place, and goes when the item has gone.
    void reloadMenusSource(const Json& items);

private:
    void updateFrame();
    void drawRows();
    void drawRow(int index);
    void markSelectRow();
    void tapRow(int index);
    void unfold(bool isOpen);
    // These two also come for a move that was turned round on its way.
    void didOpen();
    void didClose();
    bool isOverflow() const;
    QString nameOf(const Json& item);
    int placeOfChosenIn(const Json& items);

    Json rows_;
    int selectedIdx_ = 0;
    Weak<View> followView_;
    double top_;
    Weak<PopupRowSelectorDelegate> delegate_;
    Ref<View> mask_;
    Ref<ScrollView> scroller_;
    QList<Ref<View>> uiRows_;
    bool isDrawed_ = false;
    bool isShowing_ = false;
};
