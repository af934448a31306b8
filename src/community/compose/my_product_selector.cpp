#include "community/compose/my_product_selector.h"

#include "account/products/my_buyed_view_controller.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"

Ref<MyProductSelector> MyProductSelector::addWithCaptions(View& page, double y, const Json& product,
                                                          const QString& above, const QString& below) {
    const double width = page.width() - 20;
    page.addLabel(QRectF(10, y, width, 20), "14,#000000", above);
    const auto selector = page.addSubview(make<MyProductSelector>(product, QRectF(10, y + 30, width, 30)));
    page.addLabel(QRectF(10, y + 70, width, 20), "14,#000000", below);
    return selector;
}

MyProductSelector::MyProductSelector(const Json& product, QRectF frame) : View(frame), prodObj_(product) {
    setIdentifier("PostProductSelector");
    onTap(this, &MyProductSelector::tapSelector);
    drawIt();
}

void MyProductSelector::drawIt() {
    removeAllSubviews();
    if (prodObj_.isDict()) {
        border(1, QColor(0xff, 0xe2, 0xcb), 4);
        setBackground(QColor(0xff, 0xf7, 0xea));
        addLabel(QRectF(10, 0, width() - 120, height()), "13,#826755,left", prodObj_.kq_productName());
        addLabel(QRectF(width() - 100, 0, 80, 28), "13,#ff925E,left", prodObj_.safeString("products_price"))
            ->autoFontSize();
    } else {
        border(1, Decoration::hairlineColor, 4);
        setBackground(QColor(0xf1, 0xf5, 0xf7));
        addLabel(QRectF(10, 0, width() - 20, height()), "13,#000000,left", KQLanguage::get("LABEL.MYPROD.TOPDESC"));
    }
    UIUtil::addArrow10(this);
    rtlChilds();
}

void MyProductSelector::tapSelector() {
    if (!IContext::getCtx()->user->isLogined) return AlertUtils::alert(KQLanguage::get("MSG.MUST.LOGIN"));
    const auto take = [this](const Json& product) {
        prodObj_ = product;
        drawIt();
        onProdSelected(product);
    };
    const auto picker = make<MyBuyedViewController>(prodObj_.safeString("products_id"));
    picker->onProdSelected = {this, take};
    IContext::getCtx()->rootNavController->push(picker);
}
