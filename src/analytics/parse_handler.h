#pragma once

#include "platform/json/json.h"

class QDateTime;

// The remote error log, whose records leave one by one, three seconds apart and without the secrets of links.
// Also sets up the backend object store and asks for the cart reminder. Any thread.
class ParseHandler {
public:
    static void initOnStartup();

    static void saveDataMap(const Json& data, const QString& table);
    // A failed call. Transport errors and addresses outside the shop's domain are left out.
    static void saveErrLogDatas(const QString& api, const QString& errorString, const QString& errorCode,
                                const QDateTime& requestTime);
    // These two answer the record that was queued; a failed payment without a cart has none.
    static Json missPay(const Json& serverJson, const Json& cart, const QString& errorPlace);
    static Json saveRepayOrderInfo(const QString& orderIds, const Json& cart, const QString& payMethod);

    static void appendCommonInfos(Json& record);
    static void postInBackgroundThread(const Json& record);
    // Waits for the request.
    static void postData(const Json& record);

    // Once a day, for a cart that is not empty. Main thread.
    static void savePushShopcart();
};
