#pragma once

#include "toolkit/touch/recognizer.h"

// One finger from down to up: decides which of the recognisers under it win it, and what the touched view hears.
class Contest : public Counted {
public:
    explicit Contest(const Touch& down);

    void step(Touch::Phase phase, QPointF point);
    // Lets those begin that have claimed the finger and wait for nobody.
    void decide();

    const Touch& touch() const { return touch_; }
    Ref<View> touchedView() const { return viewHasTouch_ ? hit_ : nullptr; }
    bool hasRunningRecognizer() const;

private:
    void enterRecognizers();
    bool letMotionBeCaught();
    void refuseTap();
    bool decideFor(Recognizer& claimant);
    void win(Recognizer& winner);
    void tellView(Touch::Phase phase);
    void dismissFailed();
    void dismiss(const Ref<Recognizer>& entrant);

    Touch touch_;
    Ref<View> hit_;
    // The deepest first; of two on one view the later.
    QList<Ref<Recognizer>> entrants_;
    bool viewHasTouch_ = false;
};

// What has to stay alive while a handler of this view runs.
QList<Ref<Responder>> viewAndScreens(const Ref<View>& view);
