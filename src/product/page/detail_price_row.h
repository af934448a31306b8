#pragma once

#include "toolkit/view/view.h"

class TimeCountView;

// The prices of the product page, with what belongs to them: badges, the countdown of a deal or a snap-up, and the box
// that explains a VIP price. It takes the height that these need.
class DetailPriceRow : public View {
public:
    static constexpr int viewTag = -17001;
    // Of the VIP badge and the VIP box.
    static constexpr int vipTag = -17000;

    DetailPriceRow(const Json& product, double y);
    ~DetailPriceRow() override;

    // The "result" of a stock reply.
    void showStock(const Json& stock);
    // Less than a second removes the countdown.
    void setCountdown(int seconds);

    Callback<void(const QString& link)> onLink;
    Callback<> onHeightChange;
    Callback<> onCountdownEnd;

private:
    void setSourcePrice(const QString& text);
    void showVipPrice(const Json& vip);
    void addVipBox(const QString& html);
    Ref<Label> addBadge(const Style& style, const QString& text);
    bool isCountdownCrowded(double right) const;
    void arrange();

    const QString regularPrice_;
    const bool hasVipOffer_;
    // What is to be paid without a VIP price.
    QString plainPrice_;
    Ref<Label> lbPrice_, lbSourcePrice_, appOnlyBadge_, vipBadge_;
    Ref<TimeCountView> counter_;
    Ref<View> vipBox_;
};
