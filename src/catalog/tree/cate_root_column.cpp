/*
 * Fills the narrow scroller with root entries: one made here for the direct id, the smart
 * categories in the order that RecommendTracker gives, and one made here for the brand id. Each
 * entry becomes an Item, which sizes itself to its text. A tap only hands the entry to onRoot; the
 * marking changes when activate is called, so that is left to the owner.
 */
#include "catalog/tree/cate_root_column.h"

#include "analytics/recommend_tracker.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "catalog/tree/x_smart_cate.h"
#include "ui/base/localable_web_image_view.h"
#include "ui/labels/kelb_label.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

namespace {

constexpr int intimateSid = -8;
constexpr QColor plainGround(0xf0, 0xf0, 0xf0);
constexpr QColor plainText(0x95, 0x99, 0x9d);

Ref<XSmartCate> ownEntry(QStringView cateId, int sid, const QString& image) {
    const auto entry = make<XSmartCate>();
    entry->cateId = cateId.toString();
    entry->sid = sid;
    entry->imgUrl = image;
    return entry;
}

}  // namespace

class CateRootColumn::Item : public View {
public:
    // Without a text key it shows the category's name.
    Item(const XSmartCate& entry, const QString& textKey) : View(QRectF(0, 0, columnWidth, 0)), cateId(entry.cateId) {
        image_ = addSubview(make<LocalableWebImageView>(QRectF((width() - 50) / 2, 0, 50, 50)));
        image_->setLocalableUrl(entry.imgUrl);
        const double textWidth = width() - 6;
        label_ = addSubview(make<KelbLabel>(QRectF(3, 50, textWidth, 0)));
        label_->setFont(Font(14));
        label_->setAlignment(Alignment::Center);
        label_->setLines(0);
        textKey.isEmpty() ? label_->setLangableCateNameText(cateId) : label_->setMLineLangableText(textKey);
        label_->sizeToFit();
        // sizeToFit may have narrowed the label, so it gets its full width back for the text to be
        // centred in the column. A text height of 33.4 becomes 34 + 10 = 44, which makes the item
        // 94 high.
        label_->setFrame({3, 50, textWidth, std::ceil(label_->height()) + 10});
        // Must precede the two lines below, which are placed by the item's height.
        setHeight(label_->bottom());
        addSubview(make<View>(QRectF(0, height() - 1, width(), 1)))->setBackground(Decoration::hairlineColor);
        divider_ = addSubview(make<View>(QRectF(width() - 1, 0, 1, height())));
        divider_->rtlToParent();
        // Comes last because it colours the picture, the label and the divider, which must exist
        // by then.
        setActive(false);
    }

    // The active item merges with the table beside it.
    void setActive(bool active) {
        setBackground(active ? QColor(Qt::white) : plainGround);
        divider_->setBackground(active ? QColor(Qt::white) : Decoration::hairlineColor);
        label_->setColor(active ? ShopLook::accent : plainText);
        active ? image_->setHightLightColor(ShopLook::accent) : image_->resetSrcImage();
    }

    const QString cateId;

private:
    Ref<LocalableWebImageView> image_;
    Ref<KelbLabel> label_;
    Ref<View> divider_;
};

CateRootColumn::CateRootColumn() : KelbLinearScroller(QRectF(0, 0, columnWidth, 0)) {
    setIdentifier("CateRoots");
    setBackground(plainGround);
    addItem(ownEntry(directId, -11, "homegrid_direct.png"), "USEU.Direct");
    // The entry with this sid appears only while the app state has it opened. The state is read
    // once, at construction.
    for (const auto& root : RecommendTracker::sharedInstance()->getHomeSmartCateOrderByRanks())
        if (root->sid != intimateSid || IContext::getCtx()->state->isOpenIntimate) addItem(root);
    addItem(ownEntry(brandId, -12, "homegrid_brand.png"), "TOP.BRAND");
}

// An id that no item has leaves the whole column unmarked and the scroll position as it was.
void CateRootColumn::activate(const QString& cateId) {
    for (const auto& child : linearChilds()) {
        // The cast is not checked, so the linear children must be Items only, as addItem makes
        // them.
        const auto item = child.as<Item>();
        item->setActive(item->cateId == cateId);
        // A centre at 500 in a column 400 high asks for the offset 300. Near the top the wish is
        // negative, 40 - 200 = -160, hence the way through nearestRest.
        if (item->cateId == cateId) scrollTo(nearestRest({0, item->centerY() - height() / 2}), true);
    }
}

void CateRootColumn::addItem(const Ref<XSmartCate>& entry, const QString& textKey) {
    const auto item = make<Item>(*entry, textKey);
    item->setIdentifier("CateRoot_" + entry->cateId);
    // The lambda keeps the entry alive with the item and reads onRoot at the tap, so the owner may
    // set the callback after construction.
    item->onTap(this, [this, entry] { onRoot(entry); });
    addLinearSubview(item);
}
