/*
 * Shows a delegate's photos as pages of a carousel, under bars that fade after a while, with a
 * grid of thumbnails that can cover the pages. Photos are numbered in reading order and pages from
 * left to right, so mirrored() stands between the two wherever an index passes to or from the
 * carousel. A page change sets current_ in carouselDidChange(), and updateBars() derives the
 * title, arrows, selection and caption from it. While grid_ is set, the grid is shown and the
 * controls stay.
 */
#include "toolkit/media/photo_browser.h"

#include "platform/device/device.h"
#include "toolkit/controls/animated_check_box.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/media/zooming_photo.h"
#include "toolkit/overlays/share_sheet.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/touch/gestures.h"
#include "toolkit/view/button.h"
#include "toolkit/view/reading_direction.h"

namespace {

constexpr double rowHeight = 44;
constexpr double signWidth = 52;
constexpr double secondsUntilControlsHide = 5;
constexpr double closingWay = 100;
constexpr QColor barColor(255, 255, 255, 235);

Image gridSign() {
    QList<QPolygonF> squares;
    for (const QPointF corner : {QPointF(4, 4), QPointF(14, 4), QPointF(4, 14), QPointF(14, 14)})
        squares.append(QRectF(corner, QSizeF(6, 6)));
    return ControlLook::sign(squares);
}

Image shareSign() {
    return ControlLook::sign({{{5, 12}, {5, 20}, {19, 20}, {19, 12}}, {{12, 15}, {12, 3}}, {{8, 7}, {12, 3}, {16, 7}}});
}

class ThumbnailCell : public Cell {
public:
    explicit ThumbnailCell(QRectF frame) : Cell(frame) {
        picture = content()->addSubview(make<ImageView>(bounds(), Image(), ContentMode::Fill));
        picture->setAutoresizing(FlexibleSize);
        picture->setBackground(ControlLook::fill);
    }

    Ref<ImageView> picture;
};

}  // namespace

PhotoBrowser::PhotoBrowser(const Weak<PhotoBrowserDelegate>& delegate, const Options& options)
    : delegate_(delegate), options_(options) {
    setHidesSystemBar(true);
}

// Asks the delegate for its count anew instead of using count_, so an index past the end of a list
// that has shrunk gives nothing.
std::optional<PhotoBrowser::Photo> PhotoBrowser::photoAt(int index) {
    const auto delegate = delegate_.hold();
    if (!delegate || index < 0 || index >= delegate->photoCount(*this)) return std::nullopt;
    return delegate->photoAt(*this, index);
}

void PhotoBrowser::showPhoto(int index, bool animated) {
    // Called for its effect: pages_ exists only once the view has loaded.
    view();
    // The inner max keeps the range valid with no photos, when the upper end would be -1. Going
    // back from the first photo stays on it.
    pages_->scrollTo(mirrored(std::clamp(index, 0, std::max(0, count_ - 1))), animated ? 0.25 : 0);
}

void PhotoBrowser::viewDidLoad() {
    count_ = delegate_ ? delegate_->photoCount(*this) : 0;
    view()->setBackground(Qt::white);
    pages_ = view()->addSubview(make<Carousel>(view()->bounds()));
    pages_->setAutoresizing(FlexibleSize);
    // The bottom bar goes in before the top bar, so that the grid, inserted right beneath the top
    // bar, covers the bottom one.
    addBottomBar();
    addTopBar();
    if (options_.closesBySwipe) addSwipeToClose();

    // Only now, since the carousel's questions and reports lead to code that uses the bars.
    pages_->setDelegate(this);
    showPhoto(options_.firstIndex);
    // Called by hand, so that current_ and the bars are filled even if showing the first photo
    // reported no change.
    carouselDidChange(*pages_);
    if (options_.hasGrid && options_.startsOnGrid) setGridShown(true);
}

void PhotoBrowser::viewDidAppear(bool) {
    setControlsShown(true);
}

Ref<Button> PhotoBrowser::addSign(View& bar, const QString& identifier, const Image& sign, double x,
                                  Callback<> action) {
    const auto button = bar.addSubview(ControlLook::signButton(identifier, sign, action));
    // The sign sits in the lowest row of its bar: beneath the status bar at the top, beneath the
    // caption at the bottom.
    button->setFrame(inReadingDirection({x, bar.height() - rowHeight, signWidth, rowHeight}, bar));
    button->setAutoresizing(FlexibleLeft | FlexibleRight | FlexibleTop);
    return button;
}

void PhotoBrowser::addTopBar() {
    const double width = view()->width(), top = Device::current().statusBarHeight();
    topBar_ = view()->addSubview(make<View>(QRectF(0, 0, width, top + rowHeight)));
    topBar_->setAutoresizing(FlexibleWidth);
    topBar_->setBackground(barColor);
    addSign(*topBar_, "ClosePhotos", ControlLook::cross(), 0, {this, &PhotoBrowser::close});

    position_ = topBar_->addSubview(ControlLook::label("", Font::bold(17), ControlLook::ink));
    position_->setFrame({signWidth, top, width - 2 * signWidth, rowHeight});
    position_->setAutoresizing(FlexibleWidth);

    // Sixteen from the edge, since 38 less its width of 22 leaves that, and centred in the row:
    // (44 - 22) / 2 is 11.
    selection_ = topBar_->addSubview(make<AnimatedCheckBox>(
        inReadingDirection({width - 38, top + 11, 22, 22}, *topBar_), AnimatedCheckBox::Shape::Round));
    selection_->setIdentifier("SelectPhoto");
    selection_->setAutoresizing(FlexibleLeft | FlexibleRight);
    selection_->onChange = {this, [this](bool on) {
                                if (delegate_) delegate_->didSelectPhoto(*this, current_, on);
                            }};
}

void PhotoBrowser::addBottomBar() {
    const double width = view()->width();
    // A frame to start with. updateBars() sets the real place and height, and the signs keep to
    // the lower edge as the caption grows.
    bottomBar_ = view()->addSubview(make<View>(QRectF(0, 0, width, rowHeight)));
    bottomBar_->setAutoresizing(FlexibleWidth | FlexibleTop);
    bottomBar_->setBackground(barColor);
    caption_ = bottomBar_->addSubview(ControlLook::label("", Font(15), ControlLook::ink));
    caption_->setLines(4);

    addSign(*bottomBar_, "PhotoGrid", gridSign(), 0, {this, [this] { setGridShown(true); }})
        ->setHidden(!options_.hasGrid || count_ < 2);
    addSign(*bottomBar_, "SharePhoto", shareSign(), width - signWidth, {this, &PhotoBrowser::share})
        ->setHidden(!options_.showsActionButton);

    const Image back = ControlLook::backSign(*view());
    // The arrows lie 16 apart around the middle: in a width of 400 this one spans 140 to 192 and
    // the next 208 to 260.
    previous_ = addSign(*bottomBar_, "PreviousPhoto", back, width / 2 - signWidth - 8,
                        {this, [this] { showPhoto(current_ - 1, true); }});
    next_ = addSign(*bottomBar_, "NextPhoto", back.mirrored(), width / 2 + 8,
                    {this, [this] { showPhoto(current_ + 1, true); }});
    for (const Ref<Button>& arrow : {previous_, next_}) arrow->setHidden(!options_.showsArrows || count_ < 2);
}

void PhotoBrowser::addSwipeToClose() {
    const auto pan = pages_->addRecognizer(make<Pan>(View::Action(this, [this](Recognizer& swipe) {
        const double way = static_cast<Pan&>(swipe).translation().y();
        if (swipe.isRunning()) return pages_->setY(way);
        // Up or down counts alike, but the way must exceed 100. A shorter or cancelled swipe
        // slides the pages back.
        if (swipe.state() == Recognizer::State::Ended && std::abs(way) > closingWay) return close();
        animate(ControlLook::changeSeconds, [this] { pages_->setY(0); });
    })));
    // Only a mostly vertical pan begins, which leaves sideways ones to the carousel. The pan
    // stores this function, so it captures a plain pointer; a counted one would make the pan keep
    // itself alive.
    pan->mayBegin = [pan = pan.get()] { return std::abs(pan->translation().y()) > std::abs(pan->translation().x()); };
}

void PhotoBrowser::updateBars() {
    const bool showsPhoto = !grid_ && count_ > 0;
    position_->setText(showsPhoto && count_ > 1 ? QString("%1 / %2").arg(current_ + 1).arg(count_) : "");
    selection_->setHidden(!showsPhoto || !options_.showsSelection);
    // A hidden box is off without asking the delegate. photoAt() must come first, as its answer
    // also shows that the delegate still exists.
    selection_->setOn(!selection_->hidden() && photoAt(current_) && delegate_->isPhotoSelected(*this, current_));
    previous_->setEnabled(current_ > 0);
    next_->setEnabled(current_ < count_ - 1);

    caption_->setText(photoAt(current_).value_or(Photo()).caption);
    const double height = ControlLook::stack(*caption_, 16, 0, view()->width() - 32, 12) + rowHeight;
    bottomBar_->setFrame({0, view()->height() - height, view()->width(), height});
}

void PhotoBrowser::setControlsShown(bool shown) {
    // Each call drops the running timer first, so the time to hiding starts anew instead of an
    // older timer cutting it short.
    controlsHide_.cancel();
    if (options_.alwaysShowsControls || grid_)
        shown = true;
    else if (shown)
        controlsHide_ = MainQueue::after(secondsUntilControlsHide, this, [this] { setControlsShown(false); });
    animate(ControlLook::changeSeconds, [&] {
        for (const Ref<View>& bar : {topBar_, bottomBar_}) bar->setAlpha(shown ? 1 : 0);
    });
}

void PhotoBrowser::setGridShown(bool shown) {
    // The old grid goes in either case, so showing it twice leaves one. grid_ is also what
    // updateBars() and setControlsShown() below look at, so they come last.
    if (const auto old = std::exchange(grid_, nullptr)) old->removeFromSuperview();
    if (shown) {
        const auto layout = make<Waterfall>();
        // At least three columns, more in wide views: 375 gives 3, 1024 gives 6.
        layout->columns = std::max(3, int(view()->width() / 160));
        layout->columnSpacing = layout->itemSpacing = 2;
        layout->keepsRatio = true;
        layout->insets = {0, topBar_->height(), 0, 0};
        grid_ = make<CollectionView>(view()->bounds(), layout);
        grid_->setAutoresizing(FlexibleSize);
        grid_->setBackground(Qt::white);
        grid_->registerCell<ThumbnailCell>("thumbnail");
        // The grid is flipped as a whole so that its columns run from the right, and each item is
        // flipped back so that its picture is not mirrored.
        if (view()->direction() == Direction::RightToLeft) {
            grid_->setTransform(Transform::flipped());
            grid_->setItemTransform(Transform::flipped());
        }
        grid_->setDelegate(this);
        view()->insertBelow(grid_, topBar_);
        grid_->scrollToItem(current_, ScrollPosition::Nearest, false);
    }
    updateBars();
    setControlsShown(true);
}

void PhotoBrowser::share() {
    const auto page = pages_->currentView().as<ZoomingPhoto>();
    const std::optional<Photo> photo = photoAt(current_);
    if (!page || !photo) return;
    // An address that does not start with http is not shared; the sheet then gets an empty one.
    const QString address = photo->address.startsWith(u"http") ? photo->address : QString();
    // Caption and address are copied now, because another photo may be current by the time the
    // whole image arrives.
    page->wholeImage({this, [this, caption = photo->caption, address](const Image& whole) {
                          ShareSheet::show({caption, whole, address}, bottomBar_);
                      }});
}

void PhotoBrowser::close() {
    const Ref<NavigationController> navigation = navigationController();
    // The first screen of a navigation cannot be popped, so there, as without a navigation, the
    // browser is dismissed.
    if (navigation && navigation->screens().size() > 1)
        navigation->pop();
    else
        dismiss();
}

// Its own inverse, so it serves both directions: with five photos read from the right, 1 becomes 3
// and 3 becomes 1. With none it gives 0.
int PhotoBrowser::mirrored(int index) {
    return view()->direction() == Direction::LeftToRight ? index : std::max(0, count_ - 1 - index);
}

Ref<View> PhotoBrowser::carouselView(Carousel& carousel, int page, const Ref<View>&) {
    const Photo photo = photoAt(mirrored(page)).value_or(Photo());
    const auto shown = make<ZoomingPhoto>(carousel.bounds(), photo.address, photo.image, options_.zoomsToFill);
    // A tap toggles the controls: fully transparent bars are shown, others hidden.
    shown->onSingleTap = {this, [this] { setControlsShown(topBar_->alpha() == 0); }};
    return shown;
}

void PhotoBrowser::carouselDidChange(Carousel& carousel) {
    current_ = mirrored(carousel.current());
    updateBars();
    // Turning a page while the controls wait to hide gives them the full time again. Hidden ones
    // stay hidden.
    if (controlsHide_.isActive()) setControlsShown(true);
}

Ref<Cell> PhotoBrowser::itemCell(CollectionView& list, int index) {
    const auto cell = list.dequeue<ThumbnailCell>("thumbnail", index);
    // photoAt() checks the index and the delegate before the thumbnail is asked for; otherwise the
    // cell gets an empty photo.
    const Photo thumbnail = photoAt(index) ? delegate_->thumbnailAt(*this, index) : Photo();
    cell->setIdentifier(QString("Thumbnail%1").arg(index + 1));
    cell->picture->load(thumbnail.address, thumbnail.image);
    return cell;
}

void PhotoBrowser::didSelectItem(CollectionView&, int index) {
    // The page is moved without animation while the grid still covers it, so taking the grid away
    // reveals the chosen photo.
    showPhoto(index);
    setGridShown(false);
}
