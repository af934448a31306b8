// Web pages, photos, films and the camera.

#include "demo/gallery/gallery.h"
#include "platform/device/camera.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/controls/switch.h"
#include "toolkit/media/barcode_reader.h"
#include "toolkit/media/image_picker.h"
#include "toolkit/media/photo_browser.h"
#include "toolkit/media/video_player.h"
#include "toolkit/media/video_recorder.h"
#include "toolkit/view/button.h"
#include "toolkit/web/web_view.h"

namespace {

// A template for QString::arg(): %1 is the direction, %2 the heading, %3 the paragraph and %4 the
// hint in the field. %3 stands here four times and is replaced at each place. A percent sign with
// a digit behind it would be taken for a further place.
constexpr auto pageText = R"(<!doctype html><body dir="%1" style="margin: 16px; font: 16px/1.5 sans-serif">
<h2>%2</h2><p>%3</p><input placeholder="%4" style="font: inherit; padding: 8px"><p>%3</p><p>%3</p><p>%3</p>)";

class Photos : public Counted, public PhotoBrowserDelegate {
public:
    int photoCount(PhotoBrowser&) override { return 8; }

    Photo photoAt(PhotoBrowser&, int index) override {
        // Mixes the cases by index. Odd photos have the long caption and even ones the short.
        // Every third, from 0 on, is 600 high and the others 280. So photo 0 is tall with a short
        // caption, 1 is low with a long one, and 3 is tall with a long one.
        return {.caption = index % 2 ? Gallery::longText() : Gallery::say("Sunrise", "شروق الشمس"),
                .image = Gallery::picture(index, {375, index % 3 ? 280.0 : 600.0})};
    }
};

// Where the desktop has no camera, one that looks at a picture.
void provideCamera() {
    // A real camera is left alone. The entries that use a camera call this first, before they make
    // a screen or a recorder.
    if (!Camera::isAvailable()) Camera::feed(Gallery::picture(2, {360, 480}).pixels());
}

// The function is called at each tap, so a screen is made new every time and none is presented
// twice.
void addScreenOpener(GalleryPage& page, const QString& title, Callback<Ref<ViewController>()> makeScreen) {
    page.addOpener(title, {&page, [&page, makeScreen] { page.present(makeScreen()); }});
}

// Sets what follows a pick, a toast with the number of items, and returns the picker as the plain
// screen type that addScreenOpener() expects.
Ref<ViewController> telling(const Ref<ImagePicker>& picker) {
    picker->onPick = [](const QList<ImagePicker::Item>& items) { Gallery::tell(QString::number(items.size())); };
    return picker;
}

const GalleryEntry webView("Web view", [](GalleryPage& page) {
    const auto web = page.add(make<WebView>(QRectF(0, 0, 0, 460)));
    web->setCornerRadius(ControlLook::buttonRadius);
    web->setClips(true);
    // All four texts go into one call, which fills the places in a single pass. With a chain of
    // calls, a %1 within an inserted text could be replaced as well.
    web->loadHtml(QString(pageText).arg(Gallery::say("ltr", "rtl"), Gallery::say("On its way", "في الطريق إليك"),
                                        Gallery::longText(), Gallery::say("Order number", "رقم الطلب")));
    page.addOpener(Gallery::say("Toast over the page", "رسالة فوق الصفحة"), [] { Gallery::tell(Gallery::longText()); });
});

const GalleryEntry photoBrowser("Photo browser", [](GalleryPage& page) {
    // The page holds the object and the openers refer to it weakly. Without keep() it would be
    // gone at the end of this line, and the browsers would have no photos.
    const Weak<PhotoBrowserDelegate> photos = page.keep(make<Photos>());
    addScreenOpener(page, Gallery::say("One by one", "صورة بصورة"), [photos] {
        return make<PhotoBrowser>(
            photos,
            PhotoBrowser::Options{.firstIndex = 1, .showsArrows = true, .showsSelection = true, .closesBySwipe = true});
    });
    addScreenOpener(page, Gallery::say("Grid", "شبكة"),
                    [photos] { return make<PhotoBrowser>(photos, PhotoBrowser::Options{.startsOnGrid = true}); });
});

const GalleryEntry imagePicker("Image picker", [](GalleryPage& page) {
    provideCamera();
    addScreenOpener(page, Gallery::say("Take a photo", "التقاط صورة"), [] { return telling(ImagePicker::camera()); });
    addScreenOpener(page, Gallery::say("Choose photos", "اختيار صور"), [] { return telling(ImagePicker::photos(3)); });
});

const GalleryEntry barcodeReader("Barcode reader", [](GalleryPage& page) {
    provideCamera();
    addScreenOpener(page, Gallery::say("Scan", "مسح"), [] {
        const auto reader = make<BarcodeReader>();
        // When several symbols are read at once, the first is the one told.
        reader->onRead = [](const QList<Barcodes::Symbol>& symbols) { Gallery::tell(symbols.first().text); };
        // The button is put into the reader's view before the screen is presented. Its action
        // captures a plain pointer: a Ref there would let the reader hold itself through its view
        // and the button, and it would never be freed.
        const auto cancel = reader->view()->addSubview(
            ControlLook::filledButton(ControlWords::cancel(), ControlLook::ink, Qt::white,
                                      {reader, [screen = reader.get()] { screen->dismiss(); }}));
        // 66 is the height of 50 and a margin of 16 below, the same margin as at the sides.
        cancel->setFrame({16, reader->view()->height() - 66, reader->view()->width() - 32, 50});
        return reader;
    });
});

// Records while its switch is on, and plays what it has recorded.
class Filming : public Counted, public VideoCaptureDelegate {
public:
    // The page is held weakly because it keeps this object; a Ref back would hold both forever.
    // The preview runs from here until the destructor, so for as long as the page keeps the
    // object.
    explicit Filming(GalleryPage& page) : page_(&page) {
        recorder_->delegate = this;
        recorder_->startPreview();
    }
    ~Filming() override { recorder_->stopPreview(); }

    // Ending does not open the player. That waits for recordingEnded(), which brings the file.
    void setRecording(bool on) { on ? recorder_->start() : recorder_->end(); }

    void recordingEnded(const Result& result) override {
        // A code other than 0 means that there is nothing to play, so the error is told and the
        // player is skipped.
        if (result.errorCode) return Gallery::tell(result.error);
        // If the page has gone in the meantime, the film is dropped. The player gets just a path,
        // so the page keeps the file object that belongs to it.
        if (page_) page_->present(VideoPlayer::ofFile(page_->keep(result.file)->path));
    }

private:
    Weak<GalleryPage> page_;
    Ref<VideoRecorder> recorder_ = VideoRecorder::shared();
};

const GalleryEntry videoRecorder("Video recorder", [](GalleryPage& page) {
    provideCamera();
    // Comes from the same shared recorder that Filming starts below, so this view shows its
    // preview. The height must be set before add(), which reads it to place what follows.
    const Ref<View> preview = VideoRecorder::shared()->preview();
    preview->setHeight(343);
    page.add(preview)->setCornerRadius(ControlLook::buttonRadius);
    page.addRow(Gallery::say("Record", "تسجيل"), make<Switch>())->onChange = {page.keep(make<Filming>(page)),
                                                                              &Filming::setRecording};
});

const GalleryEntry videoPlayer("Video player", [](GalleryPage& page) {
    page.addOpener(Gallery::say("Play a file", "تشغيل ملف"),
                   {&page, [&page] {
                        const auto picker = ImagePicker::film();
                        // The second of two steps: the tap presents the picker, and the pick
                        // presents the player. The file is kept by the page, as for a recorded
                        // film.
                        picker->onPick = {&page, [&page](const QList<ImagePicker::Item>& films) {
                                              page.present(VideoPlayer::ofFile(page.keep(films.first().file)->path));
                                          }};
                        page.present(picker);
                    }});
    addScreenOpener(page, Gallery::say("A missing video", "فيديو غير موجود"), [] { return make<VideoPlayer>(""); });
});

}  // namespace
