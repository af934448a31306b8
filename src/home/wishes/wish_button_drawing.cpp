/*
 * Draws a wish button in one of five looks, picked by kind_. Each look takes its heart from
 * makeHeart, which reads isAddedWishList_ for both the glyph and the colour. The looks with text
 * beside the heart collect both in a row, and finishRow then sizes and centres it. Every drawing
 * starts from an empty view, so a change of state shows only after another drawIt.
 */
#include "app/core/kq_language.h"
#include "home/wishes/wish_button.h"
#include "platform/device/device.h"
#include "ui/labels/kelb_label.h"
#include "ui/style/style_words.h"

namespace {

constexpr QChar filledHeart(0xf004);
constexpr QChar outlineHeart(0xf08a);
constexpr double detailHeight = 45;

// Places the label 10 after the last subview, so the row must already hold one. The width of 50 is
// provisional and the callers fit it to the text.
Ref<Label> appendText(const Ref<View>& row, const QString& text, const Style& style) {
    const auto label = make<Label>(QRectF(row->subviews().last()->right() + 10, 0, 50, row->height()));
    label->setCss(style);
    label->setText(text);
    return row->addSubview(label);
}

}  // namespace

void WishButton::drawIt() {
    removeAllSubviews();
    switch (kind_) {
        case Kind::Plain: return drawPlain();
        case Kind::Detail: return drawDetail();
        case Kind::Card: return drawCard();
        case Kind::AfterProdDesc: return drawAfterProdDesc();
        case Kind::Row: return drawRow();
    }
}

void WishButton::drawPlain() {
    // With a width of 100 the heart starts at 14. With 80 the sum gives 4, so the minimum of 12
    // holds.
    const int x = std::max(12, int((width() - 72) / 2));
    addSubview(makeHeart(QRectF(x, 1, 20, 30), 14, "#accent", "#4d545a"))->setAlignment(Alignment::Natural);
    const auto word = addSubview(make<KelbLabel>(QRectF(x + 20, 1, 40, 30)));
    word->setCss("10,#4d545a,center");
    word->setLangableText(isAddedWishList_ ? "SAVED" : "SAVE");
    // A translated word may need more than 40, so the label grows and then moves left until it
    // ends inside the button. At a width of 80 it starts at 32, and a word 55 wide moves to 25.
    word->setWidth(std::max(word->width(), textSize(word->text(), word->font()).width()));
    word->setX(std::min(word->x(), width() - word->width()));
    rtlChilds();
}

void WishButton::drawDetail() {
    const auto row = addSubview(make<View>(QRectF(0, 0, 0, detailHeight)));
    row->addSubview(makeHeart({0, 0, 24, detailHeight}, 18, "#3b5999", "#3b5999"));
    appendText(row, KQLanguage::get(isAddedWishList_ ? "SAVED" : "SAVE"), "b14,#3b5999")->autoMaxWidth(150);
    if (savedCount_ >= 1) appendText(row, format("(%i)", savedCount_), "12,#a4abae")->autoMaxWidth(100);
    finishRow(row);
}

void WishButton::drawCard() {
    addSubview(makeHeart(QRectF(0, Device::current().isPad() ? 30 : 20, width(), 40), 14, "#accent", "#cccccc"));
}

void WishButton::drawAfterProdDesc() {
    const auto row = addSubview(make<View>(QRectF(0, 0, 0, height())));
    row->addSubview(makeHeart({0, 0, 16, height()}, 14, "#fd5200", "#a4abae"));
    appendText(row, savedSentence(), "14,#a4abae")->fitWidth();
    finishRow(row);
}

void WishButton::drawRow() {
    addSubview(makeHeart(bounds(), 14, "#accent", "#4d545a"));
}

Ref<Label> WishButton::makeHeart(QRectF frame, double size, const char* savedColor, const char* unsavedColor) const {
    const auto heart = make<Label>(frame);
    heart->setFont(Font::icon(size));
    heart->setColor(StyleWords::hexColor(isAddedWishList_ ? savedColor : unsavedColor));
    heart->setAlignment(Alignment::Center);
    heart->setText(isAddedWishList_ ? filledHeart : outlineHeart);
    return heart;
}

void WishButton::finishRow(const Ref<View>& row) {
    // The row was made without a width, and centring needs the final one. A heart of 16, a gap of
    // 10 and a text of 80 give 106, which starts at 47 in a button 200 wide.
    row->setWidth(row->subviews().last()->right());
    row->setCenterX(width() / 2);
    row->rtlChilds();
}

QString WishButton::savedSentence() const {
    // savedCount_ includes the customer once she has saved the product, so she is taken off: a
    // count of 5 speaks of 4 others, while 1 or 0 gives the sentence for her alone. Unsaved, the 5
    // stands as it is.
    if (isAddedWishList_)
        return savedCount_ > 1 ? format(KQLanguage::get("WISH.SAVE.INCLUDE.ME"), savedCount_ - 1)
                               : KQLanguage::get("WISH.SAVE.ONLY.ME");
    return savedCount_ > 0 ? format(KQLanguage::get("WISH.SAVE.INFO"), savedCount_)
                           : KQLanguage::get("WISH.SAVE.FIRST");
}
