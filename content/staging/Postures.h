#pragma once
#include "engine/animation/Controls.h"

namespace content::staging {

/// How somebody holds his whole body when he doesn't stand. His looks, hands and words go on as before.
struct Posture {
    explicit Posture(engine::Controls body);

    engine::Controls Body;
    engine::Vec3 Eyes;  ///< Leg lengths from the ground between his feet.
};

const Posture& Stooping();    ///< As age makes one stand.
const Posture& Kneeling();    ///< On his right knee, bent low: as heroes land.
const Posture& Sitting();     ///< On his heels.
const Posture& Seated();      ///< On a chair that begins 0.25 m behind him.
const Posture& LyingProne();  ///< On his stomach, head up.
const Posture& Huddled();     ///< On his bottom, knees drawn up.
const Posture& Hiding();      ///< The same, as small as he can.

}  // namespace content::staging
