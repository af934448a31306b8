#pragma once

#include "toolkit/lists/scroll_view.h"

// The titles above a board of pages, with the highlight that slides from one to another.
class SpaceTitleStrip : public ScrollView {
public:
    explicit SpaceTitleStrip(QRectF frame);

    // A tap on it runs the action.
    void drawSpaceNav(const QString& title, const Action& onTap);
    // Titles that leave room share it.
    void spread();
    // Puts the highlight that part of the way from one title to the other, and keeps it in sight.
    void moveNavLineFrom(int from, int to, double percent);
    // The background of a title, or nothing.
    Ref<View> getSpaceNav(int index) const { return backgrounds_.value(index); }

private:
    Ref<View> activeBgView_;
    QList<Ref<View>> backgrounds_;
    QList<Ref<Label>> titles_;
};
