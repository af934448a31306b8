#pragma once

#include "product/page/detail_flow.h"

// The plain rows of the product page. Each answers nothing for a product or customer that does not get it.
class DetailRows {
public:
    // For traders, and of what cannot be had yet.
    static Ref<View> drawSold(const Json& product);
    static Ref<View> drawWarehouse(const Json& product, bool wasOpenedForWarehouse,
                                   const Callback<void(const QString& warehouse)>& onChange);
    static Ref<View> drawAskQuestion(const Json& product);
    // The shop's guarantee, and the title of the related products with their switch between cards and rows.
    static Ref<View> drawRelates(const Json& product, int listStyle, const Callback<void(int style)>& onListStyle,
                                 const Callback<void(const QString& link)>& onLink);

    static void openQuestions(const Json& product, const char* event);
};

// One line about the stock, or about why the product cannot be bought.
class DetailStockLine : public DetailFlow {
public:
    static constexpr QColor plain{0x9b, 0xa0, 0xa6};
    static constexpr QColor good{0x5a, 0xbf, 0x41};
    static constexpr QColor bad{0xce, 0x02, 0x0b};

    DetailStockLine();

    void showChecking();
    void setText(const QString& text);
    void setColor(QColor color);

private:
    Ref<Label> lbStockShortInfo_;
};
