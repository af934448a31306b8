#pragma once

#include <memory>

#include "platform/core/listeners.h"
#include "ui/view/view.h"

class Pan;
class ScrollIndicators;
class ScrollMotion;
class ScrollView;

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
    QPointF contentOffset() const { return bounds().topLeft(); }
    void setContentOffset(QPointF offset);
    // The offsets at which the content rests against its edges.
    QPointF minOffset() const;
    QPointF maxOffset() const;
    void scrollTo(QPointF offset, bool animated);
    void scrollRectToVisible(QRectF rect, bool animated);
    void stopScrolling();

    bool scrollEnabled() const { return scrollEnabled_; }
    void setScrollEnabled(bool enabled);
    bool bounces() const { return bounces_; }
    void setBounces(bool bounces) { bounces_ = bounces; }
    // Yes: it can be pulled up and down also when the content fits.
    bool alwaysBounces() const { return alwaysBounces_; }
    void setAlwaysBounces(bool always) { alwaysBounces_ = always; }
    bool paging() const { return paging_; }
    void setPaging(bool paging) { paging_ = paging; }
    Deceleration deceleration() const { return deceleration_; }
    void setDeceleration(Deceleration deceleration) { deceleration_ = deceleration; }
    bool indicators() const;
    void setIndicators(bool shown);
    void flashIndicators();
    bool scrollsToTop() const { return scrollsToTop_; }
    void setScrollsToTop(bool scrolls) { scrollsToTop_ = scrolls; }
    // What a tap on the status bar does.
    static void scrollFrontmostToTop(const Ref<View>& root);

    Ref<Pan> pan() const { return pan_; }
    // By finger or wheel.
    bool isDragging() const { return dragging_; }
    bool isDecelerating() const;
    bool canScroll(Qt::Orientation axis) const;
    // `by` is the way a finger would have gone, in the window's coordinates. No when it cannot scroll that way.
    bool scrollByWheel(QPointF by);

    // Lists give it to every cell, header and footer, so that they stand upright in a turned list.
    Transform itemTransform() const { return itemTransform_; }
    virtual void setItemTransform(const Transform& transform) { itemTransform_ = transform; }
    virtual bool isPlainTable() const { return false; }

    Image contentPicture(double scale);
    Image captureScrollView();

    Ref<View> hitTest(QPointF point) override;
    bool takesTap(QPointF point) const override;
    void touchesBegan(const Touch& touch) override;
    void touchesEnded(const Touch& touch) override;
    void touchesCancelled(const Touch& touch) override;

protected:
    // Before listeners and delegate hear of it.
    virtual void offsetChanged() {}
    // The touch that runs has stopped the moving content, and is no tap.
    bool isCaught() const { return caught_; }

private:
    bool dragging_ = false;
    bool caught_ = false;
    Weak<ScrollViewDelegate> delegate_;
    QSizeF contentSize_{0, 0};
    QMarginsF insets_;
    Transform itemTransform_;
    Deceleration deceleration_ = Deceleration::Normal;
    bool scrollEnabled_ = true;
    bool bounces_ = true;
    bool alwaysBounces_ = false;
    bool paging_ = false;
    bool scrollsToTop_ = true;
    Ref<Pan> pan_;
};
