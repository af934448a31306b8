#pragma once

#include "ui/base/publishing_form.h"

class KeyboardScrollView;
class TextInput;

// What the forms for a post or a reply share: SUBMIT in the bar, a page that keeps the edited field in sight, and one
// redraw after a login.
class PostForm : public PublishingForm {
public:
    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    bool isHalfWritten() const override;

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
    Ref<PlaceOfPost> placeOfPost() const override;
    void showInLists() override;

    Ref<KeyboardScrollView> container;

private:
    void redraw();

    const char* const titleKey_;
};
