/*
 * Begins as a view with an empty frame; the constructor and switchToMaxWithText() just hand their
 * names to PENDING.
 */
#include "routing/google_translate_view.h"

#include "platform/core/pending.h"

GoogleTranslateView::GoogleTranslateView(const QString& text) : View(QRectF()) {
    PENDING("GoogleTranslateView::GoogleTranslateView");
}

void GoogleTranslateView::switchToMaxWithText(const QString& text) {
    PENDING("GoogleTranslateView::switchToMaxWithText");
}
