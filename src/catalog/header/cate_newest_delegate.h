#pragma once

#include "platform/core/ref.h"

class CateNewestModel;

// The owner of a CateNewest.
class CateNewestDelegate {
public:
    virtual ~CateNewestDelegate() = default;

    // The filter state names another category.
    virtual void filtrateSourceModel(const Ref<CateNewestModel>& model) {}
    // The panel has emptied its fields. The switches and prices of the filter state are the owner's to reset.
    virtual void filtrateReset() {}
    // The owner is to hide the panel.
    virtual void doneHidden() {}
};
