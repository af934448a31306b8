#pragma once

// Asks the app store's advert service where the app was installed from, and reports the answer.
class iADHandler {
public:
    static void initIADData();
};
