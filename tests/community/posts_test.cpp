/*
 * Checks how forum lists are read from forums.json and how posts and replies turn raw JSON records
 * into titles, names, times and picture heights. The list tests replace the resource first and
 * then ask ForumsHandler; the post tests build their records by hand.
 */
#include "community/posts/forum_post.h"
#include "community/posts/forums_handler.h"
#include "platform/store/resources.h"
#include "tests/support/platform_test.h"

namespace {

using ForumList = PlatformTest;

TEST_F(ForumList, AForumInTwoGroupsIsListedInBothAndFoundInTheLater) {
    Resources::replace("forums.json", R"({"result": [
        {"gid": "1", "name": "First", "forums": [{"id": "7", "name": "Early"}, {"id": "8", "name": "Alone"}]},
        {"gid": "2", "name": "Bare", "forums": "none"},
        {"gid": "3", "name": "Last", "forums": [{"id": "7", "name": "Late"}]}]})");
    // Forum 7 stands in groups 1 and 3, and the later entry wins. The group whose forums are not a
    // list keeps its place, so the last group has index 2 and not 1.
    const KelbForum found = ForumsHandler::getForum("7").value();
    EXPECT_EQ(found.forumName, "Late");
    EXPECT_EQ(found.cateName, "Last");
    EXPECT_EQ(found.cateIdx, 2);
    EXPECT_EQ(ForumsHandler::groups()[0].forums[0].forumName, "Early");
    EXPECT_TRUE(ForumsHandler::groups()[1].forums.isEmpty());
    EXPECT_FALSE(ForumsHandler::getForum("0"));
}

TEST_F(ForumList, ADamagedFileHasNoForums) {
    Resources::replace("forums.json", "{");
    EXPECT_TRUE(ForumsHandler::groups().isEmpty());
    EXPECT_FALSE(ForumsHandler::getForum("40"));
}

TEST(ForumPosts, APictureWithoutATrueSizeGetsTheFallbackHeight) {
    // Heights are scaled to the width of 65 and cut to whole numbers: 65 * 300 / 400 = 48.75 gives
    // 48. The result stops at ten times the width, 650, and one that would be cut to 0 becomes
    // 200.
    const struct {
        Json width, height;
        int expected;
    } cases[] = {{400, 300, 48}, {"300", "400", 86}, {0, 300, 200},        {400, 0, 200},
                 {{}, {}, 200},  {400, -300, 200},   {1, 2000000000, 650}, {9000, 1, 200}};
    for (const auto& [width, height, expected] : cases)
        EXPECT_EQ(pictureHeightAt(65, {{"image_width", width}, {"image_height", height}}), expected);
}

TEST(ForumPosts, TitleAndNamesAreReadAsText) {
    const Json record{{"topic_title", "What&#39;s new &amp; good?"}, {"customers_nikename", "O&#39;Neil"}};
    EXPECT_EQ(ForumPost{record}.title(), "What's new & good?");
    EXPECT_EQ(ForumPost{record}.author(), "O'Neil");
    EXPECT_EQ(ForumReply{record}.author(), "O'Neil");
}

TEST(ForumPosts, AuthorAndTimeFallBackInOrder) {
    // An empty name and a time of 0 count as missing, so the next field is tried.
    Json record{{"customers_id", 77}, {"customers_nikename", ""}, {"topic_add_datetime", 0}, {"add_time", 1500}};
    EXPECT_EQ(ForumPost{record}.author(), "77");
    EXPECT_EQ(ForumPost{record}.addTime(), 1500);
    // The mail address is cut at the @. A post goes by customers_name here, while a reply takes
    // customers_nickname first.
    record.set("customers_name", "name@mail.example").set("customers_nickname", "Nick");
    EXPECT_EQ(ForumPost{record}.author(), "name");
    EXPECT_EQ(ForumReply{record}.author(), "Nick");
}

}  // namespace
