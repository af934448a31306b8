/*
 * Draws a bordered box whose height follows its linked text.
 */
#include "community/topic/need_login_notice.h"

#include "toolkit/controls/html_label.h"
#include "ui/labels/linked_text.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"

NeedLoginNotice::NeedLoginNotice(double top, double width, const QString& html, int fontSize)
    : View(QRectF(10, top, width - 20, 0)) {
    setBackground(QColor(0xf2, 0xf6, 0xf9));
    border(Decoration::hairline(), UIUtil::appOrange, 6);
    // At width 320 the box is 300 wide and the text 280, with 5 free above and below.
    setHeight(addLinkedText(*this, QRectF(10, 5, this->width() - 20, 0), fontSize, 1.5, html)->bottom() + 5);
}
