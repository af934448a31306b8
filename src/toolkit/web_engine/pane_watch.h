#pragma once

#include <QPointF>
#include <QWidget>

#include "platform/core/callback.h"

// Tells of the pages of one view when they are tapped and when they have been painted. The engine draws each into a
// child of its pane, and makes a new one for each site. That child gets the input, too.
class PaneWatch : public QObject {
public:
    void add(QWidget& pane) { pane.installEventFilter(this); }

    Callback<> onTap;
    Callback<> onPaint;

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    bool isTap(const QEvent& event);

    QPointF pressedAt_;
};
