/*
 * Answers whether the app runs right to left and fits strings to that. The answer is a stored
 * flag, read from LanguageHandler when the state is built and again by initRTL, so a change of
 * language shows only after initRTL.
 */
#include "ui/drawer/rtl_helper.h"

#include <QLocale>

#include "app/core/i_context.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "toolkit/view/view.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"

namespace {

constexpr char32_t arabicLetterMark = 0x061c;

struct WritingDirection {
    WritingDirection() { followLanguage(); }

    void followLanguage() {
        isRightToLeft = LanguageHandler::isLangAR();
        const IContext* ctx = IContext::getCtx();
        // Only ever set here, not cleared. Without a context or user the direction is still
        // followed.
        if (isRightToLeft && ctx && ctx->user) ctx->user->isLastLanguageAR = true;
    }

    std::atomic<bool> isRightToLeft = false;
};
PerApp<WritingDirection> writing;

}  // namespace

bool RTLHelper::isRTL() {
    return writing->isRightToLeft;
}

void RTLHelper::initRTL() {
    // Must come first, as the default direction below reads the flag it sets.
    writing->followLanguage();
    if (Device::current().isSystemAtLeast("9.0"))
        View::setDefaultDirection(isRTL() ? Direction::RightToLeft : Direction::LeftToRight);
}

bool RTLHelper::isRTLString(const QString& text) {
    for (const char32_t character : text.toUcs4()) {
        // The mark counts as a right-to-left letter, so one put in front by timeAfterPrice would
        // otherwise decide for the whole text.
        if (character == arabicLetterMark || QChar::category(character) == QChar::Other_NotAssigned) continue;
        const QChar::Direction direction = QChar::direction(character);
        if (direction == QChar::DirR || direction == QChar::DirAL) return true;
        if (direction == QChar::DirL) return false;
    }
    // No letter decided: "12:30" takes the app's direction, while "12 abc" has already answered no
    // at the a.
    return isRTL();
}

bool RTLHelper::isAppUsingRTLLanguage() {
    // Goes by the device's first language, not by the stored flag, so it can differ from isRTL.
    return QLocale(Device::current().languages.value(0)).textDirection() == Qt::RightToLeft;
}

QString RTLHelper::dateAfterCaption(const QString& date) {
    constexpr QChar leftToRightMark{0x200e};
    return isRTL() ? leftToRightMark + date : date;
}

QString RTLHelper::timeAfterPrice(const QString& time) {
    constexpr QChar arabicLetterMark{0x061c};
    // The text itself decides, not the app's language; a time of digits alone comes back
    // unchanged.
    return time.isRightToLeft() ? arabicLetterMark + time : time;
}

void RTLHelper::rtlChilds(const QList<Ref<View>>& views) {
    for (const auto& view : views) view->rtlChilds();
}
