#pragma once
// What the films round the great blow need: the white roof of the eye, what comes out of its pupil, and sounds.
#include "content/staging/Giant.h"

namespace content::blow {

using engine::Ref, engine::SceneObject, engine::Vec3;
using staging::Screenplay, staging::Giant;

constexpr Vec3 Eye{2250, 0, 225};  ///< The laboratory.
constexpr float White = 7.65f;     ///< Height of its roof,
constexpr float Rim = 27;          ///< and of the pupil's edge.
inline Vec3 On(float east, float north, float high = White) { return Eye + Vec3(east, high, north); }

/// Its blades are away for as long as the stage is there.
void OpenPupil(Screenplay& s);
Ref<SceneObject> PenPot(Screenplay& s), Puddle(Screenplay& s);  ///< It was vanilla.

/// Slabs and embers that come up out of the pupil, and stay up. Then they have shoulders.
class Ashes {
public:
    Ashes(Screenplay& s, Giant& becomes, Vec3 out, Vec3 hangs);
    void Rise(float takes);
    void Gather(float takes);  ///< Into him: he isn't seen before.

private:
    Screenplay& _in;
    std::shared_ptr<std::array<float, 4>> _when;
};

// ---- sounds ----
Recipe Heartbeat();
Recipe StoneGrows();
Recipe StoneCracks(int number);
Recipe TheBlow();
Recipe Ringing();  ///< In the ears, afterwards.
Recipe WindAbove();
Recipe Vantrel();  ///< Music for a name.

}  // namespace content::blow
