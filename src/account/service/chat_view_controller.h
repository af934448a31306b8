#pragma once

#include "platform/queues/main_queue.h"
#include "routing/web/floating_web_page.h"

// The live chat, which floats above the screens. It shrinks to an icon that can be dragged and counts what arrives
// meanwhile. The context keeps it until it is closed.
class ChatViewController : public FloatingWebPage {
public:
    explicit ChatViewController(const QString& refererPage);
    ChatViewController(const QString& orderId, const QString& refererPage);

    void switchToMax();
    void switchToMinus();
    void tapClose();
    // Also once the page has come, or comes again.
    void setOrderIdToForm(const QString& orderId);

private:
    void drawIt();
    void loadChat();
    void offerReload();
    void drawTopBarMenus();
    void end();
    void endTyping() override;
    void markIcon(int count);

    void checkChatStatus();
    void getMsgCount(Callback<void(int)> completion);
    bool shouldLoad(WebView& view, const QUrl& url, WebNavigation kind, bool mainFrame) override;
    void didFinishLoad(WebView& view) override;
    void didFailLoad(WebView& view, const WebError& error) override;

    enum class State { Full, Icon, Closing };

    QString orderId_;
    const QString refererPage_;
    State state_ = State::Full;
    // The first load bears the referring page's address, and is no link to it.
    bool isForwarderDue_ = true;
    Ref<Label> badge_;
    Ref<View> failedPage_;
    Timer statusTimer_;
    // Not known until the page has answered.
    std::optional<int> countAtMinus_;
};
