#pragma once

#include <QString>

#include "platform/core/callback.h"

class ProgressOverlay;

// Short messages to the customer.
class AlertUtils {
public:
    // Toasts stand in the topmost window and let touches through. For an empty text, and off the main thread, they
    // show nothing and answer nothing.
    static Ref<ProgressOverlay> ok(const QString& text, int seconds = 2);
    static Ref<ProgressOverlay> error(const QString& text, int seconds = 3);
    static Ref<ProgressOverlay> info(const QString& text, int seconds = 2);
    static Ref<ProgressOverlay> showMessage(const QString& text, int seconds);
    static Ref<ProgressOverlay> showTopWinMessage(const QString& text, int seconds);

    // With one button.
    static void alert(const QString& text);
    // A question with CANCEL and OK, or with another title in the place of OK.
    static void confirm(const QString& question, Callback<> onOk, const QString& okTitle = {});
    // A banner that drops from the top.
    static void showTopMsg(const QString& text);
};
