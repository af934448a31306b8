/*
 * Draws a row of tappable titles with a red highlight that slides between them. Each title is a
 * label over a dark background, and a background's frame is the measure for both the next title's
 * place and the highlight. Titles are added first, then spread once, and then the highlight is
 * moved.
 */
#include "reviews/board/space_title_strip.h"

#include "toolkit/text/label.h"

SpaceTitleStrip::SpaceTitleStrip(QRectF frame) : ScrollView(frame) {
    setBounces(false);
    setIndicators(false);
    activeBgView_ = addSubview(make<View>(QRectF(0, 0, 0, height())));
    activeBgView_->setIdentifier("BoardHighlight");
    activeBgView_->setCss("#f15353");
}

void SpaceTitleStrip::drawSpaceNav(const QString& title, const Action& onTap) {
    const double x = backgrounds_.isEmpty() ? 0 : backgrounds_.last()->right();
    const auto label = addLabel(QRectF(x, 5, 0, 30), "b14,#ffffff,center", title);
    label->autoMaxWidth(300);
    // Adds room around the centred text: a label 60 wide becomes 80.
    label->setWidth(label->width() + 20);
    label->onTap(onTap);
    titles_.append(label);

    const auto background = make<View>(QRectF(x, 0, label->width(), height()));
    background->setCss("#181818");
    background->addSubview(make<View>(QRectF(0, 0, 1, height())))->setBackground(Qt::black);
    // Keeps the highlight above the backgrounds, while the labels, added after it, stay above
    // both.
    insertBelow(background, activeBgView_);
    backgrounds_.append(background);

    // Only the first title starts at 0, and the highlight begins on it.
    if (x == 0) activeBgView_->setWidth(background->width());
    setContentSize({background->right(), height()});
}

void SpaceTitleStrip::spread() {
    if (titles_.isEmpty() || contentSize().width() >= width()) return;
    // Each title grows by the same amount and moves by the growth of those before it. Widths of
    // 80, 100 and 120 in a strip of 375 leave 25 each, so the second goes from 80..180 to
    // 105..230.
    const double extra = (width() - contentSize().width()) / double(titles_.size());
    for (int index = 0; index < titles_.size(); ++index)
        for (const Ref<View>& part : {backgrounds_[index], Ref<View>(titles_[index])})
            part->setFrame(part->frame().adjusted(index * extra, 0, (index + 1) * extra, 0));
    setContentSize(size());
}

void SpaceTitleStrip::moveNavLineFrom(int from, int to, double percent) {
    const Ref<View> start = getSpaceNav(from), end = getSpaceNav(to);
    if (!start || !end) return;
    // Position and width change together. Halfway from a title at 0, 100 wide, to one at 100, 80
    // wide, the highlight is at 50 and 90 wide.
    activeBgView_->setFrame(QRectF(std::lerp(start->x(), end->x(), percent), 0,
                                   std::lerp(start->width(), end->width(), percent), height()));
    if (contentSize().width() > width()) scrollRectToVisible(activeBgView_->frame(), false);
}
