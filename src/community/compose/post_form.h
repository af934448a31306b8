#pragma once

#include "ui/base/kelb_view_controller.h"

class KeyboardScrollView;
class TextInput;

// What the forms for a post or a reply share: SUBMIT in the bar, a page that keeps the edited field in sight, one
// redraw after a login, and the sending.
class PostForm : public KelbViewController {
public:
    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;

protected:
    explicit PostForm(const char* titleKey) : titleKey_(titleKey) {}

    // Into the empty container. What was typed into the fields of the last drawing goes into the new ones.
    virtual void drawIt() = 0;
    // Puts the keyboard away, and goes on to doSubmit() only for a customer who is logged in.
    virtual void tapSubmit();
    virtual void doSubmit() = 0;

    // "" for a field that is not drawn yet.
    static QString typedIn(const Ref<TextInput>& field);
    static void refuse(const char* textKey);
    // A refusal is shown and leaves the form as it is; otherwise `onPosted` gets the shop's message.
    void send(const QString& path, const Json& fields, const Callback<void(const QString& message)>& onPosted);
    // It may be posted: the lists that show such posts load again, and hers opens.
    virtual void didLoseAnswer();
    void close();
    // The lists of the customer's own posts then load again.
    static void announcePost();

    Ref<KeyboardScrollView> container;

private:
    void redraw();

    const char* const titleKey_;
};
