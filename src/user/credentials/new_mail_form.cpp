#include "user/credentials/new_mail_form.h"

#include "app/core/kq_language.h"
#include "toolkit/text/label.h"
#include "toolkit/touch/recognizer.h"
#include "ui/widgets/entry_field.h"
#include "ui/widgets/fix_ui_text_field.h"
#include "ui/widgets/ui_util.h"
#include "user/credentials/credentials.h"

NewMailForm::NewMailForm(QRectF frame, const QString& caption, const QStringList& explanations)
    : KeyboardScrollView(frame) {
    addLabel({10, 20, width() - 20, 30}, "15,black", caption + u':');
    newMail_ = UIUtil::insertTextFieldToRow("", this, 55);
    newMail_->setIdentifier("NewMail");

    double y = 110;
    for (const QString& explanation : explanations) {
        const auto label = addLabel({10, y, width() - 20, 0}, "14,#quiet,line0", explanation);
        label->autoHeight();
        y = label->bottom() + 20;
    }
    addSubview(UIUtil::createFullWidthBtn(KQLanguage::get("SAVE"), y))->onTap(this, &NewMailForm::tapSave);
    fitContent();
}

bool NewMailForm::isHalfWritten() const {
    return !newMail_->text().isEmpty();
}

void NewMailForm::tapSave(Recognizer& tap) {
    UIUtil::aniClickDown(tap.view());
    const QString mail = mailIn(*newMail_);
    if (!Credentials::checkNewMail(mail)) return;
    endEditing();
    onSave(mail);
}
