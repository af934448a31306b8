#pragma once

#include "reviews/write/review_order_section.h"

class TextInput;

// The title and the text of a review. Both are needed, and a customer who is logged in.
class ReviewOrderTextSubmitHandler : public ReviewOrderSection {
public:
    ReviewOrderTextSubmitHandler(View& container, double posY)
        : ReviewOrderSection("ReviewOrderTextSubmitHandler", container, posY) {}

    void drawIt() override;
    bool isDataLegitimacy() const override;

    // As typed.
    QString getPostTitle() const;
    QString getPostText() const;

private:
    Ref<TextInput> textTitle_, textContent_;
};
