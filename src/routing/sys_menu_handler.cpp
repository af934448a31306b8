/*
 * Both members only call PENDING with their names; the action goes unread.
 */
#include "routing/sys_menu_handler.h"

#include "platform/core/pending.h"

void SysMenuHandler::setShortcutMenus() {
    PENDING("SysMenuHandler::setShortcutMenus");
}

void SysMenuHandler::open(const QuickAction& action) {
    PENDING("SysMenuHandler::open");
}
