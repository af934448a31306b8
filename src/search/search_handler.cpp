#include "search/search_handler.h"

#include "platform/core/pending.h"

void SearchHandler::show() {
    PENDING("SearchHandler::show");
}

void SearchHandler::showButSearchNotJump() {
    PENDING("SearchHandler::showButSearchNotJump");
}

void SearchHandler::setLastKeyWord(const QString& keyword) {
    PENDING("SearchHandler::setLastKeyWord");
}
