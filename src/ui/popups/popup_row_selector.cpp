#include "ui/popups/popup_row_selector.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/util/text_util.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/motion/animation.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr double rowHeight = 45;
constexpr int maxShowRows = 8;
// Of the first row that does not fit, so that the customer sees that there is more.
constexpr double peekHeight = 20;
constexpr double checkRoom = 30;
constexpr double foldSeconds = 0.3;
constexpr int nameTag = -19999;
constexpr int checkTag = -19332;
constexpr QColor nameColor{0x33, 0x33, 0x33};

void addCheckMark(View& row) {
    const QRectF frame(row.width() - checkRoom, 0, 20, rowHeight);
    const auto check = Decoration::addGlyph(row, frame, Glyph::check, 14, UIUtil::appOrange);
    check->setTag(checkTag);
    check->setAlignment(Alignment::Left);
    check->rtlToParent();
}

}  // namespace

Ref<PopupRowSelector> PopupRowSelector::withMenus(const Json& items, const Ref<View>& followViewBottom) {
    if (!TextUtil::isArrayNoNULL(items)) return nullptr;
    return make<PopupRowSelector>(items, followViewBottom, followViewBottom ? followViewBottom->absBottom() : 0);
}

Ref<PopupRowSelector> PopupRowSelector::withMenus(const Json& items, double followViewBottomY) {
    if (!TextUtil::isArrayNoNULL(items)) return nullptr;
    return make<PopupRowSelector>(items, nullptr, followViewBottomY);
}

PopupRowSelector::PopupRowSelector(const Json& items, const Ref<View>& anchor, double top)
    : View(QRectF(0, 0, IContext::getCtx()->envs->screenWidth, 0)), rows_(items), followView_(anchor), top_(top) {
    setAlpha(0);
    setClips(true);
    setZPosition(999999);

    mask_ = addSubview(make<View>());
    mask_->setIdentifier("SelectorMask");
    mask_->setBackground(QColor::fromRgbF(0, 0, 0, 0.6f));
    mask_->setAlpha(0);
    mask_->onTap(this, &PopupRowSelector::hide);

    scroller_ = addSubview(make<ScrollView>(bounds()));
    scroller_->setIdentifier("SelectorRows");
    scroller_->setBackground(Qt::white);
}

void PopupRowSelector::show() {
    const Ref<PopupRowSelector> alive = this;
    updateFrame();
    if (!std::exchange(isDrawed_, true)) drawRows();
    if (const auto parent = superview()) parent->bringToFront(this);
    setAlpha(1);
    if (const auto delegate = delegate_.hold()) delegate->popEventShowSelector(*this);

    isShowing_ = true;
    animate(foldSeconds, [this] { unfold(true); }, {this, &PopupRowSelector::didOpen});
}

void PopupRowSelector::hide() {
    const Ref<PopupRowSelector> alive = this;
    if (const auto delegate = delegate_.hold()) delegate->popEventHideSelector(*this);

    isShowing_ = false;
    animate(foldSeconds, [this] { unfold(false); }, {this, &PopupRowSelector::didClose});
}

void PopupRowSelector::showHide() {
    isShowing_ ? hide() : show();
}

void PopupRowSelector::setDefaultSelected(int index) {
    selectedIdx_ = index;
    markSelectRow();
}

void PopupRowSelector::reloadMenusSource(const Json& items) {
    selectedIdx_ = placeOfChosenIn(items);
    rows_ = items.toList();
    drawRows();
    unfold(isShowing_);
}

void PopupRowSelector::updateFrame() {
    const AppEnvs& envs = *IContext::getCtx()->envs;
    if (followView_) top_ = followView_->absBottom();
    setFrame({0, top_, double(envs.screenWidth), envs.screenHeight - top_});
    mask_->setFrame(bounds());
}

void PopupRowSelector::drawRows() {
    for (const auto& row : std::exchange(uiRows_, {})) row->removeFromSuperview();
    for (int index = 0; index < rows_.count(); ++index) drawRow(index);
    scroller_->setWidth(width());
    scroller_->setContentSize({width(), rows_.count() * rowHeight});
    scroller_->setContentOffset({0, 0});
    markSelectRow();
}

void PopupRowSelector::drawRow(int index) {
    const auto row = scroller_->addSubview(make<View>(QRectF(0, index * rowHeight, width(), rowHeight)));
    const auto name = row->addSubview(make<Label>(QRectF(10, 0, width() - checkRoom - 15, rowHeight)));
    name->setFont(Font(15));
    name->setTag(nameTag);
    name->setText(nameOf(rows_.at(index)));
    name->rtlToParent();
    row->addLineDown();
    row->onTap(this, [this, index] { tapRow(index); });
    uiRows_.append(row);
}

void PopupRowSelector::markSelectRow() {
    for (int index = 0; index < uiRows_.size(); ++index) {
        View& row = *uiRows_[index];
        const bool isChosen = index == selectedIdx_;
        row.childWithTag(nameTag).as<Label>()->setColor(isChosen ? UIUtil::appOrange : nameColor);
        row.removeChildByTag(checkTag);
        if (isChosen) addCheckMark(row);
    }
}

void PopupRowSelector::tapRow(int index) {
    setDefaultSelected(index);
    const Json item = rows_.at(index);
    if (const auto delegate = delegate_.hold())
        delegate->popupRowSelector(*this, TextUtil::isDictionaryNoNULL(item) ? item : Json{{"name", item}}, index);
    hide();
}

void PopupRowSelector::unfold(bool isOpen) {
    const double listHeight = isOverflow() ? maxShowRows * rowHeight + peekHeight : rows_.count() * rowHeight;
    scroller_->setHeight(isOpen ? std::min(listHeight, height()) : 0);
    mask_->setAlpha(isOpen ? 1 : 0);
}

void PopupRowSelector::didOpen() {
    if (isShowing_ && isOverflow()) scroller_->flashIndicators();
}

void PopupRowSelector::didClose() {
    if (!isShowing_) setAlpha(0);
}

bool PopupRowSelector::isOverflow() const {
    return rows_.count() > maxShowRows;
}

QString PopupRowSelector::nameOf(const Json& item) {
    if (rows_.at(0).isText()) return item.toText();
    const auto delegate = delegate_.hold();
    return delegate ? delegate->getMenuName(*this, item) : QString();
}

int PopupRowSelector::placeOfChosenIn(const Json& items) {
    const Json chosen = rows_.at(selectedIdx_);
    if (chosen.isAbsent()) return -1;
    const auto delegate = delegate_.hold();
    const auto idOf = [&](const Json& item) { return delegate ? delegate->getMenuId(*this, item) : item; };
    for (int index = 0; index < items.count(); ++index)
        if (idOf(items.at(index)) == idOf(chosen)) return index;
    return -1;
}
