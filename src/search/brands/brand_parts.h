#pragma once

#include "ui/base/paged_products.h"

// What the brand screens share.
struct BrandParts {
    // Fills the screen's container with products whose prices are dollars. It shows nothing for an empty list.
    static Ref<PagedProducts> addProducts(KelbViewController& screen, int listStyle, PagedRows::Request request = {});
    // A white row, 50 high, that heads a block. With a link's text it has an arrow too. The caller gives it its tap.
    static Ref<View> addTitleRow(View& parent, double y, const Style& titleStyle, const QString& title,
                                 const Style& linkStyle, const QString& link);
    // Of logos and of product tiles.
    static int gridColumns();
    // The top stays firm under a pull, the end gives way.
    static void bounceOnlyAtEnd(ScrollView& list);
    // While the keyboard is up a tap only takes it down; says whether it did.
    static bool dismissesKeyboard();
};
