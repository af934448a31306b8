#pragma once

#include <QHash>
#include <QMap>

#include "platform/core/listeners.h"
#include "toolkit/motion/tween.h"
#include "toolkit/view/view.h"

class Pan;
class ScrollIndicator;
class ScrollView;
struct ScrollAxis;

class ScrollViewDelegate {
public:
    virtual ~ScrollViewDelegate() = default;

    // Every change of the offset, by finger or from code.
    virtual void didScroll(ScrollView& view) {}
    virtual void willBeginDragging(ScrollView& view) {}
    virtual void didEndDragging(ScrollView& view, bool willDecelerate) {}
    // The content stands still again after a drag or an animated scrollTo().
    virtual void didEndScrolling(ScrollView& view) {}
};

// A view whose children are moved under it by finger or wheel.
class ScrollView : public View {
public:
    enum class Deceleration { Normal, Fast };

    explicit ScrollView(QRectF frame = {});
    ~ScrollView() override;

    void setDelegate(const Weak<ScrollViewDelegate>& delegate) { delegate_ = delegate; }
    Listeners<QPointF> onOffset;
    Listeners<QSizeF> onContentSize;
    Listeners<> onBeginDragging;
    Listeners<> onEndDragging;

    // Setting size or insets leaves the offset.
    QSizeF contentSize() const { return contentSize_; }
    void setContentSize(QSizeF size);
    QMarginsF insets() const { return insets_; }
    void setInsets(QMarginsF insets) { insets_ = insets; }
    // Room beside the insets that a refresh control or the keyboard needs; each holder has its own share.
    void reserve(const Counted* holder, QMarginsF room) { reserved_[holder] = room; }
    QPointF contentOffset() const { return bounds().topLeft(); }
    void setContentOffset(QPointF offset);
    // The offsets at which the content rests against its edges.
    QPointF minOffset() const;
    QPointF maxOffset() const;
    void scrollTo(QPointF offset, bool animated);
    void glideTo(QPointF offset, double seconds, Curve curve = Curve::EaseInOut);
    void scrollRectToVisible(QRectF rect, bool animated);
    void stopScrolling();
    // Brings content that lies past an edge back to it, unless a finger holds it.
    void returnToEdges(bool animated);

    bool scrollEnabled() const;
    void setScrollEnabled(bool enabled);
    bool bounces() const { return bounces_; }
    void setBounces(bool bounces) { bounces_ = bounces; }
    // Yes: it can be pulled up and down also when the content fits.
    void setAlwaysBounces(bool always) { alwaysBounces_ = always; }
    bool paging() const { return paging_; }
    void setPaging(bool paging) { paging_ = paging; }
    Deceleration deceleration() const { return deceleration_; }
    void setDeceleration(Deceleration deceleration) { deceleration_ = deceleration; }
    void setIndicators(bool shown);
    void flashIndicators();
    bool scrollsToTop() const { return scrollsToTop_; }
    void setScrollsToTop(bool scrolls) { scrollsToTop_ = scrolls; }

    Ref<Pan> pan() const { return pan_; }
    // By finger or wheel.
    bool isDragging() const { return dragging_; }
    bool isDecelerating() const { return decelerating_; }
    bool canScroll(Qt::Orientation axis) const;

    // Lists give it to every cell, header and footer, so that they stand upright in a turned list.
    Transform itemTransform() const { return itemTransform_; }
    virtual void setItemTransform(const Transform& transform) { itemTransform_ = transform; }
    virtual bool isPlainTable() const { return false; }

    // How the controls that attach themselves to a scroll view are found again.
    template <class T>
    Ref<T> childOfClass() const {
        for (const auto& child : subviews())
            if (auto found = child.as<T>()) return found;
        return nullptr;
    }

    Image contentPicture(double scale);
    Image captureScrollView();

protected:
    // Before listeners and delegate hear of it.
    virtual void offsetChanged() {}
    // The bounds without insets and reserved room.
    QRectF uncoveredBounds() const { return bounds().marginsRemoved(allInsets()); }
    QPointF nearestRest(QPointF offset) const;

private:
    QMarginsF allInsets() const;
    ScrollAxis rulesFor(Qt::Orientation axis) const;
    void moveTo(QPointF offset);
    void tellOffset();

    bool mayBeginDragging() const;
    bool catchMotion();
    void followPan();
    void beginDragging();
    void drag();
    void endDragging(QPointF velocity);
    QPointF releaseVelocity() const;
    QPointF alongFreeAxes(QPointF vector) const;
    QPointF pageOffset(QPointF velocity) const;
    bool isAtRest(QPointF velocity) const;
    void letGo(QPointF velocity);
    void coast(QPointF velocity);
    void endScrolling();

    Weak<ScrollViewDelegate> delegate_;
    QSizeF contentSize_{0, 0};
    QMarginsF insets_;
    QHash<const Counted*, QMarginsF> reserved_;
    Transform itemTransform_;
    Deceleration deceleration_ = Deceleration::Normal;
    bool bounces_ = true;
    bool alwaysBounces_ = false;
    bool paging_ = false;
    bool showsIndicators_ = true;
    bool scrollsToTop_ = true;

    Ref<Pan> pan_;
    QPointF followedTranslation_;
    Tween motion_;
    QMap<Qt::Orientation, Ref<ScrollIndicator>> indicators_;
    bool dragging_ = false;
    bool decelerating_ = false;
    // What the wheel has moved swings back by itself. It stands still under a click, which is a click all the same.
    bool movedByWheel_ = false;
    bool caught_ = false;
    bool telling_ = false;
};
