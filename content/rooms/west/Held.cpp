#include "content/rooms/west/Held.h"

#include "content/modelling/Assembly.h"
#include "content/rooms/Fragile.h"
#include "content/rooms/west/Rooms.h"
#include "content/staging/Moves.h"
#include "engine/core/Time.h"
#include "game/enemies/Orderly.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/fight/VyrnCombatTarget.h"

namespace content::laboratory::west {

using namespace engine;
using staging::Chance;

void Frozen::OnStarted() {
    Object()->Get<game::VyrnCombatTarget>()->OnDead.Add(this, &Frozen::Break);
    HangScraps();
}

/// What the machines have broken on their way, in the air.
void Frozen::HangScraps() {
    constexpr int Count = 12;
    static const modelling::Surfaces surfaces("scraps", "PLACE");
    const int seed = int(Object()->Position().x * 7);
    for (int i = 0; i < Count; ++i) {
        modelling::Model scrap;
        scrap += modelling::Rock(Vec3(0.3f, 0.16f, 0.24f) * (0.4f + Chance(i, seed)), i + seed,
                                 i % 3 ? Frame : modelling::ink::Brass);
        const Ref<SceneObject> object = modelling::Assemble(scrap, surfaces, Object());
        const float high = 0.7f + 2.2f * Chance(i, seed + 1);
        const Vec3 at = modelling::Polar(1.1f + 2.4f * Chance(i, seed + 2), modelling::FullTurn * Chance(i, seed + 3));
        object->SetLocalPose({at + Up * high, FromEuler(360 * Chance(i, seed + 4), 360 * Chance(i, seed + 5), 0)});
        _scraps.push_back({object, high});
    }
}

std::function<void(const Ref<SceneObject>&)> Frozen::Holds() {
    return [frost = Ref<Frozen>(this)](const Ref<SceneObject>& foe) {
        if (frost->_isBroken) return;
        foe->Get<game::Orderly>()->Hold(true);
        frost->_machines.push_back(foe);
        foe->Get<game::VyrnCombatTarget>()->OnHit.Add(frost.Raw(), [frost](float) {
            constexpr float Enough = 100;
            if (!frost->_isBroken) frost->Object()->Get<game::VyrnCombatTarget>()->TakeDamage(Enough, true);
        });
    };
}

void Frozen::Break() {
    if (std::exchange(_isBroken, true)) return;
    game::AudioPlayer::PlayAudio({"film", "tock"}, Object()->Position() + Up, 1, 1, 8, 60);
    for (const Ref<SceneObject>& machine : _machines)
        if (machine) machine->Get<game::Orderly>()->Hold(false);
}

void Frozen::OnFrame() {
    constexpr float HalfGravity = 4.9f, Lies = 0.05f, Falls = 2;  // m/s², metres, seconds
    if (!_isBroken || _since > Falls) return;
    _since += Time::Delta();
    for (const auto& [object, high] : _scraps) {
        const Vec3 at = object->LocalPosition();
        object->SetLocalPosition({at.x, std::max(Lies, high - HalfGravity * _since * _since), at.z});
    }
}

Ref<Frozen> PutFrost(const Ref<SceneObject>& wing, Vec3 at, int seed) {
    static const Ref<SceneObject> frost =
        MakeFragile({"frost", Frost, BrokenFrost, {1.5f, 2, 1.5f}, "nullite burst", Color::Hex(0x9A66FF), 1.7f});
    const Ref<SceneObject> copy = Instantiate(frost, wing);
    copy->SetLocalPosition(at);
    copy->SetLocalRotation(FromEuler(0, 70.f * float(seed), 0));
    const auto target = copy->Get<game::VyrnCombatTarget>();
    target->Priority = 1;  // he goes for it as for a machine
    target->DontSnap = false;
    target->SnapRadiusOffset = {1.7f, 1};
    return copy->Add<Frozen>();
}

}  // namespace content::laboratory::west
