#pragma once

#include "demo/records/ledger.h"
#include "demo/reply.h"

// A bill that waits for the customer's word on a provider's page.
struct DemoProviderPayment {
    enum class Answer { None, Approved, Declined };

    // Answers its token.
    static QString open(DemoCall& request, const DemoBill& bill, const QString& payCode);
    // By the request's "token". Nothing for one that is unknown or spent.
    static DemoProviderPayment* find(DemoCall& request);
    static std::optional<DemoProviderPayment> spend(DemoCall& request);

    // The amount, where the order goes, and the buttons "pay", "fail" and "cancel", which post "token" and "choice" to
    // `action`.
    DemoReply page(const DemoCall& request, const QString& provider, const QString& action, bool inSecondWindow = false,
                   const QString& moreButtons = {}) const;
    // Notes the button that was pressed.
    void takeChoice(const DemoCall& request);

    DemoBill bill;
    QString payCode;
    Answer answer = Answer::None;
};

// For a token that find() does not know.
DemoReply expiredPaymentPage(const DemoRequest& request);
