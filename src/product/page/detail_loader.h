#pragma once

#include "platform/core/callback.h"
#include "platform/json/json.h"

class KelbViewController;

// Fetches a product for its page: the static part, which is cached for a day, and the real-time part, both at once.
// The requests end with the screen.
class DetailLoader : public Counted {
public:
    DetailLoader(const Weak<KelbViewController>& screen, const QString& productId, const QString& warehouse);

    // The parameters of the card's address, which may be empty, tell the shop where the customer came from.
    void loadDatas(const QString& cardUrl);

    // One of these comes, once. Real-time values win over static ones.
    Callback<void(const Json& product)> onLoaded;
    Callback<void(const Json& failure)> onFailed;

    bool isLoading() const { return !staticReply_ || !realTimeReply_; }
    // The user's session count when it began: her prices are others than a guest's.
    int session() const { return session_; }
    QString memcacheURL() const { return memcacheURL_; }
    // The promotion page of the newsletter from which the product was opened, or "".
    QString edmMediumPackUrl() const { return edmMediumPackUrl_; }

private:
    Json originParams(const QString& cardUrl) const;
    void loadDatasCore(Json params);
    void onDetailDataLoaded();

    const Weak<KelbViewController> screen_;
    const QString productId_;
    const QString warehouse_;
    const int session_;
    QString memcacheURL_;
    QString edmMediumPackUrl_;
    std::optional<Json> staticReply_, realTimeReply_;
};
