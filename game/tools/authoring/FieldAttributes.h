#pragma once
// How a setting wants to be shown to whoever tunes the game: as a slider, a row of steps, a box with a hint. Plain
// data; a panel reads it and draws what it can. In the game they do nothing.
#include "engine/core/Maths.h"
#include "game/Game.h"

#include <algorithm>
#include <string>

namespace game {

/// A coloured bar with a name above the settings that follow.
struct BannerHeader {
    std::string name;
    Color color;

    explicit BannerHeader(std::string name) : BannerHeader(std::move(name), 0.12f, 0.45f, 0.8f) {}
    BannerHeader(std::string name, float r, float g, float b) : name(std::move(name)), color(r, g, b, 1) {}
};

/// A button that calls an operation of the component.
struct ButtonAttribute {
    std::string MethodName;

    explicit ButtonAttribute(std::string methodName) : MethodName(std::move(methodName)) {}
};

/// Can't be changed while another setting has this state.
struct DisableIf {
    std::string Target;
    bool DisabledState;
    bool Disappear;  ///< It isn't even shown then.

    DisableIf(std::string targetName, bool state, bool disappear = false)
        : Target(std::move(targetName)), DisabledState(state), Disappear(disappear) {}
};

/// A whole number with a button for less and one for more.
struct IntStepperAttribute {
    int min, max, step;

    explicit IntStepperAttribute(int min = 0, int max = 10, int step = 1)
        : min(min), max(max), step(std::max(step, 1)) {}
};

/// The distances of levels of detail, on one bar.
struct LODSliderAttribute {};

/// A hint beside the setting.
struct MessageBoxAttribute {
    enum MessageType { Info, Warning, Error };

    std::string message;
    MessageType messageType;
    bool above;  ///< Else below.

    explicit MessageBoxAttribute(std::string message, MessageType messageType = Info, bool above = true)
        : message(std::move(message)), messageType(messageType), above(above) {}
};

/// A choice among the powers of two between both ends.
struct PowerOfTwoDropdownAttribute {
    int min, max;

    explicit PowerOfTwoDropdownAttribute(int min = 1, int max = 1024) : min(min), max(max) {}
};

/// A bar that shows how far the value lies between both ends.
struct RangeBarAttribute {
    float Min, Max;
    std::string ColorString;
    float Height, MaxHeight;

    RangeBarAttribute(float min, float max, std::string color = "default", float height = 9, float maxHeight = 12)
        : Min(min), Max(max), ColorString(std::move(color)), Height(height), MaxHeight(maxHeight) {}
};

/// A choice among the shapes that a mesh can take.
struct ShapeKeysDropdownAttribute {
    std::string Target;  ///< The setting that names the mesh.

    explicit ShapeKeysDropdownAttribute(std::string target) : Target(std::move(target)) {}
};

/// The setting holds the square of what is shown.
struct SqValueAttribute {};

/// The value as text in a box, with words before and after it.
struct ToStringBoxAttribute {
    std::string PreText, TailText, color;

    explicit ToStringBoxAttribute(std::string color = "white", std::string preText = {}, std::string tailText = {})
        : PreText(std::move(preText)), TailText(std::move(tailText)), color(std::move(color)) {}
};

/// A switch with a word for each of its states.
struct ToggleBoolAttribute {
    std::string TrueLabel, FalseLabel;

    explicit ToggleBoolAttribute(std::string trueLabel = "On", std::string falseLabel = "Off")
        : TrueLabel(std::move(trueLabel)), FalseLabel(std::move(falseLabel)) {}
};

}  // namespace game
