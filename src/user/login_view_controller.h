#pragma once

#include "ui/view/pending_screen.h"

// The forms for logging in and signing up. How it was made decides where a successful login leads; made plainly, it
// leads to the account hub.
class LoginViewController : public PendingScreen {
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

    bool isAutoBack() const { return plan_.isAutoBack; }

private:
    struct Plan {
        bool isAutoBack = false;
        bool isAutoBackTwo = false;
        bool isDefaultSignup = false;
        QString navToClassName;
        Ref<ViewController> navToViewController;
        std::optional<Callback<>> loginBlock;
    };

    static Ref<LoginViewController> with(const Plan& plan);

    Plan plan_;
};
