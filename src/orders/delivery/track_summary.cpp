/*
 * Shows the last event of a parcel beside a picture, and lets a tap unfold an explanation when the
 * reply has a state. The constructor measures both heights once, closed and open, and tapLastView
 * switches between them. The tap handler is set only where lead_ is made, so it never meets a null
 * one.
 */
#include "orders/delivery/track_summary.h"

#include "toolkit/controls/html_label.h"
#include "toolkit/motion/animation.h"
#include "toolkit/pictures/image_view.h"
#include "ui/style/decoration.h"

TrackSummary::TrackSummary(QRectF frame, const Json& tracking) : View(frame) {
    constexpr QChar questionMark{0xf059};
    const Json last = tracking["last"], state = tracking["status_info"];
    setCss("#f8f8f8,4");
    setIdentifier("TrackSummary");
    // Image::named takes nothing but a bare name, so the reply cannot reach other files.
    addSubview(make<ImageView>(QRectF(10, 10, 30, 30),
                               Image::named(format("logi_%@.png", last.safeString("status_picture_key")))));
    if (state.isDict()) {
        const auto name = addLabel({50, 5, 0, 20}, "12,#fc6700,fitWidth", state.safeString("status_name"));
        // 85 is the left edge of 50, a gap of 5, the glyph's 20 and a margin of 10. In a width of
        // 300 the name ends at 265 at most and the glyph at 290.
        name->setWidth(std::min(name->width(), width() - 85));
        Decoration::addGlyph(*this, {name->right() + 5, 5, 20, 20}, questionMark, 14, 0xaaaaaa);
    }
    const QString news =
        format("%@ %@ %@ - <font color='#5abf41'>%@</font>", last.safeString("date"), last.safeString("time"),
               last.safeString("desc"), tracking.safeString("shipping_method"));
    const auto text = addHtml({50, state.isDict() ? 25.0 : 5.0, width() - 60, 0}, "12,black,lh1.2,line0", news);
    // At least 50, which is the picture's 30 with 10 above and below.
    closedHeight_ = std::max(50.0, std::ceil(text->bottom()) + 10);
    setHeight(closedHeight_);

    if (state.isDict()) {
        lead_ = addHtml({10, closedHeight_ - 5, width() - 20, 0}, "12,#quiet,lh1.2,line0", state.safeString("lead"));
        lead_->setAlpha(0);
        openHeight_ = std::ceil(lead_->bottom()) + 10;
        onTap(this, &TrackSummary::tapLastView);
    }
    rtlChilds();
}

Ref<View> TrackSummary::addHtml(QRectF frame, const char* style, const QString& html) {
    const auto label = addSubview(make<HtmlLabel>(frame));
    label->setCss(style);
    label->setHtml(html);
    label->fitHtmlHeight();
    return label;
}

void TrackSummary::tapLastView() {
    // The height is the only record of the state. The comparison works because the open height
    // ends up at least 5 above the closed one.
    const bool opens = height() != openHeight_;
    animate(0.3, [&] {
        setHeight(opens ? openHeight_ : closedHeight_);
        lead_->setAlpha(opens ? 1 : 0);
        // Laying out the parent inside the animation makes the views pinned below glide along
        // instead of jumping.
        superview()->setNeedsLayout();
        superview()->layoutIfNeeded();
    });
}
