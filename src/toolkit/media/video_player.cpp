/*
 * Plays a video of the service in a web page, or a film file in a film view with its own controls,
 * on a stage below the close button. The choice is made once the screen has appeared: a file goes
 * before a video id, and with neither the failure text is shown. The film's controls act on the
 * film and are brought up to date by its change callback. Leaving the screen and failing both
 * empty the stage.
 */
#include "toolkit/media/video_player.h"

#include "platform/core/ratio.h"
#include "platform/store/settings.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/media/film_view.h"
#include "toolkit/touch/gestures.h"
#include "toolkit/view/button.h"
#include "toolkit/view/reading_direction.h"
#include "toolkit/web/site_label.h"
#include "toolkit/web/web_view.h"

namespace {

constexpr double barHeight = 56;

// The service's page, which the customer cannot leave by its links.
class ServicePlayer : public WebView, public WebViewDelegate {
public:
    ServicePlayer(QRectF frame, const QString& videoId, const Ref<Label>& site, Callback<> onFailure)
        : WebView(frame), site_(site), onFailure_(onFailure) {
        setBackground(Qt::black);
        setIndicators(false);
        setDelegate(this);
        // Encoding keeps an id with a slash or a question mark inside its one path segment, so it
        // cannot alter the query that follows.
        load(format("https://%@/embed/%@?autoplay=1&playsinline=1", Settings::text("hosts.videoPlayer"),
                    QString(QUrl::toPercentEncoding(videoId))));
    }

    bool shouldLoad(WebView&, const QUrl&, WebNavigation kind, bool mainFrame) override {
        // Only a link followed in the main frame is refused. Inner frames and other kinds of
        // navigation pass, which is why didArrive still has to watch the host.
        return !mainFrame || kind != WebNavigation::Link;
    }

    // An advert may have led it elsewhere.
    void didArrive(WebView&, const QString& host) override {
        site_->setText(host == Settings::text("hosts.videoPlayer") ? QString() : host);
    }

    void didFailLoad(WebView&, const WebError& error) override {
        // A cancelled load is no failure; passing it on would replace the player with the failure
        // text.
        if (error.code != WebError::cancelled) onFailure_();
    }

private:
    Ref<Label> site_;
    Callback<> onFailure_;
};

// Fractions are cut off and minutes are not gathered into hours: 125.9 seconds give 2:05, and 3700
// give 61:40.
QString timeText(double seconds) {
    return format("%i:%02i", int(seconds) / 60, int(seconds) % 60);
}

}  // namespace

VideoPlayer::VideoPlayer(const QString& videoId) : videoId_(videoId) {}

Ref<VideoPlayer> VideoPlayer::ofFile(const QString& file) {
    const auto player = make<VideoPlayer>(QString());
    player->file_ = file;
    return player;
}

QString VideoPlayer::stillAddress(const QString& videoId) {
    return format("https://%@/vi/%@/0.jpg", Settings::text("hosts.videoStills"), videoId);
}

void VideoPlayer::viewDidLoad() {
    view()->setBackground(Qt::black);
    stage_ = view()->addSubview(make<View>(view()->bounds().adjusted(0, barHeight, 0, 0)));
    stage_->setAutoresizing(FlexibleSize);

    // The button hangs on the view and not on the stage, so it survives the emptying of the stage
    // and can still close the screen after a failure.
    const auto close = view()->addSubview(
        ControlLook::signButton("CloseVideo", ControlLook::cross(Qt::white), {this, [this] { dismiss(); }}));
    close->setFrame(inReadingDirection({0, 0, barHeight, barHeight}, *view()));
    close->setAutoresizing(FlexibleLeft | FlexibleRight);
}

// Each appearance builds the player anew, because viewWillDisappear has taken the last one away.
void VideoPlayer::viewDidAppear(bool) {
    if (!file_.isEmpty()) return addFilm();
    videoId_.isEmpty() ? showFailure() : addServicePlayer();
}

// Whoever still holds this screen, the sound ends now.
void VideoPlayer::viewWillDisappear(bool) {
    film_ = nullptr;
    stage_->removeAllSubviews();
}

void VideoPlayer::addServicePlayer() {
    const QRectF frame = stage_->bounds().adjusted(0, 0, 0, -barHeight);
    // The negative y lifts the label out of the stage into the strip beside the close button, yet
    // as a child of the stage it goes when the stage is emptied. A stage 400 wide leaves it 288,
    // from 56 to 344.
    const auto site =
        stage_->addSubview(make<SiteLabel>(QRectF(barHeight, -barHeight, frame.width() - 2 * barHeight, barHeight)));
    site->setColor(Qt::white);
    site->setAutoresizing(FlexibleWidth);
    stage_->addSubview(make<ServicePlayer>(frame, videoId_, site, Callback<>(this, &VideoPlayer::showFailure)))
        ->setAutoresizing(FlexibleSize);
}

void VideoPlayer::addFilm() {
    film_ = stage_->addSubview(make<FilmView>(stage_->bounds().adjusted(0, 0, 0, -barHeight), file_));
    film_->setAutoresizing(FlexibleSize);
    // The controls must exist before onChange is set, as updateFilmControls writes to them, and
    // playing starts last so that the callbacks are in place by then.
    addFilmControls();
    film_->onChange = {this, &VideoPlayer::updateFilmControls};
    film_->onEnd = {this, [this] { dismiss(); }};
    film_->onFailure = {this, &VideoPlayer::showFailure};
    film_->setPlaying(true);
}

// Time runs from left to right in every language.
void VideoPlayer::addFilmControls() {
    const double width = stage_->width(), timeWidth = 104;
    const auto bar = stage_->addSubview(make<View>(QRectF(0, film_->bottom(), width, barHeight)));
    bar->setAutoresizing(FlexibleWidth | FlexibleTop);

    const Image play = ControlLook::sign({{{8, 5}, {19, 12}, {8, 19}, {8, 5}}}, Qt::white, 2);
    playButton_ = bar->addSubview(ControlLook::signButton(
        "PlayOrPause", play, {film_, [film = film_.get()] { film->setPlaying(!film->isPlaying()); }}));
    // The pause sign is the selected look; updateFilmControls selects the button while the film
    // plays.
    playButton_->setImage(ControlLook::sign({{{8, 5}, {8, 19}}, {{16, 5}, {16, 19}}}, Qt::white, 3),
                          Button::Look::Selected);
    playButton_->setFrame({0, 0, barHeight, barHeight});

    const auto slider = bar->addSubview(make<View>(QRectF(barHeight, 0, width - barHeight - timeWidth, barHeight)));
    slider->setIdentifier("FilmPosition");
    slider->setAutoresizing(FlexibleWidth);
    // Serves both tap and drag. On a slider 200 wide and a film of 80 seconds, x 150 seeks to 60;
    // a drag that has run out to x 230 is held at the end, 80.
    const View::Action seek(film_, [film = film_.get()](Recognizer& finger) {
        film->seek(film->duration() *
                   std::clamp(finger.location(finger.view()).x() / finger.view()->width(), 0.0, 1.0));
    });
    slider->onTap(seek);
    slider->addRecognizer(make<Pan>(seek));
    // The visible line is 4 points high, but the slider around it takes touches over the full
    // height of the bar.
    const auto track = slider->addSubview(make<View>(QRectF(0, barHeight / 2 - 2, slider->width(), 4)));
    track->setAutoresizing(FlexibleWidth);
    track->setBackground(ControlLook::quietInk);
    track->setCornerRadius(2);
    track->setClips(true);
    played_ = track->addSubview(make<View>(QRectF(0, 0, 0, 4)));
    played_->setBackground(ControlLook::accent);

    time_ = bar->addSubview(ControlLook::label("", Font(13), Qt::white));
    time_->setFrame({width - timeWidth, 0, timeWidth, barHeight});
    time_->setAutoresizing(FlexibleLeft);
}

void VideoPlayer::updateFilmControls() {
    // A change reported after the stage was emptied has no film to read from.
    if (!film_) return;
    playButton_->setSelected(film_->isPlaying());
    // Taken from the track's present width, since the track stretches with the screen: 30 of 120
    // seconds on 240 points give 60.
    played_->setWidth(played_->superview()->width() * ratio(film_->seconds(), film_->duration(), 0));
    time_->setText(timeText(film_->seconds()) + " / " + timeText(film_->duration()));
}

void VideoPlayer::showFailure() {
    // Called here just to clear up: without it the text would lie over the failed player and film_
    // would stay set.
    viewWillDisappear(false);
    stage_->addSubview(ControlLook::label(ControlWords::notLoaded(), Font(16), ControlLook::faintInk))
        ->pinEdges({32, 0, 32, barHeight});
}
