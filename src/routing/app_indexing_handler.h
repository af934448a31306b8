#pragma once

class Image;
class Json;

// Puts products into the search of the device.
class AppIndexingHandler {
public:
    static void addProdToAppIndexing(const Json& product, const Image& image);
};
