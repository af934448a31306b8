#pragma once

// The places that Notify::centerNavTo asks the home screen for. The key of a menu row also names its picture, and with
// "_on" the highlighted one.
struct MenuKey {
    static constexpr auto login = "icn_login";
    static constexpr auto account = "icn_account";
    static constexpr auto home = "icn_home";
    static constexpr auto categories = "icn_cate";
    static constexpr auto orders = "icn_orders";
    static constexpr auto newsletter = "icn_edm";
    static constexpr auto hotCoupons = "ic_hotCoupons";
    static constexpr auto promotions = "icn_deal";
    static constexpr auto blog = "ic_blog";
    static constexpr auto barcode = "icn_barcode";
    static constexpr auto settings = "icn_setup";
    static constexpr auto contact = "icn_helpcenter";
    static constexpr auto tabletEdition = "icn_tryhd";
    static constexpr auto cart = "icn_cart2";
    static constexpr auto community = "icn_community";
    static constexpr auto wishList = "ic_wish";
    static constexpr auto history = "icn_history";
};
