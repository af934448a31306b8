#pragma once

#include "toolkit/screens/view_controller.h"

class Button;
class FilmView;
class WebView;

// A screen to present that plays a video: one of the video service in that service's own player, or a file, at whose
// end it closes.
class VideoPlayer : public ViewController {
public:
    explicit VideoPlayer(const QString& videoId);
    static Ref<VideoPlayer> ofFile(const QString& file);

    static QString stillAddress(const QString& videoId);

    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    bool hidesStatusBar() const override { return true; }

private:
    void addServicePlayer();
    void addFilm();
    void addFilmControls();
    void updateFilmControls();
    void showFailure();

    QString videoId_;
    QString file_;
    // All but the close button.
    Ref<View> stage_;
    Ref<FilmView> film_;
    Ref<Button> playButton_;
    Ref<View> played_;
    Ref<Label> time_;
};
