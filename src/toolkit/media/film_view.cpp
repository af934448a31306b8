/*
 * Plays a file through a media player whose frames are drawn as this view's image. The player's
 * signals are posted to the main queue, and only there do they change the view's state or reach
 * the handlers. opening_ is held from the first start until a frame, a failure, a pause or the
 * end.
 */
#include "toolkit/media/film_view.h"

#include <QAudioOutput>
#include <QMediaPlayer>
#include <QVideoFrame>
#include <QVideoSink>

#include "platform/device/sound.h"
#include "platform/queues/main_queue.h"

// Members are destroyed from the last to the first, so the player goes before the sink and the
// speaker it points to.
struct FilmView::Player {
    QVideoSink sink;
    std::optional<QAudioOutput> speaker;
    QMediaPlayer media;
};

FilmView::FilmView(QRectF frame, const QString& file)
    : ImageView(frame, {}, ContentMode::Fit), player_(std::make_unique<Player>()) {
    setIdentifier("Film");
    QMediaPlayer& media = player_->media;
    media.setVideoSink(&player_->sink);
    if (Sound::hasSpeaker()) media.setAudioOutput(&player_->speaker.emplace());

    // In turns of their own, since a handler may end the player.
    const auto later = [this](auto job) { return [call = Callback<>(this, job)] { MainQueue::post(call); }; };
    QObject::connect(&player_->sink, &QVideoSink::videoFrameChanged, &media, later(&FilmView::showNewestFrame));
    const auto change = later([this] { onChange(); });
    QObject::connect(&media, &QMediaPlayer::durationChanged, &media, change);
    QObject::connect(&media, &QMediaPlayer::positionChanged, &media, change);
    QObject::connect(&media, &QMediaPlayer::errorOccurred, &media, later([this] {
        opening_.release();
        onFailure();
    }));
    const auto end = later(&FilmView::didEnd);
    QObject::connect(&media, &QMediaPlayer::mediaStatusChanged, &media, [end](QMediaPlayer::MediaStatus status) {
        if (status == QMediaPlayer::EndOfMedia) end();
    });
    media.setSource(QUrl::fromLocalFile(file));
}

FilmView::~FilmView() = default;

void FilmView::setPlaying(bool playing) {
    // After an error isPlaying_ is not even changed. Setting the same state again does nothing and
    // does not call onChange.
    if (player_->media.error() || std::exchange(isPlaying_, playing) == playing) return;
    opening_ = playing && !drawnImage() ? Busy("film") : Busy();
    playing ? player_->media.play() : player_->media.pause();
    onChange();
}

double FilmView::seconds() const {
    return double(player_->media.position()) / 1000;
}

double FilmView::duration() const {
    return double(player_->media.duration()) / 1000;
}

// Paused meanwhile: a frame that is being shown as the position changes would else time the next one from the old
// position, and the film would stand still for as long as it skipped.
void FilmView::seek(double seconds) {
    QMediaPlayer& media = player_->media;
    if (isPlaying_) media.pause();
    // The player counts in milliseconds: 1.5 seconds become 1500.
    media.setPosition(qint64(seconds * 1000));
    if (isPlaying_) media.play();
}

void FilmView::showNewestFrame() {
    const QImage frame = player_->sink.videoFrame().toImage();
    if (frame.isNull()) return;
    setImage(Image(frame));
    opening_.release();
}

void FilmView::didEnd() {
    opening_.release();
    // Cleared before onEnd, so that a handler can start the film again with setPlaying(true),
    // which would otherwise see no change.
    isPlaying_ = false;
    onEnd();
}
