#pragma once

#include <QStringList>

#include "toolkit/view/view.h"

// A column of letters beside a table. Those near the finger bulge out, and a bubble shows the one that it has reached.
class LGUIView : public View {
public:
    LGUIView(QRectF frame, const QStringList& letters);

    // At every move of the finger over a letter.
    Callback<void(int index)> selectedBlock;

    bool takesTap(QPointF point) const override { return true; }
    void touchesBegan(const Touch& touch) override { panAnimationBeginWithToucher(touch); }
    void touchesMoved(const Touch& touch) override { panAnimationBeginWithToucher(touch); }
    void touchesEnded(const Touch& touch) override { panAnimationFinish(); }
    void touchesCancelled(const Touch& touch) override { panAnimationFinish(); }

private:
    void drawBubble();
    void panAnimationBeginWithToucher(const Touch& touch);
    void panAnimationFinish();
    void bulge(Label& letter, double distance);
    void rest(Label& letter);
    void animationWithSection(int index, double fingerY);

    QList<Ref<Label>> letters_;
    Ref<Label> animationLabel_;
};
