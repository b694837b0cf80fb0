/*
 * Makes a `Swarm` of bats: the overrides settle how many there are, how one is equipped, where its
 * place around the target is and when it shoots. `IsFiring` ties the parts together: `Act` sets
 * it, `AdvanceFire` runs the clip and clears it, `PlaceOf` draws the bat nearer while it is set,
 * and `Draw` sorts by it. Living bats are gathered by animation frame and drawn as instances, one
 * group for each frame in use. A single looping sound follows their middle.
 */
#include "game/enemies/BatBunch.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/InstancedBatch.h"
#include "game/foundation/areas/BoxRegion.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"

#include <cmath>

namespace game {

static const PropertyId FrameIndexProperty = "Frame";

Swarm::Kind BatBunch::What() const {
    return {BatPrefab, BatProjectile, BatIdleSFX, BatProjectileSFX, BatIdleCooldown, {0.9f, 1.1f}, BatRadius, _fired};
}

int BatBunch::WantedCount() const {
    const int extra = ExtraBatEveryKills >= 1 ? KilledCount() / ExtraBatEveryKills : 0;
    // Starting with 12 and one more for every 5 killed, 23 kills give 12 + 4 = 16. The base's
    // count is the upper limit, and `std::clamp` needs it to be at least 1.
    return std::clamp(StartCount + extra, 1, Swarm::WantedCount());
}

void BatBunch::ResetSwarm() {
    Clear();
    ResetCounts();
    BeginSpawning();
}

void BatBunch::OnEnabled() {
    BeginSpawning();
    if (SelectorUtil::isNull(SwarmLoopSFX)) return;
    // The source is made once and kept; enabling again only restarts it. It starts silent, and
    // `FollowWithSound` brings the volume up.
    if (!*_loop) {
        const Ref<SceneObject> object = NewObject("sound of a swarm", Object());
        object->CopiedWithParent = false;
        _loop = object->Add<AudioSource>();
        (*_loop)->Resource = SwarmLoopSFX.Asset();
        (*_loop)->Loop = (*_loop)->Positional = true;
        (*_loop)->Spread = 180;
        (*_loop)->MinDistance = SwarmLoopMinDistance;
        (*_loop)->MaxDistance = SwarmLoopMaxDistance;
    }
    (*_loop)->Volume = 0;
    (*_loop)->Play();
}

void BatBunch::OnDisabled() {
    Clear();
    if (*_loop) (*_loop)->Stop();
}

void BatBunch::OnFrame() {
    Swarm::OnFrame();
    if (Target && *_loop) FollowWithSound();
}

void BatBunch::FollowWithSound() {
    Vec3 sum(0);
    int count = 0;
    for (const Member& bat : Members())
        if (bat.Proxy && !bat.IsKilled) sum += bat.Proxy->Position(), ++count;
    AudioSource& loop = **_loop;
    const float step = Time::Delta(), full = float(std::max(SwarmLoopFullCount, 1));
    // Four living bats with a full count of 8 aim at half of `SwarmLoopVolume`, 0.4 by default.
    // With none left the aim is 0, so the loop fades out instead of breaking off.
    loop.Volume = MoveTowards(loop.Volume, SwarmLoopVolume * Clamp01(float(count) / full), SwarmLoopFadeSpeed * step);
    // Without bats there is no middle, and the division below would be by zero; the sound fades
    // where it is.
    if (!count) return;
    const Vec3 middle(sum.x / float(count), Target->Position().y, sum.z / float(count));
    // The exponential makes the pace independent of the frame rate: at speed 3 and 1/60 s it goes
    // about 4.9 % of the way, and two half steps come to the same as a whole one.
    loop.Object()->SetPosition(Lerp(loop.Object()->Position(), middle, 1 - std::exp(-SwarmLoopFollowSpeed * step)));
}

// ---- one bat ----

void BatBunch::Equip(Member& bat) {
    bat.CombatTarget->Health = BatHealth;
    const auto burns = bat.CombatTarget->Object()->GetOrAdd<VyrnLaserTarget>();
    burns->SyncWithVyrnCombat = false;
    burns->OnProjectileHit.Add(this, [this, proxy = bat.Proxy](Vec3, Vec3, LaserType) { Kill(proxy); });
    bat.NextRepositionTime = Time::Now() + Random::Range(RepositionInterval);
    const int variants = std::max(FlyPhaseVariants, 1);
    // Phases are multiples of 1 / `variants`, a quarter by default, not free values: flying bats
    // of equal phase show the same frame and so share a draw.
    bat.FlyPhase = float(Random::Range(0, variants)) / float(variants);
}

Vec3 BatBunch::PlaceOf(Member& bat, Vec3 target) const {
    if (Time::Now() >= bat.NextRepositionTime) {
        TakePlace(bat);
        bat.NextRepositionTime = Time::Now() + Random::Range(RepositionInterval);
    }
    // It shrinks the whole offset, height included: with `FireApproach` at 0.25 a firing bat keeps
    // to 75 % of its distance from the target.
    const float out = bat.IsFiring ? 1 - FireApproach : 1;
    const Vec3 place = target + (bat.RingOffset + Up * bat.HeightOffset) * out;
    return Region ? Region->ClosestPoint(place, RegionInset) : place;
}

/// At full speed they miss their places by metres.
Vec3 BatBunch::Kept(Vec3 place) const { return Region ? Region->ClosestPoint(place, 0) : place; }

void BatBunch::Act(Member& bat) {
    if (bat.IsFiring) {
        AdvanceFire(bat);
    } else if (MayFire(bat)) {
        bat.ClipTime = 0;
        bat.HasReleased = false;
        // Without a valid clip the bat never enters the firing state, so the shot has to come at
        // once, below.
        bat.IsFiring = FireClip.IsValid();
        if (!bat.IsFiring) Fire(bat);
    }
}

void BatBunch::AdvanceFire(Member& bat) {
    bat.ClipTime += FireClip.Speed * Time::Delta();
    // `HasReleased` keeps it to one shot for each run of the clip. This test stands before the one
    // for the end, so a long frame that leaps over both moments still fires.
    if (!bat.HasReleased && bat.ClipTime >= FireClip.Duration() * FireReleaseNormalized) {
        bat.HasReleased = true;
        Fire(bat);
    }
    if (bat.ClipTime >= FireClip.Duration()) bat.IsFiring = false;
}

void BatBunch::HasKilled(Member& bat) {
    // The pose is taken from the proxy now, because `ShowDeath` works from `Blast` alone.
    bat.Blast = {bat.Proxy->ToWorld(VisualOffset), bat.Proxy->Rotation() * FromEuler(VisualEulerOffset)};
    OnBatKilled();
}

void BatBunch::ShowDeath(const Member& bat) const {
    if (!SelectorUtil::isNull(BatBlastVFX)) {
        const Pose place{bat.Blast.Position, BlastMatchesBat ? bat.Blast.Rotation : NoRotation};
        const Ref<SceneObject> blast = SelectorSpawner::SpawnSelector(BatBlastVFX, place);
        if (blast && BlastMatchesBat) blast->SetLocalScale(VisualScale);
    }
    if (!SelectorUtil::isNull(BatBlastSFX))
        AudioPlayer::PlayAudio(BatBlastSFX, bat.Blast.Position, 1, Random::Range(0.9f, 1.1f), 1, 150);
}

// ---- all of them in a few draws ----

void BatBunch::OnLateFrame() {
    if (!FlyClip.IsValid()) return;
    Draw(FlyClip, false);
    if (FireClip.IsValid()) Draw(FireClip, true);
}

int BatBunch::FrameOf(const Member& bat, const VATClip& clip) const {
    const int last = clip.FrameCount() - 1;
    if (last <= 0) return 0;
    // The firing clip runs once and may rest on its last frame: with 31 frames, half of its
    // duration gives frame 15, and the end gives 30.
    if (bat.IsFiring) return RoundToInt(Clamp01(bat.ClipTime / clip.Duration()) * float(last));
    const double time = Time::Now() * double(clip.Speed / clip.Duration()) + double(bat.FlyPhase);
    // The flying clip loops over one frame fewer: with 31 frames the share of the cycle yields 0
    // to 29. Showing frame 30 too would hold the same pose twice at each turn.
    return std::min(FloorToInt((time - std::floor(time)) * last), last - 1);  // its last frame is its first one
}

void BatBunch::Draw(const VATClip& clip, bool firing) {
    std::vector<std::vector<Mat4>>& places = *_places;
    // Both clips use the same lists, which only grow, up to the longer clip's frame count. They
    // have to be empty between calls, or bats of one clip would be drawn with the other.
    if (int(places.size()) < clip.FrameCount()) places.resize(size_t(clip.FrameCount()));
    for (const Member& bat : Members())
        if (bat.Proxy && !bat.IsKilled && bat.IsFiring == firing)
            places[size_t(FrameOf(bat, clip))].push_back(Shown(bat));
    PropertyBlock block;
    for (size_t frame = 0; frame < places.size(); ++frame) {
        if (places[frame].empty()) continue;
        block.Set(FrameIndexProperty, float(frame));
        DrawInstances(places[frame], {.Mesh = clip.Asset->mesh,
                                      .Material = clip.Material,
                                      .Block = &block,
                                      .Layer = Object()->Layer(),
                                      .CastShadows = ShadowCasting,
                                      .ReceiveShadows = ReceiveShadows});
        // `clear` keeps the memory, so later frames need few allocations.
        places[frame].clear();
    }
}

}  // namespace game
