#include "community/topic/need_login_notice.h"

#include "toolkit/controls/html_label.h"
#include "ui/style/decoration.h"

NeedLoginNotice::NeedLoginNotice(double top, double width, const QString& html) : View(QRectF(10, top, width - 20, 0)) {
    constexpr QColor orange{0xfc, 0x67, 0x00};
    setBackground(QColor(0xf2, 0xf6, 0xf9));
    border(Decoration::hairline(), orange, 6);

    const auto text = addSubview(make<HtmlLabel>(QRectF(10, 5, this->width() - 20, 0)));
    text->setCss("14,#000000,line0,lh1.5");
    text->setLinkCss(14, orange, Qt::blue);
    text->setHtml(html);
    text->MDAutoHeight();
    setHeight(text->bottom() + 5);
}
