#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/controls/completing_field.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/controls/segments.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/entry_field.h"
#include "ui/widgets/fix_ui_text_field.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"
#include "user/login/login_handler.h"
#include "user/login/login_view_controller.h"
#include "user/login/signup_avatar_view.h"

namespace {

constexpr int margin = 20;
constexpr int tabHeight = 40;
constexpr int fieldHeight = 50;
constexpr int socialRowHeight = 48;

constexpr QChar eye(0xf06e);
constexpr QChar eyeSlash(0xf070);
constexpr QColor eyeColor(0xee, 0xee, 0xee);

Ref<KeyboardScrollView> addForm(View& container) {
    return container.addSubview(
        make<KeyboardScrollView>(QRectF(0, tabHeight, container.width(), container.height() - tabHeight)));
}

Ref<TextField> addMailField(const Ref<View>& row) {
    const Ref<TextField> field = UIUtil::insertMailTextFieldToRow("icn_mail", KQLanguage::get("EMAIL"), row);
    field->keyboardKind = KeyboardKind::Email;
    return field;
}

Ref<TextField> addPasswordField(const Ref<View>& row, const QString& placeholder) {
    const Ref<TextField> field = UIUtil::insertTextFieldToRow("icn_lock", placeholder, row);
    field->setSecure(true);
    return field;
}

// What is typed, and the field's clear button, stay out from under it.
void endFieldAt(TextField& field, const View& neighbour) {
    field.setWidth(neighbour.x() - field.x());
}

Ref<Label> addSubmitButton(View& form, int y, const QString& title, const View::Action& action) {
    const auto button = form.addSubview(UIUtil::createWidthBtn(title, y, int(form.width()) - 2 * margin));
    button->setBackground({0x31, 0xc5, 0xa1});
    button->onTap(action);
    return button;
}

void enableWhenFilled(Label& button, const QStringList& texts) {
    const bool isFilled = std::ranges::none_of(texts, &QString::isEmpty);
    button.setUserInteraction(isFilled);
    button.setAlpha(isFilled ? 1 : 0.6);
}

Ref<View> addSocialRow(View& form, double y, const QString& icon, const QString& textKey, const View::Action& action) {
    const auto row = form.addSubview(make<View>(QRectF(0, y, form.width(), socialRowHeight)));
    row->addIcon(icon, {margin, 8, 33, 33});
    const auto title = row->addSubview(make<Label>(QRectF(70, 0, row->width() - 100, socialRowHeight)));
    title->css("14,black,left", "%@", KQLanguage::get(textKey));
    row->addArrow();
    row->addLineUp();
    row->rtlChilds();
    row->onTap(action);
    return row;
}

void openAgreementPage(const QString& link) {
    const QString page = link.startsWith("term.html")      ? "Company-2"
                         : link.startsWith("privacy.html") ? "Company-3"
                                                           : "";
    if (!page.isEmpty()) IContext::getCtx()->rootNavController->push(WebViewController::withLocalHtml(page));
}

}  // namespace

void LoginViewController::drawTabBar() {
    const QStringList titles = {KQLanguage::get("MENU.LOGIN"), KQLanguage::get("LABEL.WELCOME.SIGNUP")};
    const auto tabs = containerView()->addSubview(
        make<Segments>(titles, QRectF(margin, 10, containerView()->width() - 2 * margin, 30)));
    tabs->setTint(ShopLook::accent);
    tabs->setSelectedIndex(plan_.isDefaultSignup ? SignupForm : LoginForm);
    tabs->onChange = {this, &LoginViewController::onSegChange};
}

void LoginViewController::onSegChange(int form) {
    view()->endEditing();
    loginContainer_->setAlpha(form == LoginForm);
    signupContainer_->setAlpha(form == SignupForm);
}

void LoginViewController::drawLoginInputs() {
    loginContainer_ = addForm(*containerView());
    const QList<Ref<View>> rows = UIUtil::drawGridRows(margin, 2, fieldHeight, loginContainer_, 0);
    watch(txtLoginMail_ = addMailField(rows[0]), "LoginMail", &LoginViewController::signinChange);
    watch(txtLoginPass_ = addPasswordField(rows[1], KQLanguage::get("PASSWORD")), "LoginPass",
          &LoginViewController::signinChange);
    drawPassViewIcon(*rows[1]);
    for (const Ref<View>& row : rows) row->rtlChilds();
    if (LoginHandler::getLastLoginType().isEmpty() && !ctx->ENVS_AUTO_UI_TEST)
        txtLoginMail_->setText(ctx->user->usermail);

    drawLostPassLink();
    loginBtn_ =
        addSubmitButton(*loginContainer_, 155, KQLanguage::get("MENU.LOGIN"), {this, &LoginViewController::tapLogin});
    loginBtn_->setIdentifier("LoginSubmit");
    drawSocialRows(*loginContainer_, 225, "LOGIN.WITH.FACEBOOK", "LOGIN.WITH.GOOGLE", "LOGIN.WITH.VK");
    loginContainer_->fitContent();
}

void LoginViewController::drawPassViewIcon(View& row) {
    passViewIcon_ = Decoration::addGlyph(row, {row.width() - 65, 0, 50, fieldHeight}, eyeSlash, 18, eyeColor);
    passViewIcon_->setAlignment(Alignment::Center);
    passViewIcon_->setIdentifier("LoginShowPass");
    passViewIcon_->onTap(this, &LoginViewController::showViewPass);
    endFieldAt(*txtLoginPass_, *passViewIcon_);
}

void LoginViewController::drawLostPassLink() {
    const auto link = loginContainer_->addSubview(make<Label>(QRectF(loginContainer_->width() - margin, 110, 0, 40)));
    link->css("13,#9ba0a4,center", "%@", KQLanguage::get("LABEL.SIGNIN.FORGOT"));
    link->autoLayoutRightMaxWidth(300, 20);
    link->rtlToParent();
    link->setIdentifier("LostPass");
    link->onTap(this, &LoginViewController::tapLostPass);
}

void LoginViewController::drawSigupInputs() {
    signupContainer_ = addForm(*containerView());
    const QList<Ref<View>> rows = UIUtil::drawGridRows(margin, 3, fieldHeight, signupContainer_, 0);
    watch(txtSignupMail_ = addMailField(rows[0]), "SignupMail", &LoginViewController::signupChange);
    watch(txtSignupPass_ = addPasswordField(rows[1], KQLanguage::get("PASSWORD")), "SignupPass",
          &LoginViewController::signupChange);
    watch(txtSignupRepass_ = addPasswordField(rows[2], KQLanguage::get("LABEL.CREATEACCOUNT.REPWD")), "SignupRepass",
          &LoginViewController::signupChange);
    signupAvatar_ = rows[0]->addSubview(make<SignupAvatarView>(QRectF(rows[0]->width() - 42.5, 7.5, 35, 35)));
    endFieldAt(*txtSignupMail_, *signupAvatar_);
    txtSignupMail_->onEnd = {this, &LoginViewController::signupMailEditEnd};
    for (const Ref<View>& row : rows) row->rtlChilds();

    signupBtn_ = addSubmitButton(*signupContainer_, 180, KQLanguage::get("LABEL.WELCOME.SIGNUP"),
                                 {this, &LoginViewController::tapSignup});
    signupBtn_->setIdentifier("SignupSubmit");
    drawAgreement();
    drawSocialRows(*signupContainer_, signupContainer_->lastSubviewBottom() + 10, "LABEL.SOCIAL.SIGNUP.FB",
                   "LABEL.SOCIAL.SIGNUP.GG", "SIGNUP.WITH.VK");
    signupContainer_->fitContent();
}

void LoginViewController::drawAgreement() {
    const auto agreement = signupContainer_->addSubview(
        make<HtmlLabel>(QRectF(10, signupBtn_->bottom() + 10, signupContainer_->width() - 20, 100)));
    agreement->setIdentifier("SignupAgreement");
    agreement->setFont(Font(12));
    agreement->setLines(0);
    agreement->setLineHeight(1.5);
    agreement->setAlignment(Alignment::Center);
    agreement->setLinkStyle({.font = Font(14), .color = UIUtil::appOrange, .underline = true});
    agreement->setPressedLinkStyle({.font = Font(14), .color = Qt::blue, .underline = true});
    agreement->setHtml(KQLanguage::get("LABEL.WELCOME.AGREE"));
    agreement->setUserInteraction(true);
    agreement->onLink = [](Label&, const QString& link) { openAgreementPage(link); };
}

void LoginViewController::drawSocialRows(View& form, double y, const QString& facebookKey, const QString& googleKey,
                                         const QString& vkKey) {
    Ref<View> row = addSocialRow(form, y, "sfacebook", facebookKey, {this, &LoginViewController::tapLoginByFacebook});
    row = addSocialRow(form, row->bottom(), "icon_google", googleKey, {this, &LoginViewController::tapLoginByGoogle});
    row = addSocialRow(form, row->bottom(), "icon_vk", vkKey, {this, &LoginViewController::tapLoginByVK});
    row->addLineDown();
}

void LoginViewController::watch(const Ref<TextField>& field, const QString& identifier,
                                void (LoginViewController::*onChange)()) {
    field->setIdentifier(identifier);
    field->onChange = {this, onChange};
}

void LoginViewController::signinChange() {
    enableWhenFilled(*loginBtn_, {mailIn(*txtLoginMail_), txtLoginPass_->text()});
}

void LoginViewController::signupChange() {
    enableWhenFilled(*signupBtn_, {mailIn(*txtSignupMail_), txtSignupPass_->text(), txtSignupRepass_->text()});
}

bool LoginViewController::isHalfWritten() const {
    return std::ranges::any_of(QList{txtSignupMail_, txtSignupPass_, txtSignupRepass_},
                               [](const Ref<TextField>& field) { return !field->text().isEmpty(); });
}

void LoginViewController::signupMailEditEnd() {
    signupAvatar_->fetchUserPhoto(mailIn(*txtSignupMail_));
}

void LoginViewController::showViewPass() {
    const bool shows = txtLoginPass_->secure();
    txtLoginPass_->setSecure(!shows);
    passViewIcon_->setText(shows ? eye : eyeSlash);
    passViewIcon_->setColor(eyeColor);
    // The statistics name the state that was left.
    KQAnalytics::logEvent("Login", shows ? "Password_Hide" : "Password_Show");
    if (shows) txtLoginPass_->setSelection({int(txtLoginPass_->text().size()), 0});
}
