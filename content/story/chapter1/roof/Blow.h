#pragma once
// What the films round the great blow need: the white roof of the eye, what comes out of its pupil, and sounds.
#include "content/staging/Giant.h"

namespace content::blow {

using engine::Ref, engine::SceneObject, engine::Vec3;
using staging::Screenplay, staging::Giant;

constexpr float White = 7.65f;                         ///< Height of its roof,
constexpr float Rim = 27;                              ///< and of the pupil's edge.
Vec3 On(float east, float north, float high = White);  ///< From the middle of the laboratory.

constexpr float East = 90, West = 270;
const Vec3 His = On(48, 0), Hers = On(77, 0);  ///< There they stand.
const Vec3 High{2230, 557, 500};               ///< And there he flies over the bay, of stone.

/// As he stood when the stone took him: from his hips, where he was touched; in mid-word; one hand raised against what
/// comes, the other one still holds a cone. And the same head over heels.
constexpr Vec3 Touched{0, 0.36f, 0.15f};
const staging::Mien& MidWord();
void Forbid(engine::Controls& c);
engine::Clip Turns(float from, float speed);  ///< Degrees, and a second.

Ref<SceneObject> Puddle(Screenplay& s);  ///< It was vanilla.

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
