#pragma once

#include "platform/kits/kit_answer.h"

// What stands in for a screen of an outside service: its name, what it was given and, with the setting
// "kits.standIns" on, one choice for each possible answer. Screens cross this layer as `Ref<Counted>`.
// Main thread only.
class StandIn : public Counted {
public:
    using ScreenStep = Callback<void(const Ref<Counted>& screen)>;

    struct Choice {
        QString title;
        KitAnswer answer;
    };

    // Supplied by the controls. The screen holds its stand-in. `from` may be nothing.
    struct Screens {
        Callback<Ref<Counted>(const Ref<StandIn>&)> make;
        Callback<void(const Ref<Counted>& screen, const Ref<Counted>& from)> present;
        ScreenStep dismiss;
    };

    // Who shows and removes the screen; where a step is not set, the controls do it.
    struct Presenter {
        Ref<Counted> from;
        ScreenStep present;
        ScreenStep dismiss;
    };

    static void setScreens(const Screens& screens);

    // Yes when a person answers this call, and no script.
    static bool isWanted(const QString& call);

    // For a service that brings up its screen by itself. A scripted call shows none.
    static void ask(const QString& call, const Json& given, const KitCompletion& completion,
                    const Presenter& presenter = {});
    // The demo's answer to a call that has no screen.
    static std::optional<KitAnswer> answerWithoutScreen(const QString& call);

    // For a service that hands its screen to the caller, who presents and dismisses it.
    StandIn(const QString& call, const Json& given, const KitCompletion& completion);
    // The stand-in itself where no controls draw it.
    Ref<Counted> screen();

    // Told by the screen. A scripted answer comes once it has appeared; leaving it unanswered cancels.
    void didAppear();
    void didLeave();
    void choose(int index);
    void tapLeftButton();

    QString name;
    Json given;
    QList<Choice> choices;
    QString leftButtonTitle;
    Callback<> onLeftButton;

private:
    void finish(const KitAnswer& answer);

    QString call_;
    KitCompletion completion_;
    Callback<> dismiss_;
    bool hasAppeared_ = false;
};
