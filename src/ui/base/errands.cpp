#include "ui/base/errands.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "platform/device/pasteboard.h"
#include "platform/text/format.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kq_ui_handler.h"

void copyAndTell(const QString& text) {
    Pasteboard::setText(text);
    AlertUtils::ok(format(KQLanguage::get("LABEL.MYCOUPON.COPYED"), text));
}

void tellRefusal(const Json& refusal) {
    AlertUtils::error(refusal.errorMsg());
}

void tellAnswerLost() {
    AlertUtils::info(KQLanguage::get("MSG.ANSWER.LOST"), 5);
}

QString doneMessage(const Json& reply) {
    for (const QString& words : {reply.msg(), reply["msg"].toText()})
        if (TextUtil::isNotEmpty(words)) return words;
    return KQLanguage::get("SAVED");
}

void getUnderHUD(const Ref<View>& host, const QString& path, const Json& params, const KQCloud::Finish& finish) {
    KQCloud::get(path, params, [hud = KQUIHandler::showHUD(host), finish](const Json& reply) {
        hud->hide();
        finish(reply);
    });
}
