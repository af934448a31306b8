/*
 * Builds a scrolling menu of grey headings and tappable rows, each placed where the one before it
 * ended. lastY_ carries that place from row to row, so the order of the calls in viewDidLoad() is
 * the order on the screen. A tap pushes either a local help page or the contact form on the
 * navigation stack.
 */
#include "account/service/help_center_view_controller.h"

#include "account/service/contact_us_view_controller.h"
#include "app/core/kq_language.h"
#include "platform/store/settings.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"

SCREEN(HelpCenterViewController);

namespace {

// Heading rows have this height from the start. Menu rows use it for their arrow and line, as they
// have no height of their own yet when those are added.
constexpr double rowHeight = 50;

}  // namespace

void HelpCenterViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("HELP.CENTER"));
    scrollView_ = containerView()->addSubview(make<ScrollView>(containerView()->bounds()));
    const auto addPage = [this](const QString& title, const char* name) {
        // The action keeps only the pointer to the name, not a copy. That holds as long as callers
        // pass string literals, which live as long as the program.
        createJumpMenu(title, {this, [this, name] { viewInLocalHtml(name); }});
    };

    addGrayRow("Customer Service");
    createJumpMenu("Contact Us", {this, &HelpCenterViewController::doContactUs});
    addPage("Frequently Asked Questions", "AskQuestion");
    addPage("Points & Coupons", "Pay-2");
    addGrayRow("Payment & Shipping");
    addPage("Payment Methods", "Pay-1");
    addPage("Shipping Guide", "Pay-4");
    addGrayRow("Warranty & Return Policy");
    addPage("Our Guarantees", "Guara");
    addPage("Warranty and Returns", "Warranty-1");
    addPage("Clothing And Apparel", "Warranty-2");
    addPage("Mobile Phones", "Warranty-3");
    addPage("Electronic", "Warranty-4");
    addPage("Electric Unicycle/Balance Scooter", "Warranty-5");
    addGrayRow("Company");
    addPage("About " + Settings::text("hosts.web"), "Company-1");
    addPage("Terms And Conditions", "Company-2");
    addPage("Privacy Policy", "Company-3");
    // This must come after the last row, when lastY_ is the full height of the menu. A row added
    // later would lie beyond what can be scrolled to.
    scrollView_->setContentSize({scrollView_->width(), lastY_});
}

// Not tappable. The label runs from 5 to 50 and so ends with the row.
void HelpCenterViewController::addGrayRow(const QString& title) {
    const auto row = scrollView_->addSubview(make<View>(QRectF(0, lastY_, scrollView_->width(), rowHeight)));
    row->setCss("#page");
    row->addLabel({10, 5, row->width() - 20, 45}, "13,#7b7f82", title);
    row->addLineDown();
    row->rtlChilds();
    lastY_ = row->bottom();
}

// The row starts with no height and takes it from its content, so label, arrow and line have to be
// in it before resetViewHeight(). Only then does its bottom tell where the next row goes.
Ref<Label> HelpCenterViewController::createJumpMenu(const QString& title, const Action& action) {
    const auto row = scrollView_->addSubview(make<View>(QRectF(0, lastY_, scrollView_->width(), 0)));
    const auto label = row->addLabel({20, 10, row->width() - 50, 30}, "13,black", title);
    Decoration::addArrow(*row, {row->width() - 30, 0, 30, rowHeight}, Glyph::angleRight);
    UIUtil::addLine(row, rowHeight);
    UIUtil::resetViewHeight(row);
    row->rtlChilds();
    row->onTap(action);
    lastY_ = row->bottom();
    return label;
}

// Without a navigation stack the tap has no effect, and the same goes for doContactUs().
void HelpCenterViewController::viewInLocalHtml(const QString& name) {
    if (const auto stack = navigationController()) stack->push(WebViewController::withLocalHtml(name));
}

void HelpCenterViewController::doContactUs() {
    if (const auto stack = navigationController()) stack->push(make<ContactUsViewController>());
}
