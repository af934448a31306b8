#pragma once

#include <QWidget>
#include <memory>

#include "ui/view/canvas.h"

// The one Qt window. It shows the lowest canvas itself; its children are the hosted widgets and the canvases between
// them.
class NativeWindow : public QWidget {
public:
    explicit NativeWindow(const Canvas& lowest);
    ~NativeWindow() override;

    void addHost(HostView& host);
    // Puts the widgets of the slices in place and sends all others back. Answers yes when they are not those of the
    // last time.
    bool placeWidgets(const std::vector<Slice>& slices, double scale);
    // `damage` is what was painted anew on the lowest canvas.
    void showSlices(const std::vector<Slice>& slices, double scale, const QRegion& damage);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    class Overlay;

    const Canvas& lowest_;
    std::vector<std::unique_ptr<Overlay>> overlays_;
    std::vector<Weak<HostView>> hosts_;
    std::vector<Weak<HostView>> standing_;
};
