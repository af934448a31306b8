/*
 * Stacks a question and its tickable rows, and reports the ids of the ticked ones. The constructor
 * moves contentHeight_ down row by row while the view itself keeps no height; showNotSta later
 * applies the sum. boxes_ pairs each id with its box in the order of the rows.
 */
#include "orders/delivery/delivery_reasons_view.h"

#include "app/core/kq_language.h"
#include "platform/queues/main_queue.h"
#include "toolkit/controls/animated_check_box.h"
#include "toolkit/text/label.h"

namespace {

void tapCbRow(View* row, const Ref<AnimatedCheckBox>& box, const Ref<Label>& label) {
    row->setBackground(0xf3f3f3);
    MainQueue::after(0.1, row, [row] { row->setBackground({}); });
    box->setOn(!box->isOn(), true);
    label->setColor(box->isOn() ? 0x0e81ff : 0x000000);
}

}  // namespace

DeliveryReasonsView::DeliveryReasonsView(double width) : View(QRectF(0, 0, width, 0)) {
    setClips(true);
    const auto question =
        addLabel({10, 0, width - 20, 0}, "12,#9b9ea3,line0,fitHeight", KQLanguage::get("NOT.SATI.REASON"));
    contentHeight_ = std::ceil(question->bottom()) + 10;
    // The last character of a key is the reason's id.
    for (const QString key : {"NOT.SATI.REASON.1", "NOT.SATI.REASON.2", "NOT.SATI.REASON.3", "NOT.SATI.REASON.4",
                              "NOT.SATI.REASON.5", "NOT.SATI.REASON.9"})
        addReason(key.right(1), KQLanguage::get(key));
}

DeliveryReasonsView::~DeliveryReasonsView() = default;

void DeliveryReasonsView::addReason(const QString& id, const QString& text) {
    const auto row = addSubview(make<View>(QRectF(0, contentHeight_, width(), 30)));
    const auto box = row->addSubview(make<AnimatedCheckBox>(QRectF(10, 5, 20, 20)));
    // The box takes no touches, so a tap on it goes to the row, which changes box and text colour
    // together.
    box->setUserInteraction(false);
    const auto label = row->addLabel({40, 0, width() - 50, 30}, "12,black,line2", text);
    row->rtlChilds();
    // The row owns this handler, so it is captured as a plain pointer; a Ref would keep the row
    // alive through itself.
    row->onTap(row.get(), [row = row.get(), box, label] { tapCbRow(row, box, label); });
    boxes_.append({id, box});
    contentHeight_ = row->bottom();
}

void DeliveryReasonsView::showNotSta(bool isShown) {
    // If the question ends at 14.3, the rows start at 25, six of them end at 205, and the open
    // view is 215 high.
    setHeight(isShown ? contentHeight_ + 10 : 0);
}

QStringList DeliveryReasonsView::tickedIds() const {
    QStringList ids;
    for (const auto& [id, box] : boxes_)
        if (box->isOn()) ids.append(id);
    return ids;
}
