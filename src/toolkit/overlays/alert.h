#pragma once

#include <optional>

#include "toolkit/overlays/popup.h"

class Label;
class ScrollView;
class TextField;

// A message with buttons, in a window of its own. It is taken off first, then the handlers run. Of several only the
// newest is seen.
class Alert : public Popup {
public:
    // The cancel button has index 0, the others 1, 2 …, also when an empty title leaves the cancel button out.
    static Ref<Alert> show(const QString& title, const QString& message, const QString& cancelTitle,
                           const QStringList& otherTitles = {}, Callback<void(int index)> onChoice = {});

    Alert(const QString& title, const QString& message);

    // All of these come before show(). An action may hold the field, but not the alert.
    void addAction(const QString& title, Callback<> action = {}, ActionStyle style = ActionStyle::Default);
    void addCancel(const QString& title, Callback<> action = {}) { addAction(title, action, ActionStyle::Cancel); }
    Ref<TextField> addField(const QString& text = {});
    // Above the title, in the size given, as far as there is room.
    void setContent(const Ref<View>& view);
    void setPicture(const Image& picture, QSizeF size);
    void setTint(QColor tint) { tint_ = tint; }
    // Of the card and its buttons.
    void setRounding(double radius) { rounding_ = radius; }
    // Such a tap runs no action.
    void setClosesOnTapOutside(bool closes) { closesOnTapOutside_ = closes; }

    void show();

protected:
    QRectF arrangeCard(QRectF room) override;
    void didTapOutside() override;
    void willLeave() override;

private:
    void addButtons();
    void takeFirstAction();
    double arrangeBody(double width);
    double buttonsHeight(double width) const;
    bool buttonsShareRow(double width) const;
    void arrangeButtons(QRectF place);

    Ref<ScrollView> body_;
    Ref<View> content_;
    QSizeF contentSize_;
    Ref<Label> title_, message_;
    Ref<TextField> field_;
    QList<PopupAction> actions_;
    QList<Ref<Button>> buttons_;
    QColor tint_;
    std::optional<double> rounding_;
    bool closesOnTapOutside_ = false;
};
