/*
 * Passes a screen's wishes to its bar and settles how the screen is left. The back button runs
 * doBackPrev(), which asks mayGoBack(); where leaveQuestion() has a text, an alert is shown
 * instead and the screen closes later, from the answer. Both ways first write the class name of
 * what is leaving into the session, where isBackFrom() finds it. The methods that hand on to the
 * bar check for it, since they may be called before viewDidLoad().
 */
#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "platform/core/journal.h"
#include "platform/core/notifications.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/view/button.h"
#include "ui/base/closing.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/drawer/drawer_controller.h"
#include "ui/drawer/rtl_helper.h"

void KelbViewController::drawTopNaviBar() {
    const Ref<View> page = view();
    // A second call starts with an empty bar: title, buttons and badges went with the old one and
    // have to be added again.
    if (topNavBar_) topNavBar_->removeFromSuperview();
    topNavBar_ = page->addSubview(make<KelbNaviBar>(this));
    if (!isHome()) topNavBar_->addBackBtn();
}

void KelbViewController::kelb_hideTopNavigationBar() {
    if (!topNavBar_) return;
    topNavBar_->navigationBar()->setAlpha(0);
    // The contents are removed, not just hidden, so making the bar opaque again would not bring
    // them back.
    topNavBar_->navigationBar()->removeAllSubviews();
}

void KelbViewController::setNaviTitle(const QString& title) {
    if (topNavBar_) topNavBar_->setNavigationTitle(title);
}

void KelbViewController::replaceNavigationTitle(const QString& title) {
    if (topNavBar_) topNavBar_->replaceNavigationTitle(title);
}

void KelbViewController::showNavTopRightLoading(bool shown) {
    if (topNavBar_) topNavBar_->showNavTopRightLoading(shown);
}

void KelbViewController::addLogo() {
    if (topNavBar_) topNavBar_->addLogo();
    // After the logo, because the badges need the title view and are left out without one.
    addBetaIfNeeded();
}

void KelbViewController::addLogoAndWish() {
    addLogo();
    addRightWish();
}

void KelbViewController::addBetaIfNeeded() {
    if (topNavBar_) topNavBar_->addBetaIfNeeded();
}

void KelbViewController::addLeftMenu() {
    if (topNavBar_) topNavBar_->addLeftMenu();
}

void KelbViewController::addRightWish() {
    if (topNavBar_) topNavBar_->addRightWish();
}

Ref<TextField> KelbViewController::addSearchBar() {
    return topNavBar_ ? topNavBar_->addSearchBar() : nullptr;
}

void KelbViewController::addCloseWithAction(const Action& action) {
    if (topNavBar_) topNavBar_->addCloseWithAction(action);
}

Ref<Label> KelbViewController::addRightMenu(const QString& text, const Action& action) {
    return topNavBar_ ? topNavBar_->addRightMenu(text, action) : nullptr;
}

void KelbViewController::addRightMenuWithImage(const Image& image, const Action& action) {
    if (topNavBar_) topNavBar_->addRightMenuWithImage(image, action);
}

Ref<Label> KelbViewController::addRightMenuWithIcon(int icon, const Action& action) {
    return topNavBar_ ? topNavBar_->addRightMenuWithIcon(icon, action) : nullptr;
}

Ref<Label> KelbViewController::addRightMenuWithIcon(int icon, const Action& action, QColor color, int fontSize) {
    return topNavBar_ ? topNavBar_->addRightMenuWithIcon(icon, action, color, fontSize) : nullptr;
}

void KelbViewController::addRightWithImage(const QString& imageName, const Action& action) {
    if (topNavBar_) topNavBar_->addRightWithImage(imageName, action);
}

void KelbViewController::removeRightMenu() {
    if (topNavBar_) topNavBar_->removeRightMenu();
}

void KelbViewController::followScrollNavi(const Ref<ScrollView>& list, const Ref<View>& parent, double offset) {
    const double scrolled = list->contentOffset().y();
    // Pulled down beyond its top, the list leaves the bar as it is.
    if (scrolled < 0 || !topNavBar_) return;
    const double range = topNavBar_->height() - KelbNaviBar::statusHeight;
    // With a bar of 64 and a status strip of 20 the range is 44. Scrolled by 11, the bar stands at
    // -11 with alpha 0.75 and ends at 53; from 44 on it stays at -44 with alpha 0, and just the
    // strip's height remains.
    const double hiddenPart = std::min(scrolled, range);
    topNavBar_->updateElementsAlpha(1 - hiddenPart / range);
    topNavBar_->setY(-hiddenPart);

    const double top = topNavBar_->bottom();
    const double room = ctx->envs->screenHeight - top;
    // The offset counts only without a parent. On a screen 640 high, with that bar and an offset
    // of 40, a scroll of 11 puts the list from 93 to 600, which leaves 40 free below. Scrolled by
    // 100, it reaches from 60 to 640.
    if (parent) {
        parent->setFrame({parent->x(), top, parent->width(), room});
        list->setHeight(room);
    } else {
        // Until the bar has gone the list keeps the offset free below itself too.
        list->setFrame({list->x(), offset + top, list->width(), room - offset * (scrolled <= range ? 2 : 1)});
    }
}

KelbViewController::LeaveQuestion KelbViewController::leaveQuestion() const {
    // The view is checked first, so isHalfWritten() is not asked before there are fields to look
    // at.
    if (!isViewLoaded() || !isHalfWritten()) return {};
    // What is on its way can only be left, not discarded, so the words differ.
    if (sending_ && sending_->isShown())
        return {KQLanguage::get("CONTROL.LEAVE.PAGE"), KQLanguage::get("CANCEL"), KQLanguage::get("OK")};
    return {KQLanguage::get("CONFIRM.DISCARD"), KQLanguage::get("CANCEL"), KQLanguage::get("DISCARD")};
}

bool KelbViewController::mayGoBack() {
    if (leaveQuestion().text.isEmpty()) return true;
    askToLeave();
    // This means that she has been asked, not that she said no. The caller has to stop here, as
    // the alert closes the screen itself if she agrees.
    return false;
}

void KelbViewController::askToLeave(const Callback<>& goOn) {
    // One question at a time: a new one replaces the one still open.
    withdrawQuestion();
    const auto leave = [this, goOn](int choice) {
        // Choice 0 is the "no" button; the list of others starts at 1 with "yes".
        if (choice == 0) return;
        // While the screen is still in place; `goOn` follows only after it has been closed.
        willLeaveAsAsked();
        ctx->session->lastPopViewControllerClass = className();
        closeScreen(*this);
        goOn();
    };
    // Where another screen lies over it, she has to be told what it is about.
    const Ref<Label> title = topNavBar_ && !isShown() ? topNavBar_->titleLabel() : nullptr;
    const LeaveQuestion question = leaveQuestion();
    question_ = Alert::show(title ? title->text() : "", question.text, question.no, {question.yes}, {this, leave});
}

void KelbViewController::withdrawQuestion() {
    // Leaving calls this from more than one step. The weak reference is null once the alert has
    // gone, and then nothing happens.
    if (question_) question_->close();
}

void KelbViewController::doBackPrev() {
    if (!mayGoBack()) return;
    const Ref<NavigationController> navigation = navigationController();
    // Before the pop, since the screen below reads it as soon as it is about to appear.
    const bool canGoBack = navigation && navigation->backViewController();
    // The name is that of the stack's top, since this is what pop() takes away. With nothing
    // below, it is emptied, so that no older name is taken for a return.
    ctx->session->lastPopViewControllerClass = canGoBack ? navigation->top()->className() : QString();
    if (canGoBack) navigation->pop();
}

void KelbViewController::tapTopWish(Button& button) {
    // The two drawers swap sides with the writing direction: left to right, the wish list opens on
    // the right and the menu on the left.
    toggleDrawer(button, RTLHelper::isRTL(), "Top_Wish");
}

void KelbViewController::tapOptions(Button& button) {
    toggleDrawer(button, !RTLHelper::isRTL(), "Top_Menu");
}

void KelbViewController::toggleDrawer(Button& button, bool opensLeft, const QString& event) {
    if (const QString page = getAnalyPage(); !page.isEmpty()) KQAnalytics::logEvent(page, event);
    // The button's state stands for the drawer's: the new value decides below between opening and
    // closing.
    button.setSelected(!button.selected());
    const Ref<DrawerController> drawer = drawerController();
    if (!drawer) return;
    if (button.selected())
        drawer->openDrawerSide(opensLeft ? DrawerSide::Left : DrawerSide::Right, true);
    else
        drawer->closeDrawerAnimated(true);
}

void KelbViewController::tapQuickSearch() {
    log("tap QuickSearch");
}

void KelbViewController::onSearchKey(const QString&) {
    log("implements onSearchKey in child");
}

void KelbViewController::onNotifyRightWishShowed(const QString& shown) {
    // Keeps the button in step with what is really shown. toggleDrawer() goes by its state, and
    // with a stale one the next tap would do the opposite. Anything but "1" counts as not shown.
    if (topNavBar_ && topNavBar_->rightWishBtn()) topNavBar_->rightWishBtn()->setSelected(shown == "1");
}

void KelbViewController::updateTopShopcartNum() {
    // Changes nothing itself: the number is left to whoever observes this.
    Notifications::post(Notify::cartNumChanged);
}
