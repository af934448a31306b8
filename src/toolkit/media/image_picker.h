#pragma once

#include "platform/device/album.h"
#include "toolkit/screens/view_controller.h"

// A screen to present, on which the customer takes a photo or chooses from the album. It dismisses itself, then one
// of its two handlers runs, once.
class ImagePicker : public ViewController {
public:
    struct Item {
        Album::Kind kind = Album::Kind::Photo;
        // A copy. Its path is empty when none could be made.
        Ref<TemporaryFile> file;
        // Empty for a film and for a photo that cannot be read.
        Image original;
        // Only from a camera that edits: the square in the middle.
        Image edited;
    };

    static Ref<ImagePicker> camera(bool edits = false);
    static Ref<ImagePicker> photos(int most = 1);
    static Ref<ImagePicker> film();

    // In picking order.
    Callback<void(const QList<Item>&)> onPick;
    // Also when the album's permission is refused.
    Callback<> onCancel;

protected:
    // No items: cancelled.
    void finish(const QList<Item>& items);

private:
    bool isFinished_ = false;
};
