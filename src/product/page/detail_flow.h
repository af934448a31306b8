#pragma once

#include "toolkit/view/view.h"

// One block of the product page: white, as wide as the screen, and as high as it makes itself.
class DetailFlow : public View {
public:
    // The page's name in statistics.
    static constexpr auto analyPage = "Product_Detail";
    static constexpr double rowHeight = 45;
    // Where the content begins that follows a caption.
    static constexpr double contentX = 80;

    DetailFlow();

    // The caption in front of a row. It is not mirrored yet.
    void addFlowSubject(const QString& subjectLangKey);
};
