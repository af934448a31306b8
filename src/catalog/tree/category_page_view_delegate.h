#pragma once

#include "platform/core/ref.h"

class CateNewestModel;

// Hears that the customer has chosen something for a product list.
class CategoryPageViewDelegate {
public:
    virtual ~CategoryPageViewDelegate() = default;

    virtual void filtrateSourceModel(const Ref<CateNewestModel>& model) = 0;
};
