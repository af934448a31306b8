#pragma once

#include "reviews/write/review_order_section.h"

// How a piece of clothing fits, with the customer's weight and height. These two are remembered for the next review.
// All three always have a value.
class ReviewOrderOverallFitHandler : public ReviewOrderSection {
public:
    ReviewOrderOverallFitHandler(View& container, double posY)
        : ReviewOrderSection("ReviewOrderOverallFitHandler", container, posY) {}

    void drawIt() override;
    // Those last picked, which the next review begins with.
    static void forgetMeasures();

    // "0" small, "1" perfect, "2" large.
    QString getUserOverallFitString() const { return QString::number(userOverallFitIndex_); }
    // In kilograms and centimetres.
    QString getUserWeightString() const { return userWeight_; }
    QString getUserHeight() const { return userHeight_; }

private:
    struct Measure;

    // Answers the label of the value.
    Ref<Label> addRow(int index, const QString& caption, const QString& value, const View::Action& onTap);
    void tapOverallFit();
    void tapWeight();
    void tapHeight();
    void pickMeasure(const Measure& measure, QString& value, const Ref<Label>& label);

    int userOverallFitIndex_ = 1;
    QString userWeight_, userHeight_;
    Ref<Label> overallFitLabel_, weightLabel_, heightLabel_;

    static const Measure weight, height;
};
