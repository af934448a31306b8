#pragma once

#include "ui/base/kelb_view_controller.h"

class Record;

// The customer's gift cards. A tap copies a code; in select mode it also hands back that of a usable card.
class MyGiftCardsViewController : public KelbViewController {
public:
    static Ref<MyGiftCardsViewController> withSelectMode();

    void viewDidLoad() override;

    Callback<void(const QString& code)> onSelGiftCode;

private:
    Ref<CloudFuture> askPage(int page, const Finish& finish);
    void renderCell(View& row, const Json& card);
    void didSelect(const Ref<Record>& card);

    bool isSelectMode_ = false;
};
