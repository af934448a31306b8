/*
 * Compares the list that has just come with the category remembered in the session and reports the
 * step between them as a category jump, a search jump, both or neither.
 */
#include "catalog/list/list_jump.h"

#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "platform/kits/object_store_kit.h"
#include "user/language/language_handler.h"

void ListJump::report() const {
    AppSession& session = *IContext::getCtx()->session;
    // Must be read before the next line replaces it. The replacement happens even when nothing is
    // reported, so a list without a category leaves the following one without a starting point.
    const QString fromId = session.lastListCateId;
    session.lastListCateId = cateId;
    if (fromId.isEmpty() || resultCount <= 0) return;

    const Json step{{"cateId", fromId}, {"resultCount", resultCount}, {"lang", LanguageHandler::languageKey()}};
    const QStringList names = filterJson.isEmpty() ? QStringList() : filterNames;
    // The same category without a filter is no step, and more than two filter names are not
    // reported.
    if ((cateId != fromId || !filterJson.isEmpty()) && names.size() <= 2) {
        const Json target{{"toCateId", cateId}, {"filterJson", filterJson}, {"filterName", names.join(u',')}};
        ObjectStoreKit::callFunction("cateJump", Json(step).merge(target));
    }
    if (!keyword.isEmpty()) ObjectStoreKit::callFunction("searchJump", Json(step).set("keyword", keyword));
}
