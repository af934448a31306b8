#pragma once

// What the sources of the animations share, for toolkit/ only.

#include "platform/queues/main_queue.h"
#include "toolkit/view/view_state.h"

// One call of animate(), spring() or the like, from its start to its completion.
class Run : public Counted {
public:
    // `shape` turns the part of the time that has passed into the progress of the motions.
    Run(const Timing& timing, Animation::Completion completion, Callback<double(double)> shape = {});

    // Replaces the view's motion of the same property or key.
    void add(View& view, const Ref<Motion>& motion);
    void start();
    // For a run of one motion that is known by its key. Without a view only the completion comes.
    void startWith(const Ref<View>& view, const QString& key, const Ref<Motion>& motion);
    // Ends a motion early; its run completes as not finished.
    static void cut(View& view, const Ref<Motion>& motion);

    bool isInstant() const { return timing_.seconds <= 0 && timing_.delay <= 0; }
    bool needsSteps() const;
    void step(bool writes);

private:
    struct Part {
        Weak<View> view;
        // An endless run does not hold its view: it would never let go.
        Ref<View> held;
        Ref<Motion> motion;
        bool hadParent;
    };

    void advance(double progress, bool writes);
    void endWhenAbandoned();
    void finish();

    Timing timing_;
    Animation::Completion completion_;
    Callback<double(double)> shape_;
    double start_;
    std::vector<Part> parts_;
    bool isCutShort_ = false;
};

// Steps the runs by the clock.
class Animator {
public:
    // Brings what is shown up to this moment, before it is painted. No property is written.
    static void showPresent();
};

double blend(double from, double to, double progress);
QPointF blend(QPointF from, QPointF to, double progress);
QRectF blend(QRectF from, QRectF to, double progress);
QColor blend(QColor from, QColor to, double progress);
Transform blend(const Transform& from, const Transform& to, double progress);
QPainterPath blend(const QPainterPath& from, const QPainterPath& to, double progress);
