/*
 * Numbers the component classes and keeps the order in which their calls come. A class gets its
 * number and its two places when it is enrolled. A new order gives every enrolled class its places
 * again and only then lets the call lists sort their members by them.
 */
#include "engine/scene/Class.h"

#include "engine/scene/CallOrder.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <stdexcept>

namespace engine {
namespace detail {

static std::vector<Class*>& Classes() {
    static std::vector<Class*> classes;
    return classes;
}
static CallOrder& Order() {
    static CallOrder order;
    return order;
}

static uint16_t PlaceIn(const std::vector<CallOrder::Row>& rows, const void* mark) {
    auto holds = [&](const CallOrder::Row& row) { return std::ranges::find(row.Types, mark) != row.Types.end(); };
    auto row = std::ranges::find_if(rows, holds);
    if (row == rows.end())
        row = std::ranges::find_if(rows, [](const CallOrder::Row& row) { return row.Types.empty(); });
    // With the rows {A}, {}, {B}, A gets 0, B gets 2 and a type that is not named gets 1.
    return uint16_t(row - rows.begin());  // without a row for the others they come last
}

static void Place(Class& c) {
    c.Place = PlaceIn(Order().Calls, c.Mark);
    c.LatePlace = PlaceIn(Order().LateCalls, c.Mark);
}

void Enrol(Class& newClass) {
    if (Classes().size() == MaxClasses) throw std::length_error("more component classes than MaxClasses");
    newClass.Id = uint16_t(Classes().size());
    Place(newClass);
    Classes().push_back(&newClass);
}

}  // namespace detail

CallOrder SetCallOrder(CallOrder order) {
    using namespace detail;
    std::swap(order, Order());
    for (Class* c : Classes()) Place(*c);
    // One more than the longer list has rows, for types that no row takes.
    const size_t places = std::max(Order().Calls.size(), Order().LateCalls.size()) + 1;
    for (World::CallList& calls : World::Calls) calls.Arrange(places);
    return order;
}

}  // namespace engine
