/*
 * Keeps a giant's plates, the blows of his hands and the splashing around him. A hit on a plate's
 * target leads to a flash and a new health bar; its death drops a copy of the plate as a rigid
 * body, then switches the active plate or, with none left, ends in `Die`. `Parts` and
 * `_flashUntil` share their indexes, which the handlers keep from `OnCreated` on, so plates must
 * not be added, removed or reordered later. Each frame takes over a changed `CurrentActivePart`,
 * tints the plates and compares the hero's distance with `EffectRadius`.
 */
#include "game/enemies/InfantBoss.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "game/city/WaterManager.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/session/GameManager.h"
#include "game/view/CameraFeel.h"

#include <algorithm>
#include <cmath>

namespace game {

static constexpr Color Struck{1.3f, 0.72f, 0.58f};     // his shape can still be seen
static constexpr float PlateMass = 20000;              // kg
static constexpr float PieceLies = 3, PieceSinks = 6;  // seconds

void InfantBoss::OnCreated() {
    _flashUntil.resize(Parts.size());
    for (int i = 0; i < int(Parts.size()); ++i) {
        const Ref<VyrnCombatTarget>& target = Parts[size_t(i)].combatTarget;
        if (!target) continue;
        // The sum of the healths at the start is what `RefreshHealth` measures against; a negative
        // one counts as nothing.
        _totalHealth += std::max(target->Health, 0.f);
        target->OnHit.Add(this, [this, i](float) { PartHit(i); });
        target->OnDead.Add(this, [this, i] { PartDestroyed(i); });
    }
    // `_registeredPart` is still -1 here, so this first choice doesn't raise `OnPartSwitched`.
    RegisterCurrentActivePart(CurrentActivePart);
}

void InfantBoss::OnStarted() {
    HealthBar.Create(this);
    RefreshHealth(false);
    if (const Ref<GameManager> game = GameManager::Instance(); game && game->VyrnController)
        _hero = game->VyrnController->Object();
}

void InfantBoss::OnDestroyed() {
    HealthBar.Destroy();
    if (WaterLoop) WaterLoop->Stop();
    for (const Ref<SceneObject>& piece : _detachedPieces)
        if (piece) Destroy(piece);
}

void InfantBoss::RegisterCurrentActivePart(int partIndex) {
    const int before = _registeredPart;
    // An index out of range is pulled in: with four plates, 7 becomes 3 and -2 becomes 0. Without
    // plates it is -1.
    CurrentActivePart = _registeredPart = Parts.empty() ? -1 : std::clamp(partIndex, 0, int(Parts.size()) - 1);
    if (before >= 0 && before != _registeredPart) OnPartSwitched(_registeredPart);
}

// ---- his armour ----

static float HealthOf(const InfantBoss::Part& part) {
    return part.combatTarget ? std::max(part.combatTarget->Health, 0.f) : 0;
}

void InfantBoss::RefreshHealth(bool shake) {
    _overallHealth = 0;
    if (Parts.empty()) return;
    float sum = 0;
    for (const Part& part : Parts) sum += HealthOf(part);
    // Three plates of 100, of which one is gone and one is half gone, leave 150 of 300: 50
    // percent, and a fill of 0.5.
    if (_totalHealth > 0) _overallHealth = Clamp01(sum / _totalHealth) * 100;
    HealthBar.SetFill(_overallHealth / 100, shake);
}

void InfantBoss::PartHit(int index) {
    _flashUntil[size_t(index)] = Time::Now() + double(DamageFlashDuration);
    Tint();
    RefreshHealth(true);
}

void InfantBoss::PartDestroyed(int index) {
    const Ref<Renderer> shown = Parts[size_t(index)].renderer;
    SceneObject& target = *Parts[size_t(index)].combatTarget->Object();
    if (!target.IsSwitchedOn()) return;  // each further blow tells it again
    RefreshHealth(true);
    if (shown) {
        Detach(shown);
        shown->Object()->SetActive(false);
    }
    target.SetActive(false);
    const auto lives = [](const Part& part) { return HealthOf(part) > 0; };
    if (std::ranges::none_of(Parts, lives)) return Die();
    if (index != CurrentActivePart) return;
    // Only the plates behind this one are searched. If just an earlier one still lives, the index
    // stays, and `InfantMind::PointAtLivingPart` moves it there.
    const auto next = std::find_if(Parts.begin() + index + 1, Parts.end(), lives);
    if (next != Parts.end()) RegisterCurrentActivePart(int(next - Parts.begin()));
}

void InfantBoss::Die() {
    // Set before `OnBeaten`, so that its handlers, `InfantMind::Die` among them, already find
    // `IsDead` true.
    if (std::exchange(_isDead, true)) return;
    _overallHealth = 0;
    HealthBar.SetFill(0, false);
    OnBeaten();
    Log::Info(Object()->Name, " has lost all his armour");
    if (DiesFor <= 0) return OnDead();
    After(double(DiesFor), {this, [this] { OnDead(); }});
}

/// As it is seen now.
static std::shared_ptr<Mesh> MeshOf(const Ref<Renderer>& shown) {
    if (const Ref<MeshRenderer> rigid = shown->Object()->Get<MeshRenderer>()) return rigid->Mesh;
    const Ref<SkinnedMeshRenderer> skinned = shown->Object()->Get<SkinnedMeshRenderer>();
    // A skinned mesh is baked in the pose of this moment, since the fallen piece has no bones to
    // bend it.
    return skinned && skinned->Mesh ? Mesh::Create(skinned->Bake(), skinned->Mesh->Name() + ", fallen off") : nullptr;
}

void InfantBoss::Detach(const Ref<Renderer>& part) {
    const std::shared_ptr<Mesh> mesh = MeshOf(part);
    // Without a mesh there is no piece, sound or smoke; `PartDestroyed` hides the plate all the
    // same.
    if (!mesh) return;
    TavroTimeManager::AddSlomo("a plate falls", 0.2f, 0.5f);

    const Ref<SceneObject> piece = NewObject(part->Object()->Name + ", fallen off");
    piece->SetLayer(GameConstants::DESTROYED_PROP_LAYER);
    piece->SetTag(GameConstants::BIGSPLASH_TAG);
    piece->SetPose(part->Object()->Pose());
    const auto shown = piece->Add<MeshRenderer>();
    shown->Mesh = mesh;
    shown->Materials = part->Materials;
    shown->CastShadows = part->CastShadows;
    shown->ReceiveShadows = part->ReceiveShadows;
    const auto hull = piece->Add<MeshCollider>();
    hull->SetConvex(true);
    hull->SetMesh({mesh, &mesh->Data()});
    for (const Ref<Collider>& own : Object()->InChildren<Collider>())
        Physics::IgnorePair(hull, own);  // it lies in them
    const auto body = piece->Add<RigidBody>();
    body->IsInterpolated = body->IsFast = true;
    body->Mass = PlateMass;
    _detachedPieces.push_back(piece);
    After(double(PieceLies), {this, [hull] {
                                  if (hull) hull->SetEnabled(false);  // it sinks, and hides him no longer
                              }});
    // Nine seconds in all: three with its hull, then six without. `OnDestroyed` removes what is
    // left if he goes earlier.
    Destroy(piece, PieceLies + PieceSinks);

    const Ref<Transform> here = Object();
    AudioPlayer::PlayAudio(DetatchSFX, here, 1, 1, 10, EffectRadius);
    CameraFeel::CameraShake(HandShake.Asset(), here->Position(), EffectRadius);
    if (!DetatchSmoke) return;
    const Ref<ParticleSystem> smoke = Instantiate(DetatchSmoke, Pose{piece->Position(), NoRotation});
    smoke->Shape.Kind = ParticleShape::Form::Surface;
    smoke->Shape.Surface = shown;
    smoke->Loops = false;
    smoke->Play();
    // A particle born at the very end still has its whole life before it: with a duration of 2 s
    // and a `Life.y` of 3 s the object goes after 6 s.
    Destroy(smoke->Object(), smoke->Duration + smoke->Life.y + 1);
}

void InfantBoss::Tint() {
    // Runs from 0 to 0.5 and back, so green and blue of the active plate swing between 1 and 0.5.
    // At a speed of 2 that makes two pulses a second.
    const float pulse = PingPong(float(Time::Now()) * ActivePartPingPongSpeed, 0.5f);
    for (size_t i = 0; i < Parts.size(); ++i) {
        const Ref<Renderer>& shown = Parts[i].renderer;
        if (!shown || !shown->Material()) continue;
        // 1 right after a hit and 0 from `_flashUntil` on; 0.075 s after a hit, with the default
        // 0.15 s, the plate is half way to `Struck`.
        const float flash = Clamp01(float(_flashUntil[i] - Time::Now()) / DamageFlashDuration);
        const Color calm = int(i) == CurrentActivePart ? Color{1, 1 - pulse, 1 - pulse} : White;
        const Color tint = Lerp(calm, Struck, flash);
        // Starts from the renderer's own block, so that its other properties outlive the tint.
        PropertyBlock block = shown->Block();
        block.Set(shown->Material()->Knows(ShaderIds::_TintColor) ? ShaderIds::_TintColor : ShaderIds::_Color, tint);
        shown->SetBlock(block);
    }
}

// ---- his hands, and where he stands ----

void InfantBoss::OnFrame() {
    if (Parts.empty()) return;
    // `CurrentActivePart` is public and `InfantMind` writes it directly; the difference is noticed
    // here and raises `OnPartSwitched`.
    if (_registeredPart != CurrentActivePart) RegisterCurrentActivePart(CurrentActivePart);
    Tint();
    if (!_hero) return;
    const float distance = Distance(_hero->Position(), Object()->Position());
    if (Marker) Marker->SetActive(distance >= EffectRadius);
    KeepWater(distance);
}

void InfantBoss::KeepWater(float distance) {
    if (!WaterLoop) return;
    const bool splashes = insideWater && distance < EffectRadius;
    if (splashes) {
        WaterLoop->Object()->SetPose(
            {SetY(Object()->Position(), WaterManager::WATER_LEVEL), FromEuler(0, Object()->EulerAngles().y, 0)});
        // `_waterLoopPlaying` lets `Play` and `Stop` run only when the state changes, while the
        // pose follows him as long as he splashes.
        if (!_waterLoopPlaying) WaterLoop->Play();
    } else if (_waterLoopPlaying) {
        WaterLoop->Stop();
    }
    _waterLoopPlaying = splashes;
}

void InfantBoss::OnHandPlace(int right) {
    constexpr float SmokeAbove = 30, WaterLasts = 10, SmokeLasts = 5;  // metres, seconds
    const Ref<Transform>& hand = right == 1 ? RightHand : LeftHand;
    if (!hand || !hand->IsActive() || !_hero || Distance(_hero->Position(), hand->Position()) > EffectRadius) return;
    const Vec3 at = hand->Position();
    CameraFeel::CameraShake(HandShake.Asset(), at, EffectRadius);
    GameManager::ExplodeRadius(at, DamageRadius, true, true, true, false);
    StrikeHero(at);
    const bool isWet = IsWet(at);
    if (!isWet) GameManager::DestroyBuildingRadius(at, DamageRadius);

    const Ref<ParticleSystem>& design = isWet ? SlamWater : SlamSmoke;
    if (!design) return;
    const Vec3 place = isWet ? SetY(at, WaterManager::WATER_LEVEL) : at + hand->Up() * SmokeAbove;
    const Ref<ParticleSystem> shown = Instantiate(design, Pose{place, NoRotation});
    shown->Object()->SetActive(true);
    shown->Play();
    Destroy(shown->Object(), isWet ? WaterLasts : SmokeLasts);
}

/// Also near a shore.
bool InfantBoss::IsWet(Vec3 place) const {
    constexpr float Above = 40, Search = 100;  // metres
    if (!insideWater) return false;
    // From 40 m above to 60 m below the place. Finding no ground there counts as deep water.
    const Hit ground = Physics::CastRay(place + Up * Above, -Up, Search, GlobalAssets::GroundMask, Triggers::Ignored);
    return !ground || ground.Point.y <= WaterManager::WATER_LEVEL;
}

/// Who is where it strikes, is thrown out.
void InfantBoss::StrikeHero(Vec3 hand) const {
    const Vec3 way = _hero->Position() - hand;
    const float away = glm::length(X0Z(way));
    // An upright cylinder round the palm: with the defaults, 10 m aside and 12 m up is struck, 10
    // m aside and 16 m up isn't.
    if (away > DamageRadius || std::abs(way.y) > HandHeight) return;
    // Right under the hand there is hardly a direction to take, so his own forward serves instead.
    const Vec3 out = away > 0.1f ? X0Z(way) / away : Object()->Forward();
    _hero->Get<VyrnController>()->BigHitReaction(hand, out * HandForce, true, false, HandDamage);
}

void InfantBoss::DestroySpecificBuilding(const Ref<Collider>& other) {
    const SceneObject& object = *other->Object();
    if (!_hero || object.Tag() != GameConstants::BUILDING_TAG ||
        Distance(_hero->Position(), object.Position()) > EffectRadius)
        return;
    if (const Ref<SingleBuilding> building = object.InParents<SingleBuilding>()) building->DestroyBuilding(true, false);
}

}  // namespace game
