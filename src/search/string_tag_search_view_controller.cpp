/*
 * Splits a product's name into words, shows them as chips and opens a product list for the chosen
 * ones. The content is laid out completely in the constructor, so its height can be asked for
 * before the view is loaded; viewDidLoad only puts it into a scrolling page. Taps on chips keep
 * chosen_ up to date, and the search button reads it together with tags_.
 */
#include "search/string_tag_search_view_controller.h"

#include <QRegularExpression>

#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "search/overlay/search_dispatch.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

namespace {

constexpr QColor green{0x3b, 0xc6, 0xa5};

}  // namespace

StringTagSearchViewController::StringTagSearchViewController(const QString& text)
    : tags_(wordsOf(text)), content_(make<View>(QRectF(0, 0, Decoration::screenWidth() - 40, 0))) {
    // Read from the inside out: header, words, button. Each step returns the height at which the
    // next one starts, and the last gives the height of the whole.
    content_->setHeight(drawSearchButton(drawWords(drawHeader())));
}

QStringList StringTagSearchViewController::wordsOf(QString name) {
    static const QRegularExpression separators(R"([ /\]\[,™])");
    static const QStringList fillers{"and", "for", "more"};
    // "Dress for Girls, Red/Blue" falls into Dress, for, Girls, an empty piece, Red and Blue. The
    // filter below leaves Dress, Girls, Red and Blue.
    QStringList words = name.remove("🔎").split(separators);
    words.removeIf([](const QString& word) {
        return word.trimmed().isEmpty() || word.size() == 1 || fillers.contains(word, Qt::CaseInsensitive);
    });
    // Unlike the fillers, duplicates are compared by case, so "Red" and "red" both stay.
    words.removeDuplicates();
    return words;
}

// A name can have more words than the screen has room for.
void StringTagSearchViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    const auto page = view()->addSubview(make<ScrollView>(view()->bounds()));
    page->setAutoresizing(FlexibleSize);
    page->setBackground(Qt::white);
    page->setContentSize(page->addSubview(content_)->size());
}

double StringTagSearchViewController::drawHeader() {
    const auto header = content_->addSubview(make<View>(QRectF(0, 0, content_->width(), 40)));
    header->setBackground(green);
    const auto title =
        header->addLabel({10, 0, header->width() - 20, 40}, "16,white", KQLanguage::get("SELECT.WORDS.QUERY"));
    title->autoFontSizeFix(int(title->width()), 16);
    header->rtlChilds();
    content_->addLine(header->bottom());
    return header->bottom();
}

double StringTagSearchViewController::drawWords(double top) {
    const auto area = content_->addSubview(make<View>(QRectF(0, top, content_->width(), 0)));
    QList<Ref<View>> chips;
    for (const QString& word : tags_) {
        const auto chip = area->addLabel({0, 0, 50, 40}, "14,black,#rule,center", word);
        chip->setCornerRadius(2);
        chip->autoMaxWidth(200, 10);
        // The chip is captured as a plain pointer. A counted reference in its own handler would
        // keep the chip alive for good.
        chip->onTap(this, [this, chip = chip.get()] { tapWord(*chip); });
        chips.append(chip);
    }
    // The area has no height until the chips are laid out in it, so this must come before its
    // bottom is read.
    area->deployByRow(chips, 50, 10);
    area->rtlChilds();
    content_->addLine(area->bottom());
    return area->bottom();
}

double StringTagSearchViewController::drawSearchButton(double top) {
    const auto button = content_->addLabel({0, top + 10, 50, 40}, "14,white,center", KQLanguage::get("SEARCH"));
    button->setIdentifier("WordPicker.search");
    button->setBackground(green);
    button->setCornerRadius(4);
    button->autoMaxWidth(200, 20);
    button->setCenterX(content_->width() / 2);
    button->onTap(this, &StringTagSearchViewController::tapSearch);
    return button->bottom() + 10;
}

void StringTagSearchViewController::tapWord(Label& chip) {
    // The removal tells whether the word was chosen before, and the new state is the opposite. The
    // first tap finds nothing to remove and chooses the word; the second removes it.
    const bool isChosen = !chosen_.remove(chip.text());
    if (isChosen) chosen_.insert(chip.text());
    chip.setBackground(isChosen ? ShopLook::accent : ShopLook::rule);
    chip.setColor(isChosen ? Qt::white : Qt::black);
}

void StringTagSearchViewController::tapSearch() {
    QStringList words = tags_;
    // Filters the full list, because a set has no order. Tapping Red and then Dress still searches
    // for "Dress Red" if the name has them that way round.
    words.removeIf([this](const QString& word) { return !chosen_.contains(word); });
    // With nothing chosen the sheet stays open.
    if (words.isEmpty()) return;
    // A second tap while the sheet is closing then finds no words and doesn't search again.
    chosen_.clear();
    KQAnalytics::logEvent("Product_Detail", "ProdName_Split_Search");
    const QString keyword = words.join(' ');
    Notifications::post(Notify::searchKeyAdd, keyword);
    // The search waits for the sheet to close. It captures only the keyword, so it doesn't need
    // this controller any more.
    FormSheet::closeSheetOf(this, true, [keyword] { SearchDispatch::pushSearchList(keyword); });
}
