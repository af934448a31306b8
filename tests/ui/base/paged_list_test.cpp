/*
 * Plays the cloud for a PagedList and checks which page it asks for next and who hears the reply.
 * The loader handed to the list notes every request in asked, answer() finishes one by its
 * position there, and callbacks from noteAs() write what they hear into heard.
 */
#include "ui/base/paged_list.h"

#include "tests/support/platform_test.h"

namespace {

// Answers by hand, and like the shop's cache also after a cancel.
class Paging : public PlatformTest {
protected:
    struct Asked {
        int page;
        KQCloud::Finish finish;
        Ref<CloudFuture> future = make<CloudFuture>();
    };

    PagedList::Done noteAs(const QString& name) {
        return [this, name](const PagedList::Page& page) {
            heard.append(QString("%1 %2%3%4")
                             .arg(name)
                             .arg(page.number)
                             .arg(page.isFirst ? " first" : "", page.failed() ? " failed" : ""));
        };
    }
    // Calls a copy of the stored callback, because a listener may load the next page at once,
    // which appends to asked and can move its entries.
    void answer(int request, const Json& reply = {{"code", "00"}}) { KQCloud::Finish(asked.at(request).finish)(reply); }
    QList<int> askedPages() const {
        QList<int> numbers;
        for (const Asked& request : asked) numbers.append(request.page);
        return numbers;
    }

    QList<Asked> asked;
    QStringList heard;
    Ref<PagedList> pages = make<PagedList>([this](int page, const KQCloud::Finish& finish) {
        asked.append({page, finish});
        return asked.last().future;
    });

    void TearDown() override {
        pages = nullptr;
        asked.clear();
        PlatformTest::TearDown();
    }
};

TEST_F(Paging, AFailedPageIsAskedForAgain) {
    pages->loadFirst(noteAs("open"));
    answer(0, KQCloud::errorHttpJson());
    // Page 1 has just failed, so these replies go to page 1, page 2 and page 2 again: a failure
    // leaves the page number where it was.
    for (const Json& reply : {Json{{"code", "00"}}, KQCloud::errorJsonEmpty(), Json{{"code", "00"}}}) {
        pages->loadNext(noteAs("more"));
        answer(int(asked.size()) - 1, reply);
    }
    EXPECT_EQ(askedPages(), QList<int>({1, 1, 2, 2}));
    EXPECT_EQ(heard, QStringList({"open 1 first failed", "more 1 first", "more 2 failed", "more 2"}));
    EXPECT_EQ(pages->page(), 2);
}

TEST_F(Paging, RepliesFromBeforeANewStartAreDropped) {
    pages->loadFirst(noteAs("old"));
    answer(0);
    pages->loadNext(noteAs("old"));
    pages->loadFirst(noteAs("new"));
    EXPECT_TRUE(asked[1].future->isCancel);
    // Request 1 was for page 2 of the old start. Its late reply reaches no listener and does not
    // end the loading of request 2.
    answer(1);
    EXPECT_TRUE(pages->isLoading());
    answer(2);
    pages->loadNext(noteAs("new"));
    // After reset(7) the next page is 8, and it counts as first because it opens a new run.
    pages->reset(7);
    answer(3);
    pages->loadNext(noteAs("resumed"));
    answer(4);
    EXPECT_EQ(heard, QStringList({"old 1 first", "new 1 first", "resumed 8 first"}));
}

TEST_F(Paging, APageUnderWayIsNeitherSkippedNorAskedForTwice) {
    pages->loadFirst([this](const PagedList::Page& page) {
        noteAs("open")(page);
        pages->loadNext(noteAs("ahead"));
    });
    // Page 1 is still under way, so this call waits. Page 2 then goes out a single time and its
    // reply comes here; the "ahead" call from inside the first callback adds no request.
    pages->loadNext(noteAs("end of list"));
    EXPECT_EQ(askedPages(), QList<int>({1}));
    answer(0);
    answer(1);
    EXPECT_EQ(askedPages(), QList<int>({1, 2}));
    EXPECT_EQ(heard, QStringList({"open 1 first", "end of list 2"}));
}

TEST_F(Paging, ARequestThatTheScreenCancelledBlocksNothing) {
    pages->loadFirst(noteAs("before"));
    pages->loadNext(noteAs("waiting"));
    asked[0].future->cancel();
    // The cancel frees the list at once: page 1 is asked for again, and neither "before" nor
    // "waiting" hears the late reply.
    pages->loadNext(noteAs("after"));
    answer(0);
    EXPECT_TRUE(heard.isEmpty());
    answer(1);
    EXPECT_EQ(heard, QStringList({"after 1 first"}));
    EXPECT_EQ(askedPages(), QList<int>({1, 1}));
}

}  // namespace
