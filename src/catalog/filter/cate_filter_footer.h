#pragma once

#include "platform/json/json.h"
#include "toolkit/text/keyboard.h"
#include "toolkit/view/view.h"

class CateNewestModel;
class Switch;
class TextField;

// The lower rows of the filter screen: the price range, a switch for each activity that ran when it was made, and the
// switches for discount, clearance, fast shipping and presale.
class CateFilterFooter : public View {
public:
    explicit CateFilterFooter(const Ref<CateNewestModel>& model);
    // Without the heading and the activities.
    CateFilterFooter(const Ref<CateNewestModel>& model, double width);

    void setModel(const Ref<CateNewestModel>& model) { model_ = model; }
    // Sets fields and switches as the filter state says.
    void showChoices();
    // Leaves the filter state as it is.
    void showNoChoices();
    // Takes the typed bounds into the filter state, or says that they are wrong and empties the wrong one.
    bool priceRanking();

    // A choice has been written into the filter state.
    Callback<> onChange;

private:
    void drawRows();
    Ref<View> addRow(const QString& title, double controlWidth);
    void addPriceRow();
    void addSwitchRow(const QString& title, const QString& option, const QString& logo = {});

    bool isChosen(const QString& option) const;
    void changeSwitch(const QString& option, bool on);
    void finishPrice();
    void keypadDidMove(const Keyboard::Change& change);

    Ref<CateNewestModel> model_;
    // Those that have a row. Their switches work also when a later reply fails or does not name them.
    Json activities_;
    Ref<TextField> txtMinPrice_;
    Ref<TextField> txtMaxPrice_;
    QList<std::pair<QString, Ref<Switch>>> switchesByOption_;
    // The keypad's own Done is being handled, which also makes it go.
    bool isFinishingPrice_ = false;
};
