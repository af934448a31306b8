/*
 * Completes the domain of an address from a list read once, through one manager shared within the
 * app.
 */
#include "ui/widgets/mail_completion_manager.h"

#include "platform/core/per_app.h"
#include "platform/store/resources.h"

namespace {

struct SharedManager {
    Ref<MailCompletionManager> manager = make<MailCompletionManager>();
};

PerApp<SharedManager> shared;

}  // namespace

Ref<MailCompletionManager> MailCompletionManager::sharedManager() {
    return shared->manager;
}

MailCompletionManager::MailCompletionManager() : domains_(Resources::json("mail_domains").toTexts()) {}

QString MailCompletionManager::completion(CompletingField& field, const QString& typed, bool ignoreCase) {
    // Only an e-mail field with exactly one @ gets an offer.
    if (field.completionType != emailType || typed.count(u'@') != 1) return {};
    const QString begun = typed.section(u'@', 1);
    // Once a dot is typed, nothing more is offered.
    if (begun.contains(u'.')) return {};

    // The first match wins, so the list's order decides. If it holds "example.com", "ann@ex" gets
    // "ample.com".
    for (const QString& domain : std::as_const(domains_))
        if (domain.startsWith(begun, ignoreCase ? Qt::CaseInsensitive : Qt::CaseSensitive))
            return domain.mid(begun.size());
    return {};
}
