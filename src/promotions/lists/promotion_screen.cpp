/*
 * Holds the one list of a screen and runs its loading. A subclass calls addProducts() or
 * addTable() once its view is there, and both pass the new list to adopt(). Only after that may
 * loadList(), reloadList() or backToTop() be called, as they use the pointers set there without a
 * check. Pages that arrive go through takePage(), which hands a first page that has not failed to
 * didLoadList().
 */
#include "promotions/lists/promotion_screen.h"

#include "ui/base/list_stick_bar.h"
#include "ui/base/paged_table.h"

PromotionScreen::PromotionScreen() = default;

PromotionScreen::~PromotionScreen() = default;

void PromotionScreen::backToTop() {
    list_->scrollTo({}, true);
}

Ref<PagedProducts> PromotionScreen::addProducts(const PagedRows::Request& request, double top) {
    const auto list = make<PagedProducts>(listFrame(top), *this, initListStyle, request);
    // The same object goes in twice, once as a view and once as the source of rows.
    adopt(list, *list);
    return list;
}

Ref<PagedTable> PromotionScreen::addTable(const PagedRows::Request& request, double top) {
    const auto list = make<PagedTable>(listFrame(top), *this, request);
    list->setSeparator(Qt::transparent);
    adopt(list, *list);
    return list;
}

void PromotionScreen::addStickBar(const QString& analyPage) {
    const QStringList items{ListStickBar::searchItem, ListStickBar::cartItem, ListStickBar::topItem};
    stickBar_ = make<ListStickBar>(this, items, analyPage);
}

void PromotionScreen::loadList() {
    rows_->loadFirstPage(PagedRows::Wait::PageLoading);
}

void PromotionScreen::reloadList() {
    list_->scrollTo({}, false);
    rows_->loadFirstPage(PagedRows::Wait::Hud);
}

QRectF PromotionScreen::listFrame(double top) const {
    return containerView()->bounds().adjusted(0, top, 0, 0);
}

void PromotionScreen::adopt(const Ref<ListView>& list, PagedRows& rows) {
    list_ = containerView()->addSubview(list);
    list_->setIdentifier("PromotionList");
    // A plain pointer that owns nothing; `list_` keeps the object alive.
    rows_ = &rows;
    rows.enablePull();
    rows.onPage = {this, &PromotionScreen::takePage};
}

void PromotionScreen::takePage(const PagedRows::Page& page) {
    // A reload brings a first page again, so didLoadList() can run more than once and must bear
    // that.
    if (page.isFirst && !page.failed()) didLoadList(page.reply);
}
