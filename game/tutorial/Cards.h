#pragma once
#include <initializer_list>
#include <string_view>

/// The cards that explain how something is done, by the names under which content has them.
namespace game::cards {

constexpr std::string_view NoFlying = "no flying", Punch = "punch", ChargedPunch = "charged punch", Beam = "beam",
                           Fly = "fly", Turbo = "turbo", StayClose = "stay close", Calls = "calls", People = "people",
                           Powers = "powers", Catch = "catch", Violet = "violet", MissedPrompt = "missed prompt";

/// One after another. Whoever has had one in this story doesn't get it again; the pause menu keeps them all.
void Show(std::initializer_list<std::string_view> ids);
void Forget();  ///< A new story begins.

}  // namespace game::cards
