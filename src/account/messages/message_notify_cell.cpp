/*
 * Shows one notice as a card with title, picture and text. heightFor works out the height before
 * the cell is filled, so its numbers must match the layout in setItemSource.
 */
#include "account/messages/message_notify_cell.h"

#include "platform/json/json.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "toolkit/text/text_layout.h"

namespace {

// The text starts at 100 and leaves 30 on the right.
constexpr double besideText = 130;

}  // namespace

double MessageNotifyCell::heightFor(const Json& notice, double width) {
    // The picture needs 30 + 80 + 10 = 120. Longer text needs its own height plus 30 above and 10
    // below.
    return std::max(120.0, textSize(notice.safeString("content"), Font(14), {width - besideText, 1e6}).height() + 40);
}

void MessageNotifyCell::setItemSource(const Json& notice) {
    setSelectionStyle(SelectionStyle::None);
    // Filling the cell again would otherwise stack a second card on the first.
    content()->removeAllSubviews();
    const auto card = content()->addSubview(make<View>(content()->bounds()));
    card->setBackground(Qt::white);
    card->addLabel({10, 5, width() - 10, 25}, "b14,#FF0000", notice.safeString("title"));

    const auto picture = card->addSubview(make<ImageView>(QRectF(10, 30, 80, 80), Image(), ContentMode::Fill));
    picture->setCornerRadius(2);
    picture->setClips(true);
    picture->load(notice.safeDict("product").kq_productImageUrl(), Image::named("phimg.png"),
                  {picture.get(), [picture = picture.get()](const ImageView::Loaded& loaded) {
                       if (!loaded.image) picture->setImage(Image::named("no-image"));
                   }});

    card->addLabel({100, 30, width() - besideText, 0}, "14,black,line0,fit", notice.safeString("content"));
    card->addArrow10();
    card->addLineDown();
    card->rtlChilds();
}
