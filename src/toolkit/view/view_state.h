#pragma once

// The insides of View, for the sources of toolkit/ only.

#include <QImage>
#include <QMap>
#include <QPainterPath>
#include <QTransform>
#include <array>
#include <optional>
#include <vector>

#include "toolkit/motion/animation.h"
#include "toolkit/view/kept_picture.h"
#include "toolkit/view/view.h"

class Run;

struct Look;

// What one animation does to one view.
struct Motion : Counted {
    Weak<Run> run;
    // A block's motion is known by its property, any other by its key.
    std::optional<Animated> property;
    QString key;
    double progress = 0;
    bool changesContent = false;
    // Stays at its end when the run is over.
    bool stays = false;
    // One of these two is set: it changes the picture only, or the property itself.
    Callback<void(Look&, double progress)> show;
    Callback<void(View&, double progress)> write;
};

// What an animation can show differently from how it reads.
struct Look {
    // From the view's bounds to its parent's.
    QTransform toParent(QPointF anchor) const;

    QRectF frame;
    QPointF offset;
    double alpha = 1;
    QColor background;
    Transform transform;
    double cornerRadius = 0;
    QColor textColor = Qt::black;
    QPainterPath shadowPath;
};

// A view as it is drawn at this moment, with its edges on whole pixels.
struct Placement {
    Look look;
    bool isVisible = false;
    QRectF bounds;
    QTransform toParent;
    // All that the subtree paints: without and with the shadow in the view's bounds, and in the parent's.
    QRectF content, reach, extent;
    // Children and layers, the lowest first.
    std::vector<View*> drawOrder;
    bool holdsHost = false;
};

struct Pin {
    // Nothing stands for the parent.
    std::optional<Weak<View>> other;
    Edge otherEdge;
    double offset;
};

struct Pins {
    std::array<std::optional<Pin>, 6> byEdge;
    std::optional<double> width, height;
};

struct View::State {
    enum class Role : unsigned char { Plain, Layer, Window, Host };

    explicit State(View& view);
    ~State();

    // A label keeps its colour here and draws with the shown one, so that animations reach it. A scroll view needs
    // nothing of the kind: setBoundsOrigin() takes part in animations by itself.
    void setTextColor(QColor color);
    QColor textColor() const { return look.textColor; }
    QColor shownTextColor() const { return shown().textColor; }

    // Tree.
    View& root() const;
    void insertChild(const Ref<View>& child, size_t place);
    size_t placeOf(const View* child) const;
    void leaveParent();
    void tellMovedToWindow();
    bool isInWindow() const { return root().state().role == Role::Window; }

    // Layout.
    void layOut();
    void askAncestorsForLayout();
    void solvePins();
    void autoresizeChildren(QSizeF oldSize);
    void solvePinsOfChildren();
    Pins& ownPins();
    void pinsChanged();

    // Drawing. After a change of place the view's own pixels are still good.
    void placeChanged();
    void contentChanged();
    const Placement& placement();
    // In a shown window, and neither it nor an ancestor is hidden or transparent.
    bool isSeen() const;
    // Without a shape of its own a view casts the shadow of whatever it shows.
    bool shadowFollowsContent() const;
    bool castsShadow() const { return shadow.opacity > 0 && !clips; }
    QRectF shadowRect() const;
    QRectF contentsRect(QRectF bounds) const;
    void drawContent(QPainter& painter) { view.draw(painter); }

    // Animation. willChange() comes before the new value is stored.
    Look shown() const;
    void willChange(Animated property);
    static int currentBlock();

    View& view;
    // Answers nothing while the view is destroyed.
    Weak<View> self;
    Role role = Role::Plain;
    View* parent = nullptr;
    // Subviews and free layers together.
    std::vector<Ref<View>> children;

    std::vector<Ref<Recognizer>> recognizers;
    // The screen whose own view this is.
    Weak<ViewController> screen;
    bool userInteraction = true;

    Look look;
    bool hidden = false;
    bool clips = false;
    Image pattern;
    Image contents;
    ContentMode contentsMode = ContentMode::Stretch;
    QSizeF contentsSize;
    double borderWidth = 0;
    QColor borderColor = Qt::black;
    Shadow shadow;
    double zPosition = 0;
    QPointF anchor = {0.5, 0.5};
    // How far draw() may paint beyond the bounds; the rest is cut off.
    double drawMargin = 0;

    int tag = 0;
    QString identifier;
    Direction direction;
    QMap<QString, Payload> values;

    int autoresizing = 0;
    std::unique_ptr<Pins> pins;
    bool hasPinnedChildren = false;
    bool needsLayout = true;
    bool needsLayoutBelow = false;

    // Set for the top of a tree that the display shows.
    bool isOnScreen = false;
    bool keepsPicture = false;
    // Learns of changes inside when the screen does.
    KeptPicture keptPicture;
    QImage shadowPicture;
    // What the screen still has to learn: the view changed, or something below it did; where it was last painted (in
    // the parent's bounds), and where children stood that have left (in its own).
    bool isChanged = true;
    bool isChangedBelow = false;
    QRectF painted, vacated;

    std::vector<Ref<Motion>> motions;
    // The animation block in which the view was made, or 0.
    int madeInBlock;

private:
    void unlink();
    void changedInside();
    void updatePlacement();

    Placement placement_;
    bool isPlacementStale_ = true;
};

// At this alpha or less a view is not drawn and takes no touches.
constexpr double faintestAlpha = 0.01;

// Where a picture of that size lies in the bounds.
QRectF placeOfPicture(QSizeF picture, QRectF bounds, ContentMode mode);

// As QRectF::united, but a rectangle without area adds nothing.
inline QRectF unite(const QRectF& a, const QRectF& b) {
    return a.isEmpty() ? b : b.isEmpty() ? a : a.united(b);
}

inline QRectF grown(const QRectF& rect, double margin) {
    return rect.adjusted(-margin, -margin, margin, margin);
}
