#pragma once

#include <vector>

#include "platform/core/callback.h"

// An event with several listeners, one for each owner. Main thread only.
template <class... Arguments>
class Listeners {
public:
    template <class Owner, class F>
    void add(Owner* owner, F function) {
        remove(owner);
        entries_.push_back({++lastNumber_, {owner, static_cast<F&&>(function)}});
    }

    void remove(const Counted* owner) {
        std::erase_if(entries_, [owner](const Entry& entry) { return !entry.call || entry.call.isOwnedBy(owner); });
    }

    // Whoever calls this keeps the holder of the listeners alive meanwhile.
    void operator()(Arguments... arguments) const {
        for (const Entry& entry : std::vector<Entry>(entries_))
            if (has(entry.number)) entry.call(arguments...);
    }

private:
    struct Entry {
        int number;
        Callback<void(Arguments...)> call;
    };

    bool has(int number) const {
        for (const Entry& entry : entries_)
            if (entry.number == number) return true;
        return false;
    }

    std::vector<Entry> entries_;
    int lastNumber_ = 0;
};
