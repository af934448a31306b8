#include "ui/labels/kelb_label.h"

#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/text_util.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/category_group.h"
#include "platform/core/notifications.h"

KelbLabel::KelbLabel(QRectF frame) : Label(frame) {
    Notifications::observe(Notify::languageChange, this, &KelbLabel::onNotifyLangChange);
}

void KelbLabel::setLangableText(const QString& key) {
    langKey_ = key;
    setText(TextUtil::isEmpty(key) ? QString() : KQLanguage::get(key));
}

void KelbLabel::setMLineLangableText(const QString& key) {
    langKey_ = key;
    isMLine_ = true;
    setText(KQLanguage::getMLine(key));
}

void KelbLabel::setLangableCateNameText(const QString& categoryId) {
    nodeId_ = categoryId;
    showCategoryName();
}

void KelbLabel::onNotifyLangChange() {
    if (TextUtil::isNotEmpty(langKey_)) setText(isMLine_ ? KQLanguage::getMLine(langKey_) : KQLanguage::get(langKey_));
    if (TextUtil::isNotEmpty(nodeId_)) showCategoryName();
}

void KelbLabel::showCategoryName() {
    const auto tree = CateHandler::kelbCates();
    setText(tree ? tree->getCateName(nodeId_) : QString());
}
