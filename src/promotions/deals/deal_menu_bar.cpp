#include "promotions/deals/deal_menu_bar.h"

#include "app/core/kq_language.h"
#include "app/net/assumed.h"
#include "catalog/list/list_codes.h"
#include "platform/json/json.h"
#include "ui/widgets/brand_menu_box.h"

DealMenuBar::DealMenuBar(View& page, double y) : View({0, y, page.width(), barHeight}), page_(&page) {
    setBackground(Qt::white);
}

DealMenuBar::~DealMenuBar() = default;

void DealMenuBar::addCategoryMenu(double width, const Json& reply, const QString& chosenId,
                                  Callback<void(const QString&)> onChoose) {
    QStringList ids{""}, names{KQLanguage::get("ALL")};
    for (const Json& category : reply[Assumed::field("dealCategories")]) {
        ids.append(category.safeString("categories_id"));
        names.append(category.safeString("categories_name"));
    }
    addMenu(width, KQLanguage::get("MENU.CATE"), names, int(ids.indexOf(chosenId)))->onChoose =
        [ids, onChoose](const Json&, int index) { onChoose(ids.value(index)); };
}

void DealMenuBar::addSortMenu(double width, int chosen, Callback<void(int)> onChoose) {
    QStringList names;
    for (int index = 0; index < ListSort::count; ++index) names.append(ListSort::at(index).label);
    addMenu(width, KQLanguage::get("SORT"), names, chosen)->onChoose = [onChoose](const Json&, int index) {
        onChoose(index);
    };
}

// The first row narrows nothing, so the box bears its title then.
Ref<BrandMenuBox> DealMenuBar::addMenu(double width, const QString& title, const QStringList& names, int chosen) {
    const double x = boxes_.isEmpty() ? 0 : boxes_.last()->right();
    const auto box =
        addSubview(make<BrandMenuBox>(QRectF(x, 0, width, barHeight), chosen > 0 ? names.value(chosen) : title));
    box->addMenu(*page_.ref(), names, chosen);
    box->willToggle = {this, [this, own = boxes_.size()] {
                           for (qsizetype index = 0; index < boxes_.size(); ++index)
                               if (index != own) boxes_[index]->hideMenu();
                       }};
    boxes_.append(box);
    return box;
}
