/*
 * Turns a text into a toast, a dialog or a banner. The toast methods all pass through
 * showMessage(), where empty texts are dropped, and differ only in their default duration. The
 * dialogs take their button titles from KQLanguage.
 */
#include "ui/base/alert_utils.h"

#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/message_banner.h"
#include "toolkit/overlays/toast.h"

Ref<ProgressOverlay> AlertUtils::ok(const QString& text, int seconds) {
    return showMessage(text, seconds);
}

Ref<ProgressOverlay> AlertUtils::error(const QString& text, int seconds) {
    return showMessage(text, seconds);
}

Ref<ProgressOverlay> AlertUtils::info(const QString& text, int seconds) {
    return showMessage(text, seconds);
}

Ref<ProgressOverlay> AlertUtils::showMessage(const QString& text, int seconds) {
    return TextUtil::isEmpty(text) ? nullptr : Toast::show(text, seconds);
}

Ref<ProgressOverlay> AlertUtils::showTopWinMessage(const QString& text, int seconds) {
    return showMessage(text, seconds);
}

void AlertUtils::alert(const QString& text) {
    // Unlike a toast, the dialog appears for an empty text too, with the general error message in
    // its place.
    Alert::show("", TextUtil::isEmpty(text) ? KQLanguage::get("MSG.SYSTEM.ERROR") : text, KQLanguage::get("OK"));
}

void AlertUtils::confirm(const QString& question, Callback<> onOk, const QString& okTitle) {
    const auto alert = make<Alert>("", question);
    // Cancel is given no callback: onOk belongs to the other button, so a caller does not hear of
    // a refusal.
    alert->addCancel(KQLanguage::get("CANCEL"));
    alert->addAction(okTitle.isEmpty() ? KQLanguage::get("OK") : okTitle, onOk);
    alert->show();
}

void AlertUtils::showTopMsg(const QString& text) {
    MessageBanner::post({.title = "Kelbrin", .subtitle = text, .picture = Image::named("Icon.png")});
}
