#pragma once

#include "toolkit/screens/view_controller.h"

// The system bar: a title between two buttons. Its colour reaches up behind the status bar.
class NavigationBar : public View {
public:
    static constexpr double barHeight = 44;

    explicit NavigationBar(QRectF frame);

    // With `back`, a screen that has no left button of its own gets an arrow that calls it.
    void show(const BarItems& items, Callback<> back = {});

protected:
    void layoutSubviews() override;
    void draw(QPainter& painter) override;

private:
    Ref<View> addButton(const BarButton& button, const QString& identifier);

    BarItems items_;
    Callback<> back_;
    Ref<View> left_, middle_, right_;
};
