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
    // How she has left the app, for its next start. Older versions have kept only the first of these.
    //
    //                         notAutoLogin  lastCustomer  hasBecomeGuest
    // logged in               "0"           her id        -               `KQUser::isLoginDue` until the shop answers
    // logged out by the shop  "0"           her id        true            a guest; the stored login is tried again
    // logged out by herself   "1"           -             true            a guest
    static constexpr auto notAutoLogin = "notAutoLogin";
    // Whoever logs in next under another id is somebody else, and finds nothing of hers.
    static constexpr auto lastCustomer = "lastCustomer";
    // She knows it: what is kept since then is a guest's.
    static constexpr auto hasBecomeGuest = "isGuest";
    // While she logs out, and the shop has not heard of it.
    static constexpr auto isLeaving = "isLeaving";
    static constexpr auto unseenPayment = "unseenPayment";
    static constexpr auto loginType = "logintype";
    static constexpr auto userId = "userid";
    static constexpr auto language = "userlanguage";
    static constexpr auto currency = "currency";
    static constexpr auto disableHttps = "disableHttps";
};
