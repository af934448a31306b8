#pragma once

#include "toolkit/view/view.h"

class CartLine;

// Minus, the quantity of a line, and plus. Each change is sent at once, and until it is answered no other is taken.
class CartCountChanger : public View {
public:
    static constexpr double stepperHeight = 35;

    CartCountChanger();

    void updateCellModel(const Ref<CartLine>& line);

    void tapMinus();
    void tapPlus();
    void tapCountInputer();

private:
    Ref<Label> addStep(double x, const QString& sign, const char* identifier);
    bool isWaiting() const;
    void updateUIState();
    bool isMinusable() const;

    Ref<CartLine> line_;
    Ref<Label> minus_, plus_, count_;
    Ref<View> middle_;
};
