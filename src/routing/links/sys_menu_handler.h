#pragma once

struct QuickAction;

// The quick actions on the app's icon.
class SysMenuHandler {
public:
    static void setShortcutMenus();
    static void open(const QuickAction& action);
};
