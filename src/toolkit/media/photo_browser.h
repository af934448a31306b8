#pragma once

#include <optional>

#include "platform/queues/main_queue.h"
#include "toolkit/controls/carousel.h"
#include "toolkit/lists/collection_view.h"
#include "toolkit/screens/view_controller.h"

class AnimatedCheckBox;
class Button;
class PhotoBrowser;

class PhotoBrowserDelegate {
public:
    struct Photo {
        // Of the net, or the name of a picture of the app. Not needed with an `image`.
        QString address;
        QString caption;
        Image image;
    };

    virtual ~PhotoBrowserDelegate() = default;

    virtual int photoCount(PhotoBrowser& browser) { return 0; }
    // Never asked for an index outside the count.
    virtual Photo photoAt(PhotoBrowser& browser, int index) { return {}; }
    virtual Photo thumbnailAt(PhotoBrowser& browser, int index) { return photoAt(browser, index); }
    virtual bool isPhotoSelected(PhotoBrowser& browser, int index) { return false; }
    virtual void didSelectPhoto(PhotoBrowser& browser, int index, bool selected) {}
};

// Photos on the whole screen, one by one or in a grid. It is presented, alone or in a navigation controller, or pushed.
class PhotoBrowser : public ViewController, public CarouselDelegate, public CollectionViewDelegate {
public:
    using Photo = PhotoBrowserDelegate::Photo;

    struct Options {
        int firstIndex = 0;
        bool showsActionButton = true;
        bool showsArrows = false;
        bool showsSelection = false;
        bool alwaysShowsControls = false;
        bool zoomsToFill = true;
        bool hasGrid = true;
        bool startsOnGrid = false;
        bool closesBySwipe = false;
    };

    PhotoBrowser(const Weak<PhotoBrowserDelegate>& delegate, const Options& options);

    int current() const { return current_; }
    // Nothing for an index outside.
    std::optional<Photo> photoAt(int index);
    void showPhoto(int index, bool animated = false);

    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;

private:
    void addTopBar();
    void addBottomBar();
    void addSwipeToClose();
    Ref<Button> addSign(View& bar, const QString& identifier, const Image& sign, double x, Callback<> action);
    void updateBars();
    void setControlsShown(bool shown);
    void setGridShown(bool shown);
    void share();
    void close();
    // The pages run in the direction of reading; this turns an index into a page and back.
    int mirrored(int index);

    int carouselCount(Carousel& carousel) override { return count_; }
    Ref<View> carouselView(Carousel& carousel, int page, const Ref<View>& reusable) override;
    void carouselDidChange(Carousel& carousel) override;
    int itemCount(CollectionView& list) override { return count_; }
    Ref<Cell> itemCell(CollectionView& list, int index) override;
    void didSelectItem(CollectionView& list, int index) override;

    Weak<PhotoBrowserDelegate> delegate_;
    Options options_;
    int count_ = 0;
    int current_ = 0;
    Ref<Carousel> pages_;
    Ref<CollectionView> grid_;
    Ref<View> topBar_, bottomBar_;
    Ref<Label> position_, caption_;
    Ref<Button> previous_, next_;
    Ref<AnimatedCheckBox> selection_;
    Timer controlsHide_;
};
