#include "user/credentials/outcome_view.h"

#include "app/core/kq_language.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/recognizer.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/widgets/ui_util.h"

void OutcomeView::showIn(KelbViewController& screen, const QString& message, bool isError) {
    screen.withdrawQuestion();
    const Ref<View> container = screen.containerView();
    container->removeAllSubviews();
    container->addSubview(make<OutcomeView>(container->bounds(), message, isError));
}

QString OutcomeView::mailMessage(const QString& mail) {
    return KQLanguage::get("EMAIL") + ": " + mail;
}

OutcomeView::OutcomeView(QRectF frame, const QString& message, bool isError) : ScrollView(frame) {
    const QString face = isError ? "ic_account_unsubscribe" : "ic_account_smile";
    addSubview(make<ImageView>(QRectF(width() / 2 - 30, 20, 60, 60), Image::named(face), ContentMode::Fit))
        ->setIdentifier(face);

    const auto text = addLabel({10, 95, width() - 20, 0}, "14,black,line0,center", message);
    text->autoHeight();

    const auto ok = addSubview(UIUtil::createFullWidthBtn(KQLanguage::get("OK"), text->bottom() + 20));
    ok->onTap(this, &OutcomeView::popVC);
    setContentSize({width(), ok->bottom() + 20});
}

void OutcomeView::popVC(Recognizer& tap) {
    UIUtil::aniClickDown(tap.view());
    if (const auto stack = controller()->navigationController()) stack->pop(true);
}
