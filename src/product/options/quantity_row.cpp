/*
 * Shows a caption, a stepper and, beside them, either what is left at the VIP price or a link to
 * the price tiers. The constructor sets provisional limits and keeps both extras hidden; show()
 * then applies the terms of a stock reply. A tap on the link is handed to onTiersLink.
 */
#include "product/options/quantity_row.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "product/options/option_look.h"
#include "product/options/purchase_terms.h"
#include "toolkit/controls/stepper.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"

QuantityRow::QuantityRow(int quantity, int maximum) : View(QRectF(0, 0, Decoration::screenWidth(), 45)) {
    addLabel({10, 15, 64, 17}, {14, OptionLook::caption}, KQLanguage::get("QUANTIFY"))->autoFontSize();
    stepper_ = addSubview(make<Stepper>(QRectF(80, 9, 115, 27)));
    stepper_->setMinimum(1);
    stepper_->setMaximum(maximum);
    stepper_->setValue(quantity);

    // The VIP text and the link share this frame, so show() must not let both be seen. On a width
    // of 320 it starts at 205 and is 105 wide.
    const QRectF beside(stepper_->right() + 10, 0, width() - stepper_->right() - 20, height());
    vipLeft_ = addLabel(beside, "12,black,hide");
    addTiersLink(beside);
    rtlChilds();
}

int QuantityRow::quantity() const {
    return int(stepper_->value());
}

void QuantityRow::show(const PurchaseTerms& terms, bool hasTiers) {
    // The limits are replaced before the value, which would otherwise meet those of the product
    // shown before.
    stepper_->setMinimum(terms.minimum);
    stepper_->setMaximum(terms.maximum);
    stepper_->setValue(terms.quantity);
    if (terms.vip) vipLeft_->text("(%i %@)", terms.vip->limit, KQLanguage::get("LEFT"));
    vipLeft_->setAlpha(terms.vip.has_value());
    // The VIP text wins: the link appears only with tiers and without a VIP price.
    tiersLink_->setAlpha(hasTiers && !terms.vip);
}

void QuantityRow::addTiersLink(QRectF frame) {
    tiersLink_ = addSubview(make<View>(frame));
    tiersLink_->setIdentifier("Buy3Save");
    tiersLink_->setAlpha(0);
    tiersLink_->onTap(this, [this] { onTiersLink(); });
    tiersLink_->addSubview(make<ImageView>(QRectF(0, 14.5, 16, 16), Image::named("ic_buyAndSave.png")));

    QString text = KQLanguage::get("BUY.3.SAVE");
    // On smaller phones only the part up to and including the first plus sign is kept, as the link
    // has little room there.
    if (!IContext::getCtx()->envs->isIPhoneBig) text = text.section('+', 0, 0) + '+';
    tiersLink_->addLabel({20, 0, frame.width() - 20, frame.height()}, "12,#7ebc00,underline,line2", text);
    tiersLink_->rtlChilds();
}
