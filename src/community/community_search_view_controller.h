#pragma once

#include "ui/base/kelb_view_controller.h"

// The posts of the forum that match a text.
class CommunitySearchViewController : public KelbViewController {
public:
    explicit CommunitySearchViewController(const QString& search) : search_(search) {}

    void viewDidLoad() override;

private:
    const QString search_;
};
