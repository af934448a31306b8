#pragma once

#include "toolkit/view/pending_screen.h"

// The questions that customers have asked about a product, with their answers.
class ProdQuestionsViewController : public PendingScreen {
public:
    static Ref<ProdQuestionsViewController> withProdJson(const Json& product);
};
