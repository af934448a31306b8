/*
 * Builds the bar at the top of a screen and keeps its items from getting in each other's way. Most
 * items are put into the strip at their left-to-right place and mirrored afterwards. Some are
 * found again by tag, others through a field, and this decides whether a second call replaces an
 * item, keeps it or changes it. Two helpers settle the middle: keepTitleOffRightText() its width,
 * arrangeHeading() what is seen of logo, title and site. Taps go to the screen, which is held
 * weakly.
 */
#include "ui/base/kelb_navi_bar.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/core/ratio.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/overlays/way_back.h"
#include "toolkit/text/text_field.h"
#include "toolkit/web/site_label.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/drawer/rtl_helper.h"
#include "ui/widgets/ui_util.h"

namespace {

using Look = Button::Look;

// A shared tag is what makes items exclude one another: text and icon on the right both use
// RightMenuTag, and both kinds of picture use RightImageTag.
enum Tag {
    RightMenuTag = -21,
    HairlineTag = -22,
    CloseTag = -24,
    BackTag = -28,
    RightImageTag = -29,
    SpinnerTag = -801,
};

constexpr double itemWidth = 60;
// Between the back button with "Close" and as much room on the right.
constexpr double siteMargin = 108;
// The height of a title above it.
constexpr double titleAboveSite = 26;
constexpr QRectF leftPlace(0, 0, itemWidth, KelbNaviBar::stripHeight);
constexpr QRectF iconPlace(16, 5, 34, 34);
// Left, top, right, bottom: of the 60 by 44 button they leave 33 by 30, near the outer edge.
constexpr QMarginsF backInsets(7, 7, 20, 7);
// Both show lines of a list, which begin on the other side in Arabic.
constexpr int listIcons[] = {178, 9};

QRectF rightPlace(const View& bar) {
    // On a bar 320 wide this begins at 260. It is the place before mirroring.
    return leftPlace.translated(bar.width() - itemWidth, 0);
}

Image directedImage(const QString& name) {
    const Image image = Image::named(name);
    return RTLHelper::isRTL() ? image.rtl() : image;
}

void setDirectedImages(Button& button, const QString& normal, const QString& pressed) {
    button.setImage(directedImage(normal));
    button.setImage(directedImage(pressed), Look::Highlighted);
}

}  // namespace

KelbNaviBar::KelbNaviBar(KelbViewController* controller)
    : View({0, 0, double(IContext::getCtx()->envs->screenWidth), barHeight}), controller_(controller) {
    // Keeps the bar above sibling views with a lower position, even those added later.
    setZPosition(999999);
    statusBar_ = addSubview(make<View>(QRectF(0, 0, width(), statusHeight)));
    statusBar_->setBackground(Qt::white);
    navigationBar_ = addSubview(make<View>(QRectF(0, statusHeight, width(), stripHeight)));
    navigationBar_->setBackground(Qt::white);
    UIUtil::addLine(navigationBar_, stripHeight);
    if (IContext::getCtx()->ENVS_AUTO_UI_TEST) drawAutoTestCommands();
}

KelbNaviBar::~KelbNaviBar() {
    IContext::debugLog("KelbNaviBar dealloc");
}

void KelbNaviBar::clearNavBarBackgroundColor() {
    statusBar_->setBackground(Qt::transparent);
    navigationBar_->setBackground(Qt::transparent);
    // Only a title that exists by now turns white. setNavigationTitle() creates its label in
    // black, so set the title first.
    if (titleLabel_) titleLabel_->setColor(Qt::white);
    // This also gives a back button to a bar that had none.
    addWhiteBackBtn();
    removeItem(HairlineTag);
}

void KelbNaviBar::updateElementsAlpha(double alpha) {
    // Only these items fade, while the backgrounds of both strips stay. Items that were never
    // added are null and are skipped.
    for (const Ref<View>& item :
         QList<Ref<View>>{titleView_, leftMenuBtn_, rightWishBtn_, backBtn_, rightMenuView_, titleLabel_, siteLabel_})
        if (item) item->setAlpha(alpha);
}

View::Action KelbNaviBar::onScreen(const Action& action) const {
    const Ref<KelbViewController> screen = controller_.ref();
    // The action is tied to the screen and not to the bar. Once the screen has gone, the result is
    // a null action.
    return screen ? Action(screen, [action](Recognizer& tap) { action(tap); }) : nullptr;
}

Ref<Button> KelbNaviBar::addButton(const Ref<Button>& button, QMarginsF insets, const Action& action) {
    navigationBar_->addSubview(button);
    button->setInsets(insets);
    button->onTap(action);
    // Mirroring needs the parent's width, so it comes after the button has been added.
    button->rtlToParent();
    return button;
}

void KelbNaviBar::removeItem(int tag) {
    if (const Ref<View> item = navigationBar_->childWithTag(tag)) item->removeFromSuperview();
}

void KelbNaviBar::addBackBtn() {
    // The tag decides here, not backBtn_: addCloseWithAction() takes the button off the strip but
    // leaves the field set.
    if (navigationBar_->childWithTag(BackTag)) return;
    backBtn_ = addButton(make<WayBack>(leftPlace), backInsets, {this, &KelbNaviBar::doBackPrev});
    backBtn_->setTag(BackTag);
    backBtn_->setIdentifier("TopBackBtn");
    setDirectedImages(*backBtn_, "ico_back", "ico_back_pressed");
}

void KelbNaviBar::addWhiteBackBtn() {
    // Makes sure that backBtn_ is a button on the strip before its pictures are exchanged.
    addBackBtn();
    setDirectedImages(*backBtn_, "ic_back_white", "ic_back_white");
}

void KelbNaviBar::addCloseWithAction(const Action& action) {
    removeItem(BackTag);
    // The back button has gone by now in either case. A close button that is already there stays,
    // with the action it was first given.
    if (navigationBar_->childWithTag(CloseTag)) return;
    const Ref<Button> close = addButton(make<WayBack>(leftPlace), backInsets, onScreen(action));
    close->setTag(CloseTag);
    close->setIdentifier("TopCloseBtn");
    close->setImage(directedImage("ic_close"));
}

void KelbNaviBar::addLeftMenu() {
    // Each call makes a new button, so a Selected state set on the old one is lost.
    if (leftMenuBtn_) leftMenuBtn_->removeFromSuperview();
    leftMenuBtn_ = addButton(make<Button>(leftPlace), {10, 7, 20, 7}, {this, &KelbNaviBar::tapLeftOption});
    leftMenuBtn_->setIdentifier("TopMenuBtn");
    leftMenuBtn_->setImage(Image::named("ic_home_menu_grey"));
    leftMenuBtn_->setImage(Image::named("ic_home_menu"), Look::Selected);
}

void KelbNaviBar::doBackPrev() {
    if (controller_) controller_->doBackPrev();
}

void KelbNaviBar::tapLeftOption() {
    // The temporary Ref keeps the button alive during the call, even if the screen replaces it
    // meanwhile.
    if (controller_ && leftMenuBtn_) controller_->tapOptions(*Ref(leftMenuBtn_));
}

void KelbNaviBar::setNavigationTitle(const QString& title) {
    // The label is made once. Later calls change its text and leave its colour and alignment
    // alone.
    if (!titleLabel_) {
        titleLabel_ =
            navigationBar_->addSubview(make<Label>(QRectF(itemWidth, 0, width() - 2 * itemWidth, stripHeight)));
        titleLabel_->setCss("b16,black,center");
    }
    titleLabel_->setText(title);
    // The new text must be set by now, because its width is measured here.
    keepTitleOffRightText();
    // Comes last, since the step before may have given the label the full height of the strip
    // again.
    arrangeHeading();
}

// A long title gives way to a long text on the right; any other stays in the middle.
void KelbNaviBar::keepTitleOffRightText() {
    // A title that setNavigationTitleAlignLeft() has moved keeps its place.
    if (!titleLabel_ || titleLabel_->alignment() != Alignment::Center) return;
    // An icon bears the same tag but is no Label, so it yields null and counts as taking no room.
    const auto text = navigationBar_->childWithTag(RightMenuTag).as<Label>();
    const double taken = text ? std::min(textSize(text->text(), text->font()).width(), text->width()) + 16 : 0;
    // The title is centred, so the room taken on the right must be free on the left as well. On a
    // bar 320 wide, a text of 80 takes 96 and leaves 128: a title of 120 keeps the margin of 60,
    // one of 150 gets 96.
    const bool collides = textSize(titleLabel_->text(), titleLabel_->font()).width() > width() - 2 * taken;
    const double margin = collides ? std::max(taken, itemWidth) : itemWidth;
    // titleMargin_ starts at 60, the margin the label is created with, so a title that fits is not
    // touched.
    if (std::exchange(titleMargin_, margin) == margin) return;
    // Set anew from the left before mirroring, since mirroring a frame that is already mirrored
    // would turn it back. With a margin of 96 on 320, the title gets 164.
    titleLabel_->setFrame({itemWidth, 0, width() - itemWidth - margin, stripHeight});
    titleLabel_->rtlToParent();
}

void KelbNaviBar::setNavigationTitleAlignLeft() {
    // Without a title this does nothing, so it has to follow setNavigationTitle().
    if (!titleLabel_) return;
    titleLabel_->setAlignment(Alignment::Left);
    titleLabel_->setX(50);
    titleLabel_->rtlToParent();
}

void KelbNaviBar::replaceNavigationTitle(const QString& title) {
    removeTopLogo();
    // addLogo() checks this field, so clearing it lets a logo be added again later.
    titleView_ = nullptr;
    setNavigationTitle(title);
}

void KelbNaviBar::addLogo() {
    if (titleView_) return;
    titleView_ = navigationBar_->addSubview(make<View>(QRectF(0, 0, 120, stripHeight)));
    titleView_->setContents(Image::named("barLogoTrans.png"));
    // In the middle it needs no mirroring.
    titleView_->setCenterX(width() / 2);
    arrangeHeading();
}

void KelbNaviBar::removeTopLogo() {
    if (titleView_) titleView_->removeFromSuperview();
}

void KelbNaviBar::showSite(const QString& host, bool keepsTitle) {
    // The label is kept once it exists; an empty host only clears its text. On a bar 320 wide it
    // gets 104.
    if (!siteLabel_) {
        const QRectF frame(siteMargin, 0, width() - 2 * siteMargin, stripHeight);
        siteLabel_ = navigationBar_->addSubview(make<SiteLabel>(frame));
    }
    isSiteBelowTitle_ = keepsTitle;
    siteLabel_->setText(host);
    arrangeHeading();
}

void KelbNaviBar::arrangeHeading() {
    // Until showSite() has been called, logo and title keep the places they were given.
    if (!siteLabel_) return;
    const bool hasSite = !siteLabel_->text().isEmpty();
    // The logo gives way to any host, even when the title may stay.
    if (titleView_) titleView_->setHidden(hasSite);
    // With a kept title the 44 of the strip are split: the title gets the upper 26, the site the
    // 18 below. Otherwise the site has the full height, and an empty host gives that height back
    // to the title.
    const double siteY = hasSite && isSiteBelowTitle_ ? titleAboveSite : 0;
    if (titleLabel_) {
        titleLabel_->setHidden(hasSite && !isSiteBelowTitle_);
        titleLabel_->setHeight(siteY > 0 ? siteY : stripHeight);
    }
    siteLabel_->setFrame({siteLabel_->x(), siteY, siteLabel_->width(), stripHeight - siteY});
}

Ref<TextField> KelbNaviBar::addSearchBar() {
    // A field made by either of the two search methods is returned as it is, without a change to
    // its look or action.
    if (searchTxt_) return searchTxt_;
    // The captured reference is weak and used without a check, because onScreen() lets the action
    // run only for a living screen.
    addSearchField({44, 0, width() - 98, stripHeight}, 15,
                   onScreen([screen = controller_] { screen->tapQuickSearch(); }));
    searchTxt_->setBackground(QColor(0xf5, 0xf5, 0xf5));
    searchTxt_->setColor(QColor(0xca, 0xca, 0xca));
    searchTxt_->setAlignment(Alignment::Left);
    searchTxt_->setCornerRadius(5);
    searchBar_->rtlChildsThenSelfRtlToParent();
    return searchTxt_;
}

Ref<TextField> KelbNaviBar::addSearchBarShowViewController(const QString& text, const Action& action) {
    // Unlike addSearchBar(), this replaces a field that is already there.
    addSearchField({60, 0, width() - 110, stripHeight}, 30, onScreen(action));
    searchTxt_->setBackground(Qt::white);
    // Half the height of 30 gives a radius of 15, which makes the ends round.
    searchTxt_->setCornerRadius(searchTxt_->height() / 2);
    searchTxt_->setText(text);
    return searchTxt_;
}

void KelbNaviBar::addSearchField(QRectF frame, double margin, const Action& action) {
    if (searchBar_) searchBar_->removeFromSuperview();
    searchBar_ = navigationBar_->addSubview(make<View>(frame));
    searchBar_->setIdentifier("TopSearchBar");
    searchBar_->onTap(action);

    searchTxt_ = searchBar_->addSubview(make<TextField>(QRectF(0, 7, frame.width(), 30)));
    // The field takes no touches itself, so a tap reaches searchBar_ around it, which has the
    // action.
    searchTxt_->setUserInteraction(false);
    searchTxt_->setFont(Font(13));
    searchTxt_->setPlaceholder(KQLanguage::get("SEARCH"));
    // An empty view that only indents the text.
    searchTxt_->setLeftView(make<View>(QRectF(0, 0, margin, searchTxt_->height())));
    searchTxt_->setClearButton(TextField::ClearButton::WhileEditing);
    searchTxt_->capitals = Capitals::None;
    searchTxt_->returnKey = ReturnKey::Done;
}

void KelbNaviBar::addRightItem(const Ref<View>& item, int tag, const Action& action) {
    // Takes only what bears the same tag; a picture stays when a text is added.
    removeItem(tag);
    rightMenuView_ = navigationBar_->addSubview(item);
    // The tag has to be set before keepTitleOffRightText(), which finds the text by it.
    item->setTag(tag);
    item->setIdentifier("TopRightItem");
    item->onTap(onScreen(action));
    item->rtlChildsThenSelfRtlToParent();
    keepTitleOffRightText();
}

Ref<Label> KelbNaviBar::addRightMenu(const QString& text, const Action& action) {
    const auto label = make<Label>(QRectF(width() - 110, 0, 100, stripHeight));
    // The text is passed as an argument to "%@", so that a percent sign in it is not read as a
    // format.
    label->css("16,#0e81ff,right", "%@", text);
    addRightItem(label, RightMenuTag, action);
    return label;
}

Ref<Label> KelbNaviBar::addRightMenuWithIcon(int icon, const Action& action) {
    return addRightMenuWithIcon(icon, action, QColor(0x6b, 0x72, 0x76), 20);
}

Ref<Label> KelbNaviBar::addRightMenuWithIcon(int icon, const Action& action, QColor color, int fontSize) {
    // The tap belongs to the whole 60 by 44, not just to the glyph of 34 by 34 inside it.
    const auto item = make<View>(rightPlace(*this));
    const auto glyph = item->addSubview(make<Label>(iconPlace));
    glyph->setFont(Font::icon(fontSize));
    glyph->setColor(color);
    glyph->setAlignment(Alignment::Center);
    glyph->setText(iconGlyph(icon));
    if (std::ranges::count(listIcons, icon)) glyph->rtlViewShot();
    addRightItem(item, RightMenuTag, action);
    return glyph;
}

void KelbNaviBar::removeRightMenu() {
    // Without this tag, rightMenuView_ may refer to a picture, so the field must not be cleared.
    if (!navigationBar_->childWithTag(RightMenuTag)) return;
    removeItem(RightMenuTag);
    rightMenuView_ = nullptr;
    // With the text gone, a title that had been narrowed gets its margin of 60 back.
    keepTitleOffRightText();
}

void KelbNaviBar::addRightMenuWithImage(const Image& image, const Action& action) {
    const auto item = make<View>(rightPlace(*this));
    item->addSubview(make<View>(iconPlace))->setContents(image);
    addRightItem(item, RightImageTag, action);
}

void KelbNaviBar::addRightWithImage(const QString& imageName, const Action& action) {
    if (navigationBar_->childWithTag(RightImageTag)) return;
    const auto button = make<Button>(rightPlace(*this));
    // backInsets with left and right exchanged: again 33 by 30, now near the right edge.
    button->setInsets({20, 7, 7, 7});
    button->setImage(directedImage(imageName));
    addRightItem(button, RightImageTag, action);
}

void KelbNaviBar::addRightWish() {
    // The wish button is known by its field and has no tag, so addRightItem() and
    // removeRightMenu() leave it alone.
    if (rightWishBtn_) rightWishBtn_->removeFromSuperview();
    rightWishBtn_ =
        addButton(make<Button>(rightPlace(*this)), {15, 4.5, 10, 4.5}, {this, &KelbNaviBar::tapRightTopWish});
    rightWishBtn_->setIdentifier("TopWishBtn");
    rightWishBtn_->setImage(Image::named("ic_home_wishlist_normal.png"));
    rightWishBtn_->setImage(Image::named("ic_home_wishlist_highLight.png"), Look::Selected);
}

void KelbNaviBar::tapRightTopWish() {
    // As in tapLeftOption(), the button is held during the call.
    if (controller_ && rightWishBtn_) controller_->tapTopWish(*Ref(rightWishBtn_));
}

void KelbNaviBar::showNavTopRightLoading(bool shown) {
    // Hiding without a spinner does nothing, and showing twice adds only one.
    if (!shown) return removeItem(SpinnerTag);
    if (navigationBar_->childWithTag(SpinnerTag)) return;
    const auto spinner = navigationBar_->addSubview(make<Spinner>(SpinnerStyle::Gray));
    spinner->setTag(SpinnerTag);
    // On a bar 320 wide this is the point (290, 22), mirrored in the next step.
    spinner->setCenter(rightPlace(*this).center());
    spinner->rtlToParent();
    spinner->start();
}
