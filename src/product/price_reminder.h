#pragma once

#include "toolkit/view/view.h"

// The note at the bottom of the screen that confirms a price alert. It goes by itself.
class PriceReminder : public View {
public:
    // Until it has faded out.
    static bool isShowing();
    static void show(const QString& html, double seconds);

    explicit PriceReminder(const QString& html);

    bool pointInside(QPointF point) const override;

private:
    void addSettingsButton(View& box, double top);
    void tapCloseLater();
    void goNotifySetting();

    Ref<View> closeButton_;
};
