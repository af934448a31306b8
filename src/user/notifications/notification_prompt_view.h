#pragma once

#include "ui/base/kelb_view_controller.h"

// The sheet that lists what notifications bring and leads to the system's settings.
class NotificationPromptView : public KelbViewController {
public:
    QSizeF getCalSize() const;

    void viewDidLoad() override;

private:
    void setRowViewImage(const QString& imageName, const QString& title, double y);
    void addButtons(double y);
    void closeWin();
    void notifyMe();
    void dismissVc();

    Ref<View> panel_;
};
