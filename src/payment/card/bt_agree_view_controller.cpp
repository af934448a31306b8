/*
 * Builds a form sheet from top to bottom and reports one choice. Each draw method returns the
 * bottom of its part, from which viewDidLoad places the next one and at last gets the height for
 * the sheet. cb_ holds the choice: tapLb turns it, and tapContinue reads it, closes the sheet and
 * passes it to onBTAgree.
 */
#include "payment/card/bt_agree_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "checkout/page/place_order_segment_view.h"
#include "platform/device/other_apps.h"
#include "platform/store/settings.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/overlays/form_sheet.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/check_box.h"

namespace {

constexpr QColor green{0x2a, 0xc8, 0x6d};
constexpr double margin = 10;

double innerWidth() {
    return Decoration::screenWidth() - 2 * margin;
}

// Leaves the margin above the rule and drops any fraction of its y: 69 gives 79.
Ref<View> addRule(View& page, double above) {
    return page.addLine(margin, int(above + margin), innerWidth(), 0.5, "#bbbbbb");
}

}  // namespace

void BTAgreeViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    topNavBar()->setHidden(true);
    // drawSeal runs first, as the innermost call. The seal ends at 69, its rule lies at 79 and the
    // brands fill 89 to 119. The second rule, at 129, is 0.5 high, so the save row fills 129.5 to
    // 169.5, the button 174 to 214, and the total is 224.
    const double brandsBottom = drawBrands(addRule(*view(), drawSeal())->y() + margin);
    const double saveBottom = drawSaveRow(addRule(*view(), brandsBottom)->bottom());
    totalHeight_ = drawContinue(int(saveBottom + 5)) + margin;
}

double BTAgreeViewController::drawSeal() {
    const auto box = view()->addSubview(make<View>(QRectF(margin, 8, innerWidth() + 4, 61)));
    box->addSubview(make<View>(QRectF(0, 0, 113, 61)))->setContents(Image::named("ic_mcafee_secure"), ContentMode::Fit);
    const auto note = addHtmlLabel(*box, {123, 0, box->width() - 133, 61}, "b15,#000000,line0,lh1.2,fitHeight",
                                   KQLanguage::get("BRAINTREE.VAULT"));
    // The note takes the height of its text, so it is centred only after that is known.
    note->setCenterY(box->height() / 2);
    note->setLinkStyle(KQUI::linkAttributes(14, {0xf5, 0x54, 0x85}));
    box->onTap(this, &BTAgreeViewController::tapSec);
    box->rtlChilds();
    return box->bottom();
}

double BTAgreeViewController::drawBrands(double y) {
    const auto row = view()->addSubview(make<View>(QRectF(margin, y, innerWidth(), 30)));
    double x = 0;
    for (const QString brand : {"vis", "mastercard", "amex", "discover", "diners"}) {
        row->addSubview(make<View>(QRectF(x, 0, 48, 30)))
            ->setContents(Image::named("ic_card_" + brand), ContentMode::Fit);
        // 48 for the picture and 10 for the gap: the five end at 4 * 58 + 48 = 280.
        x += 58;
    }
    row->rtlChilds();
    return row->bottom();
}

double BTAgreeViewController::drawSaveRow(double y) {
    const auto row = view()->addSubview(make<View>(QRectF(margin, y, innerWidth(), 40)));
    row->setBackground(Qt::white);
    cb_ = row->addSubview(CheckBox::withFrameGreen({0, 0, 40, 40}));
    cb_->setIdentifier("SaveCard");
    // The box starts ticked, so CONTINUE without another tap answers "1".
    cb_->setOn(true);
    lbVault_ = row->addLabel({40, 0, row->width() - 50, 38}, "14,#soft,line2", KQLanguage::get("BRAINTREE.TIPS"));
    lbVault_->setColor(green);
    lbVault_->onTap(this, &BTAgreeViewController::tapLb);
    row->rtlChilds();
    return row->bottom();
}

double BTAgreeViewController::drawContinue(double y) {
    const auto button = view()->addSubview(make<View>(QRectF(margin, y, innerWidth(), 40)));
    button->setBackground(green);
    button->setCornerRadius(4);
    button->addLabel({10, 10, button->width() - 20, 20}, "18,white,center", KQLanguage::get("CONTINUE.TO.PAY"));
    button->onTap(this, &BTAgreeViewController::tapContinue);
    return button->bottom();
}

void BTAgreeViewController::tapSec() {
    OtherApps::open("https://" + Settings::text("hosts.securitySeal") +
                    "/splash?form_file=fdf/splash.fdf&dn=" + Settings::text("hosts.web") + "&lang=en");
}

void BTAgreeViewController::tapLb() {
    // The event is logged before the box turns, so a ticked one gives YES2NO.
    KQAnalytics::logEvent(format("Save Payment %@", cb_->isOn() ? "YES2NO" : "NO2YES"));
    cb_->setOn(!cb_->isOn());
    lbVault_->setColor(cb_->isOn() ? green : ShopLook::soft);
}

void BTAgreeViewController::tapContinue() {
    // A second tap while the sheet is closing must not answer twice.
    if (std::exchange(isAnswered_, true)) return;
    // The callback and the choice are copied, as the closure runs after the sheet has closed and
    // must not need this screen.
    FormSheet::closeSheetOf(this, true, [tell = onBTAgree, saves = cb_->isOn()] { tell(saves ? "1" : "2"); });
}
