#pragma once

#include "toolkit/text/label.h"

// Names the host of a web page. The end of a host tells whose it is, so a long one loses its beginning.
class SiteLabel : public Label {
public:
    explicit SiteLabel(QRectF frame);

    void setText(const QString& host) override;
};
