#pragma once

#include <QList>

#include "toolkit/touch/touch.h"
#include "toolkit/view/view.h"

class RecognizerDelegate {
public:
    virtual ~RecognizerDelegate() = default;

    virtual bool shouldReceiveTouch(Recognizer& recognizer, const Touch& touch) { return true; }
    virtual bool shouldBegin(Recognizer& recognizer) { return true; }
    // A yes from either side is enough.
    virtual bool shouldRunTogether(Recognizer& recognizer, Recognizer& other) { return false; }
    // Yes: the recogniser may begin only after the other has failed.
    virtual bool shouldWaitFor(Recognizer& recognizer, Recognizer& other) { return false; }
    // Yes: the other may begin only after this one has failed.
    virtual bool shouldBeWaitedFor(Recognizer& recognizer, Recognizer& other) { return false; }
};

// Watches the touches on a view and its subtree for one gesture. The kinds stand in gestures.h.
class Recognizer : public Counted {
public:
    enum class State { Possible, Began, Changed, Ended, Cancelled, Failed };

    Ref<View> view() const { return view_.ref(); }
    // Possible again as soon as the finger has gone.
    State state() const { return state_; }
    bool isRunning() const { return state_ == State::Began || state_ == State::Changed; }
    // Without a view: on the screen.
    QPointF location(const Ref<View>& in = nullptr) const { return touch_.location(in); }
    const Touch& touch() const { return touch_; }

    bool enabled() const { return enabled_; }
    // Switched off while it runs, it ends as cancelled and its action hears it.
    void setEnabled(bool enabled);
    // Yes: when it succeeds, the touched view hears that its touch is cancelled.
    bool cancelsTouches() const { return cancelsTouches_; }
    void setCancelsTouches(bool cancels) { cancelsTouches_ = cancels; }
    void setDelegate(const Weak<RecognizerDelegate>& delegate) { delegate_ = delegate; }

    // Hears what the action hears, after it: for those that drag along with a scroll view.
    void addAction(View::Action action) { actions_.append(action); }

protected:
    explicit Recognizer(View::Action action);

    // Each step of a finger that this recogniser takes part in.
    virtual void follow(const Touch& touch) = 0;
    virtual bool wants(const Touch& touch) const { return !touch.isWheel; }
    // The finger has gone, or this recogniser is out of the contest for it.
    virtual void reset() {}
    bool diesOnMainThread() const override { return true; }

    // "This is my gesture." The contest decides whether it goes on to `Began`, or to `Ended` for a single event.
    void claim(State success);
    void fail();
    // A later step of a running gesture.
    void report(State state);

private:
    friend class Contest;
    friend class Touches;
    friend class View;

    // Takes it out of a running gesture or of the contest.
    void stop();

    Weak<View> view_;
    Weak<class Contest> contest_;
    Weak<RecognizerDelegate> delegate_;
    QList<View::Action> actions_;
    Touch touch_;
    State state_ = State::Possible;
    State claimed_ = State::Possible;
    bool enabled_ = true;
    bool cancelsTouches_ = true;
};
