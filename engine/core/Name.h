#pragma once
#include <string_view>

namespace engine {

/// What content writes and the game compares by number: the hash of a text, usually made while compiling.
/// What follows a slash only tells rows of one table apart: "HeroLand/rise" has the name "HeroLand".
class Name {
public:
    constexpr Name() = default;
    constexpr explicit Name(int hash) : _hash(hash) {}
    constexpr Name(const char* text) : Name(std::string_view(text)) {}
    constexpr Name(std::string_view text) : _hash(HashOf(text, '/')) {}

    /// With what follows the slash: names one row.
    static constexpr Name Whole(std::string_view row) { return Name(HashOf(row)); }

    constexpr int Hash() const { return _hash; }
    constexpr explicit operator bool() const { return _hash != 0; }
    /// An empty name equals nothing, not even another empty one.
    friend constexpr bool operator==(Name a, Name b) { return a._hash == b._hash && a._hash != 0; }

private:
    static constexpr int HashOf(std::string_view text, char end = 0) {
        unsigned hash = 2166136261u;
        for (const char c : text) {
            if (c == end) break;
            hash = (hash ^ (unsigned char)c) * 16777619u;
        }
        return text.empty() || text.front() == end ? 0 : int(hash | 1u);
    }

    int _hash = 0;
};

}  // namespace engine
