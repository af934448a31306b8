#pragma once

#include "toolkit/view/view.h"

class ProgressCircle;

// A view that shows a picture of the app or of the net.
class ImageView : public View {
public:
    enum class Source { None, Net, Disk, Memory };
    struct Loaded {
        Image image;
        QString error;
        Source source = Source::None;
        QString url;
    };
    using Completion = Callback<void(const Loaded&)>;
    using Progress = Callback<void(qint64 received, qint64 expected)>;
    struct LoadOptions {
        bool retryFailed = false;
        Progress progress;
    };

    explicit ImageView(QRectF frame = {});
    // As large as the picture.
    explicit ImageView(const Image& image);
    ImageView(QRectF frame, const Image& image, ContentMode mode = ContentMode::Stretch);
    ~ImageView() override;

    // A picture of the net is decoded no larger than this view draws it.
    Image drawnImage() const;
    // For whoever uploads, shares or enlarges the picture. Empty when there is none.
    void wholeImage(Callback<void(const Image&)> completion) const;
    void setImage(const Image& image);
    QColor tint() const;
    void setTint(QColor color);
    ContentMode mode() const;
    void setMode(ContentMode mode);
    QSizeF sizeThatFits(QSizeF size) const override;

    // Ends the load before it, whose completion never comes. What does not begin with "http" names a resource.
    void load(const QString& url, const Image& placeholder = {}, Completion completion = {});
    void load(const QString& url, const Image& placeholder, const LoadOptions& options, Completion completion = {});
    QString currentUrl() const;
    void cancelLoad();

    // ---- The shop's loading with a spinner or a progress circle. The bodies stand in src/ui/style. ----

    void setImageWithURL(const QString& url, SpinnerStyle style);
    void setImageWithURL(const QString& url, Completion completion, SpinnerStyle style);
    void setImageWithURL(const QString& url, const Image& placeholder, SpinnerStyle style);
    void setImageWithURL(const QString& url, const Image& placeholder, Completion completion, SpinnerStyle style);
    void setImageWithURL(const QString& url, const Image& placeholder, const LoadOptions& options,
                         Completion completion, SpinnerStyle style);
    Ref<Spinner> activityIndicator() const;
    void setActivityIndicator(const Ref<Spinner>& spinner);
    void addActivityIndicatorWithStyle(SpinnerStyle style);
    void updateActivityIndicatorFrame();
    void removeActivityIndicator();
    virtual void showReloadBtn(bool shown);
    void tapReloadImageUIImageView();

    void setImageWithURLUsingProgressView(const QString& url, const Ref<ProgressCircle>& circle,
                                          const Image& placeholder, const LoadOptions& options,
                                          Completion completion = {});
    void addProgressView(const Ref<ProgressCircle>& circle);
    using View::updateProgress;
    void updateProgress(double progress) override;
    void removeProgressView();

    // What only the view layer's own sources reach.
    struct Picture;

protected:
    void draw(QPainter& painter) override;
    // Its body stands in src/ui/style too: it keeps the spinner in the middle.
    void layoutSubviews() override;
    void didMoveToWindow() override;

private:
    Picture* picture_;
};
