/*
 * Draws three sections, for language, kinds of newsletter and the reason for leaving, each with
 * its own choices and button. The sections are saved apart: a button sends only the choice above
 * it, under its own type. All three go through send(), which adds the address found in the
 * newsletter's link and the link itself, and shows what the shop answers.
 */
#include "account/service/unsubscribe_view_controller.h"

#include "account/service/marked_choices.h"
#include "analytics/statbox_tracker.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "platform/store/settings.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr auto subscriptionPath = "/index.php?com=unsubscribe&t=sub";

// The shop takes them as they are shown.
QStringList languages() {
    return {"English", "Portuguese", "Russian", "Panish", "French"};
}

// The order here is the order of the rows, and FrequencySave() looks entries up by row index. The
// customer sees the text behind textKey, while field and value are what the shop gets.
constexpr struct {
    const char* field;
    const char* value;
    const char* textKey;
} frequencies[] = {
    {"weekly", "Weekly Deals", "NEWSLETTER.WEEKLY"},
    {"special", "Special Offers", "NEWSLETTER.SPECIAL"},
    {"order", "Order/Account Notice", "NEWSLETTER.ORDER"},
};

// Decoding comes second, since a valid address may hold what looks like an escape.
QString addressIn(const QString& link) {
    // If the text before the @ is "a%41b", it is kept so, where decoding first would turn it into
    // "aAb".
    const QString raw = KelbString::intercept(link, "inp_3");
    if (TextUtil::isValidEmail(raw)) return raw;
    // The whole link is decoded before the search, so the parameter is also found when its name or
    // the signs around it were escaped.
    return KelbString::intercept(QUrl::fromPercentEncoding(link.toUtf8()), "inp_3");
}

}  // namespace

UnsubscribeViewController::UnsubscribeViewController(const QString& urlLink) : urlLink_(urlLink) {}

void UnsubscribeViewController::viewDidLoad() {
    KelbFlowsViewController::viewDidLoad();
    addLogo();
    drawUnsubscribeView();
    StatboxTracker::sharedIntance()->trackCall(subscriptionPath, className());
}

// Sections stand in the order they are added. The content height is fitted once, after the last of
// them.
void UnsubscribeViewController::drawUnsubscribeView() {
    const double width = view()->width();
    language_ = make<MarkedChoices>(width, MarkedChoices::Kind::One, languages());
    const auto saveLanguage = addSection(KQLanguage::get("NEWSLETTER.LANGUAGE"), language_, KQLanguage::get("SAVE"));
    saveLanguage->setIdentifier("SaveLanguage");
    saveLanguage->onTap(this, &UnsubscribeViewController::languageSave);

    QStringList kinds;
    for (const auto& frequency : frequencies) kinds.append(KQLanguage::get(frequency.textKey));
    frequency_ = make<MarkedChoices>(width, MarkedChoices::Kind::Any, kinds);
    const auto saveFrequency = addSection(KQLanguage::get("NEWSLETTER.FREQUENCY"), frequency_, KQLanguage::get("SAVE"));
    saveFrequency->setIdentifier("SaveFrequency");
    saveFrequency->onTap(this, &UnsubscribeViewController::FrequencySave);

    reason_ = make<MarkedChoices>(
        width, MarkedChoices::Kind::One,
        QStringList{KQLanguage::get("UNSUBSCRIBE.NO.DEALS"), KQLanguage::get("UNSUBSCRIBE.TOO.MANY"),
                    KQLanguage::get("UNSUBSCRIBE.DESIGN"), KQLanguage::get("UNSUBSCRIBE.BAD.DEAL")});
    addSection(format(KQLanguage::get("NEWSLETTER.END"), Settings::text("hosts.web")), reason_,
               KQLanguage::get("LABEL.UNSUBSCRIBE"))
        ->onTap(this, &UnsubscribeViewController::UnsubscribeSave);
    fitFlowsContentHeight();
}

// Lays the section out from top to bottom, each part measured from the one above. The choices must
// come with their final height, which MarkedChoices has once it is made. They are moved below the
// heading before their bottom is read for the button. Returns the button, so the caller can tie
// its own action to it.
Ref<Label> UnsubscribeViewController::addSection(const QString& heading, const Ref<MarkedChoices>& choices,
                                                 const QString& buttonTitle) {
    const Ref<View> section = addFlowContainer();
    const auto title = section->addLabel({10, 15, section->width() - 20, 0}, "b14,black,line0,fit", heading);
    title->rtlToParent();
    section->addSubview(choices)->setY(title->bottom() + 10);
    const auto button = section->addSubview(UIUtil::createFullWidthBtn(buttonTitle, int(choices->bottom()) + 10));
    section->setHeight(button->bottom() + 10);
    return button;
}

void UnsubscribeViewController::languageSave() {
    // Taking the first index needs no check, since a choice of kind One starts with a row chosen
    // and cannot lose it.
    send("language", {{"elanguage", languages().at(language_->chosen().first())}});
}

// Only ticked kinds are named. With the first and third rows ticked, the shop gets "weekly" and
// "order" and no "special". With none ticked the request still goes out, holding only the common
// fields.
void UnsubscribeViewController::FrequencySave() {
    Json wanted = Json::dict();
    for (const int index : frequency_->chosen()) wanted.set(frequencies[index].field, frequencies[index].value);
    send("email", wanted);
}

void UnsubscribeViewController::UnsubscribeSave() {
    // The shop's reasons count from 1 and the rows from 0, so the third row, index 2, is sent as
    // 3.
    send("unsubscribe", {{"unsubscribe_num", reason_->chosen().first() + 1}});
}

// Joins the fields common to all requests with those of the one choice. The overlay goes up as the
// request is made, and is taken down however it ends.
void UnsubscribeViewController::send(const QString& type, const Json& choice) {
    Json fields{{"email", addressIn(urlLink_)}, {"type", type}, {"sendedmark", "cc_reject"}, {"originUrl", urlLink_}};
    // Saving a choice again changes nothing.
    change(subscriptionPath, fields.merge(choice),
           {.done = [](const Json& reply) { AlertUtils::showMessage(reply.msg(), 5); },
            .refused = tellRefusal,
            .unknown = tellAnswerLost,
            .always = [hud = showHUD()] { hud->hide(); }});
}
