#pragma once

#include "ui/view/pending_screen.h"

// Plays a video on the whole screen.
class VideoPlayer : public PendingScreen {
public:
    explicit VideoPlayer(const QString& videoId);
};
