#pragma once

#include <optional>

#include "platform/core/visit.h"
#include "ui/base/kelb_view_controller.h"

class KeyboardScrollView;
class SignupAvatarView;

// The forms for logging in and signing up. How it was made decides where a successful login leads; made plainly, it
// leads to the account hub.
class LoginViewController : public KelbViewController {
public:
    // Back to where the customer came from, or to the screen below that.
    static Ref<LoginViewController> withAutoBack();
    static Ref<LoginViewController> withAutoBackTwo();
    // The same two, beginning with the sign-up form.
    static Ref<LoginViewController> withAutoBackDefaultSignup();
    static Ref<LoginViewController> withDefaultSignup();
    // On to a screen that takes this one's place.
    static Ref<LoginViewController> withNavTo(const QString& className);
    static Ref<LoginViewController> withNavToVC(const Ref<ViewController>& screen);
    // Begins with the sign-up form; the screen takes the place of this one and of the one below.
    static Ref<LoginViewController> withNavToVCDefaultSingUp(const Ref<ViewController>& screen);
    // Back, and then the block.
    static Ref<LoginViewController> withBlock(const Callback<>& block);
    // Yes for a login, not a sign-up, that only leads back. Whatever wanted it can go on there, with the block.
    bool leadsBack() const { return plan_.isAutoBack && !plan_.isDefaultSignup; }
    void setBlock(const Callback<>& block) { plan_.loginBlock = block; }

    void viewDidLoad() override;
    // Only signing up takes more than a line or two.
    bool isHalfWritten() const override;
    // Leaves the screen in the way it was made for.
    void afterLogined();

private:
    struct Plan {
        bool isAutoBack = false;
        bool isAutoBackTwo = false;
        bool isDefaultSignup = false;
        QString navToClassName;
        Ref<ViewController> navToViewController;
        std::optional<Callback<>> loginBlock;
    };

    enum Form { LoginForm, SignupForm };

    static Ref<LoginViewController> with(const Plan& plan);
    void goNavToController(const Ref<ViewController>& screen);
    void leaveStack();
    bool isOpenerThere() const;
    void goToAccountHub();

    void offerLastLoginType();
    void autoLoginUseLastLoginType();
    void tapLoginByFacebook();
    void tapLoginByGoogle();
    void tapLoginByVK();

    // login_view_controller_forms.cpp
    void drawTabBar();
    void onSegChange(int form);
    void drawLoginInputs();
    void drawPassViewIcon(View& row);
    void drawLostPassLink();
    void drawSigupInputs();
    void drawAgreement();
    void drawSocialRows(View& form, double y, const QString& facebookKey, const QString& googleKey,
                        const QString& vkKey);
    void watch(const Ref<TextField>& field, const QString& identifier, void (LoginViewController::*onChange)());
    void signinChange();
    void signupChange();
    void signupMailEditEnd();
    void showViewPass();

    // login_view_controller_requests.cpp
    Ref<ProgressOverlay> beginRequest(Recognizer& tap);
    void tapLogin(Recognizer& tap);
    void logIn(const QString& mail, const QString& password, const Ref<ProgressOverlay>& hud, const Finish& didFail);
    void finishLogin();
    void tapSignup(Recognizer& tap);
    void finishSignup(const Json& reply, const QString& mail);
    void tapLostPass(Recognizer& tap);
    void goLostPass();

    Plan plan_;
    Weak<ViewController> opener_;
    const Weak<Visit> visit_ = Visit::now();
    Weak<Alert> guide_;
    // The shop may have opened an account for it already.
    QString mailInDoubt_;
    Ref<KeyboardScrollView> loginContainer_, signupContainer_;
    Ref<TextField> txtLoginMail_, txtLoginPass_;
    Ref<TextField> txtSignupMail_, txtSignupPass_, txtSignupRepass_;
    Ref<Label> loginBtn_, signupBtn_;
    Ref<Label> passViewIcon_;
    Ref<SignupAvatarView> signupAvatar_;
};
