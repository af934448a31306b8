#pragma once

#include <QString>

#include "platform/core/ref.h"

class KelbViewController;
class Label;
class TextField;
class View;

// A search field under a screen's bar. While it is edited a mask dims the rest; the search key hands the text to the
// screen's onSearchKey(). The screen holds this object, which puts its views into the screen's view.
class KelbTopSearchView : public Counted {
public:
    explicit KelbTopSearchView(KelbViewController* controller);
    ~KelbTopSearchView() override;

    // The placeholder; it counts when the views are built.
    void setSearchTipsWords(const QString& text) { placeHolderText_ = text; }
    // Builds the views, once.
    void drawIt();

    void showSearchBar();
    void hide();
    void clearSearchKey();

private:
    void drawMask(View& page);
    void drawBox(View& bar);
    void drawCancel(View& bar);
    void setOpen(bool isOpen);
    void search();

    Weak<KelbViewController> controller_;
    QString placeHolderText_;
    bool isOpen_ = false;
    Ref<View> mask_;
    Ref<View> box_;
    Ref<View> icon_;
    Ref<TextField> field_;
    Ref<Label> cancel_;
};
