#pragma once

#include "toolkit/view/view.h"

class Button;
class KelbViewController;
class TextField;

// The bar that every screen draws in place of the system's: a status strip above a strip of items.
// Each item is placed left to right and then mirrored. Actions end with the screen.
class KelbNaviBar : public View {
public:
    static constexpr double statusHeight = 20;
    static constexpr double stripHeight = 44;
    static constexpr double barHeight = statusHeight + stripHeight;

    explicit KelbNaviBar(KelbViewController* controller);
    ~KelbNaviBar() override;

    Ref<View> statusBar() const { return statusBar_; }
    // The strip that holds the items.
    Ref<View> navigationBar() const { return navigationBar_; }
    // Nothing until they are added.
    Ref<Label> titleLabel() const { return titleLabel_; }
    Ref<Button> backBtn() const { return backBtn_; }
    Ref<Button> leftMenuBtn() const { return leftMenuBtn_; }
    Ref<Button> rightWishBtn() const { return rightWishBtn_; }

    // For a bar over a picture: no background and no line, title and back button in white.
    void clearNavBarBackgroundColor();
    void updateElementsAlpha(double alpha);

    // On the left.
    void addBackBtn();
    void addWhiteBackBtn();
    // In place of the back button.
    void addCloseWithAction(const Action& action);
    void addLeftMenu();
    void doBackPrev();
    void tapLeftOption();

    // In the middle.
    void setNavigationTitle(const QString& title);
    void setNavigationTitleAlignLeft();
    // In place of the logo.
    void replaceNavigationTitle(const QString& title);
    void addLogo();
    void removeTopLogo();
    // While it is not empty, this host stands in place of the logo or the title, or below a title that the app gives.
    void showSite(const QString& host, bool keepsTitle = false);
    // Badges above the logo that tell a developer which server is in use.
    void addBetaIfNeeded();
    // These fields are never edited. A tap on the first calls the screen's tapQuickSearch().
    Ref<TextField> addSearchBar();
    Ref<TextField> addSearchBarShowViewController(const QString& text, const Action& action);

    // On the right. A text and an icon replace one another, and so do pictures.
    Ref<Label> addRightMenu(const QString& text, const Action& action);
    Ref<Label> addRightMenuWithIcon(int icon, const Action& action);
    Ref<Label> addRightMenuWithIcon(int icon, const Action& action, QColor color, int fontSize);
    // Takes the text or the icon.
    void removeRightMenu();
    void addRightMenuWithImage(const Image& image, const Action& action);
    // Leaves a picture that is already there.
    void addRightWithImage(const QString& imageName, const Action& action);
    void addRightWish();
    void tapRightTopWish();
    void showNavTopRightLoading(bool shown);

private:
    Action onScreen(const Action& action) const;
    Ref<Button> addButton(const Ref<Button>& button, QMarginsF insets, const Action& action);
    void addRightItem(const Ref<View>& item, int tag, const Action& action);
    void removeItem(int tag);
    void keepTitleOffRightText();
    void arrangeHeading();
    void addSearchField(QRectF frame, double margin, const Action& action);
    void drawAutoTestCommands();

    Weak<KelbViewController> controller_;
    Ref<View> statusBar_;
    Ref<View> navigationBar_;
    Ref<View> titleView_;
    Ref<Label> titleLabel_;
    Ref<Label> siteLabel_;
    bool isSiteBelowTitle_ = false;
    double titleMargin_ = 60;
    Ref<Button> backBtn_;
    Ref<Button> leftMenuBtn_;
    Ref<Button> rightWishBtn_;
    Ref<View> rightMenuView_;
    Ref<View> searchBar_;
    Ref<TextField> searchTxt_;
};
