#pragma once

#include "platform/json/json.h"
#include "toolkit/screens/view_controller.h"

// The shipping methods of one warehouse on a form sheet, which closes itself on a choice.
class SelectShipmentViewController : public ViewController {
public:
    // `ships` has a text "Name (price&delivery time)" for each code; `orderList` is codes joined by commas, or empty.
    SelectShipmentViewController(const Json& ships, const QString& chosenCode, const QString& warehouse,
                                 const QString& title, const QString& orderList);

    void viewDidLoad() override;

    // After the sheet has closed.
    Callback<void(const QString& code, const QString& warehouse)> onShipChange;

private:
    void drawIt();
    void drawRow(View& list, const QString& code);
    void tapRowView(View& row, const QString& code);

    const Json ships_;
    const QString def_;
    const QString warehouse_;
    const QString title_;
    const QStringList orderedShips_;
    int rowCount_ = 0;
    Ref<View> mark_;
    bool isAnswered_ = false;
};
