#pragma once

#include "catalog/header/cate_newest_delegate.h"
#include "platform/json/json.h"
#include "toolkit/view/view.h"

class DropDownMenu;
class KelbViewController;

// A lean header of a product list, with equally wide buttons for the warehouse, the order and the filter window. Every
// choice is written into the list's filter state.
class NewCateHeaderView : public View, public CateNewestDelegate {
public:
    // It lies below the screen's bar. In hidden mode it has no height and draws nothing, but still follows the list.
    NewCateHeaderView(KelbViewController* controller, bool isHiddenMode);
    ~NewCateHeaderView() override;

    Callback<void(const Ref<CateNewestModel>& model)> onFilterModels;
    // Free for the owner; the header calls neither.
    Callback<void(const QString& cateId)> onGoCate;
    Callback<void(const Ref<CateNewestModel>& model)> onFilterSearchProds;

    // Each with the reply to a first page and the parameters it was asked with. The last draws nothing.
    void rebuildHeader(const Json& reply, const Json& params, const Ref<CateNewestModel>& model);
    void rebuildSearchHeader(const Json& reply, const Json& params, const Ref<CateNewestModel>& model);
    void reloadFilterSource(const Json& reply, const Json& params, const Ref<CateNewestModel>& model);

    // Opens the search with the list's word; a new word then reloads this list.
    void tapSearchView();
    void tapApplyFilter();
    void filtrateSourceModel(const Ref<CateNewestModel>& model) override;
    void filtrateReset() override;

private:
    void followList(const Json& reply, const Json& params, const Ref<CateNewestModel>& model);
    void updateOrderFilterWarehouses();

    bool mayOpenFrom(const View& button);
    void tapWarehouse(Recognizer& tap);
    void tapSortHeader(Recognizer& tap);
    void tapFilterHeaderNew(Recognizer& tap);
    void tapSortRow(int order);
    void tapWarehouseRow(int warehouse);

    const Ref<DropDownMenu> menu_;
    const bool isHiddenHeaderMode_;
    Ref<CateNewestModel> newestModel_;
    QStringList allowWarehouse_;
    QString lastKeyword_;
    // The customer has picked an order here.
    bool isInitSort_ = false;
};
