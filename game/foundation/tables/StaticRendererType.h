#pragma once
#include "game/Game.h"

#include <cstdint>

namespace game {

/// The kinds of props that stand about the city in thousands and are drawn together.
enum class StaticRendererType : uint8_t {
    // clang-format off
    Tree, Bush, Pole, Billboard, Fence, RoofVent, RooftopAccess, WaterTank, FireHydrant, Debrie, SkyLight, Bench,
    MailBox, TrashBin, GarbageBag, Dumpster, Umbrella, DeckChair, Container, Hedge, Antenna, AnimatedBillboard,
    PalmTree, TrainTrack, CornerAnimatedBillboard,
    Count,
    // clang-format on
};

}  // namespace game
