#include "ui/base/place_of_post.h"

#include "app/core/i_context.h"
#include "app/util/first_text.h"
#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "reviews/rows/review_record.h"
#include "routing/web/kq_text_handler.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/errands.h"
#include "ui/base/paged_rows.h"
#include "user/kq_user.h"

namespace {

// The shop escapes a text, and may change its blanks.
QString plain(const QString& text) {
    return KQTextHandler::unescapeHtml(text).simplified();
}

// As others see it: of an e-mail address only the beginning.
QString publicName(const QString& name) {
    return ReviewRecord::publicName(plain(name));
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
                             for (const Ref<Record>& row : rows->records) lookAt(row->json);
                         }};
}

void PlaceOfPost::lookAt(const Json& row) {
    // The stack stays as it is while this screen slides in.
    if (isLooking() && isHers(row))
        MainQueue::after(NavigationController::slideSeconds, std::exchange(onListed_, nullptr));
}

// Others may have written the same, or she herself under an earlier photo. Unless a record says who and when, her words
// stay in the form.
bool PlaceOfPost::isHers(const Json& row) const {
    const QString id = row.safeString("customers_id");
    // A review tells only a name and a day.
    const QString name = publicName(firstText(row, {"customers_name", "customers_nikename", "customers_nickname"}));
    const bool isByHer =
        id.isEmpty() ? !name.isEmpty() && name == publicName(ctx->user->nickname) : id == ctx->user->userId.get();
    qint64 time = 0;
    for (const char* key : {"topic_add_datetime", "post_add_datetime", "add_time"})
        time = std::max(time, row[key].toInt());
    const QDate day = QDate::fromString(row.safeString("date_added").left(10), Qt::ISODate);
    const QDateTime dayAgo = Clock::date().addDays(-1);
    if (!isByHer || (time < dayAgo.toSecsSinceEpoch() && day < dayAgo.date())) return false;
    QStringList listed;
    for (const QString& key : row.keys()) listed.append(plain(row.safeString(key)));
    return std::all_of(texts_.begin(), texts_.end(), [&](const QString& text) { return listed.contains(plain(text)); });
}
