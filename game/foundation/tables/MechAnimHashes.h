#pragma once
#include "engine/core/Name.h"
#include "game/foundation/chance/NoRepeatPicker.h"

namespace game {

/// States of fighting machines.
class MechAnimHashes : public NoRepeatPicker<MechAnimHashes> {
public:
    static constexpr Name Punch = "Punch", Burst = "Burst", Missile = "Missile";

    static Name Hit123() { return Name(Pick("hit")); }  ///< One of three, another one each time.

private:
    const Table& Variants() const override;
};

}  // namespace game
