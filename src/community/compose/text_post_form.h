#pragma once

#include "community/compose/post_form.h"

class TextField;
class TextView;

// A form for a topic that is a title and a text. What the topic belongs to is up to the subclass.
class TextPostForm : public PostForm {
public:
    void viewDidAppear(bool animated) override;

protected:
    explicit TextPostForm(const char* placeholderKey)
        : PostForm("PAGE.TITLE.NEWTOPIC"), placeholderKey_(placeholderKey) {}

    // Draws what stands between title and text, from `y` on, and answers where the text begins.
    virtual double drawBelowTitle(double y) { return y; }
    // The fields that say where the topic belongs.
    virtual Json placeFields() const = 0;

private:
    void drawIt() override;
    void doSubmit() override;
    QStringList texts() const override;

    const char* const placeholderKey_;
    Ref<TextField> textTitle_;
    Ref<TextView> textContent_;
    bool isNewlyDrawn_ = false;
};
