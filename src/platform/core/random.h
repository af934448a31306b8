#pragma once

#include <QString>
#include <utility>

// Chance for what a customer sees, repeatable in tests. Not for keys or tokens. Any thread.
class Random {
public:
    // From 0 to limit - 1; 0 when the limit is not positive.
    static int below(int limit);
    // Letters and digits.
    static QString text(int length);

    template <class List>
    static void shuffle(List& list) {
        for (int count = int(list.size()); count > 1; --count) std::swap(list[count - 1], list[below(count)]);
    }

    static void setSeed(unsigned seed);
};
