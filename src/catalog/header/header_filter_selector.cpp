/*
 * Fills one sliding panel either with attribute chips or with category rows, and opens and closes
 * it over a page. Ticks go into selectedFilters at once and reach lastSelectedFilters only with
 * the apply button; the close button takes them back. The content must be filled before
 * showFilterSelector(), because the scroller and the button bar are created on the first filling.
 * isShowing_ and isPoping_ keep a closing from starting during another movement or on a closed
 * panel.
 */
#include "catalog/header/header_filter_selector.h"

#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "catalog/filter/filter_look.h"
#include "catalog/header/header_choices.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/x_smart_cate.h"
#include "platform/core/journal.h"
#include "toolkit/motion/animation.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/rich_text.h"
#include "toolkit/touch/recognizer.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/kelb_linear_scroller.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr double buttonBarHeight = 60;
constexpr double animationSeconds = 0.3;
constexpr QColor newTickColor{0xfd, 0xa9, 0x32};

// Returns the whole area, not the painted button, so that the tap also works in the margin around
// it.
Ref<View> addButton(View& bar, QRectF area, double width, const char* titleKey, const Style& style, QColor color) {
    const auto place = bar.addSubview(make<View>(area));
    const auto button = place->addLabel({10, 10, width, 40}, style, KQLanguage::get(titleKey));
    button->setBackground(color);
    button->setCornerRadius(2);
    button->setClips(true);
    place->rtlChilds();
    return place;
}

// A chip is ticked while it has a colour.
void paintChip(Label& chip, QColor tickColor) {
    chip.setBackground(tickColor);
    chip.setColor(tickColor.isValid() ? Qt::white : Qt::black);
    const QString text = chip.text();
    // The last " (" is where the count begins, so "Blue (dark) (12)" splits into "Blue (dark)" and
    // " (12)".
    const qsizetype count = text.lastIndexOf(u" (");
    const QColor countColor = tickColor.isValid() ? QColor(Qt::white) : QColor(0xaa, 0xaa, 0xaa);
    chip.setRichText(RichText(text.left(count)).append(text.mid(count), {.color = countColor}));
}

}  // namespace

HeaderFilterSelector::HeaderFilterSelector(const Ref<HeaderChoices>& choices) : choices_(choices) {}

void HeaderFilterSelector::drawFilterSelector() {
    setIdentifier("HeaderFilterSelector");
    setWidth(Decoration::screenWidth());
    setBackground(Qt::white);
    setClips(true);
    filterScroller_ = addSubview(make<KelbLinearScroller>(bounds()));

    buttonBar_ = addSubview(make<View>(QRectF(0, 0, width(), buttonBarHeight)));
    UIUtil::addLine(buttonBar_, 0);
    const double half = Decoration::screenWidth() / 2;
    // On a screen 360 wide, half is 180 and both buttons are 165 wide: this one spans 10 to 175
    // and the other 185 to 350. That leaves 10 at the edges and 10 between them.
    addButton(*buttonBar_, {0, 0, half + 5, buttonBarHeight}, half - 15, "CLOSE", "14,black,center", ShopLook::rule)
        ->onTap(this, &HeaderFilterSelector::tapCloseFilterView);
    addButton(*buttonBar_, {half - 5, 0, half, buttonBarHeight}, half - 15, "APPLY", "14,white,center",
              QColor(0x3b, 0xc6, 0xa5))
        ->onTap(this, &HeaderFilterSelector::tapApplyFilter);
    buttonBar_->rtlChilds();
}

// Both fillings start here, so the views are made on first use and each new content begins at the
// top.
void HeaderFilterSelector::clearContent() {
    if (!filterScroller_) drawFilterSelector();
    filterScroller_->clearContainer();
    filterScroller_->updateContainerSize();
    filterScroller_->setContentOffset({0, 0});
}

void HeaderFilterSelector::endContent() {
    if (filterScroller_->linearChilds().isEmpty()) return;
    // Adds 100 of empty room below the last block, so that it can be scrolled clear of the bottom.
    filterScroller_->setContentSize(filterScroller_->contentSize() + QSizeF(0, 100));
}

void HeaderFilterSelector::addFilterValuesToSelector() {
    clearContent();
    for (const Json& group : choices_->cateListJson["attr"]) addGroup(group);
    endContent();
}

void HeaderFilterSelector::addGroup(const Json& group) {
    const auto box = make<View>(QRectF(10, 30, width() - 20, 0));
    QPointF place(0, 10);
    for (const Json& value : group["items"]) {
        // A value with a blank name gets no chip.
        if (value.safeString("v").trimmed().isEmpty()) continue;
        const Ref<Label> chip = box->addSubview(makeChip(group, value));
        const int textWidth = chip->autoFontSize(280, 10);
        // With a box 300 wide the limit is 280. Chips 120 wide take 0 to 120 and 130 to 250; the
        // third would end at 380 and moves to the next line, 40 lower. The test for x above 0
        // keeps an overlong chip from leaving an empty line before it.
        if (place.x() > 0 && place.x() + textWidth > box->width() - 20) place = {0, place.y() + 40};
        chip->setFrame({place, chip->size()});
        place.setX(int(chip->right()) + 10);
    }
    // A group without chips is left out together with its title.
    if (box->subviews().isEmpty()) return;
    box->resizeHightToFitSubviews(10);

    const auto block = make<View>(QRectF(0, 0, width(), 0));
    block->addLabel({10, 5, width() - 20, 30}, "b16,#fd5200", group.safeString("fn"));
    block->addSubview(box)->rtlChilds();
    // Set after rtlChilds(), so that the centring has the last word over the mirroring.
    for (const Ref<View>& chip : box->subviews()) chip.as<Label>()->setAlignment(Alignment::Center);
    block->addGrayBand(box->bottom());
    filterScroller_->addLinearSubview(block);
}

Ref<Label> HeaderFilterSelector::makeChip(const Json& group, const Json& value) {
    const QString id = value.safeString("vi");
    const QColor swatch =
        group.safeString("fn") == u"Color" ? FilterLook::swatchColor(value.safeString("v")) : QColor();
    const auto chip = make<Label>(QRectF(0, 0, 50, 30));
    chip->setIdentifier("Chip" + id);
    chip->setFont(Font(14));
    // A chip with a swatch has six spaces for its name, which leaves room for the 22 wide sample
    // added below. With a count of 12 the visible text is just "(12)".
    chip->text("%@ (%i)", swatch.isValid() ? QString(6, u' ') : value.safeString("v"), value["a"].toInt());
    chip->border(Decoration::hairline(), Decoration::hairlineColor, 4);
    chip->setClips(true);
    // Only applied values start ticked, and in the accent colour. A tick set by a tap gets
    // newTickColor, so the two can be told apart.
    paintChip(*chip, choices_->lastSelectedFilters.has(id) ? ShopLook::accent : QColor());
    if (swatch.isValid()) {
        const auto sample = chip->addSubview(make<View>(QRectF(4, 4, 22, 22)));
        sample->setBackground(swatch);
        // White would not show without it.
        sample->border(Decoration::hairline(), Decoration::hairlineColor, 2);
    }

    // The choices file values by id without their groups, so the group's "fi" has to travel with
    // the value as filterId.
    chip->onTap(this, [this, chosen = Json(value).set("filterId", group.safeString("fi"))](Recognizer& tap) {
        tapFilterValue(*tap.view().as<Label>(), chosen);
    });
    return chip;
}

void HeaderFilterSelector::showCategoriesOf(const Ref<XSmartCate>& smartCate) {
    clearContent();
    // Without a category the panel stays empty.
    if (!smartCate) return;
    for (const Ref<XSmartCate>& entry : std::as_const(smartCate->childs)) addCategoryRow(entry);
    endContent();
}

void HeaderFilterSelector::addCategoryRow(const Ref<XSmartCate>& entry) {
    const auto row = make<View>(QRectF(0, 0, width(), 70));
    // A missing picture is only logged; the row is still drawn, and its name keeps the same place.
    if (const QString url = CateHandler::cateImgs().safeString(entry->cateId); url.isEmpty())
        log(format("cate img nil:%@", entry->cateId));
    else
        row->addSubview(make<ImageView>(QRectF(10, 10, 50, 50)))->load(TextUtil::fixUrlEncode4ImageUrl(url));
    row->addLabel({70, 0, width() - 80, 70}, "14,#ink", entry->name);
    row->addLine(70 - Decoration::hairline(), 70);
    row->rtlChilds();
    // The lambda holds its own Ref to the entry, so the category stays alive as long as the row
    // can be tapped.
    row->onTap(this, [this, entry](Recognizer& tap) { tapSmartCateFilterCateRow(tap.view(), *entry); });
    filterScroller_->addLinearSubview(row);
}

void HeaderFilterSelector::showFilterSelector(View& page, double top) {
    isShowing_ = isPoping_ = true;
    const QRectF open(0, top, width(), page.height() - top);
    // The inner parts get their final size before the animation, and clipping uncovers them as the
    // frame grows. With a page 640 high and top 100, the panel opens to 540, with the scroller 480
    // high and the bar at 480.
    filterScroller_->setHeight(open.height() - buttonBarHeight);
    buttonBar_->setY(filterScroller_->bottom());

    page.addSubview(this);
    // hideFilterSelector() clears isPoping_ while its fade still runs, so a reopening can meet
    // that fade. It is removed before the alpha it brought to 0 is set back to 1.
    removeAnimations(this);
    setFrame({0, 0, width(), 0});
    setAlpha(1);
    animate(animationSeconds, [&] { setFrame(open); }, {this, [this] { isPoping_ = false; }});
}

void HeaderFilterSelector::hideFilterSelector() {
    // A call while the panel is still opening is dropped, not queued.
    if (isPoping_ || !isShowing_) return;
    isShowing_ = false;
    isPoping_ = true;
    popFrame({0, 0, width(), 0}, {this, [this] {
                                      animate(animationSeconds, [this] { setAlpha(0); });
                                      isPoping_ = false;
                                  }});
}

void HeaderFilterSelector::tapFilterValue(Label& chip, const Json& value) {
    const bool ticks = !chip.background().isValid();
    paintChip(chip, ticks ? newTickColor : QColor());
    if (ticks)
        choices_->selectedFilters.set(value.safeString("vi"), value);
    else
        choices_->selectedFilters.remove(value.safeString("vi"));
    // Announces the tick before it is applied, so that a title made from selectedFilters can be
    // redrawn.
    onTicksChange();
}

void HeaderFilterSelector::tapSmartCateFilterCateRow(const Ref<View>& row, const XSmartCate& entry) {
    UIUtil::aniBgColor(row);
    onCategory(entry);
    hideFilterSelector();
}

void HeaderFilterSelector::tapApplyFilter() {
    // Copied before onApply(), so that a listener finds the new values already in force. With 12
    // applied and 15 newly ticked, both count from here on.
    choices_->lastSelectedFilters = choices_->selectedFilters;
    onApply();
    hideFilterSelector();
}

void HeaderFilterSelector::tapCloseFilterView() {
    // Goes back to the applied values: with 12 applied and 15 newly ticked, only 12 remains. The
    // chips are not repainted here; addFilterValuesToSelector() builds them anew from the applied
    // values.
    choices_->selectedFilters = choices_->lastSelectedFilters;
    onTicksChange();
    hideFilterSelector();
}
