/*
 * Stacks related links as white labels of full width over light grey, which shows through the gaps
 * between them.
 */
#include "ui/cells/mock_card_cell.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "toolkit/text/label.h"

namespace {

int spacing() {
    return IContext::getCtx()->envs->prodCardSpacing;
}

}  // namespace

double MockCardCell::heightFor(const Json& item) {
    // Three links with a spacing of 10 give 3 * 50 - 10 = 140; no links would give -10, hence the
    // lower bound of 0.
    return std::max(item["mockValue"].toList().count() * (spacing() + labelHeight) - spacing(), 0);
}

void MockCardCell::addToRightContainer(const Json& links, View& container) {
    container.setBackground({0xf4, 0xf4, 0xf4});
    double y = 0;
    for (const Json& link : links) {
        const auto label = makeLabel(link, {0, y, width(), labelHeight});
        label->setBackground(Qt::white);
        label->addBottomShadowTwoLine();
        addLabel(label, container);
        y += labelHeight + spacing();
    }
}
