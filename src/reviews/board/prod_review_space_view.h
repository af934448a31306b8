#pragma once

#include "reviews/board/rudiro_super_space.h"

class ReviewTable;

// One kind of a product's reviews as a page of a board. It loads when it is first shown, and from its second page on
// keeps one page ready.
class ProdReviewSpaceView : public RudiroSuperSpace {
public:
    enum class Type { Reviews = 1, Images, Videos };

    ProdReviewSpaceView(const QString& productId, Type reviewType);

    void setController(const Weak<KelbViewController>& screen) override { controller_ = screen; }
    void setOrder(int order) override;
    int getOrder() const override { return order_; }
    QString getSpaceName() const override;
    void willDisplayInBoard(Reason reason) override;

private:
    void drawIt(KelbViewController& screen);

    const QString prodID_;
    const Type reviewType_;
    int order_ = 0;
    Weak<KelbViewController> controller_;
    Ref<ReviewTable> table_;
};
