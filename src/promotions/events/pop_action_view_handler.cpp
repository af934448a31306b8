#include "promotions/events/pop_action_view_handler.h"

#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/startup_serial_tasks.h"
#include "app/net/assumed.h"
#include "app/net/kq_img_handler.h"
#include "app/util/ex_util.h"
#include "payment/payment_in_doubt.h"
#include "platform/core/per_app.h"
#include "platform/queues/main_queue.h"
#include "promotions/events/event_popup.h"
#include "toolkit/screens/view_controller.h"
#include "ui/base/closing.h"

namespace {

struct PopEvent {
    // Nothing for an event without a picture, or whose rule says no. Asking uses up a rule such as "once".
    static std::optional<PopEvent> ifDue(const Json& event) {
        const QString picture = event.safeString(Assumed::field("popPicture"));
        if (picture.isEmpty() || !EXUtil::isShowPopAD(event[Assumed::field("popRule")])) return {};
        return PopEvent{picture, event.safeString(Assumed::field("popLink"))};
    }

    QString picture;
    QString link;
};

// On any other screen than home she may be about to pay, and a tap on the event would lead her away.
bool isCustomerBusy() {
    const IContext* ctx = IContext::getCtx();
    return ctx->envs->isHasPop || ctx->state->isQuickBuying || PaymentInDoubt::isTold() ||
           !isBare(ctx->rootViewController);
}

class PopEventQueue : public Counted {
public:
    void add(const Json& events) {
        waiting_.appendAll(events);
        if (!std::exchange(hasIndexEventTheTurn_, false)) showNext();
    }

    void showNext() {
        if (isLoading_ || isCustomerBusy()) return;
        if (!next_) next_ = std::exchange(lateIndexEvent_, {});
        if (!next_ && waiting_.count() > 0) {
            next_ = PopEvent::ifDue(waiting_.at(0));
            waiting_.removeAt(0);
        }
        if (!next_) return;
        isLoading_ = true;
        KQImgHandler::downImg(next_->picture, {this, &PopEventQueue::didLoadNext});
    }

    void addIndexEvent(const PopEvent& event) {
        hasIndexEventTheTurn_ = true;
        const auto step = [this, event](const TaskSource& source) {
            MainQueue::post(this, [=, this] { showIndexEvent(event, source); });
        };
        StartupSerialTasks::instance()->addStartupTask("popupEvent", {this, step});
    }

private:
    void didLoadNext(const Image& picture) {
        isLoading_ = false;
        // The customer may have gone on meanwhile; the event then keeps its place.
        if (picture && isCustomerBusy()) return;
        if (picture) EventPopup::show(picture, next_->link);
        next_.reset();
    }

    void showIndexEvent(const PopEvent& event, const TaskSource& source) {
        if (isCustomerBusy()) return postponeIndexEvent(event, source);
        const auto show = [this, event, source](const Image& picture) {
            if (!picture) return dropIndexEvent(source);
            if (isCustomerBusy()) return postponeIndexEvent(event, source);
            EventPopup::show(picture, event.link, [source] { source.finish(true); });
        };
        KQImgHandler::downImg(event.picture, {this, show});
    }

    // Its rule is used up already, so it would never come again.
    void postponeIndexEvent(const PopEvent& event, const TaskSource& source) {
        lateIndexEvent_ = event;
        dropIndexEvent(source);
    }

    void dropIndexEvent(const TaskSource& source) {
        hasIndexEventTheTurn_ = false;
        source.fail("The pop-up could not be shown");
    }

    Json waiting_ = Json::list();
    // Off the queue and due, but not shown yet.
    std::optional<PopEvent> next_;
    // Goes before the queue.
    std::optional<PopEvent> lateIndexEvent_;
    bool isLoading_ = false;
    bool hasIndexEventTheTurn_ = false;
};

struct PopEvents {
    Ref<PopEventQueue> queue = make<PopEventQueue>();
};

PerApp<PopEvents> popEvents;

}  // namespace

void PopActionViewHandler::addEvents(const Json& events) {
    popEvents->queue->add(events);
}

void PopActionViewHandler::setIndexPopEvent(const Json& event) {
    if (const auto due = PopEvent::ifDue(event)) popEvents->queue->addIndexEvent(*due);
}

void PopActionViewHandler::invoke() {
    popEvents->queue->showNext();
}

void PopActionViewHandler::forget() {
    *popEvents = {};
}
