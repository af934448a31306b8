#pragma once

#include "platform/json/json.h"
#include "toolkit/lists/scroll_view.h"

class CateNode;
class RichText;

// The line under a product's name: its categories from the top down, its id, and the way back to the promotion page
// from which it was opened.
class CatePathView : public ScrollView {
public:
    CatePathView(const Json& product, const QString& edmUrl);

private:
    void drawIt(const QString& catePath);
    void addCrumb(const CateNode& category);
    Ref<Label> addLinkLabel(const RichText& text);
    void addHotBadge();
    void scrollToLastParts();

    void tapCatePathJump(const QString& cateId);
    void tapCatePathSKU();
    void tapEdmPage();

    QString idText_;
    QString edmUrl_;
    // In the order of reading.
    QList<Ref<View>> parts_;
    double end_ = 0;
};
