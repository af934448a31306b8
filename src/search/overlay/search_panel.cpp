/*
 * Draws what lies under the search bar: a strip of hot words, and below it one column of rows that
 * is made anew at each drawSearchView. The column grows row by row, so the order of the draw calls
 * is the order on the screen. The two parts are redrawn apart from each other, since hot words and
 * matches arrive at different times. Taps and drags leave through the callbacks, and what they
 * lead to is decided by the owner.
 */
#include "search/overlay/search_panel.h"

#include <QSet>

#include "app/core/kq_language.h"
#include "app/net/kq_img_handler.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/cate_node.h"
#include "search/overlay/search_matches.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/gestures.h"
#include "ui/style/decoration.h"
#include "ui/widgets/reply_picture.h"

namespace {

// The column of rows starts at this height, so the place of the strip stays free even before the
// hot words are drawn.
constexpr double hotWordsHeight = 60;
constexpr double tileHeight = 80;
constexpr QColor tappedWord{0xf5, 0x54, 0x85};
constexpr QColor pictureBorder{0xdd, 0xdd, 0xdd};

// Makes a row of views scroll sideways, from the side where reading begins.
Ref<View> addStrip(View& parent, const Ref<View>& content) {
    // The strip takes its height and its scrolling range from the content once, here. The content
    // must have its final size before it is passed in.
    const auto strip = parent.addSubview(make<ScrollView>(QRectF(0, 0, parent.width(), content->height())));
    strip->setIndicators(false);
    strip->setScrollsToTop(false);
    strip->setContentSize(strip->addSubview(content)->size());
    strip->rtlToParent();
    return strip;
}

}  // namespace

SearchPanel::SearchPanel(QRectF frame) : MultiPanGenScrollView(frame) {
    setIdentifier("Search.panel");
    setBackground(Qt::white);
    // Reports drags to the owner, which uses them to take the keyboard down.
    addRecognizer(make<Pan>(Action(this, [this] { onDrag(); })));
    rows_ = addSubview(make<View>(QRectF(0, hotWordsHeight, width(), 0)));
}

void SearchPanel::drawHotWords(const QStringList& words) {
    // Hot words are drawn again at each opening and when the list changes. Without this the strips
    // would pile up on each other.
    if (hotWordScoller_) hotWordScoller_->removeFromSuperview();
    const auto content = make<View>(QRectF(0, 0, 0, hotWordsHeight));
    const auto caption = content->addLabel({10, 15, 50, 30}, "b14,black,center", KQLanguage::getColon("HOT"));
    caption->autoMaxWidth(500, 5);

    double x = caption->right();
    for (const QString& word : words) {
        // The chip is as high as the strip while its label is only 30 high, so a tap just above or
        // below the word counts too.
        const auto chip = content->addSubview(make<View>(QRectF(x, 0, 0, hotWordsHeight)));
        const auto label = chip->addLabel({0, 15, 50, 30}, "12,black,#f8f8f8,center", word);
        label->border(Decoration::hairline(), Decoration::hairlineColor, 4);
        chip->setWidth(label->autoMaxWidth(200, 5));
        chip->onTap(this, [this, label, word] {
            label->setColor(tappedWord);
            onHotWord(word);
        });
        // Leaves a gap of 10: a chip from 60 to 110 puts the next one at 120.
        x = chip->right() + 10;
    }
    content->setWidth(x);
    hotWordScoller_ = addStrip(*this, content);
}

void SearchPanel::drawSearchView(const SearchMatches& matches, const QStringList& words, bool isHistory) {
    rows_->removeAllSubviews();
    // addRow takes this height as the place of the next row, so it must go back to 0 along with
    // the old rows.
    rows_->setHeight(0);
    drawCates(matches);
    drawTitle(KQLanguage::get(isHistory ? "SEARCH.HISTORY" : "SUGGEST.WORD"));
    for (const QString& word : words) drawWordRow(word);
    if (isHistory && !words.isEmpty()) drawClearButton();
    // The bottom counts the hot words too. A history of three words without tiles gives 15 + 40 +
    // 3 * 40 + 80 = 255 of rows, which start at 60, so the content is 315 high.
    setContentSize({width(), rows_->bottom()});
    setContentOffset({});
}

void SearchPanel::drawCates(const SearchMatches& matches) {
    // The width doubles as the place of the next tile. It starts as a margin of 5; one brand tile
    // of 120 brings it to 125, and the closing margin to 130.
    const auto content = make<View>(QRectF(0, 0, 5, tileHeight));
    const auto append = [&](const Ref<View>& tile) {
        content->addSubview(tile)->setX(content->width());
        content->setWidth(tile->right());
    };
    const Json pictures = CateHandler::cateImgs();
    QSet<QString> drawnNames;
    for (const Ref<CateNode>& node : matches.categories) {
        const QString picture = pictures.safeString(node->nodeId);
        // A name counts as drawn only once its tile is made. A category without a picture
        // therefore doesn't keep out a later one of the same name that has one.
        if (picture.isEmpty() || drawnNames.contains(node->name)) continue;
        drawnNames.insert(node->name);
        append(cateTile(*node, KQImgHandler::changeImgSizeKey(picture, "grid")));
    }
    for (const Json& brand : matches.brands) append(brandTile(brand));
    content->setWidth(content->width() + 5);
    // Also when none of the categories has a picture.
    if (content->subviews().isEmpty()) {
        addRow(15)->addGrayBand(0);
        return;
    }

    const auto box = addRow(tileHeight);
    box->setCss("#page");
    addStrip(*box, content);
    box->addLineUpDown();
}

Ref<View> SearchPanel::cateTile(const CateNode& node, const QString& picture) {
    const auto tile = make<View>(QRectF(0, 0, 160, tileHeight));
    tile->setIdentifier("Search.cate." + node.nodeId);
    const auto image = addReplyPicture(*tile, {5, 10, 60, 60}, picture);
    image->border(Decoration::hairline(), pictureBorder, 4);
    image->setClips(true);
    const auto name = tile->addLabel({image->right() + 5, 0, 100, tileHeight}, "10,#soft", node.name);
    name->setLines(3);
    name->autoMaxWidth(70);
    // The tile starts with a width of 160 and is then fitted to the name, so that append sets the
    // next tile close to it.
    tile->setWidth(name->right());
    tile->rtlChilds();
    // The id is copied, because the node is only lent for this call while the tile can be tapped
    // much later.
    tile->onTap(this, [this, id = node.nodeId] { onCate(id); });
    return tile;
}

Ref<View> SearchPanel::brandTile(const Json& brand) {
    const auto tile = make<View>(QRectF(0, 0, 120, tileHeight));
    tile->setIdentifier("Search.brand." + brand.safeString("brand_id"));
    // Centres the logo: (80 - 45) / 2 leaves 17.5 above and below.
    const auto logo = addReplyPicture(*tile, {10, (tileHeight - 45) / 2, 100, 45}, brand.safeString("image_url"));
    logo->setBorder(Decoration::hairline(), pictureBorder);
    tile->onTap(this, [this, brand] { onBrand(brand); });
    return tile;
}

void SearchPanel::drawTitle(const QString& title) {
    const auto row = addRow(40);
    row->addLabel({20, 5, width() - 40, 30}, "b14,black", title);
    row->addLine(row->height(), 20);
    row->rtlChilds();
}

void SearchPanel::drawWordRow(const QString& word) {
    const auto row = addRow(40);
    const auto label = row->addLabel({20, 5, width() - 40, 30}, "14,#4a4a4a", word);
    row->addLine(39, 20);
    row->rtlChilds();
    row->onTap(this, [this, label, word] {
        label->setColor(tappedWord);
        onSuggestWord(word);
    });
}

void SearchPanel::drawClearButton() {
    const auto row = addRow(80);
    row->addLabel({20, 20, width() - 40, 40}, "14,#4a4a4a,#rule,center", KQLanguage::get("LABEL.SEARCH.CLEAN"))
        ->border(Decoration::hairline(), Decoration::hairlineColor, 4);
    // The whole row of 80 takes the tap, not only the framed label in it.
    row->onTap(this, [this] { onClearHistory(); });
}

// Puts a row under the last one and lets the column grow by it. With 55 already filled, a row of
// 40 lies at 55 and the next one at 95.
Ref<View> SearchPanel::addRow(double height) {
    const auto row = rows_->addSubview(make<View>(QRectF(0, rows_->height(), width(), height)));
    rows_->setHeight(row->bottom());
    return row;
}
