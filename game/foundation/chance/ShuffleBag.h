#pragma once
#include "engine/core/Random.h"
#include "game/Game.h"

#include <initializer_list>
#include <vector>

namespace game {

/// Deals things in shuffled order, each once before any comes again. Keeps voices, sounds and colours from repeating.
template <class T>
class ShuffleBag {
public:
    ShuffleBag() = default;
    explicit ShuffleBag(std::vector<T> items) { Initialize(std::move(items)); }
    ShuffleBag(std::initializer_list<T> items) { Initialize(items); }

    bool isInitialized() const { return !_contents.empty(); }
    void Initialize(std::vector<T> items) {
        _contents = std::move(items);
        Shuffle();
    }
    /// An empty bag gives the type's zero.
    T GetNext() {
        if (_contents.empty()) return {};
        if (_cursor == _contents.size()) Shuffle();
        return _contents[_cursor++];
    }

private:
    void Shuffle() {
        Random::Shuffle(_contents);
        _cursor = 0;
    }

    std::vector<T> _contents;
    size_t _cursor = 0;
};

/// The name under which the loading screen knows it.
template <class T>
using ShuffleDeck = ShuffleBag<T>;

}  // namespace game
