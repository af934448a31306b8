#pragma once

#include "toolkit/view/view.h"

// One block of the form that reviews an ordered product. It draws itself into the form's container, from `posY` down,
// and answers for its own data.
class ReviewOrderSection : public Counted {
public:
    ~ReviewOrderSection() override;

    virtual void drawIt() = 0;
    double getBottomY() const { return box_->bottom(); }
    // Whether what was entered may be posted. If not, the section has told the customer why.
    virtual bool isDataLegitimacy() const { return true; }

protected:
    ReviewOrderSection(const char* name, View& container, double posY);

    // As wide as the container; drawIt() gives it its height.
    const Ref<View> box_;

private:
    const char* const name_;
};
