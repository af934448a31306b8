#include "search/overlay/search_bar.h"

#include "app/core/kq_language.h"
#include "toolkit/text/label.h"
#include "toolkit/text/text_field.h"
#include "ui/style/shop_look.h"

SearchBar::SearchBar(double width) : View({0, 0, width, barHeight}) {
    setCss("#f8f8f8");
    setZPosition(1);
    addLine(barHeight);
    drawField();
    drawCancel();
    rtlChilds();
}

void SearchBar::drawField() {
    const auto box = addSubview(make<View>(QRectF(10, 25, width() - 90, 29)));
    box->setBackground(Qt::white);
    box->border(1, ShopLook::rule, 4);
    box->addSubview(make<View>(QRectF(4, 4, 22, 22)))->setImg("search");

    txtSearch_ = box->addSubview(make<TextField>(QRectF(30, 0, box->width() - 30, 29)));
    txtSearch_->setIdentifier("Search.field");
    txtSearch_->setFont(Font(14));
    txtSearch_->setAlignment(Alignment::Left);
    txtSearch_->setClearButton(TextField::ClearButton::WhileEditing);
    txtSearch_->capitals = Capitals::None;
    txtSearch_->returnKey = ReturnKey::Search;
    txtSearch_->onChange = {this, [this] {
                                isTyped_ = true;
                                onChange();
                            }};
    txtSearch_->onReturn = {this, [this] { onSearch(); }};
    box->rtlChilds();
}

void SearchBar::drawCancel() {
    const auto cancel = addLabel({width() - 80, 25, 80, 29}, "16,#007aff,center", KQLanguage::get("CANCEL"));
    cancel->setIdentifier("Search.cancel");
    cancel->autoFontSizeFix(74, 16);
    cancel->onTap(this, [this] { onCancel(); });
}

QString SearchBar::text() const {
    return txtSearch_->text();
}

void SearchBar::setText(const QString& text) {
    isTyped_ = false;
    txtSearch_->setText(text);
}

void SearchBar::setPlaceholder(const QString& placeholder) {
    txtSearch_->setPlaceholder(placeholder.isEmpty() ? KQLanguage::get("SEARCH") : placeholder);
}

void SearchBar::focusAll() {
    txtSearch_->focus();
    txtSearch_->setSelection({0, int(txtSearch_->text().size())});
}
