#pragma once

#include "toolkit/text/label.h"

// One value of an option: a chip with its name, or its picture.
class XQuickValueLabel : public Label {
public:
    // Empty until it is told what to show.
    explicit XQuickValueLabel(const Json& value);

    void showName(double maxWidth);
    void showPicture(const QString& path);

    QString valueId() const { return value_["options_values_id"].toText(); }
    QString optionId() const { return value_["options_id"].toText(); }
    QString valueName() const { return value_["value_name"].toText(); }
    // "" unless it shows a picture.
    QString imagePath() const { return imagePath_; }

    bool selected() const { return selected_; }
    void setSelected(bool selected);
    // Greyed; it can still be chosen.
    bool nostock() const { return nostock_; }
    void setNostock(bool nostock);

private:
    void addCaption();

    Json value_;
    QString imagePath_;
    Ref<View> picture_;
    bool selected_ = false;
    bool nostock_ = false;
};
