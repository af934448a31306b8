/*
 * Makes the pickers for camera and album, and brings their results to one common end. An album
 * picker is a dimmed screen with a spinner that opens the album once it has appeared, turns what
 * was picked into items and hands them to finish().
 */
#include "toolkit/media/image_picker.h"

#include "toolkit/controls/control_look.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/media/photo_camera.h"

namespace {

// Locks the app while the album's own dialogue is open.
class AlbumPicker : public ImagePicker {
public:
    AlbumPicker(Album::Kind kind, int most) : kind_(kind), most_(most) {
        setFillsScreen(false);
        setTransition(Transition::CrossDissolve);
    }

    void viewDidLoad() override {
        view()->setBackground(ControlLook::dim);
        const auto spinner = view()->addSubview(make<Spinner>(SpinnerStyle::LargeWhite));
        spinner->setCenter(view()->bounds().center());
        spinner->setAutoresizing(FlexibleMargins);
        spinner->start();
    }

    void viewDidAppear(bool) override {
        // The screen may appear more than once, but the album is opened only the first time.
        if (!std::exchange(hasAsked_, true)) Album::pick(kind_, most_, {this, &AlbumPicker::take});
    }

private:
    void take(const QList<Album::Item>& picked) {
        QList<Item> items;
        for (const Album::Item& item : picked) items.append({item.kind, item.file, Image(item.original, item.scale)});
        finish(items);
    }

    Album::Kind kind_;
    int most_;
    bool hasAsked_ = false;
};

}  // namespace

Ref<ImagePicker> ImagePicker::camera(bool edits) {
    return make<PhotoCamera>(edits);
}

Ref<ImagePicker> ImagePicker::photos(int most) {
    return make<AlbumPicker>(Album::Kind::Photo, most);
}

Ref<ImagePicker> ImagePicker::film() {
    return make<AlbumPicker>(Album::Kind::Film, 1);
}

void ImagePicker::finish(const QList<Item>& items) {
    // Only the first result counts; a later one neither dismisses again nor calls a handler.
    if (std::exchange(isFinished_, true)) return;
    // Items and handlers are copied, so the callback does not need the picker once it has been
    // dismissed.
    const Callback<> tell = [items, onPick = onPick, onCancel = onCancel] {
        items.isEmpty() ? onCancel() : onPick(items);
    };
    (presenter() ? presenter() : Ref<ViewController>(this))->dismiss(fillsScreen(), tell);
}
