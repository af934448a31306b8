#include "toolkit/web/site_label.h"

SiteLabel::SiteLabel(QRectF frame) : Label(frame) {
    setFont(Font::bold(13));
    setAlignment(Alignment::Center);
    setIdentifier("TopSite");
}

void SiteLabel::setText(const QString& host) {
    // In Arabic the mark keeps the dots at the beginning.
    const QString dots = "\u200e…";
    QString shown = host;
    for (QString end = host; end.size() > 1 && textSize(shown, font()).width() > width(); shown = dots + end)
        end.remove(0, 1);
    Label::setText(shown);
}
