/*
 * Draws one product of the cart with its picture, description and buttons, and handles removing it
 * and saving it for later. The text is drawn first, each step taking the y where the one before
 * ended, because the place of the buttons depends on both text and picture. Changes are sent with
 * the product's cart id, and the page's visit notes which product was touched. The requests end in
 * the page, so the row never alters its own content.
 */
#include "cart/older/cart_product_row.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "cart/cart_look.h"
#include "cart/older/cart_group.h"
#include "checkout/page/place_order_segment_view.h"
#include "platform/core/ratio.h"
#include "platform/text/html.h"
#include "product/product_handler.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/discount_tag_view.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"

namespace {

constexpr int pictureWidth = 110;

Ref<Label> addAction(View& bar, double x, const QString& titleKey, int maxWidth) {
    const auto button = bar.addLabel({x, 10, 80, 25}, "12,#a4abae,center", KQLanguage::get(titleKey));
    button->border(Decoration::hairline(), Decoration::hairlineColor, 2);
    // The width is limited by the cap and by the room left: in a bar 180 wide, a button at 30 has
    // 150 left, so a cap of 100 holds and one of 200 gives way to 150.
    button->autoMaxWidth(std::min(maxWidth, int(bar.width() - x)), 5);
    return button;
}

}  // namespace

CartProductRow::CartProductRow(const Json& product, const Page& page)
    : CartBlock(page), product_(product), cartId_(product.safeString("cart_id")) {
    setIdentifier("Line-" + cartId_);
    const double pictureHeight = drawPicture();

    const auto info = addSubview(make<View>(QRectF(130, 10, width() - 140, 0)));
    // The bar goes below the text, or level with the foot of a taller picture. For a picture 150
    // high, end is at least 115, so the bar spans 120 to 155 and the picture ends at 160.
    const double end = std::max(drawPrice(*info, drawNotes(*info, drawName(*info))) + 4, pictureHeight - 35);
    // The tappable text area stops 15 above the bar, which keeps taps on the buttons apart from
    // those that open the product.
    info->setHeight(end - 20);
    info->onTap(this, [this] { this->page->tapProdDetail(product_); });

    const auto bar = addSubview(make<View>(QRectF(info->x(), end + 5, info->width(), 35)));
    drawActions(*bar);
    resizeHightToFitSubviews(10);
    mirror();
}

double CartProductRow::drawPicture() {
    const auto side = [this](const char* key) {
        const int given = product_.intValueForKey(key);
        // A missing or negative side counts as 110, so the ratio never gets a zero.
        return given > 0 ? given : pictureWidth;
    };
    const double height = std::trunc(pictureWidth / float(pictureRatio(side("image_width"), side("image_height"))));
    const auto picture = addSubview(make<ImageView>(QRectF(10, 10, pictureWidth, height)));
    picture->onTap(this, [this] { page->tapProdDetail(product_); });

    const double dollars = product_["final_price_usd"].toFloat();
    // A price of one cent or less marks the product as app-only, while a price of 0 doesn't.
    const bool isAppOnly = dollars > 0 && dollars <= 0.01;
    if (isAppOnly) picture->addIcon("ico_deals_apponly", {60, 0, 50, 50})->setIdentifier("AppOnlyBadge");

    // An app-only product shows its badge alone, since the discount tag would sit in the same
    // corner.
    const int discount = isAppOnly ? 0 : product_.intValueForKey("discount");
    const auto addDiscount = [picture = picture.get(), discount] {
        // The tag is added only over a drawn image, never over an empty frame.
        if (discount < 1 || !picture->drawnImage()) return;
        picture->addSubview(make<DiscountTagView>(QRectF(pictureWidth - 30, 0, 30, 32), 11))->setDiscount(discount);
    };
    CartLook::showPicture(*picture, product_.safeString("image_url"), {picture, addDiscount});
    return height;
}

double CartProductRow::drawName(View& info) {
    const QString name = product_.kq_productName();
    const QRectF frame(0, 0, info.width(), 0);
    // A plain name can go straight into a label; only an accessory needs the HTML label for its
    // coloured prefix, and there the name has to be escaped.
    if (!product_.has("acce")) return info.addLabel(frame, "14,black,line2,fit", name)->bottom() + 10;

    const auto label =
        addHtmlLabel(info, frame, "14,black,line2,lh1.2,fitHeight",
                     format("<font color='#5abf41'>%@</font> %@", KQLanguage::get("ACCESSORY"), Html::escape(name)));
    constexpr double twoLines = 41;
    // The HTML label may grow past its two lines, so its height is cut to 41.
    label->setHeight(std::min(label->height(), twoLines));
    return label->bottom() + 10;
}

double CartProductRow::drawNotes(View& info, double y) {
    double x = 0;
    for (const QString& tag : product_.safeArray("product_tag").toTexts())
        x = info.addLabel({x, y - 5, 0, 16}, "14,#ffffff,#feb65b,4,fitWidth5,center", tag)->right() + 5;
    // x has moved only if there was at least one tag, and only then is a line of 18 set aside.
    if (x > 0) y += 18;
    // An inactive product also gets the shop's message: from y 50, a message 17 high moves the
    // price to 69.
    if (product_.intValueForKey("active") != 0) return y;
    return y + 2 +
           info.addLabel({0, y - 5, info.width(), 16}, "14,#5abf41,line0,fit", product_.safeString("noActiveMsg"))
               ->height();
}

double CartProductRow::drawPrice(View& info, double y) {
    if (const QString attributes = ProductHandler::getAttributesDesc(product_); !attributes.isEmpty()) {
        const auto label = info.addLabel({0, y, info.width(), 17}, "14,#7b7f82,line0", attributes);
        // The label grows to fit all the attributes but is never lower than its first height. If
        // they need 33.4 at y 60, it becomes 34 high and the price starts at 98.
        label->setHeight(std::max(label->height(), std::ceil(label->sizeThatFits({info.width(), 0}).height())));
        y = label->bottom() + 4;
    }
    const auto price = info.addLabel({0, y, info.width(), 20}, "14,#fc6700", product_.safeString("format_final_price"));
    // The quantity follows the printed price, not its label, which spans the whole width.
    info.addLabel({price->currentTextWidth() + 5.0, y + 1, 40, 20}, "14,#a4abae,fitWidth",
                  format("x %i", product_.intValueForKey("quantity")));
    return y + 21;
}

void CartProductRow::drawActions(View& bar) {
    const auto remove = addTrashCan(bar, {0, 10, 25, 25}, ShopLook::faint);
    remove->setIdentifier("Remove-" + cartId_);
    remove->onTap(this, &CartProductRow::tapRemoveProd);

    const auto edit = addAction(bar, 30, "EDIT", 100);
    edit->setIdentifier("Edit-" + cartId_);
    edit->onTap(this, &CartProductRow::tapEditProdAttrs);

    // The place is taken from the edit button's final right edge, because its width depends on the
    // translated title.
    const auto save = addAction(bar, edit->right() + 5, "SAVE.LATER", 200);
    save->setIdentifier("Save-" + cartId_);
    save->onTap(this, &CartProductRow::tapSaveLaterProd);

    // The empty id is ruled out first, since it would equal a lastEditAttrsCartId that was never
    // set.
    if (cartId_.isEmpty() || cartId_ != page->visit().lastEditAttrsCartId) return;
    const auto tag = bar.addLabel({save->right() + 5, 12.5, 50, 20}, "14,white,#3bc6a5,2,center",
                                  KQLanguage::get("JUST.EDIT.ATTRS"));
    tag->autoMaxWidth(100, 5);
    // The tag is measured after its width has settled and is dropped when it would stick out of
    // the bar.
    if (tag->right() > bar.width()) tag->removeFromSuperview();
}

void CartProductRow::tapRemoveProd() {
    if (page->isKeyboardMasking() || cartId_.isEmpty()) return;
    page->visit().lastRemovedProdCartId = cartId_;
    // The row is held, since the page may be redrawn while the question is open.
    AlertUtils::confirm(KQLanguage::getQuestion("REMOVE"), [row = Ref<CartProductRow>(this)] {
        // The page may have gone by the time she answers, and then nothing is sent.
        if (row->page)
            KQCloud::change(CartGroup::path("removeItem"), {{"cart_id", row->cartId_}}, row->removalOf(row->product_));
    });
}

void CartProductRow::tapSaveLaterProd() {
    if (page->isKeyboardMasking()) return;
    IContext* const ctx = IContext::getCtx();
    // Without a login the tap only opens the login screen; no request goes out and
    // lastSavedProdCartId stays as it was.
    if (!ctx->user->isLogined) return ctx->rootNavController->push(LoginViewController::withAutoBack());
    // The id is noted before the request, so it is in place when the reply redraws the page.
    page->visit().lastSavedProdCartId = cartId_;
    KQCloud::changeByGet(CartGroup::path("saveForLater"), {{"cart_ids[]", cartId_}}, page->actionThenRedraw());
}
