/*
 * Serves the help pages and forms: a live chat, the contact form, newsletter links and the pages
 * about VIP levels. The chat runs wholly in the script of its page, and the forms check their
 * fields and answer without storing anything. The pages are reached by path, the forms by method
 * name.
 */
#include "demo/records/language.h"
#include "demo/records/titled_page.h"
#include "demo/routes.h"

namespace {

// The agent answers two seconds later, so that an answer can arrive while the chat is an icon.
constexpr auto chatBody = R"html(
<style>
input { box-sizing: border-box; width: 100%; height: 44px; padding: 0 12px; border: 1px solid #ddd; border-radius: 12px;
        font: inherit }
.msg-text { width: fit-content; max-width: 80%; padding: 8px 12px; border-radius: 12px; background: #f2f2f7; color: #1c1c1e }
.mine { margin-left: auto; background: #ffe2cb }
</style>
<div id="view-chat">
<p data-message-id="welcome_message">Welcome! Is it about an order? Then give us its number.</p>
<input id="container_3_3" placeholder="Order number">
<button id="start" onclick="start()">Start the chat</button>
</div>
<script>
const chat = document.getElementById('view-chat');
function say(text, mine) {
    const line = document.createElement('p');
    line.className = mine ? 'msg-text mine' : 'msg-text';
    line.textContent = text;
    document.getElementById('lines')?.append(line);
    return line;
}
function start() {
    const order = document.getElementById('container_3_3').value;
    chat.innerHTML = '<div id="lines"></div><input id="words" placeholder="Your message">' +
        '<button id="send" onclick="send()">Send</button><button id="end" class="quiet" onclick="end()">End the chat</button>';
    say('Hello, this is Robin. How can I help' + (order ? ' with order ' + order : '') + '?');
}
function send() {
    const words = document.getElementById('words');
    if (!words.value) return;
    say(words.value, true);
    words.value = '';
    setTimeout(() => {
        say('').innerHTML = 'Thank you, I will look into it. Have you seen <a href="PRODUCT">this deal</a>?';
    }, 2000);
}
function end() {
    chat.innerHTML = '<p>The chat has ended.</p><button id="start-again" onclick="location.reload()">Start again</button>';
}
</script>)html";

// What the customer types goes through say() as textContent, so markup in it shows as plain text;
// innerHTML is kept for fixed texts. An answer still on its two-second timer when the chat ends
// finds no "lines" element, and the optional call drops it.
DemoReply chat(DemoCall& request) {
    // The script cannot know the address of the shop, so it is put in here. replace() changes
    // every "PRODUCT" in capitals, so the word must not be used elsewhere in the page.
    return titledPage("Live chat",
                      QString(chatBody).replace("PRODUCT", request.address("web", "/headphones-p-1001.html")));
}

// The text contains HTML, and it goes through translated() in one piece, tags included.
DemoReply contactPrompt(DemoCall& request) {
    const QString prompt = "We answer <b>within 24 hours</b>. For a question about an order, please name its number.";
    return success().set("msg", translated(prompt, request));
}

// The three fields are needed together, and one message covers whichever is missing. A field that
// holds just spaces counts as filled.
DemoReply contact(DemoCall& request) {
    const bool isWhole =
        !request.param("title").isEmpty() && !request.param("msg").isEmpty() && !request.param("email").isEmpty();
    return isWhole ? success() : refusal(translated("Please fill in all fields.", request));
}

// Works without a login, as the address comes with the link itself.
DemoReply subscription(DemoCall& request) {
    if (!request.param("email").contains(u'@')) return refusal("This link names no e-mail address.");
    // Any type other than "unsubscribe", even none, is answered as a saved choice.
    const bool isGone = request.param("type") == u"unsubscribe";
    return success(translated(isGone ? "You will get no more newsletters." : "Your choice is saved.", request));
}

DemoReply vipPage(DemoCall& request) {
    // Keyed by the full path. The levels and their credits are plain words here, so a change to
    // the levels has to be made in this text too.
    const QMap<QString, QPair<QString, QString>> pages = {
        {"/vip/prices.html", {"VIP prices", "Products with the VIP mark cost less from the level that they name."}},
        {"/vip/gifts.html",
         {"Gifts", "From time to time a gift waits at the top of your account. Tap it to get a coupon."}},
        {"/vip/points.html", {"More points", "The higher your level, the more points each order earns."}},
        {"/vip/service.html",
         {"Personal service", "From Platinum on, a team of its own answers you in the live chat."}},
        {"/vip/rules.html",
         {"Levels",
          "Orders and reviews earn credits: 100 for Bronze, 300 for Silver, 1,000 for Gold, "
          "3,000 for Platinum and 9,000 for Diamond."}}};
    // The route passes on everything below /vip/, so unknown paths do arrive. Without this test
    // the lookup below would give an empty title and text, and so a blank page.
    if (!pages.contains(request.path())) return DemoReply::notFound();
    const auto [title, text] = pages[request.path()];
    return titledPage(title, "<p>" + text + "</p>");
}

const PathRoute chatPage("liveChat", "/licence/*", chat);
const PathRoute vipPages("/vip/*", vipPage);
// The app sends these calls under "setting" and "unsubscribe", so they need tables apart from the
// "customer" ones.
const ComRoutes contactRoutes("setting", {{"contactUsApp", contactPrompt}, {"contactUs", contact}});
const ComRoutes newsletterRoutes("unsubscribe", {{"sub", subscription}});

}  // namespace
