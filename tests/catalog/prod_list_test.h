#pragma once

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/list/category_prods_view_controller.h"
#include "platform/core/notifications.h"
#include "tests/support/app_test.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/paged_products.h"
#include "ui/cells/prod_cell.h"
#include "user/user_keys.h"

// The app with a product list on top.
class ProdListTest : public AppTest {
protected:
    using Mode = CategoryProdsViewController::ListMode;

    // Both fill three pages of the demo shop.
    static constexpr auto electronics = "1729";
    static constexpr auto homeAndGarden = "1696";
    static constexpr auto categoryPath = "/cdn.html?com=cate&t=showFilterProduct";
    static constexpr auto searchPath = "/cdn.html?com=search&t=getSearchData";
    static constexpr auto colourFilter = R"([{"filter_id":"12","filter_value_id":["345","346"]}])";

    static QString pagePath(int page) { return QString("%1&page=%2").arg(categoryPath).arg(page); }

    // A page of products that have nothing but an id, a name and a price.
    static Json pageOf(int firstId, int count = 10) {
        Json rows = Json::list();
        for (int id = firstId; id < firstId + count; ++id)
            rows.append({{"products_id", id}, {"products_name", QString("Thing %1").arg(id)}, {"final_price", 5}});
        return success(rows);
    }

    void startIn(const QString& language) { app.start({.userDefaults = {{UserKey::language, language}}}); }
    Ref<CategoryProdsViewController> open(const QString& target, Mode mode = Mode::Category) {
        return app.open<CategoryProdsViewController>(target, mode);
    }
    // For a screen that was prepared before.
    void push(const Ref<CategoryProdsViewController>& screen) {
        IContext::getCtx()->rootNavController->push(screen, false);
        app.settle();
    }

    Ref<CategoryProdsViewController> screen() { return app.top<CategoryProdsViewController>(); }
    Ref<PagedProducts> list() { return app.find<PagedProducts>("ProductList"); }

    // As the bar and the filter window do.
    void choose(const std::function<void(CateNewestModel&)>& change) {
        const Ref<CateNewestModel> model = screen()->cateNewestModel();
        change(*model);
        Notifications::post(Notify::cateFilterReload, model);
        app.settle();
    }

    void scrollTo(double y) {
        list()->setContentOffset({0, y});
        app.settle();
    }
    // Without pulling beyond it.
    void nearEnd() { scrollTo(list()->contentSize().height() - list()->height() - 150); }

    // The ids of all rows; "links" for a row of related links.
    QStringList listed() {
        QStringList ids;
        for (int index = 0; index < list()->count(); ++index) {
            const auto cell = list()->itemCell(*list(), index).as<ProdCell>();
            ids.append(cell ? cell->prodId : "links");
        }
        return ids;
    }
    QString askedPages(const QString& path = categoryPath) {
        QStringList pages;
        for (const DemoRequest& request : shop.requests(path)) pages.append(request.param("page"));
        return pages.join(u' ');
    }
    static bool isReported(const QString& event) {
        return std::ranges::any_of(TestKits::asked("facebook.logEvent"),
                                   [&](const Json& logged) { return logged["name"].toText() == event; });
    }
};
