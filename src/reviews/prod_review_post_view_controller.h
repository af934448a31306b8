#pragma once

#include "ui/base/publishing_form.h"

class KeyboardScrollView;
class ReviewOrderItemHandler;
class ReviewOrderOverallFitHandler;
class ReviewOrderPostImageHandler;
class ReviewOrderStarsHandler;
class ReviewOrderTextSubmitHandler;

// The form on which a customer reviews one product of an order: grades, the fit of clothing, a text and photos.
class ProdReviewPostViewController : public PublishingForm {
public:
    // `prodJson` is the order's item.
    ProdReviewPostViewController(const Json& prodJson, const QString& orderId);

    void viewDidLoad() override;
    bool isHalfWritten() const override;

private:
    void drawSections();
    void containerSizeToFit();
    void doSubmit();
    Json formFields() const;
    QStringList texts() const override;
    Ref<PlaceOfPost> placeOfPost() const override;

    const Json prodJson_;
    const QString orderID_;

    Ref<KeyboardScrollView> container_;
    Ref<ReviewOrderItemHandler> item_;
    Ref<ReviewOrderStarsHandler> stars_;
    // For clothing only.
    Ref<ReviewOrderOverallFitHandler> fit_;
    Ref<ReviewOrderTextSubmitHandler> text_;
    Ref<ReviewOrderPostImageHandler> photos_;
};
