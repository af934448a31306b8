/*
 * Holds the state of a product list request and turns it into a path and parameters. Choices from
 * the filter model are copied in first, then the parameters of the first page are built, and each
 * page's request is derived from those. The sort order stays an index until that last step.
 */
#include "catalog/list/prod_list_query.h"

#include "app/util/app_utils.h"
#include "app/util/text_util.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/list/list_codes.h"
#include "user/currency/currency_handler.h"

void ProdListQuery::takeChoices(const CateNewestModel& model) {
    // A model without a category leaves the current target alone, so a search stays a search and
    // only its choices change.
    if (TextUtil::isNotEmpty(model.currentQueryCateId)) {
        cateId = model.currentQueryCateId;
        // Chosen within a search, it takes the word's place.
        mode = Mode::Category;
        keyword.clear();
    }
    sort = model.lastSelectOrder;
    warehouse = model.lastSelectWarehouse;
    filterJson = model.filterJson;
    minPrice = model.lastMinPrice;
    maxPrice = model.lastMaxPrice;
    isClearance = model.isClearance;
    isDiscount = model.isDiscount;
    isShipInHour = model.isShipInHour;
    isPresale = model.isPresale;
    checkActivity = model.checkActivity;
    // Noted together with the price texts, because the bounds mean nothing without the currency
    // they were typed in.
    priceCurrency = CurrencyHandler::usingCurrencyName();
}

QString ProdListQuery::path() const {
    switch (mode) {
        case Mode::Category: return "/cdn.html?com=cate&t=showFilterProduct";
        case Mode::Search: return "/cdn.html?com=search&t=getSearchData";
        case Mode::NewArrivals: return "/index.php?com=index&t=getNewarrival";
        case Mode::TopSellers: return "/index.php?com=index&t=getTopSellers";
    }
    return {};
}

Json ProdListQuery::params() const {
    Json params = {{"page", 1}, {"sort", sort}, {"pfrom", minPrice}, {"pto", maxPrice}};
    if (mode != Mode::NewArrivals) params.set("cate_id", cateId);
    // A search sends its word in place of the attribute filter, so a filter held by the query does
    // not reach the request in that mode.
    if (mode == Mode::Search)
        params.set("keyword", keyword);
    else
        params.set("filter", filterJson);
    // Index 0 and unknown indexes have no request value and leave the parameter out.
    if (const QString code = ListWarehouse::at(warehouse).requestValue; !code.isEmpty()) params.set("warehouse", code);

    if (isFilterable()) {
        params.merge({{"clearance", isClearance},
                      {"catDiscount", isDiscount},
                      {"catShip24hours", isShipInHour},
                      {"catPreorder", isPresale}});
        AppUtils::appendLanguage(params);
    } else {
        AppUtils::appendLangCurrency(params);
    }

    // Added after the parameters above, so an activity whose keyword equals one of their names
    // replaces that value.
    activityParams(params);
    return params.set("AutoDayCache", "1");
}

void ProdListQuery::activityParams(Json& params) const {
    // The parameter name comes from the activity itself, not from its key in the dictionary.
    for (const auto& [key, activity] : checkActivity.entries())
        params.set(activity.safeString("filter_keyword"), activity.safeString("activityID"));
}

Json ProdListQuery::pageParams(Json firstParams, int page) {
    // Translates the index for the shop: index 5 is sent as 7. The parameters were passed by
    // value, so the caller's set keeps the index and page 1 for the next call.
    const int sortValue = ListSort::at(firstParams.intValueForKey("sort")).requestValue;
    return firstParams.set("page", page).set("sort", sortValue);
}
