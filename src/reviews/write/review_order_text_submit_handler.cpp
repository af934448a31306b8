/*
 * Draws the two inputs of a written review and judges what they hold. The check and the getters
 * read the fields that drawIt() creates, so it has to run before them.
 */
#include "reviews/write/review_order_text_submit_handler.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "toolkit/text/text_view.h"
#include "ui/base/alert_utils.h"
#include "ui/widgets/fix_ui_text_field.h"
#include "user/kq_user.h"

void ReviewOrderTextSubmitHandler::drawIt() {
    const double width = box_->width() - 20;
    const auto title = box_->addSubview(make<FixUITextField>(QRectF(10, 5, width, 40)));
    title->setIdentifier("ReviewTitle");
    title->setPlaceholder(KQLanguage::get("TITLE"));
    title->setLeftView(make<View>(QRectF(0, 0, 5, 40)));
    title->returnKey = ReturnKey::Done;
    textTitle_ = title;
    box_->addLine(50, 10);

    textContent_ = box_->addSubview(make<TextView>(QRectF(10, 55, width, 120)));
    textContent_->setIdentifier("ReviewText");
    textContent_->setPlaceholder(KQLanguage::get("LABEL.POSTIMAGE.FEWWORDS"));
    for (const Ref<TextInput>& field : {textTitle_, textContent_}) {
        field->setFont(Font(14));
        field->capitals = Capitals::None;
    }
    box_->addGrayBand(textContent_->bottom());
    // The text ends at 55 + 120 = 175, which leaves 25 below it for the band.
    box_->setHeight(200);
    box_->rtlChilds();
}

bool ReviewOrderTextSubmitHandler::isDataLegitimacy() const {
    // The login comes first, so a guest with empty fields hears about the login alone: one call
    // shows one error at most.
    if (!IContext::getCtx()->user->isLogined)
        return AlertUtils::error(KQLanguage::get("ERRMSG.POSTIMAGE.NEEDLOGIN")), false;
    if (TextUtil::isEmpty(getPostTitle()) || TextUtil::isEmpty(getPostText()))
        return AlertUtils::error(KQLanguage::get("ERRMSG.POSTIMAGE.NEEDALL")), false;
    return true;
}

QString ReviewOrderTextSubmitHandler::getPostTitle() const {
    return textTitle_->text();
}

QString ReviewOrderTextSubmitHandler::getPostText() const {
    return textContent_->text();
}
