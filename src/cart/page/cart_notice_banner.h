#pragma once

#include "toolkit/view/view.h"

// The shop's notice above the cart. Once closed it stays away until the shop sends another.
class CartNoticeBanner : public View {
public:
    static bool isWanted(const Json& notice);

    explicit CartNoticeBanner(const Json& notice);

    Callback<> onClose;

private:
    void tapText();
    void close();

    const Json notice_;
};
