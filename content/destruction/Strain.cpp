#include "content/destruction/Strain.h"

#include "content/effects/Effects.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "game/destruction/SingleBuilding.h"
#include "game/destruction/buildings/BuildingHoleManager.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/session/GameManager.h"

namespace content {

using namespace engine;
using game::BuildingHoleManager, game::SingleBuilding;

static constexpr float OneMore = 0.7f;  // strain from which on the next wound is the last

static void Groan(Vec3 place, float loudness) {
    constexpr float LoudWithin = 50, HeardWithin = 400;  // metres
    game::AudioPlayer::PlayAudio("destruction", "groan", Random::Range(0, 2), place, loudness,
                                 Random::Range(0.75f, 0.95f), LoudWithin, HeardWithin);
}

/// Somewhere above one of its holes.
static void Trickle(const Ref<SingleBuilding>& building) {
    constexpr float Lasts = 4, Size = 2;
    const auto* const holes = BuildingHoleManager::Instance()->HolesInTheBuilding(building);
    if (!holes || holes->empty()) return;
    const game::HoleRecord& hole = *(*holes)[size_t(Random::Range(0, int(holes->size())))];
    const bool atFrom = hole.from.w > 0 && Random::Value() < 0.5f;
    const Vec3 end(atFrom ? hole.from : hole.to), out = Normalised(Vec3(hole.to - hole.from)) * (atFrom ? -1.f : 1.f);
    const float reach = 14 * building->Strain();  // metres
    const Vec3 place =
        end + out * 0.4f + glm::cross(Up, out) * Random::Range(-reach, reach) + Up * Random::Range(2.f, reach);
    const Ref<SceneObject> dust = Instantiate(Effect("trickle"), Pose{place, NoRotation});
    dust->SetLocalScale(Size);
    Destroy(dust, Lasts);
}

void Strain::OnStarted() { SingleBuilding::OnStrained.Add(this, &Strain::Answer); }

void Strain::Answer(Ref<SingleBuilding> building) {
    constexpr int Falls = 6;
    Groan(building->Object()->Position() + Up * 20.f, 0.5f + 0.5f * building->Strain());
    for (int i = 0; i < Falls; ++i) Trickle(building);
    if (building->Strain() > OneMore) StartRoutine(Complain(building));
}

Routine Strain::Complain(Ref<SingleBuilding> building) {
    using Shakes = game::GlobalAssets::CameraShakes;
    for (int i = 0;; ++i) {
        co_await Seconds(Random::Range(0.5f, 1.1f));
        if (!building || building->isDestroyed() || building->Strain() < OneMore) co_return;
        Trickle(building);
        if (i % 4 != 3) continue;
        const Vec3 middle = building->Object()->Position() + Up * 20.f;
        Groan(middle, 0.8f);
        game::GameManager::CameraShake(Shakes::BuildingRoomHole.Asset(), middle, Shakes::BuildingHoleRadius);
    }
}

}  // namespace content
