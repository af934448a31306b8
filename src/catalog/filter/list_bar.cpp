/*
 * Lays out the equally wide buttons above a product list and supplies their sort titles and tap
 * events. A title is built first, then addButton() fits and centres it in its button. A menu's
 * triangle carries a tag, by which markOf() finds it again later.
 */
#include "catalog/filter/list_bar.h"

#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "catalog/list/list_codes.h"
#include "ui/style/decoration.h"

namespace {

constexpr QChar downTriangle{0xf0dd};
constexpr int markTag = -3389;
// In the order of ListSort, because logSort() and sortTitle() use the same index.
constexpr const char* sortEvents[ListBar::sortCount] = {"Sort Popular", "Sort Reviews", "Sort Newest", "Sort LowPrice",
                                                        "Sort HighPrice"};

void createDownLabel(View& parent, double x) {
    const auto mark = Decoration::addGlyph(parent, {x, -2, 14, ListBar::height}, downTriangle, 12, Qt::black);
    mark->setAlignment(Alignment::Left);
    mark->setTag(markTag);
}

}  // namespace

Ref<View> ListBar::title(const QString& text, const Style& style, int maxWidth) {
    const auto content = make<View>(QRectF(0, 0, 0, height));
    content->addLabel({15, 0, 0, height}, style, text)->autoFontSize(maxWidth, 0);
    return content;
}

Ref<View> ListBar::menuTitle(const QString& text, int buttonWidth) {
    const Ref<View> content = title(text, "14,#000000", buttonWidth - 28);
    createDownLabel(*content, content->subviews().first()->right() + 5);
    return content;
}

Ref<View> ListBar::markOf(const View& button) {
    // addButton() adds the title after the optional divider, so the last subview is the one that
    // can hold the mark.
    return button.subviews().last()->viewWithTag(markTag);
}

Ref<View> ListBar::addButton(View& bar, int place, int width, const QString& identifier, const Ref<View>& title) {
    const auto button = bar.addSubview(make<View>(QRectF(place * width, 0, width, height)));
    button->setIdentifier(identifier);
    if (place > 0) button->addLine(0, 13, 1, 19, "#cccccc");
    // A title starts with width 0, so it has to be fitted before it can be centred.
    title->resizeWidthToFitSubviews();
    title->rtlChilds();
    button->addSubview(title)->setCenterX(button->width() / 2);
    button->rtlChilds();
    return button;
}

QString ListBar::sortTitle(int order, bool wasPicked) {
    if (order == 0 && !wasPicked) return KQLanguage::get("SORT");
    return order < sortCount ? ListSort::at(order).label : QString();
}

void ListBar::logTap(const char* label) {
    KQAnalytics::logEvent("Product_List", label);
}

void ListBar::logSort(int order) {
    // Needs an order from 0 to 4, as it indexes the table directly.
    logTap(sortEvents[order]);
}
