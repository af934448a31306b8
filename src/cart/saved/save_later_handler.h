#pragma once

#include "platform/core/ref.h"

class ViewController;

// Reminds a customer, once for each installation, of the products that were saved for later: a banner at the bottom of
// the window, whose button opens them in a sheet. Main thread.
class SaveLaterHandler {
public:
    // Neither a guest spends the one check nor who has left the cart before the answer; a request that fails does.
    static void checkSaveLaterFirstTime(const Ref<ViewController>& cart);
    static void showSaveLaterWin();
    static void tapCloseLater();
};
