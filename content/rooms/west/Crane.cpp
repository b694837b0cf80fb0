#include "content/rooms/west/Crane.h"

#include "content/foes/Tells.h"
#include "content/modelling/Assembly.h"
#include "content/rooms/west/Rooms.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/session/GameManager.h"
#include "game/view/CameraFeel.h"

#include <cmath>

namespace content::laboratory::west {

using namespace engine;

namespace {

constexpr float Length = 22.2f;  // metres, from the dome to its middle

class CraneHook : public Component {
    void OnStarted() override {
        _target = Object()->FirstInChildren<game::VyrnCombatTarget>();
        _target->OnHit.Add(this, &CraneHook::Swing);
    }

    void Swing(float) {
        constexpr float Usual = 11, Charged = 17;  // m/s
        const game::Vyrn_Combat::Blow& blow = game::VyrnController::Instance()->Combat.LastBlow();
        _velocity = game::X0Z_Normalize(blow.Ahead) * (blow.Charged ? Charged : Usual);
        game::AudioPlayer::PlayAudio({"destruction", "metal"}, _target->Object()->Position(), 1, 0.6f, 8, 90);
    }

    void OnFrame() override {
        constexpr float Gravity = 9.81f, Calms = 0.25f;  // m/s², a second
        const float dt = Time::Delta();
        _velocity -= _away * (Gravity / Length * dt) + _velocity * (Calms * dt);
        _away += _velocity * dt;
        const float far = glm::length(_away);
        const Vec3 axis = far > 0.001f ? glm::cross(Up, _away / far) : Right;  // the cable leans that way
        const Quat leans = AngleAxis(-Degrees(std::asin(std::min(far / Length, 0.9f))), axis);
        Object()->SetRotation(leans * Object()->Parent()->Rotation());
        if (glm::length(_velocity) > 4) Meet();
    }

    void Meet() {
        constexpr float Reach = 2.6f, Hurts = 170, Again = 1.2f;  // metres, damage, seconds
        if (Time::Now() < _restsUntil) return;
        const Vec3 here = _target->Object()->Position();
        for (const Ref<game::VyrnCombatTarget>& target : Scene::All<game::VyrnCombatTarget>()) {
            if (target->Priority < 1 || target->Health <= 0) continue;
            if (glm::length(game::X0Z(target->Object()->Position() - here)) > Reach) continue;
            if (glm::dot(target->Object()->Position() - here, _velocity) < 0) continue;  // it has passed
            _restsUntil = Time::Now() + double(Again);
            _velocity *= -0.25f;
            target->TakeDamage(Hurts, true);
            foes::ShowEffect("power sparks", here, 1.6f), foes::ShowEffect("ember hit", here, 1.4f);
            game::AudioPlayer::PlayAudio({"destruction", "metal"}, here, 1, 0.5f, 12, 150);
            game::CameraFeel::CameraShake("impact", "flash", 4);
            return;
        }
    }

    Ref<game::VyrnCombatTarget> _target;
    Vec3 _away{0}, _velocity{0};  // of its hook from where it hangs; a second
    double _restsUntil = 0;
};

}  // namespace

void HangCraneHook(const Ref<SceneObject>& wing, Vec3 from) {
    static const modelling::Surfaces surfaces("crane hook", "PLACE");
    modelling::Model model;
    Hook(model);
    const Ref<SceneObject> cable = NewObject("crane", wing), hook = NewObject("hook", cable);
    cable->SetLocalPosition(from);
    modelling::Assemble(model, surfaces, cable.Raw());
    hook->SetLocalPosition({0, -Length + 0.6f, 0});
    hook->SetLayer(game::Layers::Prop);
    hook->Add<BoxCollider>()->SetSize({1.8f, 2.4f, 1.2f});
    const auto target = hook->Add<game::VyrnCombatTarget>();
    target->IncomingDamageMultiplier = 0;
    target->DontSnap = true;
    cable->Add<CraneHook>();
}

}  // namespace content::laboratory::west
