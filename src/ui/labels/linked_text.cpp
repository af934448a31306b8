#include "ui/labels/linked_text.h"

#include "app/core/i_context.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/widgets/ui_util.h"

Ref<HtmlLabel> addLinkedText(View& page, QRectF frame, int fontSize, double lineHeight, const QString& html) {
    const auto label = page.addSubview(make<HtmlLabel>(frame));
    label->setFont(Font(fontSize));
    label->setLines(0);
    label->setLineHeight(lineHeight);
    label->setLinkCss(fontSize, UIUtil::appOrange, Qt::blue);
    label->setHtml(html.trimmed());
    label->MDAutoHeight();
    label->setUserInteraction(true);
    label->onLink = [](Label&, const QString& address) {
        if (!address.isEmpty()) IContext::getCtx()->rootNavController->push(make<WebViewController>(address));
    };
    return label;
}
