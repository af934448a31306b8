/*
 * Turns a mail into a mailto address, has it opened by another program and reports through Kit
 * whether one took it.
 */
#include "toolkit/overlays/mail_composer.h"

#include <QUrl>

#include "platform/device/other_apps.h"
#include "platform/kits/kit.h"
#include "toolkit/controls/html_text.h"

namespace {

using Result = MailComposer::Result;

constexpr const char* scriptedCall = "mail.compose";

// An address carries plain text only, so a link that its text does not show is added below.
QString plainBody(const QString& html) {
    const RichText rich = richTextFromHtml(html);
    QString body = rich.text();
    // The growing body is searched each time, so a repeated link is added once; an empty link is
    // found in any text and adds nothing.
    for (const RichText::Run& run : rich.runs())
        if (!body.contains(run.style.link)) body += '\n' + run.style.link;
    return body.replace("\n", "\r\n");
}

QString addressOf(const MailComposer::Mail& mail) {
    // Encoding keeps a subject such as "A & B" in one piece, as A%20%26%20B, and simplified() puts
    // it on one line. The recipient's @ stays as it is.
    return "mailto:" + QUrl::toPercentEncoding(mail.recipient, "@") +
           "?subject=" + QUrl::toPercentEncoding(mail.subject.simplified()) +
           "&body=" + QUrl::toPercentEncoding(plainBody(mail.html));
}

Result resultOf(const KitAnswer& answer) {
    if (answer.isCancelled()) return Result::Cancelled;
    if (answer.isFailed()) return Result::Failed;
    // An answer without text means handed over; a scripted word other than "sent" or "saved" ends
    // as Other.
    if (!answer.value.isText()) return Result::HandedOver;
    if (answer.value == Json("sent")) return Result::Sent;
    return answer.value == Json("saved") ? Result::Saved : Result::Other;
}

}  // namespace

bool MailComposer::canSend() {
    return OtherApps::canOpen("mailto:");
}

void MailComposer::compose(const Mail& mail, Callback<void(Result)> completion) {
    const bool isTaken = OtherApps::open(addressOf(mail));
    Kit::answerLater(
        scriptedCall, [completion](const KitAnswer& answer) { completion(resultOf(answer)); },
        isTaken ? KitAnswer::done() : KitAnswer::failed("No mail program took it."));
}
