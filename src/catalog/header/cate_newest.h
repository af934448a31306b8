#pragma once

#include "catalog/filter/attribute_view_controller.h"
#include "catalog/header/cate_newest_delegate.h"
#include "catalog/header/category_choose_view.h"

class CateFilterFooter;
class CateSelector;
class XSmartCate;

// A filter panel that drops down below a view of a list screen: category, attribute values, price range and switches.
// Each change is written into the filter state and announced at once; only a category from the selector goes to the
// delegate instead.
class CateNewest : public View, public CategoryChooseDelegate, public AttributeViewChooseDelegate {
public:
    // `followView` lies in the screen's container. The owner adds the panel to the screen's view.
    CateNewest(KelbViewController* controller, const Ref<CateNewestModel>& model, const Ref<View>& followView);

    Weak<CateNewestDelegate> delegate;

    void show();
    void hidden();
    void showOrHidden() { isShow_ ? hidden() : show(); }
    bool getShowOrHidden() const { return isShow_; }
    void updateFrame();
    void setNewSourceModel(const Ref<CateNewestModel>& model);
    // From then on nothing closes the category selector, and its close button leaves the screen.
    void disableCloseButton();

    void attributeViewChooseItems(const Json& chosenById) override;
    void attributeViewChooseItem(const Json& chosenById, const QString& filterJson);
    void categoryChooseItem(const Json& record, const QString& name, const QString& cateId) override;

private:
    void drawIt();
    Ref<Label> drawRowLeftTitle(const QString& identifier, const char* titleKey, const Action& action);
    void drawBottomView();
    void showCategory(const QString& name);
    void redrawAttribute();
    void slideRows(bool isOpen, const Callback<>& then);
    void slideBottomView(bool isOpen, const Callback<>& then);

    void openCategory();
    void doControllerGoCate(const XSmartCate& entry);
    void openAttributeList();
    void tapResetAll();
    void tapDone();
    void reloadCategoryProds();

    Ref<CateNewestModel> newestModel_;
    const Ref<View> followView_;
    const Ref<CateSelector> selector_;

    Ref<View> maskView_;
    Ref<ScrollView> rowsScrollView_;
    Ref<Label> categoryLabel_;
    // Nothing for a category without attributes.
    Ref<Label> attributeLabel_;
    Ref<CateFilterFooter> priceAndSwitches_;
    Ref<View> bottomView_;
    double maxScrollHeight_ = 200;
    bool isShow_ = false;
    bool isAnimate_ = false;
};
