#pragma once

#include "toolkit/overlays/touch_shield.h"

class CodSendButton;
class ProgressOverlay;
class Recognizer;
class TextField;
struct PlaceOrderRecord;

// The sheet on which the customer confirms a phone number with a code that comes by SMS.
class CodMessageHandler : public TouchShield {
public:
    explicit CodMessageHandler(const PlaceOrderRecord& record);

    // Told once, when the sheet closes: yes only right after a code was confirmed.
    void setSuccessStateBlock(Callback<void(bool isConfirmed)> block) { successStateBlock_ = block; }
    void showWin(const Ref<View>& host);
    void closeWin(bool isConfirmed);

    void touchesEnded(const Touch& touch) override { endEditing(); }

protected:
    void layoutSubviews() override;

private:
    double drawTexts();
    void drawPhoneRow(double y, const PlaceOrderRecord& record);
    void drawCodeBox(double y);
    void drawBottomBar();
    // An empty text removes the line.
    void drawErrorMessage(const QString& text);
    void showRefusal(const Json& refusal);

    bool checkPhone();
    void codSendMessage();
    void removeErrorMessage();
    void confirmCode(Recognizer& tap);
    // Otherwise she is told of the failure.
    void lookWhetherVerified(const Json& failure);
    bool isWaiting() const;
    Ref<ProgressOverlay> showWait();

    Ref<View> maskView_, messageView_, codCodeView_, bottomView_;
    Ref<TextField> phoneField_, codeField_;
    Ref<CodSendButton> countDownLb_;
    Ref<Label> errorLabel_;
    Callback<void(bool)> successStateBlock_;
    bool isOpen_ = false;
    Weak<ProgressOverlay> wait_;
    // The answer to a code was lost, or not waited for.
    bool mayBeVerified_ = false;
};
