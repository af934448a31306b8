#pragma once

#include "demo/request.h"

struct DemoCurrency {
    static const QList<DemoCurrency>& all();
    static const DemoCurrency* find(const QString& code);
    // What the parameter "currency" asks for, else the app's cookie, else the dollar.
    static const DemoCurrency& of(const DemoRequest& request);

    // "US$1,234.50", "135,795JPY".
    QString format(double dollars) const;
    // The number that format() shows.
    double convert(double dollars) const;
    // What that number is worth in dollars. A sum of these shows as the sum of what each of them shows.
    double rounded(double dollars) const { return convert(dollars) / perDollar; }

    QString code;
    QString symbol;
    double perDollar = 1;
    bool hasCents = true;
    bool symbolLeads = true;
};

QString priceText(const DemoRequest& request, double dollars);
double roundedToCents(double dollars);
