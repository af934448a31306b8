#pragma once

#include "toolkit/view/view.h"

class AnimatedCheckBox;

// What went wrong with a delivery, to be ticked. It starts folded to no height.
class DeliveryReasonsView : public View {
public:
    explicit DeliveryReasonsView(double width);
    ~DeliveryReasonsView() override;

    void showNotSta(bool isShown);
    // From top to bottom; folding unticks nothing.
    QStringList tickedIds() const;

private:
    void addReason(const QString& id, const QString& text);

    QList<std::pair<QString, Ref<AnimatedCheckBox>>> boxes_;
    double contentHeight_ = 0;
};
