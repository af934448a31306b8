/*
 * Shows a form with the product's name, an explanation and a mail field, and sends the address
 * with the product's id to the shop. open() builds the form before its sheet, because the sheet's
 * height comes from the laid out form. A success closes the sheet and then shows the shop's
 * message; a refusal leaves the form open for another try.
 */
#include "product/options/presell_alert_me_view_controller.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "app/util/text_util.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/text/form.h"
#include "toolkit/text/label.h"
#include "toolkit/text/text_field.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/popups/pop_win_handler.h"
#include "ui/widgets/entry_field.h"
#include "user/kq_user.h"

void PresellAlertMeViewController::open(const Json& product, double width, FormSheet::Entrance entrance) {
    const auto form = make<PresellAlertMeViewController>(product);
    const auto sheet = make<FormSheet>(form, QSizeF(width, form->getTotalHeight()));
    sheet->setEntrance(entrance);
    sheet->setCornerRadius(1);
    PopWinHandler::pop(sheet);
}

PresellAlertMeViewController::PresellAlertMeViewController(const Json& product)
    : prodId_(product.kq_productId()), prodName_(product.kq_productName()) {}

void PresellAlertMeViewController::viewDidLoad() {
    const Ref<View> form = view();
    // On a screen 320 wide the parts are 260 wide and the form 280, which leaves 10 on either
    // side.
    const double width = ctx->envs->screenWidth - 60;
    form->setBackground(Qt::white);
    form->setWidth(width + 20);
    // Each frame starts 10 below the last part added, so parts must be added from top to bottom,
    // each with its final height before the next is asked for.
    const auto next = [&](double height) { return QRectF(10, form->lastSubviewBottom() + 10, width, height); };

    form->addLabel(next(40), "14,black,line2", prodName_);
    // Starts 0 high and grows to its text at once, or the parts below would be laid over it.
    form->addLabel(next(0), "14,#quiet,line0", KQLanguage::get("ALERT.ME.DESC"))->autoHeight();
    form->addLabel(next(20), "14,black", KQLanguage::get("YOUR.EMAIL"));

    usermail_ = form->addSubview(make<TextField>(next(40)));
    usermail_->setIdentifier("AlertMeMail");
    usermail_->setBorderStyle(TextField::BorderStyle::Rounded);
    setUpEntryField(*usermail_, Font(18));
    usermail_->setAlignment(Alignment::Left);
    usermail_->setText(ctx->user->ownMail());

    const Ref<Label> submit = form->addLabel(next(40), "14,white,#3bc6a5,center,2", KQLanguage::get("SUBMIT"));
    submit->onTap(this, &PresellAlertMeViewController::tapSubmit);
    Form::setButton(*submit);
    totalHeight_ = submit->bottom() + 10;
    // Lets the parts follow when the form gets another width than the one it was laid out with.
    for (const auto& part : form->subviews()) part->setAutoresizing(FlexibleWidth);
}

double PresellAlertMeViewController::getTotalHeight() {
    // Called for its effect: it loads the view, and viewDidLoad() sets totalHeight_, which is 0
    // until then.
    view();
    return totalHeight_;
}

void PresellAlertMeViewController::tapSubmit() {
    // The shop has accepted the account's address already.
    const QString mail = mailIn(*usermail_);
    // An empty field is refused first, so an account without an address can't pass by matching it.
    if (mail.isEmpty() || (mail != ctx->user->usermail && !TextUtil::isValidEmail(mail))) {
        AlertUtils::showTopWinMessage(KQLanguage::get("ERRMSG.CONTACT.MAILINVAL"), 5);
        return;
    }
    // Held weakly, as the overlay may be gone by the time the answer arrives; endWaiting checks
    // for that.
    const Weak<ProgressOverlay> overlay = showHUD();
    const Json params{{"email", mail}, {"pid", prodId_}};
    const auto close = [this](const Json& reply) {
        // The text is taken out of the reply now, because the alert waits until the sheet has
        // closed.
        FormSheet::closeSheetOf(this, true, [text = reply.msg()] { AlertUtils::ok(text); });
    };
    const auto endWaiting = [overlay] {
        if (overlay) overlay->hide();
    };
    // Asked twice, the shop still sends one mail.
    changeByGet("/index.php?com=customer&t=AddPre", params,
                {.done = close,
                 .refused = [](const Json& refusal) { AlertUtils::showTopWinMessage(refusal.errorMsg(), 5); },
                 .unknown = tellAnswerLost,
                 .always = endWaiting});
}
