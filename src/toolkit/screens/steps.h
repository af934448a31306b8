#pragma once

#include <QList>

#include "platform/core/callback.h"

// What a change of screens has to do, in order. Each step runs once, also when one of them, or anyone during a pause,
// starts the next change and so finishes this one early. Whatever waits to resume it holds it.
class Steps : public Counted {
public:
    void add(Callback<> step) { steps_.append(step); }
    // resume() stops here; `wait` has to see to it that resume() is called again.
    void addPause(Callback<void(Ref<Steps>)> wait);
    void addPauseUntilNextTurn();

    void resume();
    // Runs what is left, without the pauses.
    void finish();
    // Finishes the one that `running` names, and those that its steps put there.
    static void finishAll(Weak<Steps>& running);

private:
    QList<Callback<>> steps_;
    bool isPaused_ = false;
    bool isFinishing_ = false;
};
