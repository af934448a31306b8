#pragma once

#include <optional>

#include "platform/queues/main_queue.h"

class Image;
class View;

// Plays the moving pictures of one view. Each drawing asks for the next, so a view that nobody sees costs nothing.
class PicturePlayer {
public:
    // The frame to draw now. The view is drawn again when the next one is due.
    int frame(const Image& image, View& view);
    // The next drawing begins at the first frame. Answers whether something was playing.
    bool stop();

private:
    std::optional<double> start_;
    double due_ = 0;
    Timer timer_;
};
