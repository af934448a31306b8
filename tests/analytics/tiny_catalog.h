/*
 * Gives tests a small category tree with smart categories above it. A fixture that overrides SetUp
 * has to call this one before it uses either.
 */
#pragma once

#include "catalog/tree/cate_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "platform/store/resources.h"
#include "tests/support/context_test.h"

// The categories 11 > 111 under the smart category -1, 22 under -2 and 33 under -3.
class TinyCatalogTest : public ContextTest {
protected:
    void SetUp() override {
        ContextTest::SetUp();
        Resources::replace("cate_filter_en-GB.json", R"({"code": "00", "result": [
            {"i": 11, "n": "Toys", "c": [{"i": 111, "n": "Kites"}]}, {"i": 22, "n": "Phones"}, {"i": 33, "n": "Hats"}]})");
        CateHandler::initLangCateByKey("en-GB");
        // The ids are written positive here but looked up negative, so 2 is found as -2.
        const Json smartCates = Json::parse(R"([{"i": 1, "c": [{"i": 11}]}, {"i": 2, "c": [{"i": 22}]},
                                                {"i": 3, "c": [{"i": 33}]}])");
        SmartCateHandler::setLoadedCate(smartCates, "1", "en-GB");
    }
};
