#include "search/search_handler.h"

#include "platform/core/pending.h"
#include "routing/open_pending_screen.h"

void SearchHandler::show() {
    PENDING("SearchHandler::show");
    openPendingScreen("Search");
}

void SearchHandler::showButSearchNotJump() {
    PENDING("SearchHandler::showButSearchNotJump");
    openPendingScreen("Search");
}

void SearchHandler::setLastKeyWord(const QString& keyword) {
    PENDING("SearchHandler::setLastKeyWord");
}
