#pragma once

#include "toolkit/view/view.h"

class ImageView;
class ListView;
class RichText;

class EmptyViewSource {
public:
    virtual ~EmptyViewSource() = default;

    virtual RichText emptyTitle(ListView& list);
    virtual Image emptyImage(ListView& list) { return {}; }
};

// A picture and a title in the middle of a list that has no rows. It takes no touches.
class EmptyView : public View {
public:
    // A list has one at most; attaching again replaces the source.
    static Ref<EmptyView> attach(const Ref<ListView>& list, const Weak<EmptyViewSource>& source);
    // Nothing when the list has none.
    static Ref<EmptyView> of(const Ref<ListView>& list);

    explicit EmptyView(const Ref<ListView>& list);

    // Shows or hides it as the list is now. Each reload of the list does so too.
    void check();
    bool isShown() const { return !hidden(); }

protected:
    void layoutSubviews() override;

private:
    void fitIntoList();

    Weak<ListView> list_;
    Weak<EmptyViewSource> source_;
    Ref<ImageView> picture_;
    Ref<Label> title_;
};
