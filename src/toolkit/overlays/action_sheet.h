#pragma once

#include "toolkit/overlays/popup.h"

class ScrollView;

// A list of choices that rises from the bottom. It is taken off first, then the action runs.
class ActionSheet : public Popup {
public:
    explicit ActionSheet(const QString& title = {});

    // All of these come before show().
    void addAction(const QString& title, Callback<> action, ActionStyle style = ActionStyle::Default);
    // There always is a cancel button; a tap outside counts as one on it. An empty title keeps the usual word.
    void setCancel(const QString& title, Callback<> action = {});
    // In place of the title; it is asked `sizeThatFits`.
    void setHeader(const Ref<View>& header);
    // On a pad the sheet stands beside this view.
    void setAnchorView(const Ref<View>& view) { anchorView_ = view; }

    // Without a view: above all screens.
    void show(const Ref<View>& in = nullptr);

protected:
    QRectF arrangeCard(QRectF room) override;
    void didTapOutside() override { finish(onCancel_); }

private:
    double arrangeList(double width);

    Ref<ScrollView> list_;
    Ref<View> header_;
    QList<Ref<Button>> rows_;
    Ref<Button> cancel_;
    Callback<> onCancel_;
    Weak<View> anchorView_;
};
