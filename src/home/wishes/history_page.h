#pragma once

#include "toolkit/view/view.h"

class DrawerProductList;
class KelbViewController;

// The wish drawer's second tab: the products viewed on this device, the latest first.
class HistoryPage : public View {
public:
    HistoryPage(QRectF frame, KelbViewController& screen);

    void reloadPageHistory();

private:
    void drawTitleBar();
    void onNotifyHistoryProdAdded(const Json& product);
    void onNotifyLanguageChange();

    Ref<DrawerProductList> list_;
};
