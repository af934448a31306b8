#pragma once

#include "toolkit/controls/keyboard_scroll_view.h"

class TextField;

// A field for a new e-mail address, explanations and SAVE.
class NewMailForm : public KeyboardScrollView {
public:
    NewMailForm(QRectF frame, const QString& caption, const QStringList& explanations);

    bool isHalfWritten() const;

    // Only with an address that has passed the checks.
    Callback<void(const QString& mail)> onSave;

private:
    void tapSave(Recognizer& tap);

    Ref<TextField> newMail_;
};
