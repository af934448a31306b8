#pragma once

#include <QSet>

#include "app/net/country.h"
#include "catalog/list/cate_style.h"
#include "catalog/tree/category_group.h"

class XSmartCate;

// The categories of the current language and what the app does with them. Any thread, but for opening lists.
class CateHandler {
public:
    // No when the language has no tree file; the former tree then stays.
    static bool initLangCateByKey(const QString& languageKey);
    // Nothing, after an error toast, for a document that is an error envelope.
    static Ref<CategoryGroup> sortCates(const Json& document);
    // Nothing before the first load and after a refused file.
    static Ref<CategoryGroup> kelbCates();
    // From the current tree; nothing when there is none.
    static Ref<CateNode> getCate(const QString& cateId);
    // Picture addresses by category id.
    static Json cateImgs();

    // Disabled categories stay so for the run, and are left out of the trees that are built afterwards.
    static void initDisabledCateFromIndexData(const Json& indexData);
    static bool isCateDisabled(const QString& cateId);
    static QSet<QString> disableCateIds();

    // The ids ("12,34" or "12-34") and all below them, up to the first id that the tree lacks.
    static QSet<QString> getCateIdWithChildCates(const QString& cateIds);
    static void getChildCateIds(const Ref<CateNode>& node, QSet<QString>& joined);
    // For "12,34"; unknown ids are skipped.
    static QList<Ref<CateNode>> getCateObjsByCateIds(const QString& cateIds);
    // "271" for ".../Phones-c-271.html", else "".
    static QString scanCateIdFromUrl(const QString& url);
    // "Electronics>Audio [12.34]".
    static QString getGACategoryDescription(const QString& cateId);

    // Product lists: cate_handler_lists.cpp
    static void openCateProds(const QString& cateId);
    // With three lists on the stack the third shows the category, in place of a fourth.
    static void openCate(const Ref<CateNode>& node);
    static void openCate(const Ref<XSmartCate>& smartCate);
    static CateStyle getCateStyle(const QString& cateId);
    static void saveCateStyle(const CateStyle& style);

    // The shop's list as last fetched; else the shipped one, while the shop is asked: cate_handler_countries.cpp
    static QList<Country> loadCountrysWithZones();
};
