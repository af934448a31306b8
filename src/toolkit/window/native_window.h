#pragma once

#include <QWidget>
#include <memory>

#include "toolkit/window/canvas.h"

// The one Qt window. It shows the lowest slice itself; its children are the hosted widgets and the canvases between
// them.
class NativeWindow : public QWidget {
public:
    // Called before Qt paints, as the last chance to add to what it paints.
    Callback<> onWillPaint;
    // Paints these pixels of the lowest slice. Not asked while that slice has a canvas to copy from.
    Callback<void(Canvas&, const QRegion&)> onPaint;

    // `lowest` is empty unless it is kept up to date.
    explicit NativeWindow(const Canvas& lowest);
    ~NativeWindow() override;

    // The phone's screen has this size. A window that the desktop has made larger shows it at its top left.
    void keepSize(QSize size);
    // The customer has changed the scale of its display. Qt leaves all pixels as they were, and tells no widget.
    void followScale();

    void addHost(HostView& host);
    // Puts the widgets of the slices in place and sends all others back. Answers yes when they are not those of the
    // last time.
    bool placeWidgets(const std::vector<Slice>& slices, double scale);
    // `damage` is what has changed in the lowest slice.
    void showSlices(const std::vector<Slice>& slices, double scale, const QRegion& damage);

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    bool focusNextPrevChild(bool next) override;

private:
    class Overlay;

    const Canvas& lowest_;
    std::vector<std::unique_ptr<Overlay>> overlays_;
    std::vector<Weak<HostView>> hosts_;
    std::vector<Weak<HostView>> standing_;
};
