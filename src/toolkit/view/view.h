#pragma once

#include <QColor>
#include <QList>
#include <QMarginsF>
#include <QRectF>

#include "platform/core/callback.h"
#include "platform/core/payload.h"
#include "toolkit/pictures/image.h"
#include "toolkit/view/style.h"

class Label;
class Layer;
class QPainter;
class QPainterPath;
class Recognizer;
class Spinner;
class Touch;
class ViewController;
class Window;

enum class Direction { LeftToRight, RightToLeft };
enum class Edge { Left, Top, Right, Bottom, CenterX, CenterY };
enum class ContentMode { Stretch, Fit, Fill, Center };
enum class SpinnerStyle { LargeWhite, White, Gray, Black };

enum Autoresizing {
    FlexibleLeft = 1,
    FlexibleWidth = 2,
    FlexibleRight = 4,
    FlexibleTop = 8,
    FlexibleHeight = 16,
    FlexibleBottom = 32,
    FlexibleSize = FlexibleWidth | FlexibleHeight,
    FlexibleMargins = FlexibleLeft | FlexibleRight | FlexibleTop | FlexibleBottom,
};

// How a view is scaled, turned and then shifted about its anchor. Angles are radians, clockwise.
struct Transform {
    static Transform scaled(double x, double y) { return {.scaleX = x, .scaleY = y}; }
    static Transform turned(double angle) { return {.angle = angle}; }
    static Transform shifted(double x, double y) { return {.shiftX = x, .shiftY = y}; }
    static Transform flipped() { return scaled(-1, 1); }

    bool isIdentity() const { return *this == Transform(); }
    bool operator==(const Transform&) const = default;

    double scaleX = 1, scaleY = 1;
    double angle = 0;
    // Turns about the x and the y axis; they narrow the picture.
    double angleX = 0, angleY = 0;
    double shiftX = 0, shiftY = 0;
};

struct Shadow {
    bool operator==(const Shadow&) const = default;

    QPointF offset = {0, -3};
    double radius = 3;
    double opacity = 0;
    QColor color = Qt::black;
};

// A link in the chain along which touches travel that a view does not handle itself.
class Responder : public Counted {
public:
    virtual Ref<Responder> nextResponder() const { return nullptr; }

    virtual void touchesBegan(const Touch& touch);
    virtual void touchesMoved(const Touch& touch);
    virtual void touchesEnded(const Touch& touch);
    virtual void touchesCancelled(const Touch& touch);

protected:
    bool diesOnMainThread() const override { return true; }
};

// A rectangle on the screen that draws itself, holds other views and takes touches.
class View : public Responder {
public:
    using Action = Callback<void(Recognizer&)>;

    explicit View(QRectF frame = {});
    ~View() override;

    // Geometry, in the parent's coordinates. The transform never counts.
    QRectF frame() const { return frame_; }
    virtual void setFrame(QRectF frame);
    // Its origin is not zero only in a scroll view, where it is the offset.
    QRectF bounds() const;
    double x() const { return frame_.x(); }
    void setX(double x);
    double y() const { return frame_.y(); }
    void setY(double y);
    double width() const { return frame_.width(); }
    void setWidth(double width);
    double height() const { return frame_.height(); }
    void setHeight(double height);
    QPointF origin() const { return frame_.topLeft(); }
    void setOrigin(QPointF origin);
    QSizeF size() const { return frame_.size(); }
    void setSize(QSizeF size);
    // These move the view and keep its size.
    double right() const { return frame_.right(); }
    void setRight(double right);
    double bottom() const { return frame_.bottom(); }
    void setBottom(double bottom);
    QPointF center() const { return frame_.center(); }
    void setCenter(QPointF center);
    double centerX() const { return center().x(); }
    void setCenterX(double x);
    double centerY() const { return center().y(); }
    void setCenterY(double y);

    // From this view to another, or to the window; and from there to this view.
    QPointF convert(QPointF point, const Ref<View>& to = nullptr) const;
    QRectF convert(QRectF rect, const Ref<View>& to = nullptr) const;
    QPointF convertFrom(QPointF point, const Ref<View>& from = nullptr) const;
    QRectF convertFrom(QRectF rect, const Ref<View>& from = nullptr) const;

    // Look.
    double alpha() const;
    void setAlpha(double alpha);
    bool hidden() const;
    void setHidden(bool hidden);
    // Not valid when there is none.
    QColor background() const;
    void setBackground(QColor color);
    void setBackgroundPattern(const Image& repeated);
    Image contents() const;
    // `size` counts for ContentMode::Center; without one the picture keeps its own.
    void setContents(const Image& image, ContentMode mode = ContentMode::Stretch, QSizeF size = {});
    double cornerRadius() const;
    void setCornerRadius(double radius);
    double borderWidth() const;
    void setBorderWidth(double width);
    QColor borderColor() const;
    void setBorderColor(QColor color);
    void setBorder(double width, QColor color);
    bool clips() const;
    void setClips(bool clips);
    Shadow shadow() const;
    void setShadow(const Shadow& shadow);
    QPainterPath shadowPath() const;
    void setShadowPath(const QPainterPath& path);
    double zPosition() const;
    void setZPosition(double z);
    Transform transform() const;
    void setTransform(const Transform& transform);
    // In parts of the size: (0.5, 0.5) is the middle. Setting it leaves the frame.
    QPointF anchor() const;
    void setAnchor(QPointF anchor);

    // Names and values.
    int tag() const;
    void setTag(int tag);
    QString identifier() const;
    void setIdentifier(const QString& identifier);
    Direction direction() const;
    void setDirection(Direction direction);
    static Direction defaultDirection();
    static void setDefaultDirection(Direction direction);
    Payload value(const QString& key) const;
    void setValue(const QString& key, const Payload& value);
    // What a customer can read on this view itself, or "".
    virtual QString shownText() const { return {}; }

    // Tree.
    Ref<View> superview() const;
    QList<Ref<View>> subviews() const;
    Ref<Window> window() const;
    // The nearest screen.
    Ref<ViewController> controller() const;
    Ref<Responder> nextResponder() const override;
    // Yes for the view itself too.
    bool isInside(const Ref<View>& ancestor) const;
    Ref<View> viewWithTag(int tag) const;
    // Among the direct children only.
    Ref<View> childWithTag(int tag) const;
    template <class T>
    Ref<T> addSubview(Ref<T> view) {
        appendSubview(view);
        return view;
    }
    void addSubview(View* view) { appendSubview(view); }
    void insertSubview(const Ref<View>& view, int index);
    void insertBelow(const Ref<View>& view, const Ref<View>& sibling);
    void insertAbove(const Ref<View>& view, const Ref<View>& sibling);
    void bringToFront(const Ref<View>& child);
    void sendToBack(const Ref<View>& child);
    void removeFromSuperview();
    void removeAllSubviews();
    Ref<Layer> addLayer(const Ref<Layer>& layer);
    Ref<Layer> layer(const QString& name) const;
    QList<Ref<Layer>> layers() const;

    // Layout.
    void setNeedsLayout();
    void layoutIfNeeded();
    virtual QSizeF sizeThatFits(QSizeF size) const;
    virtual void sizeToFit();
    int autoresizing() const;
    void setAutoresizing(int flags);
    // This view's edge lies at the other's edge plus the offset; the other is a sibling or the parent.
    void pin(Edge edge, const Ref<View>& other, Edge otherEdge, double offset = 0);
    void pinEdges(QMarginsF insets = {});
    void pinWidth(double width);
    void pinHeight(double height);

    // Drawing.
    void setNeedsDisplay();
    Image picture(double scale);
    // Yes: the subtree is drawn from a picture of itself until something in it changes.
    void setKeepsPicture(bool keeps);

    // Touches.
    bool userInteraction() const;
    void setUserInteraction(bool on);
    virtual bool pointInside(QPointF point) const;
    virtual Ref<View> hitTest(QPointF point);
    // Yes for what handles a tap at that point by itself (a button, a link), so that no recogniser above gets it.
    virtual bool takesTap(QPointF point) const { return false; }
    template <class T>
    Ref<T> addRecognizer(Ref<T> recognizer) {
        attachRecognizer(recognizer);
        return recognizer;
    }
    void removeRecognizer(const Ref<Recognizer>& recognizer);
    QList<Ref<Recognizer>> recognizers() const;
    void removeAllGestureRecognizers();
    virtual void onTap(Action action);
    template <class Owner, class F>
    void onTap(Owner* owner, F action) {
        onTap(Action(owner, static_cast<F&&>(action)));
    }
    void onTapLong(double seconds, Action action);
    template <class Owner, class F>
    void onTapLong(Owner* owner, double seconds, F action) {
        onTapLong(seconds, Action(owner, static_cast<F&&>(action)));
    }
    // Ends the editing of a field in this subtree.
    void endEditing();

    // ---- The shop's operations of look and arrangement. Their bodies stand in src/ui/style and src/ui/drawer. ----
    // This list is closed, since nearly every source reads this header: a new helper is a function of its own area.

    // Style strings.
    virtual void setCss(const Style& style);
    virtual void setCssa(const Style::Tokens& tokens);
    Style css() const;
    void S(const QString& key, const Payload& payload) { setValue(key, payload); }
    Payload V(const QString& key) const { return value(key); }
    void setImg(const QString& name);
    QString img() const;
    void border(double width, QColor color, double radius = 0);
    void setLastSubviewY(double y);
    double pinHeight() const;

    // Places and children.
    double absX() const;
    double absY() const;
    double absBottom() const;
    int getLastChildPosY() const;
    double lastSubviewBottom() const;
    Ref<View> lastSubviewOnX() const;
    Ref<View> lastSubviewOnY() const;
    QList<Ref<View>> subviewsContainersOnly() const;
    Ref<View> lastTwoSubview() const;
    Ref<ViewController> viewController() const { return controller(); }
    void removeChildByTag(int tag);
    void hideChildByTag(int tag);
    void showChildByTag(int tag);

    // Stacking and fitting.
    void reorderSubviews(int spacing = 0);
    void reorderSubviewsFromTag(int tag);
    void reorderScrollerSubviews();
    double deployByRow(const QList<Ref<View>>& views, double rowHeight, double spacing);
    void resizeHightToFitSubviews();
    void resizeHightToFitSubviews(double padding);
    void resizeWidthToFitSubviews(double padding = 0);
    void resizeToFitSubviews();
    virtual void fitHeight();
    void alignCenter();
    void autoFillParentView();
    void centerToParent();

    // Pinning.
    static constexpr double heightToBottom = 9223372036854775808.0;
    void pinToViewBottom(const Ref<View>& above, double top, double left, double right, double height);
    void pinToSuperviewBottom(double left, double right, double bottom, double height);
    void pinToSuperviewBottomBottomMargin(double left, double bottom, double width, double height);
    void pinToSuperviewRight(double right, double top);
    void pinToSuperviewRight(double right, double top, double height);
    void pinToSuperviewRight(double right, double top, double width, double height);
    void pinToViewRight(const Ref<View>& view, double left, double top);
    Ref<View> addSubviewWithFlowLayout(double height, double offset);
    void addSubviewWithLinearLayout(const Ref<View>& view, double offsetTop);
    void setAutoLayoutHeight(double height);
    void resizeAutoLayoutHeightFitSubviews();

    // Lines, bands, arrows and small labels.
    Ref<View> addLine(double y, double left = 0);
    Ref<View> addLine(double x, double y, double width, double height, const QString& hexColor);
    Ref<View> addLineUp();
    Ref<View> addLineDown();
    Ref<View> addLineUpDown();
    Ref<View> addLineScreenWidth(double y);
    Ref<View> addVLine(double x);
    Ref<View> addVLine(double x, QColor color);
    Ref<View> addVerticalLine(double x);
    Ref<View> addVerticalLine(double x, double y, double height);
    void addBottomShadowTwoLine();
    void addLineToBottomPinned();
    Ref<View> addEmptyBand(double y, double height);
    Ref<View> addGrayBand(double y);
    Ref<View> addGrayBandNoTopLine(double y);
    Ref<View> addGrayBandNoLine(double y);
    Ref<Label> addArrow();
    Ref<Label> addWhiteArrow();
    Ref<Label> addArrow10();
    Ref<Label> addArrowDown();
    Ref<Label> addSpotColor(QColor color);
    Ref<Label> addSpot();
    Ref<View> addIcon(const QString& name, QRectF frame);
    Ref<View> addIcon(const QString& name, double side, double cornerRadius);
    // The text is set first, so that a style which fits the label to it can.
    Ref<Label> addLabel(QRectF frame, const Style& style, const QString& text = {});
    Ref<Label> addText(const QString& text, double x, int fontSize);
    Ref<Label> addTextTag(const QString& text, double height, const Style& style);
    void addLineWithCenterText(double y, const QString& text, const Style& style, double height);
    Ref<Label> addRightButton(const QString& text, Action action = {}, QColor color = QColor(0xff, 0x66, 0x00));

    // Spinners, the loader and the video overlay.
    Ref<Spinner> addSpin();
    Ref<Spinner> addSpinAndHideSubs();
    void removeSpin();
    void removeSpinAndShowSubs();
    bool isHasRunningSpin() const;
    Ref<Spinner> addSpinWithMask(QColor color, double marginTop = 0);
    Ref<Spinner> addSpinWithMaskWhite();
    Ref<Spinner> addWhiteSpinWithMask(QColor color);
    Ref<Spinner> addWhiteLargeSpinWithMask(QColor color);
    virtual void showLoadingSpin(bool shown);
    void addLoading();
    virtual void updateProgress(double progress);
    void updateProgress(qint64 total, qint64 received);
    void removeLoading();
    void addPlayIcon(const QString& videoId, bool playable, const QString& eventName = {});
    void tapVideo(Recognizer& tap);

    // Springs, fades and flashes.
    void popFrame(QRectF frame, Callback<> finish = {});
    void popBounce(QRectF frame, Callback<> finish = {});
    void popAlphaHide(Callback<> finish = {});
    void popAlphaShow();
    void popCorner(double radius);
    void popBorderWidth(double width);
    void popBorderColor(QColor color);
    void popBackgroundColor(QColor color, double seconds);
    void popAniClickDown(const Ref<View>& view);
    void tinyBackgroundColor();
    void shakeXWithOffset(double offset, double breakFactor, double seconds, int maxShakes);

    // Mirroring for languages written right to left.
    bool isRTL() const;
    QRectF toRtlFrame(const Ref<View>& view) const;
    void rtlToParent();
    void rtlToParentIfXLessThan(double x);
    void rtlToParentIfXMoreThan(double x);
    void rtlChilds();
    void rtlChildsChilds();
    void rtlChildsThenSelfRtlToParent();
    // Replaced by the views that are an RTLArrange.
    virtual void rtlContents() {}
    void rtlViewShot();
    void rtlRotate180();
    void rtlHide(double height);
    void rtlLeading(double shift);
    double rtlLeading() const;

    // What only the view layer's own sources reach, through view_state.h.
    struct State;
    State& state() const { return *state_; }

protected:
    virtual void layoutSubviews() {}
    // Above background and contents, below the children, in the coordinates of the bounds.
    virtual void draw(QPainter& painter) {}
    virtual void didMoveToWindow() {}
    virtual void didMoveToSuperview() {}
    virtual void didAddSubview(const Ref<View>& child) {}
    virtual void willRemoveSubview(const Ref<View>& child) {}

    void setBoundsOrigin(QPointF origin);

private:
    friend struct State;

    void appendSubview(const Ref<View>& view);
    void attachRecognizer(const Ref<Recognizer>& recognizer);

    QRectF frame_;
    State* state_;
};
