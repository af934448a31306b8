#pragma once

#include "toolkit/controls/completing_field.h"

// Offers the rest of a common provider's domain while the customer types an e-mail address.
class MailCompletionManager : public Counted, public CompletionSource {
public:
    static constexpr int emailType = 0;

    static Ref<MailCompletionManager> sharedManager();

    QString completion(CompletingField& field, const QString& typed, bool ignoreCase) override;

    MailCompletionManager();

private:
    // The most widely used first.
    QStringList domains_;
};
