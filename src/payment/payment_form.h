#pragma once

#include "platform/core/ref.h"

class ViewController;

// A card's form, the device's payment sheet or the page for instalments. It lies over the screen whose order it pays,
// which stays as long.
class PaymentForm {
public:
    static void present(const Ref<ViewController>& form);
    static bool isOpen();
    // When she logs out: it would stay above the home screen, with the card that she has typed.
    static void close();
};
