#pragma once

#include "promotions/deals/deal_row.h"

// One snap-up deal: until it starts the time to wait and a reminder, then the invitation to buy it on its page.
class RudiroSpace : public DealRow {
public:
    RudiroSpace(QRectF frame, const Json& deal);

    void tapAlertMe();

private:
    void drawWaiting();
    void drawRunning();
    Ref<Label> addButton(const Style& style, const QString& title);

    Ref<View> details_;
};
