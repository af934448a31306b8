#pragma once

#include "toolkit/pictures/image_view.h"

// One row of the menu. An entry with a "menuKey" is one of the app's own places; any other carries a link of the shop.
class LeftMenuRow : public View {
public:
    static constexpr int rowHeight = 46;

    LeftMenuRow(const Json& entry, double y, double width);

    Json entry() const { return entry_; }
    // Empty for a link row.
    QString menuKey() const { return entry_.safeString("menuKey"); }

    void setActive(bool active);
    // A link row has a red dot unless it is the last one that this account has tapped.
    void markLinkSeen() const;

private:
    void drawLines();
    void drawKeyRow();
    void drawLinkRow();
    void placeLinkIcon(const ImageView::Loaded& loaded);
    QString seenMark() const;

    Json entry_;
    Ref<ImageView> icon_;
    Ref<Label> title_;
};
