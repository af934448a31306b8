#include "search/string_tag_search_view_controller.h"

#include "platform/core/pending.h"

StringTagSearchViewController::StringTagSearchViewController(const QString& text) : PendingScreen("Search") {}

double StringTagSearchViewController::getTotalHeight() {
    return PENDING("StringTagSearchViewController::getTotalHeight"), 360;
}
