#pragma once

#include <QMap>

#include "app/net/cloud_future.h"

struct ChangeEnds;

// The one client of the shop's API. A path carries its own "?"; one that begins with "http" is a whole address.
// With the parameter "AutoWeekCache", "AutoDayCache" or "AutoMemCache" set to "1", a GET keeps its successful reply
// and is answered from it the next time, unless nothing is in it.
class KQCloud {
public:
    // Gets the reply or an error envelope, on the main thread. Of a synchronous call it runs on the calling thread,
    // and not at all when the transfer failed.
    using Finish = Callback<void(const Json& reply)>;

    struct Upload {
        // JPEG files by field name.
        QMap<QString, QByteArray> photos;
        // From 0 to 1, on the main thread.
        Callback<void(double)> onProgress;
    };

    // These two wait for the reply.
    static Json get(const QString& path);
    static Json get(const QString& path, const Json& params);
    static Ref<CloudFuture> get(const QString& path, const Finish& finish);
    static Ref<CloudFuture> get(const QString& path, const Json& params, const Finish& finish);
    static Ref<CloudFuture> get(const QString& path, const Json& params, bool sync, const Finish& finish);
    // For what she looks at and nothing else: it may take a connection that has rested, and go out a second time when
    // nothing comes of that. All that belongs to a payment or a login goes by get().
    static Ref<CloudFuture> load(const QString& path, const Json& params, const Finish& finish);

    static Ref<CloudFuture> post(const QString& path, const Json& params, const Finish& finish,
                                 const Upload& upload = {});
    static Ref<CloudFuture> post(const QString& path, const Json& params, bool sync, const Finish& finish,
                                 const Upload& upload = {});

    // Every request that changes something at the shop, by POST or, where the shop wants it so, by GET. It belongs to
    // no screen, and so runs to its end.
    static Ref<CloudFuture> change(const QString& path, const Json& params, const ChangeEnds& ends,
                                   const Upload& upload = {});
    static Ref<CloudFuture> changeByGet(const QString& path, const Json& params, const ChangeEnds& ends);

    static Ref<CloudFuture> invoke(const QString& path, const Json& params, bool sync, bool post, const Finish& finish,
                                   const Upload& upload = {});
    // Handles of calls, and image views that may be loading.
    static void cancelFutures(const QList<Ref<Counted>>& futures);

    // A product's static and real-time data in one envelope.
    static Ref<CloudFuture> getProdJson(const QString& productId, const Finish& finish);
    // The static data alone; the options alone.
    static Ref<CloudFuture> getProdJsonOld(const QString& productId, const Finish& finish);
    static Ref<CloudFuture> getProdPoaInfo(const QString& productId, const Finish& finish);

    // These two are no texts for the customer: errorMsg() has one in her language for the first, and none for the
    // second.
    static constexpr auto lostConnection = "connection lost";
    static constexpr auto visitOver = "visit over";
    static Json errorHttpJson();
    // The same when no connection has come about.
    static Json errorUnsentJson();
    // For a change whose customer has logged out meanwhile: whoever is there now hears nothing of it.
    static Json errorVisitOverJson();
    static Json errorJson();
    static Json errorJson(const QString& body);
    static Json errorJsonEmpty();

    // No for the statistics and avatar services, whose failures are not worth reporting.
    static bool isShopApiUrl(const QString& url);
    // Hands the pop-up events of a reply to the promotions.
    static void preprocessJson(const Json& reply, const QString& path);
};
