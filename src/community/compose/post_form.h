#pragma once

#include "ui/base/kelb_view_controller.h"

class KeyboardScrollView;
class PlaceOfPost;
class TextInput;

// What the forms for a post or a reply share: SUBMIT in the bar, a page that keeps the edited field in sight, one
// redraw after a login, and the sending.
class PostForm : public KelbViewController {
public:
    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void didLeave() override;
    bool isHalfWritten() const override;

protected:
    explicit PostForm(const char* titleKey) : titleKey_(titleKey) {}

    // Into the empty container. What was typed into the fields of the last drawing goes into the new ones.
    virtual void drawIt() = 0;
    // Puts the keyboard away, and goes on to doSubmit() only for a customer who is logged in.
    virtual void tapSubmit();
    virtual void doSubmit() = 0;

    // Her own words, as they are listed once they are posted.
    virtual QStringList texts() const = 0;
    // "" for a field that is not drawn yet.
    static QString typedIn(const Ref<TextInput>& field);
    static void refuse(const char* textKey);
    // A refusal is shown and leaves the form as it is; otherwise `onPosted` gets the shop's message.
    void send(const QString& path, const Json& fields, const Callback<void(const QString& message)>& onPosted);
    // Where a post is to be found: opens over the form when the shop's answer was lost.
    virtual Ref<PlaceOfPost> placeOfPost();
    // The lists below the form, which she then comes back to.
    virtual void reloadLists() { announcePost(); }
    void close();
    // The lists of the customer's own posts then load again.
    static void announcePost();

    Ref<KeyboardScrollView> container;

private:
    void redraw();
    void didLoseAnswer();

    const char* const titleKey_;
    bool mayBePosted_ = false;
};
