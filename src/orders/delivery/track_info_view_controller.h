#pragma once

#include "ui/base/kelb_view_controller.h"

// Where a parcel is: its latest news above its way in the country it goes to, and in the one it comes from.
class TrackInfoViewController : public KelbViewController {
public:
    // An address of the shop, which answers as its API does.
    explicit TrackInfoViewController(const QString& trackUrl) : trackUrl_(trackUrl) {}

    void viewDidLoad() override;

private:
    void drawIt(const Json& tracking);
    void doChangeTabTo(int index);

    const QString trackUrl_;
    Ref<View> descView_, originView_;
};
