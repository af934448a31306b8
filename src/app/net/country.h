#pragma once

#include <QList>
#include <QString>

// A state or province.
struct Zone {
    QString nodeId;
    QString name;
    QString code;
    QString areaCode;
};

struct Country {
    QString description() const;

    QString nodeId;
    QString name;
    QString isoCode;
    // For dialling from abroad.
    QString areaCode;
    QList<Zone> zones;
};
