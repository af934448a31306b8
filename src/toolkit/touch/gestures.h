#pragma once

#include "platform/queues/main_queue.h"
#include "toolkit/touch/recognizer.h"

// How far a finger may stray before a tap or a long press fails and a pan begins.
constexpr double touchSlop = 10;

// One finger, down and up again. touch().tapCount tells a double tap.
class Tap : public Recognizer {
public:
    explicit Tap(View::Action action = {}) : Recognizer(action) {}

protected:
    void follow(const Touch& touch) override;
};

// A finger that rests. The action hears the begin, each move and the end.
class LongPress : public Recognizer {
public:
    explicit LongPress(View::Action action = {}, double seconds = 0.5) : Recognizer(action), seconds_(seconds) {}

protected:
    void follow(const Touch& touch) override;
    void reset() override { timer_.cancel(); }

private:
    double seconds_;
    Timer timer_;
};

// A finger that drags.
class Pan : public Recognizer {
public:
    explicit Pan(View::Action action = {}) : Recognizer(action) {}

    // Since the finger came down; along the axes of a view, else of the screen.
    QPointF translation(const Ref<View>& in = nullptr) const;
    // In points a second. The wheel has none.
    QPointF velocity(const Ref<View>& in = nullptr) const;

    // Yes for what scrolls.
    void setTakesWheel(bool takes) { takesWheel_ = takes; }
    // Asked beside the delegate when the finger has moved far enough; translation() tells the direction.
    Callback<bool()> mayBegin;
    // Asked as a finger comes down. Yes: it has stopped something that was moving, so this touch is no tap.
    Callback<bool()> catchesMotion;
    // The finger has gone, or another recogniser has won it, and this pan never began.
    Callback<> onMissed;

protected:
    void follow(const Touch& touch) override;
    bool wants(const Touch& touch) const override { return takesWheel_ || !touch.isWheel; }
    void reset() override;
    virtual bool isRightDirection() const { return true; }

private:
    struct Sample {
        QPointF point;
        double time;
    };

    QPointF origin_;
    QList<Sample> samples_;
    bool takesWheel_ = false;
};

// A pan that starts at an edge of its view and leads away from it.
class EdgePan : public Pan {
public:
    explicit EdgePan(Edge edge, View::Action action = {}) : Pan(action), edge_(edge) {}

protected:
    bool wants(const Touch& touch) const override;
    bool isRightDirection() const override;

private:
    Edge edge_;
};

// Two fingers that spread or close, or the wheel. location() is the middle between them.
class Pinch : public Recognizer {
public:
    explicit Pinch(View::Action action = {}) : Recognizer(action) {}

    // 1 at the begin.
    double scale() const { return scale_; }

protected:
    void follow(const Touch&) override {}
    bool wants(const Touch&) const override { return false; }

private:
    friend class Touches;

    double scale_ = 1;
};

// On a window: sees every step of every touch in it, takes none and never succeeds.
class TouchWatcher : public Recognizer {
public:
    explicit TouchWatcher(Callback<void(const Touch&)> onTouch) : Recognizer({}), onTouch_(onTouch) {}

protected:
    void follow(const Touch& touch) override { onTouch_(touch); }

private:
    Callback<void(const Touch&)> onTouch_;
};
