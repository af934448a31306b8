/*
 * Gives the blocks of the one-page cart their shared drawing and requests. A block starts at
 * screen width with no height, adds its heading at the top and its own content from contentTop
 * down, sets its height and then mirrors itself. Callbacks that outlast a drawing hold the weak
 * page and copies of the data, because the block may be gone when a reply arrives. What must
 * survive a redraw, such as the last edited line, is written to the page's visit().
 */
#include "cart/older/cart_block.h"

#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "app/net/kq_img_handler.h"
#include "cart/cart_look.h"
#include "product/options/quick_option_selector_view_controller.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/text_input.h"
#include "ui/base/errands.h"
#include "ui/popups/pop_win_handler.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/style/shrunk_to_fit.h"

namespace {

// Flips the children of a view and then goes down into each child. Nested blocks are left out
// because they mirror themselves, and a second flip would undo the first. Pictures and text inputs
// move with their parent but keep their inside as it is.
void mirrorInside(View& view) {
    view.rtlChilds();
    for (const Ref<View>& child : view.subviews())
        if (!child.as<CartBlock>() && !child.as<ImageView>() && !child.as<TextInput>()) mirrorInside(*child);
}

}  // namespace

CartBlock::CartBlock(const Page& page) : View(QRectF(0, 0, Decoration::screenWidth(), 0)), page(page) {}

Ref<View> CartBlock::addHeading(const QString& title, std::optional<int> count, int countFontSize) {
    addGrayBand(0);
    const auto label = addLabel({10, 25, width() - 20, 20}, "14,black", title);
    // The count begins 10 to the right of the title, which starts at 10 itself: a title 80 wide
    // puts it at 100. A title is capped at 200 so that the count keeps its place beside it.
    if (count)
        addLabel({label->autoMaxWidth(200) + 20.0, 25, 80, 20}, {countFontSize, "#a4abae", "fitWidth"},
                 format("(%i %@)", *count, KQLanguage::get(*count == 1 ? "ITEMS.ONE" : "ITEMS")));
    return addLine(contentTop, 10);
}

Ref<View> CartBlock::addSmallRow(View& list, int index, const Json& product, double infoWidth, const QString& badge) {
    // Rows are stacked by index, so the third one, index 2, starts at 120. The list must be made
    // high enough by the caller.
    const auto row = list.addSubview(make<View>(QRectF(0, index * smallRowHeight, list.width(), smallRowHeight)));
    if (index > 0) row->addLineUp();

    const auto picture = row->addSubview(make<ImageView>(QRectF(0, 10, 40, 40)));
    CartLook::showPicture(*picture, KQImgHandler::changeImgSizeKey(product["image_url"], "grid"));
    picture->onTap(this, [this, product] { page->tapProdDetail(product); });

    row->addLabel({50, 5, infoWidth, 30}, "10,#ink,line2", product.kq_productName());
    // The price is drawn before the badge because the badge stands 10 after the end of its text.
    const auto price = row->addLabel({50, 35, infoWidth, 20}, "11,#fc6700", product.safeString("format_final_price"));
    if (!badge.isEmpty())
        row->addLabel({price->currentTextWidth() + 60.0, 35, 50, 20}, "10,white,#3bc6a5,center,2", badge)
            ->autoMaxWidth(100, 5);
    return row;
}

Ref<Label> CartBlock::addSmallButton(View& row, const QString& title) {
    const auto button = row.addLabel({row.width() - 40, 15, 40, 30}, "12,#accent,center", title);
    // Translations differ in length, so the font shrinks until the word fits 36 of the 40 points.
    button->setFont(shrunkToFit(button->font(), title, button->width() - 4));
    button->setBorder(Decoration::hairline(), ShopLook::accent);
    return button;
}

Ref<Label> CartBlock::addTrashCan(View& parent, QRectF frame, QColor color) {
    const auto can = Decoration::addGlyph(parent, frame, trashCan, 16, color);
    can->setAlignment(Alignment::Center);
    return can;
}

void CartBlock::mirror() {
    if (isRTL()) mirrorInside(*this);
}

// The line is taken by value because a missing cart_warehouse is filled in from warehouse here,
// which leaves the caller's data alone.
void CartBlock::openSelector(Json line, bool isShopcartUpdate) {
    if (line.safeString("cart_warehouse").isEmpty()) line.set("cart_warehouse", line["warehouse"]);
    const auto onEdited = [page = page, cartId = line.safeString("cart_id")](const Json& reply) {
        if (!page) return;
        // The id is stored before the page takes the reply, so a drawing started by that reply
        // already finds it.
        page->visit().lastEditAttrsCartId = cartId;
        page->onCartJsonUpdate(reply);
    };
    KQCloud::getProdJson(line.kq_productId(), [=, wait = make<LookUp>()](const Json& reply) {
        // Ends the wait before anything is shown; when that answers false, the reply is dropped,
        // even a refusal.
        if (!wait->end()) return;
        if (!reply.isOK()) return tellRefusal(reply);
        const Json product = reply.result();
        const auto selector =
            make<QuickOptionSelectorViewController>(product["options"], product, line, isShopcartUpdate);
        selector->setOnCartEditSuccess(onEdited);
        PopWinHandler::popFromBottom(selector, selector->dialogHeight());
    });
}

ChangeEnds CartBlock::removalOf(const Json& product) {
    return page->actionThenRedraw([page = page, product](const Json& reply) {
        // Removed products are keyed by cart id, so removing the same line again replaces its
        // entry. A refused removal leaves no trace.
        if (reply.isOK()) page->visit().deletedProds.set(product.safeString("cart_id"), product);
    });
}
