/*
 * Checks how Resources finds texts, data and pictures by name, and how long a test's replacements
 * last. Files are put in place with Resources::replace() or taken away with hide(), and the
 * device's scale decides between the bitmaps of a picture. These changes and those made to
 * Settings hold until closeApp() ends the run.
 */
#include "platform/store/resources.h"

#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/store/settings.h"
#include "tests/support/platform_test.h"

namespace {

using ResourcesTest = PlatformTest;

TEST_F(ResourcesTest, OnlyAPlainFileNameFindsAnything) {
    EXPECT_TRUE(Resources::strings("nl-NL.lproj").isDict());
    const QString table = Resources::path("en.lproj", "json");
    ASSERT_NE(table, "");
    // A name with a folder in it finds nothing, even when it is the full path of a table that
    // exists.
    for (const QString& name : QStringList{"", ".", "..", "missing.json", "hosts.json", "../config/hosts.json",
                                           "../texts/en.lproj.json", "texts/en.lproj.json", table}) {
        EXPECT_FALSE(Resources::exists(name) || Resources::image(name)) << qPrintable(name);
        EXPECT_EQ(Resources::data(name), "");
    }
    EXPECT_TRUE(Resources::strings("zh.lproj").isAbsent());
}

TEST_F(ResourcesTest, APictureIsTheBitmapThatSuitsTheScreenElseItsSvg) {
    for (const char* file : {"both.png", "both@2x.png", "both.svg", "twin@2x.png", "drawn.v2.svg", "3.gif"})
        Resources::replace(file, "picture");
    // The columns are the name asked for, the screen's scale, the file expected and that file's
    // scale. At 1.5 the plain bitmap of both is taken, at 2 the one marked @2x. A name that
    // already says @2x keeps it at scale 1, and drawn.v2 is not cut at its dot.
    const std::tuple<const char*, double, const char*, double> cases[] = {{"both", 1.5, "both.png", 1},
                                                                          {"both.png", 2, "both@2x.png", 2},
                                                                          {"both@2x.png", 1, "both@2x.png", 2},
                                                                          {"twin", 1, "twin@2x.png", 2},
                                                                          {"drawn.v2.png", 2, "drawn.v2.svg", 1},
                                                                          {"drawn.v2", 2, "drawn.v2.svg", 1},
                                                                          {"drawn.v2@2x.jpg", 2, "drawn.v2.svg", 1},
                                                                          {"3.gif", 2, "3.gif", 1}};
    for (const auto& [name, screenScale, file, scale] : cases) {
        Device::current().scale = screenScale;
        EXPECT_EQ(Resources::image(name).path.section('/', -1), file) << name;
        EXPECT_EQ(Resources::image(name).scale, scale) << name;
    }
}

TEST_F(ResourcesTest, WhatATestPutsInPlaceEndsWithTheRun) {
    // Read before anything is replaced, to compare with after the run.
    const Json english = Resources::strings("en.lproj");
    const QString api = Settings::text("hosts.api"), web = Settings::text("hosts.web");
    ASSERT_NE(api, "");

    Resources::replace("en.lproj.json", R"({"OWN":"Mine"})");
    Resources::hide("de.lproj.json");
    Settings::setAll({{"hosts.api", "other.example"}});
    EXPECT_EQ(Resources::strings("en.lproj")["OWN"], "Mine");
    EXPECT_FALSE(Resources::exists("de.lproj", "json"));
    EXPECT_EQ(Settings::text("hosts.api"), "other.example");
    // Setting one key leaves the others as they were.
    EXPECT_EQ(Settings::text("hosts.web"), web);

    closeApp();
    EXPECT_EQ(Resources::strings("en.lproj"), english);
    EXPECT_TRUE(Resources::exists("de.lproj", "json"));
    EXPECT_EQ(Settings::text("hosts.api"), api);
}

}  // namespace
