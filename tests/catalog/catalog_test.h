#pragma once

#include "catalog/tree/cate_handler.h"
#include "platform/store/resources.h"
#include "tests/support/context_test.h"
#include "tests/support/test_kits.h"

// A context in which a test lays out its own small category tree.
class CatalogTest : public ContextTest {
protected:
    static void loadTree(const QByteArray& records) {
        Resources::replace("cate_filter_en-GB.json", R"({"code": "00", "result": )" + records + "}");
        ASSERT_TRUE(CateHandler::initLangCateByKey("en-GB"));
    }

    static QString reportedErrors() {
        Json errors = Json::list();
        for (const Json& error : TestKits::asked("crash.error")) errors.append(error);
        return errors.serialize();
    }
};
