#pragma once

#include "catalog/tree/x_smart_cate.h"
#include "platform/json/json.h"

// The smart categories: shipped for each language, replaced when the shop names another version. Any thread.
class SmartCateHandler {
public:
    static constexpr auto shippedVersion = "20161116.1534";

    // After the category tree of that language. An empty version keeps the loaded one. For a version that was never
    // downloaded the shipped set stands in until the shop has answered.
    static void initSmartCatesJson(const QString& version, const QString& languageKey);
    static void setLoadedCate(const Json& records, const QString& version, const QString& languageKey);
    static void downRemoteCateDefines(const QString& version, const QString& languageKey);
    static QString genKey(const QString& version, const QString& languageKey);

    // All of these answer top entries.
    static QList<Ref<XSmartCate>> getRootSmartCates();
    // The one that holds a category of the tree; when none does, the first.
    static Ref<XSmartCate> getSmartCateBySubCateId(const QString& cateId);
    static Ref<XSmartCate> getSmartCateBySubCateIdCanReturnNull(const QString& cateId);
    // The one whose children have these ids, in this order. Links join them with "," or with "-".
    static Ref<XSmartCate> getSmartCateByFullCateQueryId(const QString& query);
    static Ref<XSmartCate> getSmartCateByTopCateId(const QString& cateId);
    static Ref<XSmartCate> getSmartCateBySid(int sid);
};
