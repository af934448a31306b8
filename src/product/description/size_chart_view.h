#pragma once

#include "platform/json/json.h"
#include "toolkit/view/view.h"

// A product's tables of sizes and its picture of how to measure. The view is 0 high until its user opens it.
class SizeChartView : public View {
public:
    explicit SizeChartView(const Json& product);

    // The height of all that is drawn.
    double getFinalHeight() const { return finalHeight_; }

private:
    void drawTable(const QString& title, const Json& rows);
    void drawGuide(const QString& url);

    int finalHeight_ = 0;
};
