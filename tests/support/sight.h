#pragma once

#include <optional>
#include <string>

#include "toolkit/view/view.h"

struct Target;

// What is on the screen at one moment, as the test driver finds it.
class Sight {
public:
    struct Item {
        bool isInSight() const { return !visible.isEmpty() && !isCovered; }

        Ref<View> view;
        // On the screen: its frame, and what clipping leaves of it.
        QRectF frame, visible;
        int window = 0;
        bool isCovered = false;
    };

    Sight();

    // By identifier, else by text; one in sight before one that is scrolled away or covered.
    Ref<View> find(const QString& name) const;
    const Item* itemOf(const Ref<View>& view) const;
    QStringList texts() const;
    // For the message of a failure.
    std::string describe() const;

    // From the front and from the top. Hidden and transparent views are not among them.
    QList<Item> items;

private:
    void collect(const Ref<View>& view, QRectF clip, double alpha, int window);
};

// Where a finger meets a view.
struct Aim {
    Ref<View> view;
    QPointF point;
};

// Scrolls the target into sight. Nothing when it is missing, invisible or covered; the test has then failed.
std::optional<Aim> aimAt(const Target& target);

// The screen in front in the topmost window that has one.
Ref<ViewController> frontmostScreen();
QString describeView(const Ref<View>& view);
