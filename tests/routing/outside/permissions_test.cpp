/*
 * Serves a page from a faked https bank host, taps its button once and reads in the page's title
 * what the browser granted: copying after a tap, and nothing else that the page asks for.
 */
#include "platform/device/pasteboard.h"
#include "routing/web/web_view_controller.h"
#include "tests/support/app_test.h"
#include "tests/support/https_front.h"

namespace {

using Permissions = AppTest;

TEST_F(Permissions, APageMayCopyAnAccountNumberAndIsRefusedAllElseAtOnce) {
    HttpsFront::leadTo(shop);
    // The write that runs while the page loads has no tap behind it and has to fail, whereas the
    // click handler's write succeeds. A file picker found in window would add its name to the
    // answers and break the match.
    shop.replyText("/slip.html", R"(<button id=go>Copy</button><script>
        const {clipboard, geolocation} = navigator;
        const untapped = clipboard.writeText('DE00 0000').catch(() => 'not copied');
        document.querySelector('#go').onclick = async () => {
            const answers = [await untapped, await clipboard.writeText('DE89 3704').then(() => 'copied', String)];
            answers.push(await clipboard.readText().catch(() => 'not read'));
            answers.push(await new Promise(say => geolocation.getCurrentPosition(say, () => say('nowhere'))));
            answers.push(await Notification.requestPermission());
            answers.push(...['showOpenFilePicker', 'showSaveFilePicker'].filter(way => way in window));
            document.title = answers.join();
        })"
                                 "</script>");
    const auto screen = app.open<WebViewController>("https://pay.bank.example/slip.html");
    app.web().tap("#go");
    // The script sets the title after its last answer, so polling can't catch a half-finished
    // list.
    EXPECT_TRUE(eventually([&] { return screen->webView()->title() == "not copied,copied,not read,nowhere,denied"; }))
        << screen->webView()->title().toStdString();
    EXPECT_EQ(Pasteboard::text(), "DE89 3704");
}

}  // namespace
