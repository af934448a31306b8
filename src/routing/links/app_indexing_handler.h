#pragma once

class Image;
class Json;

// Puts products into the search of the device.
class AppIndexingHandler {
public:
    // Of what the system hands back when the customer taps such a product.
    static constexpr auto activityKind = "kelbrin.shop.spotlight";

    // Once a run for each product. The picture may be empty.
    static void addProdToAppIndexing(const Json& product, const Image& image);
};
