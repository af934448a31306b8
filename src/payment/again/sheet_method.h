#pragma once

#include <QList>
#include <QString>

// A way to pay for which the payment sheet has a row.
struct SheetMethod {
    // In the order of their rows.
    static const QList<SheetMethod>& all();

    bool isSecondSupplier() const { return code != gateCode; }

    QString code;
    // By this code the host's gate, the statistics and the shop's tips know both suppliers of a method.
    QString gateCode;
    QString identifier;
    // In the breadcrumb.
    QString name;
    // Of the pay result, for a method that is paid in a web page.
    QString successKey;
};
