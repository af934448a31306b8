#pragma once

#include "platform/core/callback.h"
#include "platform/json/json.h"

class ViewController;

// What the two review forms, and the pages that lead to them, have in common.
class ReviewWriting {
public:
    static constexpr auto path = "/index.php?com=detail&t=writeReview";

    // The sheet that offers to write a review, or to post photos or a film; each behind the login.
    static void showChoices(ViewController& screen, const QString& productId, const Json& prodJson,
                            const QString& orderId);
};
