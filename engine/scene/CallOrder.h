#pragma once
// Whose turn comes before others'. The game writes its order down in one table, `game/FrameOrder.h`.
#include <initializer_list>
#include <vector>

namespace engine {

namespace detail {
/// Its address names a type, also one that is only declared.
template <class T> inline char TypeMark;
constexpr int MaxClasses = 2048;
}  // namespace detail

/// Component types that share a place; within it, calls come in the order of enabling. The types need only be declared.
/// A type counts by itself: what derives from it needs a row of its own.
struct OrderRow {
    std::vector<const void*> Types;
};
template <class... T>
OrderRow Row() { return {{&detail::TypeMark<T>...}}; }
/// All types that no row names.
inline OrderRow Others() { return {}; }

/// For creation and enabling of what appears together, first-frame calls, physics steps and frames.
void SetCallOrder(std::initializer_list<OrderRow> rows);
void SetLateCallOrder(std::initializer_list<OrderRow> rows);

}  // namespace engine
