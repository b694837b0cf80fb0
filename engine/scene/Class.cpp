#include "engine/scene/Class.h"

#include "engine/scene/World.h"

#include <algorithm>
#include <stdexcept>

namespace engine {
namespace detail {

using Table = std::vector<std::vector<const void*>>;

static std::vector<Class*>& Classes() { static std::vector<Class*> classes; return classes; }
static Table& CallOrder() { static Table table; return table; }
static Table& LateCallOrder() { static Table table; return table; }

static uint16_t PlaceIn(const Table& table, const void* mark) {
    auto holds = [&](const auto& row) { return std::ranges::find(row, mark) != row.end(); };
    auto row = std::ranges::find_if(table, holds);
    if (row == table.end()) row = std::ranges::find_if(table, [](const auto& row) { return row.empty(); });
    return uint16_t(row - table.begin());       // types that no row names come last if there is no row for them either
}

static void Place(Class& c) {
    c.Place = PlaceIn(CallOrder(), c.Mark);
    c.LatePlace = PlaceIn(LateCallOrder(), c.Mark);
}

void Enrol(Class& newClass) {
    if (Classes().size() == MaxClasses) throw std::length_error("more component classes than MaxClasses");
    newClass.Id = uint16_t(Classes().size());
    Place(newClass);
    Classes().push_back(&newClass);
}

static void Order(Table& table, std::initializer_list<OrderRow> rows) {
    table.clear();
    for (const OrderRow& row : rows) table.push_back(row.Types);
    for (Class* c : Classes()) Place(*c);
    for (World::CallList& calls : World::Calls) calls.Arrange(table.size() + 1);
}

}  // namespace detail

void SetCallOrder(std::initializer_list<OrderRow> rows) { detail::Order(detail::CallOrder(), rows); }
void SetLateCallOrder(std::initializer_list<OrderRow> rows) { detail::Order(detail::LateCallOrder(), rows); }

}  // namespace engine
