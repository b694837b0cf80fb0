#pragma once

namespace game {

// clang-format off
/// The screens of the main menu. One of them shows at a time.
enum class MenuScreen {
    TouchToStart, InitialSetup, MainMenu, PlayScreen, Options, AboutUs, JoinUs, LuckyDraw, DailyRewards, LoginPage,
    LoadingScreen, Redeem, Notice, Prize,
};
// clang-format on

}  // namespace game
