#pragma once

#include "toolkit/view/view.h"

class XQuickValueLabel;

// One option of a product: its name and its values, to choose from or only to read.
class XQuickOption : public View {
public:
    struct Mode {
        bool isQuickBuyMode = false;
        bool isViewOnly = false;
        // The product has a size chart.
        bool isShowSizeChat = false;
    };

    // The link that Notify::productSizeChartClick carries is a child of its row, and keeps the row's height so.
    static constexpr auto rowHeightKey = "sizeChatHeight";
    static constexpr int sizeChartTag = -897;

    XQuickOption(const Json& option, const QString& uuid, Mode mode);

    QString getName() const { return name_; }
    QString getOptionId() const { return optionId_; }
    const QList<Ref<XQuickValueLabel>>& getOptionObjs() const { return values_; }
    // Nothing, and "", while none is chosen.
    Ref<XQuickValueLabel> selectedValue() const;
    QString getSelectedValueId() const;
    QString getSelectedValueName() const;
    // The ids of option and value, as in "2-203"; "" while none is chosen.
    QString getSelectedValuePostId() const;
    void tapValueLabel(XQuickValueLabel& value);

private:
    void addValues(const Json& values, bool arePictures);
    Ref<Label> addNamesLine();
    void addSizeChartLink(bool isBelowNames, bool isPictureRow);
    void tapValueLabelImageViewOnly(XQuickValueLabel& value);
    void tapSizeChart(View* link);

    QString name_, optionId_, uuid_;
    Mode mode_;
    Ref<View> valueContainer_;
    QList<Ref<XQuickValueLabel>> values_;
};
