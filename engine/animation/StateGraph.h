#pragma once
// What content writes for an Animator: tables of parameters, layers, states and transitions. Many figures share one.
//
//     .States = {
//         // name             shows                  tag           then, fade
//         {"Null"},
//         {"Turn180_L",       hero::TurnAbout(-1),   "Turn180",    {"Flight", 0.02f}},
//         {"Flight",          hero::Fly(),           "Flight"},
//     },
//     .Transitions = {
//         // from             to                     fade          when
//         {"Brake",           "Flight",              0.15f,        !Is("Brake") && Is("Flight")},
//     },
#include "engine/animation/Clip.h"
#include "engine/core/Name.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// What a state shows: nothing, a clip, or clips side by side along a parameter.
struct Motion {
    struct Point {
        Point(float value, const engine::Clip& clip) : Value(value), Clip(std::make_shared<engine::Clip>(clip)) {}
        float Value;
        std::shared_ptr<const engine::Clip> Clip;
    };
    Motion() = default;
    Motion(const Clip& clip) : Points{{0, clip}} {}
    Motion(Name parameter, std::vector<Point> points) : Along(parameter), Points(std::move(points)) {}

    Name Along;
    std::vector<Point> Points;  ///< By rising value.
};
/// `Along("Y", {{0, Stand()}, {1, Walk()}, {2, Run()}})`
inline Motion Along(Name parameter, std::vector<Motion::Point> points) { return {parameter, std::move(points)}; }

/// Tests that must all hold. Write two rows for "or".
struct Condition {
    enum Kind { Above, Below, Equals, Differs, Fired, Past };
    struct Test {
        Kind What;
        Name Parameter;
        float Value;
    };
    std::vector<Test> Tests;

    friend Condition operator&&(Condition a, const Condition& b) {
        a.Tests.insert(a.Tests.end(), b.Tests.begin(), b.Tests.end());
        return a;
    }
};
/// `Is("Brake")`, `!Is("Brake")`, `Is("Y") > 1`, `Is("Mode") == 1`
struct Is {
    Name Parameter;
    explicit Is(Name parameter) : Parameter(parameter) {}
    operator Condition() const { return {{{Condition::Differs, Parameter, 0}}}; }
    Condition operator!() const { return {{{Condition::Equals, Parameter, 0}}}; }
    Condition operator>(float v) const { return {{{Condition::Above, Parameter, v}}}; }
    Condition operator<(float v) const { return {{{Condition::Below, Parameter, v}}}; }
    Condition operator==(float v) const { return {{{Condition::Equals, Parameter, v}}}; }
    Condition operator!=(float v) const { return {{{Condition::Differs, Parameter, v}}}; }
};
inline Condition operator&&(const Is& a, const Condition& b) { return Condition(a) && b; }
/// The trigger is set; taking the row uses it up. Until then it stays set.
inline Condition Fired(Name trigger) { return {{{Condition::Fired, trigger, 0}}}; }
/// The state has run for this share of its length; 1 is its end.
inline Condition Past(float share) { return {{{Condition::Past, {}, share}}}; }

/// Where a state goes by itself when it has run once, and how long that fades, in seconds.
struct Then {
    std::string_view To;
    float Fade = 0;
};

/// Without a motion it covers nothing: what lies below its layer shows.
struct State {
    /// Its name. What follows a slash only tells rows apart: "Land/rise" is a second state of the name "Land".
    std::string_view Row;
    engine::Motion Motion;
    engine::Name Tag;
    engine::Then Then;
    float Speed = 1;
};

struct Transition {
    std::string_view From;  ///< `Any`: from every state but `To`.
    std::string_view To;
    float Fade;  ///< Seconds.
    Condition When;
};
inline constexpr std::string_view Any = "*";

enum class LayerKind { Override, Additive };

struct Layer {
    std::string_view Name;
    LayerKind Kind = LayerKind::Override;
    BoneMask Mask = WholeBody;
    float Weight = 1;                     ///< At 0 it runs on unseen and raises its events.
    std::vector<State> States;            ///< It begins in the first one.
    std::vector<Transition> Transitions;  ///< The first row that holds is taken; if none does, the state's `Then`.
};

enum class ParameterKind { Float, Int, Bool, Trigger };

struct Parameter {
    engine::Name Name;
    ParameterKind Kind = ParameterKind::Float;
    float Start = 0;
};

struct StateGraph {
    std::vector<Parameter> Parameters;
    std::vector<Layer> Layers;

    /// Rows that name what is not there; for the log and for tests of content.
    std::vector<std::string> Faults() const;
};

}  // namespace engine
