#pragma once

#include "platform/queues/main_queue.h"
#include "toolkit/lists/scroll_view.h"

class KQLabelScrollViewDelegate {
public:
    virtual ~KQLabelScrollViewDelegate() = default;

    // The customer has closed the last notice.
    virtual void closeView() {}
};

// A strip that shows short notices in turn. Each is a record of "image", "content" and "link".
class KQLabelScrollView : public View, public ScrollViewDelegate {
public:
    explicit KQLabelScrollView(const Json& titleSource);

    Weak<KQLabelScrollViewDelegate> delegate() const { return delegate_; }
    void setDelegate(const Weak<KQLabelScrollViewDelegate>& delegate) { delegate_ = delegate; }
    // By hand; off at first.
    void setIsCanScroll(bool canScroll);

    void nextLabel();
    void addTimer();
    void removeTimer() { timer_.stop(); }

    void didScroll(ScrollView& view) override;
    void willBeginDragging(ScrollView& view) override { removeTimer(); }
    void didEndDragging(ScrollView& view, bool willDecelerate) override { addTimer(); }

private:
    void drawTitleView();
    void drawNotice(View& row, const Json& notice);
    void drawCloseButton(View& row, int index);
    void clickTheLabel(const Json& notice);
    void closeNotificationView(int index);

    Json titleSource_;
    Timer timer_;
    Ref<ScrollView> scroller_;
    QList<Ref<View>> rows_;
    Weak<KQLabelScrollViewDelegate> delegate_;
};
