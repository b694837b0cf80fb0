#pragma once
#include <initializer_list>
#include <string_view>

/// The cards that explain how something is done, by the names under which content has them.
namespace game::cards {

constexpr std::string_view NoFlying = "no flying", Punch = "punch", ChargedPunch = "charged punch", Beam = "beam",
                           Fly = "fly", Turbo = "turbo", StayClose = "stay close", Calls = "calls", People = "people",
                           Powers = "powers", Catch = "catch", Violet = "violet", MissedPrompt = "missed prompt";

void Show(std::initializer_list<std::string_view> ids);  ///< One after another.

}  // namespace game::cards
