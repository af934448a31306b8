#pragma once

// A piece of a text. Positions count as in QString.
struct TextRange {
    int end() const { return start + length; }
    bool contains(int position) const { return position >= start && position < end(); }
    bool operator==(const TextRange&) const = default;

    int start = 0;
    int length = 0;
};
