#pragma once

#include "toolkit/pictures/image.h"
#include "toolkit/view/view.h"

class ShareHandler;

// Under the prices: the heart, and a button for each way of sharing the product.
class DetailActionBar : public View {
public:
    DetailActionBar(const Json& product, double y, bool isPredraw);

    // For the system's share sheet.
    Callback<Image()> sharedImage;

private:
    enum class Channel { WhatsApp, Facebook, Mail, System };

    void addShareButton(View& box, Channel channel, const QString& shareKey);
    void tapShareInline(Channel channel, const Ref<View>& button);
    void share(Channel channel, const Ref<View>& button);

    const Json product_;
    Ref<ShareHandler> shareHandler_;
};
