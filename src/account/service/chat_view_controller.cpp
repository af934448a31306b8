/*
 * Keeps a live chat in a web view that lies over the screens, either in full or shrunk to an icon.
 * Building it loads the chat at once and starts a timer that runs checkChatStatus every 3 seconds.
 * That reads the page by script, to choose the buttons in full size and to count new messages for
 * the icon's badge. Script answers come later, so they are checked against state_ again on
 * arrival. Links that lead out of the chat are opened elsewhere by shouldLoad, and end() stops the
 * timer and lets go of the view.
 */
#include "account/service/chat_view_controller.h"

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/util/text_util.h"
#include "platform/device/other_apps.h"
#include "platform/store/settings.h"
#include "routing/links/link.h"
#include "routing/route_handler.h"
#include "routing/web/web_pages.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/controls/draggable.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "ui/base/load_failed_view.h"
#include "ui/style/decoration.h"
#include "user/kq_user.h"

namespace {

constexpr int commonGroup = 4;
constexpr int lowestLevelWithOwnGroup = 4;
constexpr auto readConversation = "document.getElementById('view-chat').innerHTML";

QString chatAccount() {
    return Settings::text("service.chatAccount");
}

QString chatAddress() {
    const KQUser& user = *IContext::getCtx()->user;
    // Both conditions must hold: level 5 with channel 7 asks for group 7, while level 3 with
    // channel 7, or level 5 with channel 0, falls back to the common group 4.
    const bool hasOwnGroup = user.vipChatChannel >= 1 && user.vipLevel >= lowestLevelWithOwnGroup;
    const QString address = format("https://%@/licence/%@/open_chat.cgi?groups=%i", Settings::text("hosts.liveChat"),
                                   chatAccount(), hasOwnGroup ? user.vipChatChannel : commonGroup);
    if (!user.isLogined) return address;
    // Encoded so that the customer's text can't break the query: "Ann & Bo" becomes
    // "Ann%20%26%20Bo".
    return address + format("&name=%@&email=%@", QString(QUrl::toPercentEncoding(user.nickname)),
                            QString(QUrl::toPercentEncoding(user.usermail)));
}

// Adds the chat mark to the page's own query: "a=1" becomes "a=1&chat=IosApp", and without a query
// the mark stands alone. With no page given, the mobile site takes its place.
QString refererFor(const QString& page) {
    QUrl address(TextUtil::isEmpty(page) ? WebPages::mobileSite() : page);
    address.setQuery((address.hasQuery() ? address.query(QUrl::FullyEncoded) + u'&' : QString()) + "chat=IosApp");
    return address.toString(QUrl::FullyEncoded);
}

// The agent is to see from which product or order the customer comes. The engine tells another host more than the
// origin only when the referring page allows it, so this text stands in for that page and leaves at once.
QString forwarderTo(const QString& address) {
    return "<meta name=referrer content=unsafe-url><script>location.replace(" + WebView::scriptText(address) +
           ")</script>";
}

bool isChatPage(const Link& link) {
    return link.isOn("liveChat") && link.path().startsWith(u"/licence");
}

// The files that were sent in a conversation would replace it.
bool staysInChat(const Link& link) {
    return link.isOn("liveChatDomain") && !(link.isOn("liveChatFiles") && link.path().startsWith(u'/' + chatAccount()));
}

}  // namespace

ChatViewController::ChatViewController(const QString& refererPage) : ChatViewController({}, refererPage) {}

ChatViewController::ChatViewController(const QString& orderId, const QString& refererPage)
    : orderId_(orderId), refererPage_(refererPage) {
    // Loads the chat too, so orderId_ and refererPage_ must be set before it.
    drawIt();
}

void ChatViewController::drawIt() {
    Draggable::of(this)->setKeptInsideParent(true);
    drawTopBarMenus();

    const QRectF page = bounds().adjusted(0, buttonSide + Decoration::hairline(), 0, 0);
    addPage(page, page.center());
    loadChat();

    Notifications::observe(Notify::copiedOrderId, this, &ChatViewController::setOrderIdToForm);
    statusTimer_ = MainQueue::every(3, this, [this] { checkChatStatus(); });
}

void ChatViewController::loadChat() {
    // Set before the load, because shouldLoad uses it up to let the next load in the main frame
    // pass unexamined.
    isForwarderDue_ = true;
    webView_->loadFetched(forwarderTo(chatAddress()), refererFor(refererPage_));
}

void ChatViewController::drawTopBarMenus() {
    const auto bar = addSubview(make<View>(QRectF(0, 0, width(), buttonSide)));
    bar->addLineDown();
    btnMinus_ = addButton(*bar, "ChatMinus", 0xf066, {this, &ChatViewController::switchToMinus});
    btnClose_ = addButton(*bar, "ChatClose", 0xf00d, {this, &ChatViewController::tapClose});
    btnClose_->setFrame(closeButtonFrame());
    btnMax_ = addButton(*bar, "ChatMax", 0xf27a, {this, &ChatViewController::switchToMax}, 24, {0x5a, 0xbf, 0x41});
    btnMax_->setAlpha(0);
    bar->addSubview(make<View>(QRectF(width() / 2 - 60, 0, 120, buttonSide)))
        ->setContents(Image::named("barLogoTrans.png"), ContentMode::Fit);
    badge_ = bar->addLabel({22, 8, 14, 14}, "7,white,#ff0000,center,7");
    badge_->setIdentifier("ChatBadge");
    badge_->setAlpha(0);
}

void ChatViewController::switchToMinus() {
    if (state_ != State::Full) return;
    state_ = State::Icon;
    // Forgets the old count first: until the new one arrives, markIcon has nothing to compare with
    // and shows no badge.
    countAtMinus_.reset();
    shrink();
    getMsgCount({this, [this](int count) { countAtMinus_ = count; }});
}

void ChatViewController::switchToMax() {
    if (state_ != State::Icon) return;
    state_ = State::Full;
    // While it is still shrinking, the icon has not been anywhere else.
    if (width() <= buttonSide + 1) rememberIconPlace();
    Draggable::of(this)->setEnabled(false);
    badge_->setAlpha(0);
    grow();
}

void ChatViewController::tapClose() {
    // The exchange makes a second tap do nothing. Closing is also final here, as both switches ask
    // for another state. Shrinking, fading and end() follow one after the other.
    if (std::exchange(state_, State::Closing) == State::Closing) return;
    const auto fadeOut = [this] { popAlphaHide({this, &ChatViewController::end}); };
    shrinkIntoCloseButton({this, fadeOut});
}

void ChatViewController::end() {
    removeFromSuperview();
    statusTimer_.stop();
    Ref<ChatViewController>& current = IContext::getCtx()->chatView;
    // Another chat may have taken the place meanwhile, and it must stay. This comes last, since it
    // may drop the last reference to this view.
    if (current.get() == this) current = nullptr;
}

void ChatViewController::endTyping() {
    if (const Ref<View> screens = superview()) screens->endEditing();
}

// Shows what has come since shrinking: 12 messages then and 15 now give a badge of 3. An answer
// that arrives after the chat was opened again is dropped, and so is a count that hasn't grown.
void ChatViewController::markIcon(int count) {
    if (state_ != State::Icon || !countAtMinus_ || count <= *countAtMinus_) return;
    badge_->setText(QString::number(count - *countAtMinus_));
    badge_->setAlpha(1);
}

void ChatViewController::checkChatStatus() {
    if (state_ == State::Icon) return getMsgCount({this, &ChatViewController::markIcon});
    const auto showButtons = [this](const Json& answer) {
        const QString html = answer.toText();
        IContext::debugLog("view-chat-html:" + html);
        if (state_ != State::Full) return;
        // The chat covers every screen, so one of the two ways out always shows.
        const bool hasEnded = html.contains(uR"(id="start-again")");
        btnMinus_->setAlpha(hasEnded ? 0 : 1);
        // An ended chat shows the closing button, and one with the welcome message hides it. With
        // neither in the page, as before it has loaded, the button stays as it was.
        if (hasEnded || html.contains(uR"(data-message-id="welcome_message")")) btnClose_->setAlpha(hasEnded ? 1 : 0);
    };
    webView_->run(readConversation, {this, showButtons});
}

void ChatViewController::getMsgCount(Callback<void(int)> completion) {
    webView_->run("document.getElementsByClassName('msg-text').length", [completion](const Json& count) {
        IContext::debugLog(format("chat-msg-count:%i", count.toInt()));
        completion(int(count.toInt()));
    });
}

// The id is kept as well as written into the form, so that didFinishLoad can fill it in again
// after a later load.
void ChatViewController::setOrderIdToForm(const QString& orderId) {
    orderId_ = orderId;
    webView_->run(R"(document.getElementById("container_3_3").value = )" + WebView::scriptText(orderId));
}

// Loads inside frames pass. In the main frame, pages of the chat stay here, while a link that
// RouteHandler takes, or another web page, opens in the app and the chat shrinks to uncover it.
bool ChatViewController::shouldLoad(WebView&, const QUrl& url, WebNavigation, bool mainFrame) {
    if (url.isEmpty()) return false;
    if (!mainFrame || std::exchange(isForwarderDue_, false)) return true;
    const Link link(url.toString(QUrl::FullyEncoded));
    IContext::debugLog("<chat>URL:" + link.text());
    const bool isRouted = !isChatPage(link) && RouteHandler::canHandelURLByString(link.text());
    if (!isRouted) {
        if (staysInChat(link)) return true;
        // A link of another kind, such as mailto, goes to another app, and only if takeTap agrees.
        // The comma makes the result false either way, and the chat keeps its size.
        if (!link.isWeb()) return webView_->takeTap() && OtherApps::open(link.text()), false;
        RouteHandler::openWebViewUrl(link.text());
    }
    switchToMinus();
    return false;
}

void ChatViewController::didFinishLoad(WebView&) {
    const auto fillIn = [this] {
        if (TextUtil::isNotEmpty(orderId_)) setOrderIdToForm(orderId_);
    };
    revealPage({this, fillIn});
}

// The conversation stays when only a link in it has failed, and is gone when its page has crashed.
void ChatViewController::didFailLoad(WebView&, const WebError& error) {
    if (error.code == WebError::cancelled) return;
    // It may have failed in a window over the conversation, which would answer in its place. One that waits for the
    // answer to a form only goes at a stop.
    webView_->stop();
    webView_->leaveWindow();
    // Where the page is gone, the script finds no such element and its answer is no text. An empty
    // conversation is still text and stays.
    webView_->run(readConversation, {this, [this](const Json& conversation) {
                                         if (!conversation.isText()) offerReload();
                                     }});
}

void ChatViewController::offerReload() {
    if (failedPage_) return;
    // checkChatStatus may have hidden this button while the chat was running.
    btnClose_->setAlpha(1);
    const auto reload = [this] {
        // Emptying the member lets a later failure offer the reload again.
        const Ref<View> failed = std::exchange(failedPage_, nullptr);
        // She may log in just after her tap.
        if (!failed) return;
        failed->removeFromSuperview();
        hidePage();
        loadChat();
    };
    failedPage_ = addSubview(make<LoadFailedView>(webView_->frame(), Callback<>(this, reload)));
}
