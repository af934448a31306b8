#pragma once

#include "ui/base/kelb_view_controller.h"

class KeyboardScrollView;

// The settings page: notifications, language, currency, the caches, updates and, for valued customers, a rating.
class SettingViewController : public KelbViewController {
public:
    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;

private:
    void addSectionHead(const QString& title);
    // Answers the row's title.
    Ref<Label> createJumpMenu(const QString& title, void (SettingViewController::*handler)());
    int getLastPosY() const;

    void doNotificationSet();
    void doLanguage();
    void doCurrencySet();
    void doClearCache();
    void checkUpgrade();
    void doRate();

    void clearCache();
    void updateCacheSize();

    Ref<KeyboardScrollView> container_;
    QList<Ref<View>> flows_;
    Ref<Label> currency_, lbCacheTitle_;
};
