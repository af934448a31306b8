#pragma once

// Reminds a customer, once for each installation, of the products that were saved for later: a banner at the bottom of
// the window, whose button opens them in a sheet. Main thread.
class SaveLaterHandler {
public:
    // A guest does not spend the one check; a request that fails does.
    static void checkSaveLaterFirstTime();
    static void showSaveLaterWin();
    static void tapCloseLater();
};
