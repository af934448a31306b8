#include "ui/base/place_of_post.h"

#include "app/core/i_context.h"
#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "routing/web/kq_text_handler.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/errands.h"
#include "ui/base/paged_rows.h"
#include "user/kq_user.h"

namespace {

constexpr double secondsADay = 24 * 60 * 60;

// The shop escapes a text, and may change its blanks.
QString plain(const QString& text) {
    return KQTextHandler::unescapeHtml(text).simplified();
}

}  // namespace

void PlaceOfPost::openOverForm(const QStringList& texts, const Callback<>& onListed) {
    texts_ = texts;
    onListed_ = onListed;
    tellAnswerLost();
    ctx->rootNavController->push(Ref<ViewController>(this));
}

void PlaceOfPost::lookIn(PagedRows& list) {
    list.onRowsChange = {this, [this, rows = list.rows().get()] {
                             if (!onListed_) return;
                             const auto isListed = [this](const Ref<Record>& row) { return isHers(row->json); };
                             if (std::none_of(rows->records.begin(), rows->records.end(), isListed)) return;
                             // The stack stays as it is while this screen slides in.
                             MainQueue::after(NavigationController::slideSeconds, std::exchange(onListed_, nullptr));
                         }};
}

// Others may have written the same, or she herself under an earlier photo.
bool PlaceOfPost::isHers(const Json& row) const {
    const QString author = row.safeString("customers_id");
    if (!author.isEmpty() && author != ctx->user->userId.get()) return false;
    const qint64 time = row["topic_add_datetime"].toInt();
    if (time > 0 && time < Clock::now() - secondsADay) return false;
    QStringList listed;
    for (const QString& key : row.keys()) listed.append(plain(row.safeString(key)));
    return std::all_of(texts_.begin(), texts_.end(), [&](const QString& text) { return listed.contains(plain(text)); });
}
