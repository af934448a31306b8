/*
 * Offers a text, an address and a picture for copying or mailing, in an action sheet headed by a
 * preview. textOf() joins text and address into the one string that both the pasteboard and the
 * mail receive. The completion is carried into the action callbacks and is told whether something
 * was done.
 */
#include "toolkit/overlays/share_sheet.h"

#include <QImage>

#include "platform/device/pasteboard.h"
#include "platform/queues/main_queue.h"
#include "platform/text/html.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/overlays/action_sheet.h"
#include "toolkit/overlays/mail_composer.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/view/reading_direction.h"

namespace {

constexpr double previewHeight = 60;

// The picture takes a square at the leading side with the labels beside it; without a drawn
// picture the labels start at 0.
class Preview : public View {
public:
    explicit Preview(const ShareSheet::Items& items) {
        picture_ = addSubview(make<ImageView>(QRectF(), items.picture, ContentMode::Fill));
        picture_->setCornerRadius(10);
        picture_->setClips(true);
        text_ = addSubview(ControlLook::label(items.text, Font::bold(15), ControlLook::ink, Alignment::Natural));
        text_->setLines(2);
        address_ = addSubview(ControlLook::label(items.address, Font(13), ControlLook::quietInk, Alignment::Natural));
        address_->setLines(1);
    }

    QSizeF sizeThatFits(QSizeF size) const override { return {size.width(), previewHeight}; }

protected:
    void layoutSubviews() override {
        const double x = picture_->drawnImage() ? previewHeight + 12 : 0;
        double bottom = ControlLook::stack(*text_, x, 0, width() - x);
        bottom = ControlLook::stack(*address_, x, bottom, width() - x, 2);
        // The labels are centred as a block: 40 of stacked text in a height of 60 moves down by
        // 10.
        for (const Ref<Label>& label : {text_, address_})
            label->setFrame(inReadingDirection(label->frame().translated(0, (height() - bottom) / 2), *this));
        // A picture without any text stands in the middle.
        const double pictureX = bottom > 0 ? 0 : (width() - previewHeight) / 2;
        picture_->setFrame(inReadingDirection({pictureX, 0, previewHeight, previewHeight}, *this));
    }

private:
    Ref<ImageView> picture_;
    Ref<Label> text_, address_;
};

QString textOf(const ShareSheet::Items& items) {
    QStringList lines{items.text, items.address};
    // A null QString equals an empty one, so empty lines go too, and the result is empty just when
    // both parts are.
    lines.removeAll(QString());
    return lines.join('\n');
}

void sendByMail(const QString& text, const Callback<void(bool)>& completion) {
    using Result = MailComposer::Result;
    // Escaping comes first; the other way round the line breaks would be escaped as well and show
    // up as text.
    MailComposer::compose({.html = Html::escape(text).replace("\n", "<br>")}, [completion](Result result) {
        completion(result != Result::Cancelled && result != Result::Failed);
    });
}

}  // namespace

void ShareSheet::show(const Items& items, const Ref<View>& anchor, Callback<void(bool)> completion) {
    const QString text = textOf(items);
    // Posted rather than called, so that the caller does not hear of the end before show() has
    // returned.
    if (text.isEmpty() && !items.picture) return MainQueue::post([completion] { completion(false); });

    const auto sheet = make<ActionSheet>();
    sheet->setIdentifier("ShareSheet");
    sheet->setHeader(make<Preview>(items));
    sheet->setAnchorView(anchor);
    // The callback copies the items, since the reference may no longer be valid when the action is
    // tapped.
    sheet->addAction(ControlWords::copy(), [=] {
        Pasteboard::setTextAndPicture(text, items.picture.pixels());
        completion(true);
    });
    // The mail carries the text alone, so a picture by itself can just be copied.
    if (!text.isEmpty() && MailComposer::canSend())
        sheet->addAction(ControlWords::mail(), [=] { sendByMail(text, completion); });
    sheet->setCancel({}, [completion] { completion(false); });
    sheet->show();
}
