#pragma once

#include "toolkit/view/view.h"

// A view tree on the phone's screen. The screen holds it from show() to hide().
class Window : public View {
public:
    enum class Kind { Normal, Alert, Message, Keyboard };

    // As large as the screen, and staying so. A kind other than Normal starts on a level above the normal windows.
    explicit Window(Kind kind = Kind::Normal);
    explicit Window(QRectF frame, Kind kind = Kind::Normal);

    // Every shown window, the lowest first.
    static QList<Ref<Window>> stack();
    // These count the normal ones only.
    static QList<Ref<Window>> all();
    static Ref<Window> key();
    static Ref<Window> app();
    static Ref<Window> top();

    Kind kind() const { return kind_; }
    double level() const { return level_; }
    void setLevel(double level);

    bool isShown() const;
    void show();
    void makeKeyAndVisible();
    // The window that was key before it is so again.
    void resignKey();
    void hide();

    Ref<ViewController> root() const { return root_; }
    void setRoot(const Ref<ViewController>& screen);

private:
    Kind kind_;
    double level_;
    Ref<ViewController> root_;
};
