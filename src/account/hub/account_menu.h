#pragma once

#include "toolkit/view/view.h"

// The rows of the account hub, in groups. It grows with each.
class AccountMenu : public View {
public:
    struct Row {
        // Of the icon font.
        char16_t glyph = 0;
        QString title;
        Action action;
        // At the row's end.
        QString value;
        bool hasDot = false;
    };

    using View::View;

    void clear();
    void beginGroup();
    void addRow(const Row& row);
    // Side by side, each with its "count" and "status_name".
    void addOrderStatuses(const Json& statuses, const Callback<void(const QString& statusId)>& onTap);
    void addButton(const QString& title, const Action& action);

private:
    Ref<View> addBlock(double height);
};
