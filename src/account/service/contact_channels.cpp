/*
 * Builds three rows, for mail, telephone and live chat, one below the other, and ties a tap to
 * each. For mail and telephone only the value text takes the tap, while the chat takes it on its
 * whole row. The rows share one column for their values, and the view grows with each row it gets.
 * A timer recolours the chat icon for a while after the view is made, then stops itself.
 */
#include "account/service/contact_channels.h"

#include "app/core/kq_language.h"
#include "platform/device/other_apps.h"
#include "platform/store/settings.h"
#include "routing/route_handler.h"
#include "routing/web/web_pages.h"
#include "toolkit/overlays/mail_composer.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr QColor chatGreen{0x5a, 0xbf, 0x41};
constexpr auto chatIcon = "ic_contactUs_liveChat";

// Does nothing where no mail can be sent. The composer opens with the address and subject filled
// in and an empty body.
void tapMail() {
    if (!MailComposer::canSend()) return;
    MailComposer::compose({Settings::text("service.mail"), KQLanguage::get("CUSTOMER.SERVICE"), {}});
}

// A phone asks by itself before it calls; for a desktop we do.
void tapPhone() {
    const QString number = Settings::text("service.phone");
    // The customer sees the number as it is set, but the link goes without its spaces: "12 34" is
    // dialled as "1234".
    const QString dialled = QString(number).remove(u' ');
    if (OtherApps::open("telprompt:" + dialled)) return;
    AlertUtils::confirm(number, [dialled] { OtherApps::open("tel:" + dialled); });
}

// The values stand below one another, beside the longest title.
double valueColumn() {
    // The column never starts further left than 120: with titles up to 70 wide it is 70 + 50, and
    // a title of 90.2 moves it to 91 + 50 = 141.
    double widest = 70;
    for (const char* key : {"EMAIL", "PHONE", "LIVE.CHAT"})
        widest = std::max(widest, textSize(KQLanguage::get(key), Font::bold(14)).width());
    return std::ceil(widest) + 50;
}

}  // namespace

ContactChannels::ContactChannels(double width, const QString& orderId) : View({0, 0, width, 10}), orderId_(orderId) {
    setCss("#page");
    addLineUp();
    addChannel("ic_contactUs_email", KQLanguage::get("EMAIL"), Settings::text("service.mail"),
               KQLanguage::get("CONTACT.RESPONSE"))
        .value->onTap([] { tapMail(); });
    addChannel("ic_contactUs_phone", KQLanguage::get("PHONE"), Settings::text("service.phone"),
               KQLanguage::get("CONTACT.OFFICE.TIME"))
        .value->onTap([] { tapPhone(); });
    chat_ = addChannel(chatIcon, KQLanguage::get("LIVE.CHAT"), KQLanguage::get("CHAT.NOW"),
                       KQLanguage::get("LIVE.CHAT.NEW.TIME"));
    chat_.icon->setContents(Image::named(chatIcon).tinted(chatGreen), ContentMode::Center);
    chat_.row->onTap(this, &ContactChannels::openLiveChat);
    blinking_ = MainQueue::every(2, this, [this] { blink(); });
}

ContactChannels::Channel ContactChannels::addChannel(const QString& icon, const QString& title, const QString& value,
                                                     const QString& note) {
    // The view's own height is where the next row begins, so it must be raised to the row's bottom
    // before another is added. The first row starts at the 10 given in the constructor.
    Channel channel{addSubview(make<View>(QRectF(0, height(), width(), 0)))};
    View& row = *channel.row;
    channel.icon = row.addSubview(make<View>(QRectF(10, 0, 30, 30)));
    channel.icon->setContents(Image::named(icon), ContentMode::Center);
    const double valueX = valueColumn();
    row.addLabel({40, 0, valueX - 45, 30}, "b14,#454545", title);
    channel.value = row.addLabel({valueX, 0, width() - valueX - 10, 30}, "12,#007dfa", value);
    row.setHeight(row.addLabel({40, 30, width() - 50, 0}, "12,#quiet,line0,fit", note)->bottom() + 8);
    row.rtlChilds();
    setHeight(row.bottom());
    return channel;
}

void ContactChannels::blink() {
    if (++blinks_ == 10) blinking_.stop();
    // Odd ticks are quiet and even ones green, but for the eighth, which takes the accent colour.
    // The tenth is even, so the icon rests in green once the timer has stopped.
    const QColor color = blinks_ == 8 ? ShopLook::accent : blinks_ % 2 == 1 ? ShopLook::quiet : chatGreen;
    chat_.icon->setContents(Image::named(chatIcon).tinted(color), ContentMode::Center);
}

void ContactChannels::openLiveChat() {
    UIUtil::aniClickDown(chat_.row);
    const QString path =
        orderId_.isEmpty() ? "/contact_us.html" : "/index.php?com=customer&t=orderInfo&orders_id=" + orderId_;
    // Both paths begin with a slash, so they replace whatever path the site's own address has.
    const QString page = QUrl(WebPages::mobileSite()).resolved(QUrl(path)).toString();
    MainQueue::after(0.1, this, [this, page] { RouteHandler::openLiveChatView(page, orderId_); });
}
