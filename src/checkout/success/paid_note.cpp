/*
 * Builds the paid message from the payment reply and, apart from that, can log in a customer from
 * it. The constructor stacks title, message and button: the message's height is fitted to its
 * text, the button goes below it, and the button's bottom gives the view's height. takeCustomer is
 * static and needs no view, so the caller decides when the login happens.
 */
#include "checkout/success/paid_note.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/text_util.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"
#include "user/kq_user.h"

namespace {

constexpr QColor green{0x3b, 0xc6, 0xa5};
constexpr QChar checkCircle{0xf058};
constexpr double margin = 20;

constexpr auto boletoNote =
    "Seu pedido de compra foi realizado! \n"
    "Pague agora seu Boleto Bancário para agilizar a confirmação do seu pedido. :)\n\n"
    "As informações sobre o seu pedido e uma cópia do Boleto Bancário foram enviadas para seu e-mail cadastrado. "
    "Obrigado pela sua preferência em comprar na Kelbrin!";

}  // namespace

PaidNote::PaidNote(const Json& payResult, const Callback<>& onOrderList, const Callback<void(const QString&)>& onLink)
    : View(QRectF(0, 0, Decoration::screenWidth(), 0)) {
    drawTitle();
    const auto message = drawMessage(payResult);
    // With an empty onLink the links must stay dead, as the handler below calls it unchecked.
    message->setUserInteraction(bool(onLink));
    message->onLink = [onLink](Label&, const QString& target) { onLink(target); };
    const auto button = addLabel({margin, message->bottom() + margin, width() - 2 * margin, 40},
                                 {14, "white", green, 2, "center"}, KQLanguage::get("VIEW.ORDER.LIST"));
    button->onTap([onOrderList] { onOrderList(); });
    setHeight(button->bottom());
}

void PaidNote::drawTitle() {
    const auto mark = Decoration::addGlyph(*this, {50, 10, 50, 40}, checkCircle, 30, green);
    const auto title = addLabel({100, 10, width() - 100, 40}, "16,black", KQLanguage::get("LABEL.SHOPCART.PAYSUCCESS"));
    // Centres glyph and title as one: at width 320 with a title of 150, the glyph starts at (320 -
    // 150 - 50) / 2 = 60 and the title at 110.
    mark->setX((int(width()) - title->autoMaxWidth(300) - 50) / 2);
    title->setX(mark->right());
    rtlChilds();
}

Ref<Label> PaidNote::drawMessage(const Json& payResult) {
    // The older payment sheet has a name of its own for this method.
    const bool isBoleto = payResult.intValueForKey("ocean_boleto") == 1 || payResult.intValueForKey("boleto") == 1;
    QString text = payResult.safeString("display_msg");
    if (TextUtil::isEmpty(text)) text = KQLanguage::get("LABEL.SHOPCART.ORDERSUCCESS");

    const auto message = addSubview(make<HtmlLabel>(QRectF(margin, 60, width() - 2 * margin, 50)));
    message->setCss("12,#quiet,lh1.5,line0");
    message->setAlignment(isBoleto ? Alignment::Left : Alignment::Center);
    // For this method the fixed text wins even over display_msg.
    message->setHtml(isBoleto ? QString(boletoNote) : text);
    message->setHeight(message->sizeThatFits(message->size()).height());
    return message;
}

void PaidNote::takeCustomer(const Json& payResult) {
    const Ref<KQUser> user = IContext::getCtx()->user;
    // Someone already logged in is left alone, and a reply without a user id logs nobody in.
    if (user->isLogined || TextUtil::isEmpty(payResult.safeString("userid"))) return;
    // Filled first, so that listeners to the login find the new properties.
    user->fetchProperties(payResult);
    Notifications::post(Notify::userLogined, Json());
}
