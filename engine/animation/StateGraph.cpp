/*
 * Checks the tables of a graph against each other and gives back one line of text for each fault,
 * such as "Base, Walk: no state called Run". It goes on after a fault, so one call lists them all;
 * an empty result means that none of these checks failed.
 */
#include "engine/animation/StateGraph.h"

namespace engine {

std::vector<std::string> StateGraph::Faults() const {
    std::vector<std::string> faults;
    const auto report =
        [&](std::string_view layer, std::string_view row, std::string_view what, std::string_view name = {}) {
        faults.push_back(std::string(layer) + ", " + std::string(row) + ": " + std::string(what) + std::string(name));
    };
    for (const Layer& layer : Layers) {
        const auto needParameter = [&](Name name, std::string_view row) {
            if (std::ranges::count(Parameters, name, &Parameter::Name) != 1)
                report(layer.Name, row, "a parameter that is not in the table, or twice");
        };
        const auto needState = [&](std::string_view name, std::string_view row) {
            // Compares the whole row name, so "Land" and "Land/rise" are two different states
            // here.
            const auto count = std::ranges::count(layer.States, name, &State::Row);
            if (count != 1) report(layer.Name, row, count ? "two states called " : "no state called ", name);
        };
        if (layer.States.empty()) report(layer.Name, "-", "no states");
        for (const State& state : layer.States) {
            // A state always finds itself, so this can only report a double; two rows of one name
            // give two lines.
            needState(state.Row, state.Row);
            if (state.Motion.Along) needParameter(state.Motion.Along, state.Row);
            if (!std::ranges::is_sorted(state.Motion.Points, {}, &Motion::Point::Value))
                report(layer.Name, state.Row, "clips must stand by rising value");
            if (!state.Then.To.empty()) needState(state.Then.To, state.Row);
        }
        for (const Transition& row : layer.Transitions) {
            if (row.From != Any) needState(row.From, row.To);
            needState(row.To, row.From);
            // `Past` looks at the state's running time and has no parameter to find.
            for (const Condition::Test& test : row.When.Tests)
                if (test.What != Condition::Past) needParameter(test.Parameter, row.From);
        }
    }
    return faults;
}

}  // namespace engine
