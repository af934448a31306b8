#include "ui/popups/pop_menu_handler.h"

#include <QUrl>

#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "platform/device/other_apps.h"
#include "platform/device/pasteboard.h"
#include "platform/text/links.h"
#include "routing/route_handler.h"
#include "toolkit/overlays/action_sheet.h"
#include "toolkit/overlays/popup_menu.h"
#include "toolkit/overlays/share_sheet.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/recognizer.h"
#include "ui/base/alert_utils.h"
#include "user/user_handler.h"

namespace {

void logChoice(const char* item) {
    KQAnalytics::logEvent("Popup_Text_Menu", item);
}

void tapLbCopy(const QString& text) {
    logChoice("Copy");
    Pasteboard::setText(text);
    AlertUtils::showTopWinMessage(KQLanguage::get("DONE"), 1);
    UserHandler::rateUserValue(1);
}

void tapLbShare(const QString& text) {
    if (TextUtil::isEmpty(text)) return;
    logChoice("Share");
    ShareSheet::show({.text = text});
    UserHandler::rateUserValue(1);
}

void tapLbTranslate(const QString& text) {
    logChoice("Translate");
    RouteHandler::openTranslateView(text);
    UserHandler::rateUserValue(1);
}

void openLink(const QString& url) {
    if (!RouteHandler::canHandelURLByString(url)) OtherApps::open(url);
}

void tapLbLinks(const QList<TextLink>& links) {
    logChoice("Link");
    if (links.size() == 1) return openLink(links.first().url);

    const auto sheet = make<ActionSheet>(KQLanguage::get("OPEN.LINK"));
    for (const TextLink& link : links) sheet->addAction(link.url, [url = link.url] { openLink(url); });
    sheet->setCancel(KQLanguage::get("CANCEL"));
    sheet->show();
}

}  // namespace

void PopMenuHandler::popLongTapLabelMenu(Recognizer& press) {
    const auto label = press.view().as<Label>();
    if (!label || press.state() != Recognizer::State::Began) return;

    // As it is read, also where it was written in HTML.
    const QString text = label->text();
    QList<PopupAction> items = {
        {KQLanguage::get("COPY"), [text] { tapLbCopy(text); }},
        {KQLanguage::get("SHARE"), [text] { tapLbShare(text); }},
        {KQLanguage::get("TRANSLATE"), [text] { tapLbTranslate(text); }},
    };
    if (const QList<TextLink> links = findLinks(text); !links.isEmpty())
        items.append({KQLanguage::get("LINKS"), [links] { tapLbLinks(links); }});
    PopupMenu::show(items, QRectF(press.location() - QPointF(10, 10), QSizeF(20, 20)));
}
