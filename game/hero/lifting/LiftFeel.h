#pragma once
#include "engine/core/Random.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/view/CameraFeel.h"

/// What one hears and feels when the hero lifts something.
namespace game::LiftFeel {

// Ids of sounds; each has several, in the order in which they come.
inline constexpr const char *Lift = "lift", *Vehicle = "car", *FlyGrab = "snatch";

inline constexpr Name Tightens = "CarryAdd/tightens";  ///< His arms, round whom he could kill.

/// Places among the shakes of the hero's lifting.
enum Shakes : int { Grabs = 1, Kills = 2, Throws = 4 };
inline void Shake(Shakes which) { CameraFeel::CameraShake("hero", "lift", which); }

/// `from`: something that it follows, or a place.
template <class Where>
void Hear(const char* id, int index, const Where& from, Vec2 pitch, float farthest = 75) {
    AudioPlayer::PlayAudio("hero", id, index, from, 0.75f, Random::Range(pitch.x, pitch.y), 1, farthest);
}

}  // namespace game::LiftFeel
