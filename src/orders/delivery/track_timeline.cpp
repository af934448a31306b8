/*
 * Stacks the events on a sheet inside a scroll view, in the order they are given, and joins their
 * dots with short lines. addEvent returns the bottom of its event, which becomes the top of the
 * next one. The scroll view itself starts with no height, so its owner has to give it one.
 */
#include "orders/delivery/track_timeline.h"

#include "toolkit/controls/html_label.h"

namespace {

constexpr double textLeft = 60;
// From the top of an event.
constexpr double dotMiddle = 16.5;

Ref<View> addCircle(View& parent, QPointF center, double side) {
    const auto circle = parent.addSubview(make<View>(QRectF(0, 0, side, side)));
    circle->setCenter(center);
    circle->setCornerRadius(side / 2);
    return circle;
}

}  // namespace

TrackTimeline::TrackTimeline(double width, const Json& events) : ScrollView(QRectF(0, 0, width, 0)) {
    const auto sheet = addSubview(make<View>(bounds()));
    double y = 0, before = 0;
    for (int index = 0; index < events.count(); ++index) {
        // A line needs the tops of both events, so it is drawn when the later one is reached. It
        // stays 7 away from either dot's middle: for tops 0 and 60 it runs from 23.5 to 69.5.
        if (index > 0) sheet->addLine(30, before + dotMiddle + 7, 1, y - before - 14, "#eff0f1");
        // The event is added with the old y; then before takes that top and y the new end.
        before = std::exchange(y, addEvent(*sheet, events.at(index), y, index == 0));
    }
    sheet->setHeight(y);
    sheet->rtlChilds();
    setContentSize(sheet->size());
}

double TrackTimeline::addEvent(View& sheet, const Json& event, double y, bool isFirst) {
    const auto text = sheet.addSubview(make<HtmlLabel>(QRectF(textLeft, y + 5, width() - textLeft - 10, 0)));
    text->setCss("12,black,lh1.3,line0");
    text->setHtml(format("<font color='%@'>%@ %@</font> \n\n<font color='%@'>%@ %@</font>",
                         isFirst ? "#1983c6" : "#7c7c7c", event.safeString("desc"), event.safeString("location"),
                         isFirst ? "#1983c6" : "#aaaaaa", event.safeString("date"), event.safeString("time")));
    text->fitHtmlHeight();

    // 30.5 is the middle of the connecting line, which is 1 wide and starts at 30.
    const QPointF middle(30.5, y + dotMiddle);
    addCircle(sheet, middle, 9)->setBackground(isFirst ? 0x1983c6 : 0xeaecee);
    if (isFirst) addCircle(sheet, middle, 6)->setBorder(1, Qt::white);

    const double end = std::ceil(text->bottom()) + 10;
    sheet.addLine(0, textLeft)->setBottom(end);
    return end;
}
