#pragma once

#include "toolkit/overlays/popup.h"

// The picture of an event over the whole app, with a button to close it. A tap on it follows the event's link.
// Other pop-ups wait while it is open.
class EventPopup : public Popup {
public:
    static void show(const Image& picture, const QString& link, const Callback<>& onClosed = {});

    EventPopup(const Image& picture, const QString& link, const Callback<>& onClosed);

protected:
    QRectF arrangeCard(QRectF room) override;
    void didTapOutside() override { leaveFor({}); }

private:
    void leaveFor(const QString& link);

    const QSizeF pictureSize_;
    const Callback<> onClosed_;
    Ref<View> picture_, closeButton_;
};
