/*
 * Builds a product's description out of the app's own views. The constructor turns the parsed HTML
 * into pieces inside content_, in the order of the text, but the height stays 0 until the owner
 * calls arrange(), which stacks them. Arranging, scrolling and entering a window all lead to
 * showWhatIsNear(), which loads the pictures close to the window and releases those far off. It
 * acts only while the view is in a window, has a height and is not stopped.
 */
#include "product/description/full_description_view.h"

#include "app/core/kq_language.h"
#include "app/net/kq_img_handler.h"
#include "home/wishes/wish_button.h"
#include "platform/device/device.h"
#include "platform/queues/main_queue.h"
#include "product/description/description_photos.h"
#include "product/description/description_picture.h"
#include "product/description/description_table.h"
#include "routing/web/tt_html.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/window/window.h"
#include "ui/style/decoration.h"

namespace {

constexpr double gap = 10;
constexpr double closeBarHeight = 50;
constexpr double closeIconWidth = 30;

}  // namespace

FullDescriptionView::FullDescriptionView(const Json& product, const Ref<View>& shareBox)
    : View(QRectF(0, 0, Decoration::screenWidth(), 0)),
      photos_(make<DescriptionPhotos>(DescriptionPhotos::Source::Block)) {
    setBackground(Qt::white);
    setClips(true);
    // Starts at 40, not 50, because arrange() leaves 10 above the first piece, which so begins
    // right below the close bar.
    content_ = addSubview(make<View>(QRectF(0, closeBarHeight - gap, width(), 0)));
    // Comes after content_ so that it lies on top where the two overlap.
    addCloseBar();
    addGrayBandNoTopLine(0);

    const TTHtml html(product.safeString("desc"));
    for (const TTDom& piece : html.getDoms()) {
        if (const auto* text = std::get_if<TTText>(&piece)) addText(text->text);
        if (const auto* picture = std::get_if<TTImg>(&piece)) addPicture(picture->url);
        if (const auto* table = std::get_if<TTTable>(&piece)) addTable(table->srcTableHTML);
        if (const auto* film = std::get_if<TTFlash>(&piece)) addFilm(film->url);
    }
    drawSaveProdAfterDesc(product);
    content_->addSubview(shareBox);
    // The view is in no window yet, so this asks for the films' stills only; the pictures wait for
    // showWhatIsNear().
    startDownloads();
}

void FullDescriptionView::drawSaveProdAfterDesc(const Json& product) {
    content_->addSubview(WishButton::afterProdDesc({0, 0, width(), 30}, product))->setCellProd(product);
}

void FullDescriptionView::addCloseBar() {
    const auto bar = addSubview(make<View>(QRectF(0, 0, width(), closeBarHeight)));
    bar->setIdentifier("DescCloseIcon");
    // onClose is looked up at the tap, since the owner sets it only after this constructor has
    // run.
    bar->onTap(this, [this] { onClose(); });
    const auto icon =
        bar->addLabel({width() - closeIconWidth, 15, closeIconWidth, 35}, "14,#007aff,center", QChar(0xf066));
    icon->setFont(Font::icon(14));
    icon->rtlToParent();
}

void FullDescriptionView::addText(const QString& html) {
    const auto label = make<HtmlLabel>(QRectF(0, 0, pieceWidth(), 0));
    label->setFont(Font(Device::current().isPad() ? 16 : 15));
    label->setLineHeight(1.4);
    label->setLines(0);
    label->setLinkStyle({.color = QColor(0x00, 0x7a, 0xff), .underline = true});
    label->setPressedLinkStyle({.color = Qt::blue, .underline = true});
    label->setHtml(html.trimmed());
    // Only tags were left over.
    if (label->plainText().trimmed().isEmpty()) return;
    // Measured after the check for empty text, so a piece without words is never added and leaves
    // no gap.
    label->MDAutoHeight();
    label->setUserInteraction(true);
    label->onLink = {this, [this](Label&, const QString& target) { onLink(target); }};
    content_->addSubview(label);
}

void FullDescriptionView::addPicture(const QString& url) {
    // The list is read when a picture is tapped, by which time it also holds the pictures that
    // came later in the text.
    detailEmbedImgs_.append(url);
    const auto picture = content_->addSubview(make<DescriptionPicture>(pieceWidth(), url));
    picture->onOpen = {this, [this, url] { photos_->showPhotoViewer(detailEmbedImgs_, url); }};
    picture->onResize = {this, [this] { onResize(); }};
}

void FullDescriptionView::addTable(const QString& html) {
    const auto table = content_->addSubview(make<DescriptionTable>(pieceWidth(), html));
    table->onResize = {this, [this] { onResize(); }};
    table->onLink = {this, [this](const QString& target) { onLink(target); }};
}

void FullDescriptionView::addFilm(const QString& url) {
    // An address that yields no code gives no piece at all.
    const QString code = KQImgHandler::scanURLVCode(url);
    if (code.isEmpty()) return;
    // The still has the proportions 4 to 3: 300 wide makes 225 high, and a fraction is cut off.
    const auto still = content_->addSubview(make<ImageView>(QRectF(0, 0, pieceWidth(), int(pieceWidth() * 3 / 4))));
    still->setIdentifier("DescFilm");
    still->addPlayIcon(code, true, "Video Play From Prod Desc");
    still->addLabel({0, still->height() - 30, still->width(), 30}, "14,white,center", KQLanguage::get("VIDEO"))
        ->setBackground(QColor::fromRgbF(0, 0, 0, 0.6f));
    // Kept with its code, because startDownloads() loads the still and may have to ask again.
    films_.append({still, code});
}

void FullDescriptionView::arrange() {
    double bottom = 0;
    for (const Ref<View>& piece : content_->subviews()) {
        // Pieces as wide as the view, such as the share box, touch the edges; narrower ones stand
        // 10 from the side where reading starts. In a view 320 wide an icon of 40 lies at 10, or
        // at 270 when mirrored.
        const double margin = piece->width() < width() ? gap : 0;
        piece->setOrigin({isRTL() ? width() - margin - piece->width() : margin, bottom + gap});
        bottom = piece->bottom();
    }
    content_->setHeight(bottom);
    setHeight(content_->bottom());
    // The pieces have moved, so others may now be near.
    showWhatIsNear();
}

void FullDescriptionView::didMoveToWindow() {
    View::didMoveToWindow();
    // Any scroll view further up can move this one, so all of them are listened to, not just the
    // nearest.
    for (Ref<View> above = superview(); above; above = above->superview())
        if (const auto scroller = above.as<ScrollView>()) scroller->onOffset.add(this, [this] { showWhatIsNear(); });
    // By then it has been put in its place.
    MainQueue::post(this, &FullDescriptionView::showWhatIsNear);
}

void FullDescriptionView::showWhatIsNear() {
    if (isStopped_ || !window() || height() == 0) return;
    // Only heights count, since the page may be sliding in from the side.
    const double sight = window()->height(), top = content_->convert(QPointF()).y();
    for (const Ref<View>& piece : content_->subviews()) {
        // Both are distances out of sight, and 0 or less means not past that edge. In a window 800
        // high, with the content's top at -1000, a piece from 100 to 400 has above = 600 and below
        // = -1700: it ended 600 ago.
        const double above = -(top + piece->bottom()), below = top + piece->y() - sight;
        // A table has to reach the window itself, without the margin that pictures get, because
        // each one loads a web page. It is not released again.
        if (const auto table = piece.as<DescriptionTable>(); table && above <= 0 && below <= 0) table->show();
        if (const auto picture = piece.as<DescriptionPicture>()) {
            // One that grew above her would push away what she reads.
            const bool isNear = below < sight && above < (picture->knowsHeight() ? sight : 0);
            // Pictures are kept up to one window height below, and as far above once their height
            // is known. The piece 600 above therefore stays if it has been loaded before, and is
            // let go if not.
            isNear ? picture->show() : picture->letGo();
        }
    }
}

void FullDescriptionView::stopDownloads() {
    isStopped_ = true;
    // Pictures that have come stay. letGo() also forgets the request, so showWhatIsNear() can ask
    // again after startDownloads().
    for (const Ref<View>& piece : content_->subviews())
        if (const auto picture = piece.as<DescriptionPicture>(); picture && picture->isLoading()) picture->letGo();
    for (const Film& film : films_) film.still->cancelLoad();
}

void FullDescriptionView::startDownloads() {
    isStopped_ = false;
    showWhatIsNear();
    // Asks again for stills that have nothing to show, among them those whose load was cancelled
    // by stopDownloads().
    for (const auto& [still, code] : films_)
        if (!still->drawnImage())
            still->setImageWithURL(KQImgHandler::getYoutubeClipImage(code), {}, {.retryFailed = true}, {},
                                   SpinnerStyle::Gray);
}
