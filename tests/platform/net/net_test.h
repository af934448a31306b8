#pragma once

#include "tests/support/platform_test.h"
#include "tests/support/test_shop.h"

class NetTest : public PlatformTest {
protected:
    QString api(const QString& path) const { return shop.address("api", path); }

    TestShop shop;
};
