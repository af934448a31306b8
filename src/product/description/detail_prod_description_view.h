#pragma once

#include "platform/json/json.h"
#include "toolkit/view/view.h"

class FullDescriptionView;
class KelbViewController;
class ShareHandler;

// The description on the product page: a summary that opens into the full text, in place or as a web page, as the
// customer has chosen. Without a summary it is 0 high. It mirrors itself for languages written right to left.
class DetailProdDescriptionView : public View {
public:
    // `resetAllHeights` is called after each later change of the block's height.
    DetailProdDescriptionView(const Json& product, const Weak<KelbViewController>& controller,
                              const Callback<>& resetAllHeights);

    // The page is covered, is seen again, has left.
    void suspendState();
    void resumeState();
    void clearVars();

    void tapDescriptionFull();
    void tapDescriptionFullClose();
    void tapDescriptionByWeb();
    void tapDetailOpenMode();
    void tapShareFacebook();

private:
    void drawIt();
    void drawFullDesc();
    Ref<View> makeShareBox();
    // No when there is no full description.
    bool expand();
    void updateDescriptionHeight();
    void openLink(const QString& target);

    Json json_;
    Weak<KelbViewController> controller_;
    Callback<> resetAllHeights_;
    Ref<View> descShortContainer_;
    Ref<Label> lbDescriptionTitle_;
    // Made when it is first needed.
    Ref<FullDescriptionView> descFullSpContainer_;
    Ref<ShareHandler> shareHandler_;
    bool isFullDescShowing_ = false;
};
