/*
 * Shows a countdown instead of its label until a moment kept in the app state, so a button made
 * later joins a wait that is still running.
 */
#include "payment/cash/cod_send_button.h"

#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/queues/clock.h"
#include "ui/style/shop_look.h"
#include "ui/style/shrunk_to_fit.h"

namespace {

// It shows 120 down to 0, each for a second.
constexpr double waitSeconds = 121;
// A timer that comes a hair early must not show the same second again.
constexpr double slack = 0.001;

}  // namespace

CodSendButton::CodSendButton(QRectF frame, const Action& action) : Label(frame) {
    setCss("13,white,center");
    setIdentifier("CodSend");
    onTap(action);
    update();
}

void CodSendButton::startCountdown() {
    IContext::getCtx()->state->timeout = Clock::monotonic() + waitSeconds;
    update();
}

// Sets its own next call for the moment the number changes. With 121 seconds left it shows 120 and
// comes back after 1; with 0.5 left it shows 0 and comes back after 0.5; with none left the number
// is -1, and SEND can be tapped again.
void CodSendButton::update() {
    const double left = IContext::getCtx()->state->timeout - Clock::monotonic();
    const int shown = int(std::ceil(left - slack)) - 1;
    const bool isWaiting = shown >= 0;
    setText(isWaiting ? format("%liS", shown) : KQLanguage::get("SEND"));
    setFont(shrunkToFit(Font(13), text(), width() - 4));
    setBackground(isWaiting ? QColor(0xff, 0xd7, 0xa7) : ShopLook::accent);
    setUserInteraction(!isWaiting);
    timer_.cancel();
    if (isWaiting) timer_ = MainQueue::after(left - shown, this, &CodSendButton::update);
}
