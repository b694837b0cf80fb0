/*
 * Lets a damaged building warn those around it. Each time one is strained, Answer groans and
 * shakes at once and starts two routines: one bursts a run of windows, the other lets it crumble
 * for a while. The worse the strain, the more windows go and the faster it crumbles. Both routines
 * outlive the call, so they check after each wait whether the building still stands.
 */
#include "content/destruction/Strain.h"

#include "content/effects/Effects.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/Watch.h"
#include "game/destruction/SingleBuilding.h"
#include "game/destruction/buildings/BuildingHoleManager.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/view/CameraFeel.h"

namespace content {

using namespace engine;
using game::BuildingHoleManager, game::SingleBuilding;

static constexpr float OneMore = 0.7f;  // strain from which on the next wound is the last

// ---- where ----

static Vec3 MiddleOf(const SingleBuilding& building) { return building.Object()->ToWorld(building.localBounds.Center); }

/// A place on a front, looking out: near a hole, the farther the worse it is; or anywhere.
static Pose SpotOn(const Ref<SingleBuilding>& building) {
    constexpr float Off = 0.4f, Margin = 1.5f, Reach = 32;  // metres
    const SceneObject& object = *building->Object();
    const Bounds& walls = building->localBounds;
    const auto anywhere = [] {
        return Vec3(Random::Range(-1.f, 1.f), Random::Range(-1.f, 1.f), Random::Range(-1.f, 1.f));
    };
    const auto* const holes = BuildingHoleManager::Instance()->HolesInTheBuilding(building);

    int axis = Random::Value() < 0.5f ? 0 : 2;
    float side = Random::Value() < 0.5f ? 1.f : -1.f;
    Vec3 place = walls.Center + anywhere() * walls.Extents;
    // Below a strain of 0.25 a hole is always chosen if there is one; at 0.85 in about 40 % of
    // cases.
    if (holes && !holes->empty() && Random::Value() > building->Strain() - 0.25f) {
        const game::HoleRecord& hole = *(*holes)[size_t(Random::Range(0, int(holes->size())))];
        const Vec3 through = object.DirectionToLocal(Vec3(hole.to - hole.from));
        // Only the axis is taken from the hole; the side stays the one drawn above.
        axis = std::abs(through.x) > std::abs(through.z) ? 0 : 2;
        place = object.ToLocal(Vec3(hole.to)) + anywhere() * Reach * building->Strain();
    }
    // First kept from the edges, then set on the front: the other way round the clamp would pull
    // it back inside. The building must measure at least 3 m each way, or the limits cross.
    place = glm::clamp(place, walls.Min() + Margin, walls.Max() - Margin);
    place[axis] = walls.Center[axis] + side * (walls.Extents[axis] + Off);
    Vec3 out(0);
    out[axis] = side;
    return {object.ToWorld(place), LookRotation(object.DirectionToWorld(out))};
}

// ---- what one sees and hears ----

static void Groan(const SingleBuilding& building) {
    // Loud within 90 m at a strain of 0.5, within 140 m at 1.
    const float strain = building.Strain(), loudWithin = 40 + 100 * strain, heardWithin = 500;  // metres
    game::AudioPlayer::PlayAudio("destruction", "groan", Random::Range(0, 2), MiddleOf(building), 0.5f + 0.6f * strain,
                                 Random::Range(0.95f, 1.1f) - 0.4f * strain, loudWithin, heardWithin);
}

static void Shake(const SingleBuilding& building, bool hard) {
    using Shakes = game::GlobalAssets::CameraShakes;
    game::CameraFeel::CameraShake((hard ? Shakes::BuildingHole : Shakes::BuildingRoomHole).Asset(), MiddleOf(building),
                                  Shakes::BuildingHoleRadius);
}

static void BurstWindow(const Ref<SingleBuilding>& building) {
    constexpr float Lasts = 5, LoudWithin = 30;
    // Taken once, as each call draws another place: the glass must be heard where it bursts.
    const Pose spot = SpotOn(building);
    Destroy(Instantiate(Effect("storey bursts"), spot), Lasts);
    game::AudioPlayer::PlayAudio("destruction", "glass", Random::Range(0, 4), spot.Position, 0.8f,
                                 Random::Range(0.7f, 1.f), LoudWithin);
}

// ---- warnings ----

void Strain::OnStarted() {
    SingleBuilding::OnStrained.Add(this, &Strain::Answer);
    Watch::Add("strain", this, [this] { return _hurtLast ? _hurtLast->Strain() : 0; });
}

void Strain::Answer(Ref<SingleBuilding> building) {
    // Set before Crumble starts, which compares its building with this one.
    _hurtLast = building;
    Groan(*building);
    Shake(*building, building->Strain() > OneMore);
    StartRoutine(BurstWindows(building));
    StartRoutine(Crumble(building));
}

/// One after the other: it runs through the house.
Routine Strain::BurstWindows(Ref<SingleBuilding> building) {
    constexpr float AtTheEnd = 24;
    // A strain of 0.5 gives 24 * 0.25 + 2 = 8 windows, 1 gives 26.
    const int count = RoundToInt(AtTheEnd * building->Strain() * building->Strain()) + 2;
    for (int i = 0; i < count; ++i) {
        co_await Seconds(Random::Range(0.04f, 0.16f));
        if (!building || building->isDestroyed()) co_return;
        BurstWindow(building);
    }
}

Routine Strain::Crumble(Ref<SingleBuilding> building) {
    constexpr float SeenWithin = 500, Lasts = 5.5f;  // metres, seconds
    constexpr double RestsAfter = 16;                // seconds, the more the worse it is
    constexpr double Holds = 60;                     // seconds: then the one that he hurt last has settled, too
    const float strain = building->Strain();
    const double begun = Time::Now(), until = begun + RestsAfter * double(strain);
    // Below OneMore this is true at once, and the loop ends after 16 s times the strain. From
    // OneMore on it can go on for 60 s, unless another building is hurt meanwhile. A strain of 0
    // never enters the loop, so the wait below doesn't divide by zero.
    const auto rests = [&] { return strain < OneMore || building != _hurtLast || Time::Now() > begun + Holds; };
    for (int i = 1; !rests() || Time::Now() < until; ++i) {
        co_await Seconds(Random::Range(0.12f, 0.3f) / strain);
        // A new wound changes the strain and starts a Crumble of its own, so the older one ends
        // here and they don't add up.
        if (!building || building->isDestroyed() || building->Strain() != strain) co_return;
        const Ref<game::VyrnController> hero = game::VyrnController::Instance();
        if (!hero || Distance(hero->Object()->Position(), MiddleOf(*building)) > SeenWithin) continue;
        Destroy(Instantiate(Effect("crumbles"), Pose{SpotOn(building).Position, NoRotation}), Lasts);
        // Each eighth time, about every 2 s at a strain of 0.8, it groans; as long as it doesn't
        // rest, it also shakes and loses a window.
        if (i % 8) continue;
        Groan(*building);
        if (rests()) continue;
        Shake(*building, false);
        BurstWindow(building);
    }
}

}  // namespace content
