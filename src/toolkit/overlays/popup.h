#pragma once

#include "toolkit/overlays/touch_shield.h"

class Button;

// What a choice in an alert or a sheet means; its look follows from it.
enum class ActionStyle { Default, Cancel, Destructive };

struct PopupAction {
    QString title;
    Callback<> run;
    ActionStyle style = ActionStyle::Default;
};

// What alerts, sheets, pickers and menus share: a card over a dimmed background. Its host holds it while it is open.
class Popup : public TouchShield {
public:
    bool isOpen() const { return isOpen_; }
    // Tells nobody. From this moment on it takes no touches.
    void close(bool animated = true);
    virtual void didTapOutside() { close(); }

protected:
    enum class Entrance { Grow, Rise };

    explicit Popup(Entrance entrance, bool dims = true);

    // Without a host, or with a window, it gets a window of its own above all screens and sheets.
    void open(const Ref<View>& host = nullptr);
    // Closes and then runs the handler; a second call does nothing.
    void finish(Callback<> handler);
    Ref<View> card() const { return card_; }
    // Lays out what is on the card and answers the card's frame.
    virtual QRectF arrangeCard(QRectF room) = 0;
    // As the card begins to go.
    virtual void willLeave() {}
    void layoutSubviews() override;

    static QRectF atBottom(QSizeF size, QRectF room);
    // Above the rectangle, or below it where there is no room.
    static QRectF beside(QRectF target, QSizeF size, QRectF room);

private:
    void setAway(bool isAway);
    void leaveHost();

    Entrance entrance_;
    bool dims_;
    Ref<Button> background_;
    Ref<View> card_;
    bool isOpen_ = false;
};
