#include "reviews/prod_questions_view_controller.h"

#include "platform/core/pending.h"

Ref<ProdQuestionsViewController> ProdQuestionsViewController::withProdJson(const Json& product) {
    return PENDING("ProdQuestionsViewController::withProdJson"), make<ProdQuestionsViewController>();
}
