#pragma once

#include "toolkit/view/view.h"

class KQCardView;
struct InstallmentOption;

// The blocks of the Brazilian card page, from top to bottom. Like their Portuguese texts they always run left to right.

// Says that the card's data are safe.
class BrazilIntroduceBlock : public View {
public:
    explicit BrazilIntroduceBlock(const Action& onSeal);
};

class BrazilOrderBlock : public View {
public:
    explicit BrazilOrderBlock(const QString& orderAmount);

    void show(const InstallmentOption& option);

private:
    Ref<Label> addRow(double y, const QString& caption, const QString& identifier);

    Ref<Label> installments_, total_;
};

class BrazilCardBlock : public View {
public:
    // Without an action there is nothing to choose from.
    explicit BrazilCardBlock(const Action& onInstallments);

    void show(const InstallmentOption& option);
    Ref<KQCardView> form() const { return form_; }

private:
    Ref<Label> installments_;
    Ref<KQCardView> form_;
};

class BrazilAcceptedCardsBlock : public View {
public:
    BrazilAcceptedCardsBlock();
};
