#pragma once

#include "toolkit/view/view.h"

class XQuickOption;

// The option rows of a product: makes the first choice, greys what has no stock and answers the choice in the forms
// that the shop wants. The names of its notifications end with `uuid`.
class QuickOptionView : public View {
public:
    QuickOptionView(const Json& options, const Json& product, const Json& cartLine, bool isQuickBuyMode,
                    const QString& uuid, bool isViewOnly);
    QuickOptionView(const Json& options, const Json& product, bool isQuickBuyMode, const QString& uuid);

    // The code of the chosen combination, or "".
    QString getSelectedPOAS() const;
    // "1-107|2-203" and "Navy|L", of the rows that have a choice.
    QString getSelectedCartFormat() const;
    QString getSelectedStringFormat() const;
    // Empty unless every row has a choice.
    QString getOptionPostValue() const;
    QStringList getOptionSelectedValues() const;
    // The picture of the first preselected value that has one.
    QString getDefPoaImage() const { return defPoaImage_; }

    // As her taps would. A row that has none of these stays as it is.
    void choose(const QStringList& valueIds);

    bool isPOAHasStock(const QString& valueId) const;
    void updateAllPOAStatus();

    double getLastPosY() const;
    // As first drawn.
    int optionViewHeight() const { return optionViewHeight_; }
    // After a row changed its height.
    void resizeHeightWithAllSubOptions();

private:
    void chooseFirstValue(const XQuickOption& row, const QStringList& preselectedIds);
    void onNotifyPOASelected(const Ref<View>& tapped);
    // Of the rows that have a choice.
    QStringList chosen(QString (XQuickOption::*text)() const) const;

    QString uuid_;
    Json codes_;
    QList<QStringList> available_;
    QList<Ref<XQuickOption>> rows_;
    QString defPoaImage_;
    int optionViewHeight_ = 0;
};
