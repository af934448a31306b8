/*
 * Draws a title field and a text box with room between them for the subclass, and publishes both
 * with the fields that the subclass adds. The form can be drawn again: drawIt() carries over what
 * was typed and raises a flag that makes the next appearance focus the title.
 */
#include "community/compose/text_post_form.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "community/compose/form_parts.h"
#include "toolkit/controls/floating_field.h"
#include "toolkit/controls/keyboard_scroll_view.h"
#include "toolkit/text/text_view.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"

void TextPostForm::viewDidAppear(bool animated) {
    PostForm::viewDidAppear(animated);
    // Clearing the flag keeps the focus from jumping to the title when the customer merely comes
    // back from another screen.
    if (std::exchange(isNewlyDrawn_, false)) textTitle_->focus();
}

QStringList TextPostForm::texts() const {
    return {typedIn(textTitle_), typedIn(textContent_)};
}

void TextPostForm::drawIt() {
    // Read before the fields are replaced below, or a new drawing would lose the text.
    const QString title = typedIn(textTitle_), content = typedIn(textContent_);
    textTitle_ = UIUtil::insertFloatTextFieldToRow(KQLanguage::get("TITLE"), container, 10);
    textTitle_->setIdentifier("PostTitle");
    textTitle_->setText(title);
    textTitle_->rtlToParent();

    const double y = drawBelowTitle(textTitle_->bottom() + 20);
    textContent_ = FormParts::addTextBox(*container, y, 200, KQLanguage::get(placeholderKey_));
    textContent_->setIdentifier("PostText");
    textContent_->setText(content);
    isNewlyDrawn_ = true;
}

void TextPostForm::doSubmit() {
    const QString title = textTitle_->text(), content = textContent_->text();
    if (TextUtil::isEmpty(title) || TextUtil::isEmpty(content)) return refuse("ERRMSG.POSTIMAGE.NEEDALL");
    Json fields{{"title", title}, {"content", content}};
    // The subclass says here where the topic belongs; the device id is set after that.
    fields.merge(placeFields());
    fields.set("uuid", ctx->user->deviceId);
    publish("/index.php?com=forum&t=postTopic", fields);
}
