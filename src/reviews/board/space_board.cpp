/*
 * Lays pages side by side in a scroller and moves between them by a tapped title or a drag. Both
 * ways tell the target page that it will be displayed, set currentSpace_ and animate to it through
 * showCurrentSpace(), which places the scroller and the highlight together. A drag keeps its state
 * in drag_ from its start to its release. The controller must be set before pages are added, and
 * readyToDisplay() follows the last of them.
 */
#include "reviews/board/space_board.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "reviews/board/space_title_strip.h"
#include "toolkit/motion/animation.h"
#include "toolkit/touch/gestures.h"

using Reason = RudiroSuperSpace::Reason;

SpaceBoard::SpaceBoard() {
    const AppEnvs& envs = *IContext::getCtx()->envs;
    setSize(QSizeF(envs.screenWidth, envs.screenHeightNoNavBar));
    spaceScroller_ = addSubview(make<ScrollView>(bounds().adjusted(0, stripHeight, 0, 0)));
    // The customer's drags go to the board's own Pan, which moves the pages and the highlight in
    // step. A scroller that also scrolled by itself would compete with it.
    spaceScroller_->setScrollEnabled(false);
    spaceScroller_->setIndicators(false);
    strip_ = addSubview(make<SpaceTitleStrip>(QRectF(0, 0, width(), stripHeight)));
    addRecognizer(make<Pan>(Action(this, &SpaceBoard::moveViewWithGesture)));
}

void SpaceBoard::addSpace(const Ref<RudiroSuperSpace>& page) {
    // The count before appending is the new page's index, and activeSpace() relies on getOrder()
    // giving it back. The third page gets order 2 and widens the content to three widths.
    const int order = int(spaceViews_.size());
    page->setController(mainController_);
    page->setOrder(order);
    page->setBoard(this);
    spaceViews_.append(spaceScroller_->addSubview(page));
    spaceScroller_->setContentSize({width() * (order + 1), spaceScroller_->height()});
    strip_->drawSpaceNav(page->getSpaceName(), {this, [this, order] { activeNav(order); }});
}

void SpaceBoard::readyToDisplay() {
    // The titles must have their final widths before the highlight is placed on one of them.
    strip_->spread();
    showCurrentSpace();
}

void SpaceBoard::clear() {
    for (const auto& page : std::exchange(spaceViews_, {})) page->removeFromSuperview();
    mainController_ = nullptr;
}

void SpaceBoard::activeNav(int index) {
    // An index outside the list gives a null page, and nothing changes.
    const Ref<RudiroSuperSpace> page = spaceViews_.value(index);
    if (!page) return;
    // Told before the animation starts, so that the page can build its content before it slides
    // in.
    page->willDisplayInBoard(Reason::Chosen);
    currentSpace_ = index;
    animate(0.3, [this] { showCurrentSpace(); });
}

void SpaceBoard::activeSpace(const Ref<RudiroSuperSpace>& page) {
    if (spaceViews_.contains(page)) activeNav(page->getOrder());
}

void SpaceBoard::showCurrentSpace() {
    spaceScroller_->setContentOffset({currentSpace_ * width(), 0});
    // With both ends the same, the highlight lands exactly on the current title.
    strip_->moveNavLineFrom(currentSpace_, currentSpace_, 1);
}

void SpaceBoard::moveViewWithGesture(Recognizer& pan) {
    const double x = pan.location().x();
    switch (pan.state()) {
        case Recognizer::State::Began:
            drag_ = {.page = currentSpace_, .pageCount = int(spaceViews_.size()), .pageWidth = width()};
            dragStartX_ = x;
            break;
        case Recognizer::State::Changed: followDrag(x); break;
        case Recognizer::State::Ended:
            // The last position counts for the release, but the pages are not moved to it first;
            // the closing animation starts from where the last step left them.
            drag_.displacement = dragStartX_ - x;
            endDrag(static_cast<Pan&>(pan).velocity(this).x());
            break;
        // A drag that is broken off goes back to currentSpace_, which changes only when a drag
        // ends or a page is chosen.
        default: showCurrentSpace();
    }
}

// A finger moving left gives a positive displacement and leads forward. On page 1 of width 375, a
// drag from x 300 to 200 gives 100 and an offset of 475. The first step settles the direction, so
// the target is told once in a drag, not at each movement.
void SpaceBoard::followDrag(double x) {
    drag_.displacement = dragStartX_ - x;
    const bool isFirstStep = drag_.direction == 0;
    if (isFirstStep) drag_.direction = drag_.displacement < 0 ? -1 : 1;
    const Ref<RudiroSuperSpace> target = spaceViews_.value(drag_.target());
    if (drag_.target() == drag_.page || !target) return;

    if (isFirstStep) target->willDisplayInBoard(drag_.direction < 0 ? Reason::DraggedBack : Reason::DraggedForward);
    strip_->moveNavLineFrom(drag_.page, drag_.target(), std::min(std::abs(drag_.displacement) / width(), 1.0));
    spaceScroller_->setContentOffset({drag_.page * width() + drag_.displacement, 0});
}

void SpaceBoard::endDrag(double velocity) {
    const BoardDrag::Release release = drag_.release(velocity);
    // Set before the animation, because showCurrentSpace() reads it.
    currentSpace_ = release.page;
    animate(Timing{.seconds = release.seconds, .curve = Curve::EaseOut}, [this] { showCurrentSpace(); });
}
