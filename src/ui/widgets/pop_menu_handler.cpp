/*
 * Passes the method's name to PENDING and leaves the press unread.
 */
#include "ui/widgets/pop_menu_handler.h"

#include "platform/core/pending.h"

void PopMenuHandler::popLongTapLabelMenu(Recognizer& press) {
    PENDING("PopMenuHandler::popLongTapLabelMenu");
}
