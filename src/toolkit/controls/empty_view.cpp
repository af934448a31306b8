/*
 * Fills the free part of an empty list with a picture and a title from a source. Each reload runs
 * `check`, which decides on showing and asks the source for its content only then. `fitIntoList`
 * then sets the frame, and the layout pass places the two parts in it. A change of the content
 * size only fits the frame again.
 */
#include "toolkit/controls/empty_view.h"

#include "toolkit/lists/list_view.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "toolkit/text/rich_text.h"

namespace {

constexpr double margin = 24;
constexpr double gap = 14;

}  // namespace

RichText EmptyViewSource::emptyTitle(ListView&) {
    return {};
}

Ref<EmptyView> EmptyView::attach(const Ref<ListView>& list, const Weak<EmptyViewSource>& source) {
    auto view = of(list);
    if (!view) list->sendBehind(view = make<EmptyView>(list));
    view->source_ = source;
    // Before the list has loaded, the view stays hidden as the constructor left it, and a reload
    // does the check.
    if (list->isLoaded()) view->check();
    return view;
}

Ref<EmptyView> EmptyView::of(const Ref<ListView>& list) {
    return list ? list->childOfClass<EmptyView>() : nullptr;
}

EmptyView::EmptyView(const Ref<ListView>& list) : list_(list) {
    setIdentifier("EmptyView");
    setUserInteraction(false);
    setHidden(true);
    setAutoresizing(FlexibleSize);
    picture_ = addSubview(make<ImageView>(QRectF(), Image(), ContentMode::Fit));
    title_ = addSubview(make<Label>());
    title_->setFont(Font(15));
    title_->setColor(QColor(0x8a, 0x8a, 0x92));
    title_->setAlignment(Alignment::Center);
    title_->setLines(0);

    list->onReload.add(this, &EmptyView::check);
    list->onContentSize.add(this, &EmptyView::fitIntoList);
}

void EmptyView::check() {
    const auto list = list_.ref();
    const auto source = source_.hold();
    // Both references are weak, so a list or source that has gone hides the view at the next
    // check.
    setHidden(!list || !source || !list->isEmpty());
    if (hidden()) return;
    picture_->setImage(source->emptyImage(*list));
    title_->setRichText(source->emptyTitle(*list));
    fitIntoList();
}

// Below the header, which an empty list may still have.
void EmptyView::fitIntoList() {
    const auto list = list_.ref();
    if (!list || hidden()) return;
    const double content = list->contentSize().height();
    // The content of a strip is always as high as the strip itself.
    const double top = content == list->height() ? 0 : content;
    // With a header of 80 in a list 600 high, this takes the 520 below it. Content higher than the
    // list leaves a height of 0, not a negative one.
    setFrame({0, top, list->width(), std::max(0.0, list->height() - top)});
    setNeedsLayout();
}

void EmptyView::layoutSubviews() {
    const double room = std::max(0.0, width() - 2 * margin);
    const Image image = picture_->drawnImage();
    // Each side is limited on its own: with a room of 272, a picture of 400 x 200 gets 272 x 200,
    // and the Fit mode keeps its proportions within that.
    const QSizeF pictureSize = image ? image.size().boundedTo({room, room}) : QSizeF(0, 0);
    const double titleHeight =
        title_->text().isEmpty() ? 0 : textSize(title_->richText(), title_->font(), {room, 0}).height();
    const double between = image && titleHeight > 0 ? gap : 0;

    // A little above the middle: 150 of content in a height of 500 starts at 157.5. When space is
    // short, it starts at the gap.
    const double top = std::max(gap, (height() - pictureSize.height() - between - titleHeight) * 0.45);
    picture_->setFrame({{(width() - pictureSize.width()) / 2, top}, pictureSize});
    title_->setFrame({margin, picture_->bottom() + between, room, titleHeight});
}
