#pragma once

#include "toolkit/text/label.h"

// A label that shows a text of the table or a category's name, and follows the app's language.
class KelbLabel : public Label {
public:
    explicit KelbLabel(QRectF frame = {});

    void setLangableText(const QString& key);
    // From then on every key is translated to its variant for several lines when the language changes.
    void setMLineLangableText(const QString& key);
    void setLangableCateNameText(const QString& categoryId);

private:
    void onNotifyLangChange();
    void showCategoryName();

    QString langKey_;
    QString nodeId_;
    bool isMLine_ = false;
};
