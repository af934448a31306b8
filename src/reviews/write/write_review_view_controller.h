#pragma once

#include "ui/base/publishing_form.h"

class KeyboardScrollView;
class ReviewGradesView;
class TextInput;

// A review of grades and a text alone. The shop is asked first: only a customer who bought the product can send it.
class WriteReviewViewController : public PublishingForm {
public:
    WriteReviewViewController(const QString& productId, const QString& orderId)
        : prodId_(productId), orderId_(orderId) {}

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    bool isHalfWritten() const override;

private:
    void initPage();
    void drawIt(const Json& permission);
    void drawProduct(const Json& product);
    // Answers its bottom.
    double drawNeedLogin(bool isLogin);
    void drawStarPoints(double y);
    void updateSubmitBtn(bool mayWrite);
    void tapSubmit();
    QStringList texts() const override;
    Ref<PlaceOfPost> placeOfPost() const override;
    // The key of the first complaint about title and text, or nothing.
    const char* textFault() const;

    const QString prodId_, orderId_;
    Ref<KeyboardScrollView> container_;
    Ref<ReviewGradesView> grades_;
    Ref<TextInput> textTitle_, textContent_;
    Ref<Label> btnSubmit_;
};
