#pragma once

#include <memory>

#include "platform/queues/busy.h"
#include "toolkit/pictures/image_view.h"

// Plays a film file, in real time.
class FilmView : public ImageView {
public:
    FilmView(QRectF frame, const QString& file);
    ~FilmView() override;

    bool isPlaying() const { return isPlaying_; }
    void setPlaying(bool playing);
    double seconds() const;
    double duration() const;
    void seek(double seconds);

    // The position has moved, the length is known, or it has begun or ceased to play.
    Callback<> onChange;
    Callback<> onEnd;
    Callback<> onFailure;

private:
    struct Player;

    void showNewestFrame();
    void didEnd();

    std::unique_ptr<Player> player_;
    bool isPlaying_ = false;
    // Until the first frame or the failure.
    Busy opening_;
};
