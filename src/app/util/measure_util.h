#pragma once

#include <QString>
#include <source_location>

// A stopwatch in whole seconds for debug runs. Measurements must not overlap.
class MeasureUtil {
public:
    using Caller = std::source_location;

    static void startTimeMeasure();
    static void endTimeMeasure(Caller caller = Caller::current());

    // "Cart::reload" and "reload". A function that wants to name its own caller takes a `Caller` and hands it on.
    static QString findCallerMethod(Caller caller = Caller::current());
    static QString getCallerStackSymbol(Caller caller = Caller::current());
};
