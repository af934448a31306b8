#pragma once

#include "toolkit/view/view.h"

enum class Curve { EaseInOut, EaseIn, EaseOut, Linear };

// Blocks animate the first group; springs and basic animations all but Transform and Offset.
enum class Animated {
    Frame,
    Alpha,
    Background,
    Transform,
    CornerRadius,
    TextColor,
    Offset,

    Scale,
    BorderWidth,
    BorderColor,
};

// The goal of a spring or a basic animation. A scale is one number or a size.
struct AnimatedValue {
    AnimatedValue(double number) : number(number), size(number, number) {}
    AnimatedValue(QSizeF size) : size(size) {}
    AnimatedValue(QRectF rect) : rect(rect) {}
    AnimatedValue(QColor color) : color(color) {}

    double number = 0;
    QSizeF size;
    QRectF rect;
    QColor color;
};

struct Timing {
    double seconds = 0;
    double delay = 0;
    Curve curve = Curve::EaseInOut;
    bool endless = false;
};

struct Spring {
    double bounciness = 4;
    double speed = 4;
    // At the start, in whole ways a second.
    double velocity = 0;
};

// Where a view's anchor passes, in the parent's coordinates.
struct Keyframes {
    enum class Axis { Both, X, Y };

    static Keyframes position(const QList<QPointF>& points, double seconds);
    static Keyframes x(const QList<double>& values, double seconds);
    static Keyframes y(const QList<double>& values, double seconds);
    static Keyframes along(const QPainterPath& path, double seconds, Curve curve = Curve::Linear);

    Axis axis = Axis::Both;
    QList<QPointF> points;
    double seconds = 0;
    // From 0 to 1, one for each point; evenly spread when there are none.
    QList<double> times;
    // One for each stretch between two points; linear when there is none.
    QList<Curve> curves;
    // Yes: the picture stays at the end until the animation is removed.
    bool stays = false;
};

class Animation {
public:
    // Comes once, when delay and duration are over; `finished` is false when the animation was cut short.
    using Completion = Callback<void(bool finished)>;

    // Off: all durations are 0.
    static void setEnabled(bool enabled);
    static bool isEnabled();
    // Yes while the changes of a block run.
    static bool isInBlock();
    // Makes changes at once, also inside a block.
    static void without(const Callback<>& changes);
    // How far a curve has come at a time from 0 to 1.
    static double ease(Curve curve, double time);
};

// Blocks: the properties read their new values at once, the picture follows.
void animate(double seconds, const Callback<>& changes, Animation::Completion completion = {});
void animate(const Timing& timing, const Callback<>& changes, Animation::Completion completion = {});

// These write the property at each step. The same key replaces.
void spring(const Ref<View>& view, const QString& key, Animated property, const AnimatedValue& to, Spring spring = {},
            Animation::Completion completion = {});
void basic(const Ref<View>& view, const QString& key, Animated property, const AnimatedValue& to,
           const Timing& timing = {0.4}, Animation::Completion completion = {});

// These move only the picture of a view or a layer. The same key replaces.
void keyframes(const Ref<View>& view, const QString& key, const Keyframes& frames,
               Animation::Completion completion = {});
void turnEndlessly(const Ref<View>& view, const QString& key, double secondsPerTurn,
                   Animation::Completion completion = {});
// From that path to the one the view has.
void animateShadowPath(const Ref<View>& view, const QString& key, const QPainterPath& from, const Timing& timing,
                       Animation::Completion completion = {});

bool hasAnimation(const Ref<View>& view, const QString& key);
void removeAnimation(const Ref<View>& view, const QString& key);
void removeAnimations(const Ref<View>& view);
// Where the view is seen at this moment.
QRectF shownFrame(const Ref<View>& view);
