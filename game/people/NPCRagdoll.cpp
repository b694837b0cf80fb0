/*
 * Runs a limp body once it is made: impacts, fire, frost and the choice of a part to lose.
 * OnCreated gathers voice and skin and ties the impact senders to OnImpact. BodyFire and
 * BodyFreeze set flags and start or stop effects; UpdateMe then moves the burn and ice amounts
 * step by step into MPB and hands that block to the skin. The tearing itself is done by NPCUtils,
 * which marks a lost part by scaling it to nothing.
 */
#include "game/people/NPCRagdoll.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Joint.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/destruction/GoreManager.h"
#include "game/foundation/assets/AudioSelectorPlayer.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/scenery/PhysicsImpactSender.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/people/NPCUtils.h"

namespace game {

void NPCRagdoll::OnCreated() {
    _voice = Object()->Get<AudioSource>();
    _skin = Object()->InChildren<SkinnedMeshRenderer>(true);
    for (const Ref<PhysicsImpactSender>& sender : Object()->InChildren<PhysicsImpactSender>(true)) {
        sender->Mode = ImpactMode::FullDetails;
        sender->OnImpactFull = {this, &NPCRagdoll::OnImpact};
    }
}

void NPCRagdoll::Scream(std::string_view name) {
    const NPCGender gender = NPCUtils::GetGender(name);
    // Police and thugs have no scream of their own: whoever is known and not female gets the
    // man's.
    if (gender == NPCGender::Unknown || !_voice) return;
    AudioSelectorPlayer::PlaySelector(_voice, "people", gender == NPCGender::Female ? "scream-woman" : "scream-man",
                                      Random::Range(0, 2));
}

/// Hard impacts bleed, others smoke.
void NPCRagdoll::OnImpact(Vec3 point, Vec3 normal, float speed) {
    constexpr float Heard = 2.5f, Bleeds = 10, Volume = 0.5f, Reach = 35;
    constexpr double Pause = 0.5;
    // Any impact cuts the scream short, even one that the pause below then ignores.
    if (_voice && _voice->IsPlaying()) _voice->Stop();
    if (Time::Now() < _nextImpact) return;
    if (speed > Heard) {
        AudioPlayer::PlayAudio(ImpactSFX, _isFrozen ? 1 : 0, point, Volume, 1, 0, Reach);
        _smokes = true;
        _nextImpact = Time::Now() + Pause;
    }
    // Whatever passes 10 has passed 2.5 as well, so it has already sounded and begun the pause. At
    // 6 a body sounds and smokes; at 12 it bleeds instead, unless it is frozen, when it smokes.
    if (speed > Bleeds && !_isFrozen) {
        _smokes = false;
        GoreManager::CreateSmallBloodPool(point, normal);
        GoreManager::CreateBloodSplash(point, 0, true);
    }
    if (_smokes) GoreManager::SmokeImpact(point);
}

void NPCRagdoll::BodyFreeze(Vec3 from) {
    constexpr float ShownFor = 5, Impulse = 5;
    // Joints and bodies go only at the first freezing; a later call repeats the effect and the
    // push. The hips keep their body because the push below needs it.
    if (!_isFrozen) {
        for (const Ref<Joint>& joint : Object()->InChildren<Joint>(true)) Destroy(joint);
        for (const Ref<RigidBody>& body : Object()->InChildren<RigidBody>(true))
            if (body != Hips) Destroy(body);
    }
    _isBurning = false;
    PutOut();
    _isFrozen = true;
    const Vec3 hips = Hips->Object()->Position();
    SelectorSpawner::SpawnSelector(FreezeVFX, {hips, NoRotation}, ShownFor);
    Hips->AddForceAt(Normalised(hips - from) * Impulse, from, Push::Impulse);
}

void NPCRagdoll::BodyFire() {
    _isBurning = true;
    _burnTimer = 0;
    // The fire is made once, on the last of the skin's renderers, and used again for later burns.
    // While it still emits, a new call only starts the five seconds afresh.
    if (!_fire && !_skin.empty()) _fire = GoreManager::BurntBodyFire(_skin.back());
    if (!_fire || _fire->IsEmitting()) return;
    _fire->Play();
    if (const auto sound = _fire->Object()->Get<AudioSource>()) sound->Play();
}

void NPCRagdoll::PutOut() {
    if (!_fire) return;
    _fire->Stop();
    if (const auto sound = _fire->Object()->Get<AudioSource>()) sound->Stop();
}

void NPCRagdoll::UpdateMPB() {
    for (const Ref<SkinnedMeshRenderer>& part : _skin)
        if (part) part->SetBlock(MPB);
}

void NPCRagdoll::AddExplosionForce(float force, Vec3 from, float radius, float up, float torque) {
    for (const Ref<RigidBody>& part : Object()->InChildren<RigidBody>(true))
        part->AddExplosion(force, from, radius, up, Push::VelocityChange);
    if (Hips) Hips->AddTorque(Random::Direction() * torque, Push::VelocityChange);
}

void NPCRagdoll::RandomPartExplode(Vec3 from, bool includeHead) {
    constexpr float Radius = 2, Force = 200;
    if (const Ref<RigidBody> part = GetRandomValidPart(includeHead))
        NPCUtils::RagdollLetLose(part, from, Radius, Force);
}
Ref<RigidBody> NPCRagdoll::GetRandomValidPart(bool includeHead) const {
    // Fifteen draws are three rounds of the bag of five, so wherever in a round they begin, each
    // place comes up at least twice. Empty places and parts scaled to nothing are passed over.
    constexpr int Draws = 15;
    for (int i = 0; i < Draws; ++i) {
        const Ref<RigidBody> part = GetRandomPart(includeHead);
        if (part && part->Object()->IsActive() && SquaredLength(part->Object()->LocalScale()) > 0.01f) return part;
    }
    return nullptr;
}
Ref<RigidBody> NPCRagdoll::GetRandomPart(bool includeHead) const {
    // Five places for the indices 0 to 4. A head left out keeps its place as an empty one, so a
    // draw may give none.
    const Ref<RigidBody> parts[] = {LeftLeg, RightLeg, LeftArm, RightArm, includeHead ? Head : nullptr};
    return parts[NPCUtils::RandomPartIndex()];
}

bool NPCRagdoll::Approach(float& amount, bool wanted, float speed, PropertyId property) {
    const float to = wanted ? 1 : 0;
    // False means that the amount has settled; when both have, UpdateMe leaves the skin alone.
    if (Approximately(amount, to)) return false;
    amount = MoveTowards(amount, to, speed * Time::Delta());
    MPB.Set(property, amount);
    return true;
}

void NPCRagdoll::UpdateMe() {
    constexpr float Burns = 0.1f, Freezes = 0.7f, FireTime = 5;
    // Both amounts move before the test below; written inside its condition, the second would wait
    // until the first had settled. Full charring takes 1 / 0.1 = 10 seconds, full frost 1 / 0.7,
    // about 1.4.
    const bool burns = Approach(_burn, _isBurning, Burns, ShaderIds::MaterialIds::_Burn),
               freezes = Approach(_ice, _isFrozen, Freezes, ShaderIds::MaterialIds::_Ice);
    if (burns || freezes) UpdateMPB();
    // The flames end after five seconds but _isBurning stays set, so the charring goes on to its
    // full amount. Freezing clears the flag, and the charring fades again.
    if (!_isBurning || _burnTimer >= FireTime) return;
    _burnTimer += Time::Delta();
    if (_burnTimer >= FireTime) PutOut();
}

void NPCRagdoll::FixedUpdateMe() {
    if (_isFrozen || !Hips || FallTorque == Vec3(0)) return;
    if (const float falls = std::abs(Hips->Velocity().y); falls > 0.1f)  // who lies still may sleep
        Hips->AddTorque(FallTorque * falls, Push::Acceleration);
}

}  // namespace game
