/*
 * Shows the product's options and unfolds a size chart inside the option whose link was tapped.
 * The tap arrives as a notification that carries the page's uuid, so other pages don't react. Each
 * toggle resizes the option, then the option view, then this block, and at last tells the owner.
 */
#include "product/page/detail_options_flow.h"

#include "app/core/notify.h"
#include "product/description/size_chart_view.h"
#include "product/options/quick_option_view.h"
#include "product/options/x_quick_option.h"
#include "ui/style/decoration.h"

namespace {

constexpr int sizeChartTag = -895;
constexpr double usualOptionHeight = 50;

}  // namespace

DetailOptionsFlow::DetailOptionsFlow(const Json& product, const QString& uuid, bool isViewOnly) : product_(product) {
    setIdentifier("ProdOptions");
    optionView_ = addSubview(make<QuickOptionView>(product["options"], product, Json(), false, uuid, isViewOnly));
    // The name of a chosen picture stands above it.
    if (!isViewOnly) optionView_->setY(10);
    line_ = addLine(0);
    fitToOptions();
    Notifications::observe(Notify::productSizeChartClick + uuid, this, &DetailOptionsFlow::onNotifySizeChartClick);
}

void DetailOptionsFlow::onNotifySizeChartClick(const Ref<View>& link) {
    const Ref<View> option = link ? link->superview() : nullptr;
    if (!option) return;
    option->setClips(true);
    // The chart is made at the first tap and found by its tag later. A height of 0 means closed,
    // so a new chart unfolds at once.
    Ref<SizeChartView> chart = option->childWithTag(sizeChartTag).as<SizeChartView>();
    if (!chart) {
        chart = option->addSubview(make<SizeChartView>(product_));
        chart->setTag(sizeChartTag);
        chart->setY(option->height());
    }

    if (chart->height() == 0) {
        chart->setHeight(chart->getFinalHeight());
        option->setHeight(option->height() + chart->height());
    } else {
        // The row's closed height is read from the link; without one, 50 is taken.
        const double closedHeight = link->V(XQuickOption::rowHeightKey).json().toFloat();
        chart->setHeight(0);
        option->setHeight(closedHeight > 0 ? closedHeight : usualOptionHeight);
    }
    if (const Ref<View> line = option->childWithTag(ViewTag::hairline)) {
        line->setY(option->height() - Decoration::hairline());
        // The chart was added after the line and would cover it.
        option->bringToFront(line);
    }
    // Has to come before fitToOptions, which reads the option view's new bottom.
    optionView_->resizeHeightWithAllSubOptions();
    fitToOptions();
    onHeightChange();
}

void DetailOptionsFlow::fitToOptions() {
    setHeight(optionView_->bottom());
    line_->setBottom(height());
}
