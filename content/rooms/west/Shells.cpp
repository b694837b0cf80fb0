/*
 * Puts breakable hollow figures into the wing and lets them move. PutShell copies one shared
 * template, places the copy and hands its two arms to a component. From then on that component
 * compares the hero's place from one frame to the next, and only while he moves nearby does it
 * turn, advance and raise the arms.
 */
#include "content/rooms/west/Shells.h"

#include "content/rooms/Fragile.h"
#include "content/rooms/west/Rooms.h"
#include "engine/core/Time.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"

namespace content::laboratory::west {

using namespace engine;

namespace {

class ShellOfSomebody : public Component {
public:
    Ref<SceneObject> Arms[2];

private:
    void OnStarted() override {
        // Without this the first frame would measure his speed from the origin.
        _was = Hero();
        Object()->Get<game::VyrnCombatTarget>()->OnDead.Add(this, &ShellOfSomebody::Break);
    }
    static Vec3 Hero() { return game::VyrnController::Instance()->Object()->Position(); }

    void Break() {
        if (std::exchange(_isBroken, true)) return;
        // Heard from the far end of the wing, z = 52, not from the shell.
        game::AudioPlayer::PlayAudio({"film", "hiccup"}, Object()->Parent()->ToWorld({0, 1, Quiet.To}), 1, 1, 20, 90);
    }

    void OnFrame() override {
        constexpr float Moves = 0.5f, Sees = 17, Turns = 55, Comes = 0.8f, Near = 2.3f, Lifts = 0.45f, High = 148;
        const float dt = Time::Delta();
        const Vec3 hero = Hero(), toHero = game::X0Z(hero - Object()->Position());
        // If no time has passed, _was stays untouched and nothing is divided by zero.
        const float speed = dt > 0 ? glm::length(game::X0Z(hero - std::exchange(_was, hero))) / dt : 0;
        const float away = glm::length(toHero);
        const bool isWithThem = Object()->Parent()->ToLocal(hero).z > Quiet.From;
        // Below 0.1 m there is no direction left to turn to or to divide by.
        if (_isBroken || !isWithThem || speed < Moves || away > Sees || away < 0.1f) return;
        Object()->SetRotation(RotateTowards(Object()->Rotation(), LookRotation(toHero), Turns * dt));
        if (away > Near) Object()->SetPosition(Object()->Position() + toHero / away * (Comes * dt));
        // Nothing lowers this again: after about 2.2 seconds of his moving (1 / 0.45) the arms
        // stay up.
        _lifted = std::min(1.f, _lifted + Lifts * dt);
        for (const Ref<SceneObject>& arm : Arms)
            arm->SetLocalRotation(FromEuler(-High * SmoothStep(0, 1, _lifted), 0, 0));
    }

    Vec3 _was{0};
    float _lifted = 0;
    bool _isBroken = false;
};

}  // namespace

void PutShell(const Ref<SceneObject>& wing, Vec3 at, float turn) {
    static const Ref<SceneObject> shell =
        MakeFragile({"shell", Shell, BrokenShell, {0.7f, 2.6f, 0.5f}, "ice burst", engine::White, 0});
    const Ref<SceneObject> copy = Instantiate(shell, wing);
    copy->SetLocalPosition(at);
    copy->SetLocalRotation(FromEuler(0, turn, 0));
    const auto somebody = copy->Add<ShellOfSomebody>();
    somebody->Arms[0] = copy->Find("body/arm left");
    somebody->Arms[1] = copy->Find("body/arm right");
}

}  // namespace content::laboratory::west
