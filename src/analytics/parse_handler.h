#pragma once

#include <QString>

class QDateTime;

// The remote error log. Any thread.
class ParseHandler {
public:
    static void saveErrLogDatas(const QString& api, const QString& errorString, const QString& errorCode,
                                const QDateTime& requestTime);
};
