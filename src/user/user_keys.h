#pragma once

// Where a customer's login and choices are kept between runs.
struct KeychainItem {
    static constexpr auto service = "KelbrinCom";

    static constexpr auto mail = "usermail";
    static constexpr auto password = "userpass";
    static constexpr auto unconfirmedPassword = "userpassnew";
    static constexpr auto loginType = "logintype";
    static constexpr auto facebookToken = "fbtoken";
    static constexpr auto valueScore = "userValues";
};

struct UserKey {
    static constexpr auto notAutoLogin = "notAutoLogin";
    // While she logs out, and the shop has not heard of it.
    static constexpr auto isLeaving = "isLeaving";
    static constexpr auto unseenPayment = "unseenPayment";
    static constexpr auto loginType = "logintype";
    static constexpr auto userId = "userid";
    // Who was logged in last, unless she has logged out.
    static constexpr auto lastCustomer = "lastCustomer";
    // She knows that she is logged out, so what is kept since then is a guest's.
    static constexpr auto hasBecomeGuest = "isGuest";
    static constexpr auto language = "userlanguage";
    static constexpr auto currency = "currency";
    static constexpr auto disableHttps = "disableHttps";
};
