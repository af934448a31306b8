#include "platform/kits/stand_in.h"

#include "platform/core/per_app.h"
#include "platform/core/random.h"
#include "platform/kits/kit.h"
#include "platform/queues/main_queue.h"
#include "platform/store/resources.h"
#include "platform/store/settings.h"

namespace {

struct Descriptions {
    Json byCall = Resources::json("kit_stand_ins");
};

PerApp<Descriptions> descriptions;
PerApp<StandIn::Screens> screens;

bool areSwitchedOn() {
    return Settings::get("kits.standIns").toBool();
}

// For answers that serve once, such as a card's nonce.
Json madeUnique(const Json& answer) {
    return answer.isText() ? Json(answer.toText().replace("${unique}", Random::text(12))) : answer;
}

// "answer" goes before "error", and a description with neither means cancelled.
KitAnswer answerOf(const Json& description) {
    if (description.has("answer")) return KitAnswer::done(madeUnique(description["answer"]));
    if (description.has("error")) return KitAnswer::failed(description["error"].toText());
    return KitAnswer::cancelled();
}

QList<StandIn::Choice> choicesOf(const QString& call) {
    QList<StandIn::Choice> choices;
    // An empty list is also how ask() and didAppear() learn that no person is to answer.
    if (!StandIn::isWanted(call)) return choices;
    for (const Json& choice : descriptions->byCall[call]["choices"])
        choices.append({choice["title"].toText(), answerOf(choice)});
    return choices;
}

}  // namespace

void StandIn::setScreens(const Screens& supplied) {
    *screens = supplied;
}

bool StandIn::isWanted(const QString& call) {
    return areSwitchedOn() && !Kit::isScripted(call);
}

void StandIn::ask(const QString& call, const Json& given, const KitCompletion& completion, const Presenter& presenter) {
    if (!screens->make || choicesOf(call).isEmpty()) return Kit::ask(call, given, completion);

    const auto standIn = make<StandIn>(call, given, completion);
    const Ref<Counted> screen = standIn->screen();
    const ScreenStep dismiss = presenter.dismiss ? presenter.dismiss : screens->dismiss;
    standIn->dismiss_ = [dismiss, shown = weak(screen)] {
        if (const auto screen = shown.ref()) dismiss(screen);
    };
    if (presenter.present) return presenter.present(screen);
    screens->present(screen, presenter.from);
}

std::optional<KitAnswer> StandIn::answerWithoutScreen(const QString& call) {
    if (!areSwitchedOn() || !descriptions->byCall[call].has("answer")) return {};
    return answerOf(descriptions->byCall[call]);
}

StandIn::StandIn(const QString& call, const Json& given, const KitCompletion& completion)
    : name(descriptions->byCall[call]["name"].toText()),
      given(given),
      choices(choicesOf(call)),
      call_(call),
      completion_(completion) {
    Kit::note(call, given);
}

Ref<Counted> StandIn::screen() {
    if (!screens->make) return this;
    return screens->make(this);
}

void StandIn::didAppear() {
    // A screen can appear more than once, but the answer is asked for only the first time. With
    // choices, the person decides instead.
    if (std::exchange(hasAppeared_, true) || !choices.isEmpty()) return;
    Kit::answerLater(call_, {this, &StandIn::finish}, KitAnswer::cancelled());
}

void StandIn::didLeave() {
    // The screen is already going, so finish() must not dismiss it again.
    dismiss_ = nullptr;
    finish(KitAnswer::cancelled());
}

void StandIn::choose(int index) {
    if (index >= 0 && index < choices.size()) finish(choices[index].answer);
}

void StandIn::tapLeftButton() {
    if (!onLeftButton) return finish(KitAnswer::cancelled());
    // The button's action takes over from here; a later didLeave() no longer reaches the caller's
    // completion.
    completion_ = nullptr;
    onLeftButton();
}

void StandIn::finish(const KitAnswer& answer) {
    // Both members are emptied as they are used, so that a choice followed by didLeave() answers
    // the caller once. The dismissal is posted ahead of the answer.
    if (dismiss_) MainQueue::post(std::exchange(dismiss_, nullptr));
    MainQueue::post([completion = std::exchange(completion_, nullptr), answer] { completion(answer); });
}
