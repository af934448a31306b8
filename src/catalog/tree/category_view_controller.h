#pragma once

#include "ui/base/kelb_view_controller.h"

class CateHeaderView;

// The menu's screen of all categories: nothing but the category selector, which stays open.
class CategoryViewController : public KelbViewController {
public:
    void viewDidLoad() override;

private:
    void drawCates();
    void goCate(const QString& cateId);

    Ref<CateHeaderView> cateHeader_;
};
