/*
 * Gives the usual messages after an errand, and guards what opens after a wait. A LookUp notes at
 * its start a number, the screen in front and the visit; end() compares them with the present and
 * so decides whether the answer may still open something.
 */
#include "ui/base/errands.h"

#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "platform/core/per_app.h"
#include "platform/core/visit.h"
#include "platform/device/pasteboard.h"
#include "platform/text/format.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/kq_ui_handler.h"

namespace {

PerApp<int> lookUps;

}  // namespace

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
    // The first text that is not empty wins, and msg() is asked before the plain field.
    for (const QString& words : {reply.msg(), reply["msg"].toText()})
        if (TextUtil::isNotEmpty(words)) return words;
    return KQLanguage::get("SAVED");
}

// Raising the shared counter outdates each earlier LookUp: while numbers 4 and 5 both wait, only 5
// can still pass end().
LookUp::LookUp() : number_(++*lookUps), screen_(screenInFront()), hud_(KQUIHandler::showHUD()), visit_(Visit::now()) {
    const auto screen = screen_.ref().as<KelbViewController>();
    if (screen && screen->isHome()) hud_->setUserInteraction(false);
}

bool LookUp::end() const {
    // The overlay goes before the checks, so that an outdated answer takes its own away too.
    if (hud_) hud_->hide();
    return number_ == *lookUps && visit_ && isAwaited(screen_.ref());
}

void lookUp(const QString& path, const Json& params, const KQCloud::Finish& open) {
    // The callback owns the LookUp, whose references are weak, so waiting for the answer keeps no
    // screen alive.
    KQCloud::load(path, params, [wait = make<LookUp>(), open](const Json& reply) {
        if (wait->end()) open(reply);
    });
}
