/*
 * Turns how hard something strikes into one of several impact sounds. Physics contacts and direct
 * calls of `PlayHit` both end in `Play`, which picks the sound by squared speed. Only the contact
 * path keeps a cooldown; `PlayHit` neither reads nor sets it.
 */
#include "game/foundation/sound/CollideSFX.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GameConstants.h"

#include <algorithm>

namespace game {

// Searches from the back and takes the first impact whose threshold is reached, so `Impacts` must
// run from soft to hard. The threshold is compared with a squared speed: with 4, 25 and 100, a
// speed of 6 gives 36 and plays the second. Below all of them, or with an empty list, nothing is
// returned.
static Ref<AudioSource> Play(CollideSFXData& data, Vec3 point, float squaredSpeed) {
    const auto isSoftEnough = [squaredSpeed](const auto& impact) { return impact.MinVelocity.y <= squaredSpeed; };
    const auto hardest = std::ranges::find_if(data.Impacts.rbegin(), data.Impacts.rend(), isSoftEnough);
    if (hardest == data.Impacts.rend()) return {};
    const Ref<AudioSource> source = AudioPlayer::PlayAudio(
        hardest->Impact, point, data.Volume, Random::Range(data.Pitch), data.SpacialDistance.x, data.SpacialDistance.y);
    hardest->Impact.Reset();
    return source;
}

void CollideSFX::OnContactBegan(const Contact& contact) {
    if (!Data || Time::Now() < _nextTime || contact.Points.empty()) return;
    // The cooldown starts only when something was played, so a touch too soft to hear does not
    // silence a harder one just after it.
    if (Play(*Data, contact.Points[0].Position, glm::dot(contact.Velocity, contact.Velocity)))
        _nextTime = Time::Now() + Data->Cooldown;
}

static const char* MaterialOf(const SceneObject& what) {
    const Name tag = what.Tag();
    if (tag == GameConstants::WATER_TAG) return "tables/impacts/water";
    if (tag == GameConstants::TERRAIN_TAG || tag == GameConstants::BEACH_TAG) return "tables/impacts/earth";
    // Tags of water and earth were tested before, so they win over the layer; whatever matches
    // nothing counts as stone.
    const bool isMetal = what.Layer() == Layers::Prop || tag == GameConstants::VEHICLE_TAG;
    return isMetal ? "tables/impacts/metal" : "tables/impacts/stone";
}

Ref<AudioSource> CollideSFX::PlayHit(const SceneObject& what, Vec3 point, float speed) {
    const Ref<CollideSFX> own = what.InParents<CollideSFX>();
    const std::shared_ptr<CollideSFXData> data =
        own && own->Data ? own->Data : Resources::Load<CollideSFXData>(MaterialOf(what));
    return data ? Play(*data, point, speed * speed) : nullptr;
}

}  // namespace game
