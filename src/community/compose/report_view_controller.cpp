/*
 * Shows a notice and one text box for the reason, and saves what the customer wrote as an object
 * in the store. Submit turns an empty reason away; otherwise report() gathers the fields and the
 * save answers to a callback that holds the form until then. Success closes the form, while a
 * failure leaves it open with its text for another try.
 */
#include "community/compose/report_view_controller.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "community/compose/form_parts.h"
#include "community/topic/need_login_notice.h"
#include "platform/core/visit.h"
#include "platform/kits/object_store_kit.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/text/text_view.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "user/kq_user.h"

void ReportViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("PAGE.TITLE.REPORT"));
    addRightMenu(KQLanguage::get("SUBMIT"), {this, &ReportViewController::doSubmit});
    const Ref<View> page = containerView();
    const auto tips = page->addSubview(make<NeedLoginNotice>(10, page->width(), KQLanguage::get("MSG.REPORT.TIPS")));
    reason_ = FormParts::addTextBox(*page, tips->height() + 20, 200, KQLanguage::get("LABEL.REPORT.WHY"));
    reason_->setIdentifier("ReportReason");
}

void ReportViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    reason_->focus();
}

// One character is enough, even a space. The box must exist by now, so this relies on
// viewDidLoad() having run.
bool ReportViewController::isHalfWritten() const {
    return !reason_->text().isEmpty();
}

void ReportViewController::doSubmit() {
    // This check stands before endEditing(), so a refused customer keeps the focus in the box.
    if (TextUtil::isEmpty(reason_->text())) return void(AlertUtils::error(KQLanguage::get("MSG.REPORT.NEEDWHY")));
    view()->endEditing();
    // She hears of it also when she has left the form, but nobody else does.
    const auto finish = [form = Ref(this), hud = showSending(), visit = weak(Visit::now())](const KitAnswer& answer) {
        // Hidden before the visit is checked, or the overlay would stay up when that visit is
        // over.
        hud->hide();
        if (!visit) return;
        if (!answer.isDone()) return void(AlertUtils::error(KQLanguage::get("MSG.REPORT.FAILED")));
        AlertUtils::ok(KQLanguage::get("MSG.REPORT.DONE"));
        closeScreen(*form);
    };
    ObjectStoreKit::save("TopicReport", report(), finish);
}

Json ReportViewController::report() const {
    // Both are empty for a guest and are then left out of the report, not sent as empty fields.
    // The device id goes along in either case.
    const QString userId = ctx->user->ownId(), mail = ctx->user->ownMail();
    Json fields{{"topicId", post_.id}, {"type", post_.typeName()}};
    if (!userId.isEmpty()) fields.set("userId", userId);
    if (!mail.isEmpty()) fields.set("userMail", mail);
    fields.set("userUuid", ctx->user->deviceId);
    fields.set("reason", reason_->text());
    return fields;
}
