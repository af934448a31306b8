/*
 * Makes a white block of full width and no height, whose captions end 4 points before contentX: 10
 * + 66 = 76.
 */
#include "product/page/detail_flow.h"

#include "app/core/kq_language.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"

DetailFlow::DetailFlow() : View(QRectF(0, 0, Decoration::screenWidth(), 0)) {
    setBackground(Qt::white);
}

void DetailFlow::addFlowSubject(const QString& subjectLangKey) {
    const auto caption =
        addLabel({10, 0, contentX - 14, rowHeight}, "14,#9ba0a6", KQLanguage::getColon(subjectLangKey));
    caption->autoFontSize();
}
