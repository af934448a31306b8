/*
 * Shows the icon of the current list style and flips it on a tap. The tap updates the icon first,
 * then stores the style for the app, and only then calls the listener.
 */
#include "catalog/list/list_mode_switcher.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/util/ex_util.h"
#include "ui/style/decoration.h"

namespace {

constexpr QChar cardsGlyph{0xf009};
constexpr QChar rowsGlyph{0xf0ca};

}  // namespace

ListModeSwitcher::ListModeSwitcher(QRectF frame, const QString& analyPage, int initStyle)
    : View(frame), analyPage_(analyPage), listStyle_(initStyle) {
    setIdentifier("ListModeSwitcher");
    icon_ = Decoration::addGlyph(*this, {0, (height() - 40) / 2, width(), height()}, glyphOf(listStyle_), 16,
                                 QColor(0x66, 0x66, 0x66));
    icon_->setAlignment(Alignment::Center);
    icon_->rtlViewShot();
    onTap(this, &ListModeSwitcher::tapListStyle);
}

QChar ListModeSwitcher::glyphOf(int style) {
    return style == 0 ? cardsGlyph : rowsGlyph;
}

// The environment value serves the running app, the saved key later runs. Both must change
// together.
void ListModeSwitcher::storeListStyle(int style) {
    IContext::getCtx()->envs->prodListStyle = style;
    EXUtil::setKey(AppEnvs::prodListStyleKey, QString::number(style));
}

void ListModeSwitcher::tapListStyle() {
    // Any style other than 1 becomes 1, so the first tap always ends in one of the two known
    // styles.
    listStyle_ = listStyle_ == 1 ? 0 : 1;
    if (!analyPage_.isEmpty())
        KQAnalytics::logEvent(analyPage_, listStyle_ == 0 ? "List_Mode_To_Card" : "List_Mode_To_Row");
    changeIconStyle();
    storeListStyle(listStyle_);
    // Comes last, so a listener that reads the stored style already finds the new one.
    onChange(listStyle_);
}

void ListModeSwitcher::changeIconStyle() {
    icon_->setText(glyphOf(listStyle_));
}
