#pragma once

#include "toolkit/pictures/image_view.h"

// A round portrait: the default one inside a hairline until the customer's own has arrived.
// A screen's addFuture() takes it, and ends the download when the screen leaves.
class CustomerAvatar : public ImageView {
public:
    static Image defaultPortrait();

    explicit CustomerAvatar(const QString& url) : CustomerAvatar({10, 10, 35, 35}, url) {}
    CustomerAvatar(QRectF frame, const QString& url);
    ~CustomerAvatar() override;

    void cancel() { cancelLoad(); }
};
