#pragma once

#include "platform/core/callback.h"
#include "platform/json/json.h"

class CategoryProdsViewController;

// Decides what a search opens: a product by "id123" or "sku123", a category by "*123", else the list of a keyword.
class SearchDispatch : public Counted {
public:
    // Yes: a product list on top of the stack shows the result, in place of a new one.
    bool isSearchFoundLocal = false;
    // Something is about to open: the overlay must go.
    Callback<> willOpen;

    // Yes when the text was a developer's command, which has then run. Only for what the customer has typed.
    bool runCommand(const QString& text);
    // What a prefix does not find is searched as a keyword.
    void goSearch(const QString& text);
    void goSearchKey(const QString& keyword);
    // Nothing happens for an id that the tree lacks.
    void openCate(const QString& cateId);

    // A new list of the keyword's products, on the root stack.
    static void pushSearchList(const QString& keyword);

private:
    void lookUpProduct(const QString& text);
    void lookUpSku(const QString& text);
    void didFind(const QString& text);
    Ref<CategoryProdsViewController> listToReuse() const;
};
