#pragma once

#include <QPointer>

#include "toolkit/view/view.h"

class QWidget;

// Gives a Qt widget its place among the views. While the view or an ancestor is partly transparent, animated, turned
// or scaled, the widget's last picture is drawn instead.
class HostView : public View {
public:
    explicit HostView(QRectF frame = {});
    ~HostView() override;

    QWidget* widget() const;
    // Takes the widget over; the one before it is deleted in a later turn, and its dialogues are answered with a no.
    void setWidget(QWidget* widget);
    // Yes while the widget itself stands on the screen.
    bool isLive() const { return isLive_; }

    void setFrame(QRectF frame) override;

protected:
    void draw(QPainter& painter) override;
    // The last picture no longer shows what the widget holds.
    void widgetDidChange();
    // Deletes it once its dialogues have ended, with a no.
    static void discard(QWidget* widget);
    // The widget itself has come to stand on the screen.
    virtual void didGoLive() {}

private:
    friend class NativeWindow;

    // `visible` is the part of the screen in which the widget may be seen.
    void goLive(QPoint origin, const QRegion& visible);
    void standBack();
    void moveOutOfSight();
    void takePicture();

    // The widget's parent, which cuts it off. Outside the native window's area while the widget is not live, so that
    // it keeps its focus and goes on running.
    QPointer<QWidget> holder_;
    QPointer<QWidget> widget_;
    bool isLive_ = false;
    Image lastPicture_;
};
