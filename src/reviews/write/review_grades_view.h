#pragma once

#include "toolkit/view/view.h"

class ClickableStarView;

// The stars that a customer gives for price, quality and appearance, and below them their mean.
class ReviewGradesView : public View {
public:
    // The captions begin at `indent.x()`; the stars stand `indent.y()` below the top of their rows.
    ReviewGradesView(QRectF frame, QPointF indent);

    // 0 until given.
    float pointPrice() const { return pointPrice_; }
    float pointQuality() const { return pointQuality_; }
    float pointAppearance() const { return pointAppearance_; }
    // Says so when one is missing.
    bool checkAllGiven() const;
    double points() const { return (pointPrice_ + pointQuality_ + pointAppearance_) / 3.0; }

private:
    Ref<ClickableStarView> addRow(int row, const QString& caption, const char* style);
    void addGrade(int row, const QString& captionKey, const QString& identifier, float& grade);
    void updateOverall();

    const QPointF indent_;
    float pointPrice_ = 0, pointQuality_ = 0, pointAppearance_ = 0;
    Ref<ClickableStarView> starOverall_;
};
