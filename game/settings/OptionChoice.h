#pragma once
#include "game/Game.h"

namespace game {

// clang-format off
/// What the values of a choice are called.
enum class OptionChoice {
    Off, On, Disabled, Enabled,
    VeryLow, Low, Medium, High, VeryHigh, Ultra,
    Hard, Soft, Default, Custom, Auto, Vivid, Movie,
    Mono, Stereo,
    FXAA, SMAA, TAA,
    OnlyCutscene, OnlyGameplay, OnBoth,
    VerySmall, Small, Large,
    NativeAA, UltraQuality, Quality, Balanced, Performance, UltraPerformance,
    Export, Import,
};
// clang-format on

/// The choices that options offer. A place in the list is the value that is stored.
namespace OptionChoiceLists {

using enum OptionChoice;

inline constexpr OptionChoice OffOn[] = {Off, On}, DisabledEnabled[] = {Disabled, Enabled}, LowHigh[] = {Low, High},
                              OffLowHigh[] = {Off, Low, High}, LowMediumHigh[] = {Low, Medium, High},
                              FrameRate[] = {Low, Medium, High, Auto}, LowToUltra[] = {Low, Medium, High, Ultra},
                              VeryLowToUltra[] = {VeryLow, Low, Medium, High, Ultra}, HardSoft[] = {Hard, Soft},
                              OffHardSoft[] = {Off, Hard, Soft}, MonoStereo[] = {Mono, Stereo},
                              Subtitles[] = {Off, OnlyCutscene, OnlyGameplay, OnBoth},
                              SubtitleSize[] = {VerySmall, Small, Medium, Large},
                              AntiAliasing[] = {Off, FXAA, SMAA, TAA},
                              DisplayPreset[] = {Default, Soft, Vivid, Movie, Custom},
                              Upscaler[] = {Off,      NativeAA,    UltraQuality,    Quality,
                                            Balanced, Performance, UltraPerformance};

}  // namespace OptionChoiceLists

}  // namespace game
