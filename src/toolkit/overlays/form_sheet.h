#pragma once

#include <optional>

#include "toolkit/screens/view_controller.h"

// Shows a screen on a card over a dimmed background, in a window of its own that holds the sheet while it is open.
class FormSheet : public ViewController {
public:
    enum class Entrance { FromBottom, FromTop, Drop, Bounce, None };

    // The sheet that a screen stands in, or nothing.
    static Ref<FormSheet> of(const Ref<ViewController>& screen);
    // How a screen closes its own sheet. The completion comes also when it has none.
    static void closeSheetOf(const Ref<ViewController>& screen, bool animated = true, Callback<> completion = {});

    FormSheet(const Ref<ViewController>& content, QSizeF size);

    Ref<ViewController> content() const { return content_; }
    // Size and inset may change while it is open, also inside animate(). It never grows beyond the screen.
    QSizeF size() const { return size_; }
    void setSize(QSizeF size);
    // From below the status bar, or from the top when that is hidden. Without one it is centred above the keyboard.
    std::optional<double> topInset() const { return topInset_; }
    void setTopInset(double inset);
    void setCornerRadius(double radius);
    void setEntrance(Entrance entrance) { entrance_ = entrance; }
    bool closesOnBackgroundTap() const { return closesOnBackgroundTap_; }
    void setClosesOnBackgroundTap(bool closes) { closesOnBackgroundTap_ = closes; }

    // Both completions always come, `presented` also for a sheet that is closed on its way in. A sheet opens once.
    void open(bool animated = true, Callback<> presented = {});
    void close(bool animated = true, Callback<> dismissed = {});
    bool isOpen() const { return phase_ == Phase::Opening || phase_ == Phase::Open; }

    // However it closes. Each gets the content.
    Callback<void(const Ref<ViewController>&)> onWillDismiss, onDismissed;

    Ref<ViewController> frontChild() const override { return content_; }

protected:
    Ref<View> loadView() override;
    bool forwardsAppearance() const override { return false; }

private:
    enum class Phase { New, Opening, Open, Closing, Closed };
    class Stage;

    QRectF cardFrame(QRectF room) const;
    void arrange();
    void setAway(bool isAway);
    void comeIn(double seconds);
    void didOpen();
    void didClose();

    Ref<ViewController> content_;
    Ref<View> background_, card_;
    QSizeF size_;
    std::optional<double> topInset_;
    Entrance entrance_ = Entrance::FromBottom;
    Phase phase_ = Phase::New;
    bool closesOnBackgroundTap_ = false;
    Callback<> presented_;
    QList<Callback<>> dismissed_;
};
