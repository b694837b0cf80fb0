/*
 * Hangs a swarm of larvae in the sky over the city and lets burning ones fall past the player.
 * Descent sets the whole swarm anew from the camera's place in each late frame, nearer the higher
 * the camera is. Hail runs a routine that drops one after another: a spawned target that falls,
 * with a larva, flames and a sound hung on it. Both sit on one object, which PutDescent hands over
 * inactive.
 */
#include "content/story/chapter6/Descent.h"

#include "content/effects/Effects.h"
#include "content/story/chapter6/Brood.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/lines/Ribbon.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/scenery/AutoRotMove.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/session/GameManager.h"

#include <cmath>

namespace content::brood {

using namespace engine;

namespace {

/// Stays above whoever looks, like the sky, and so above the whole city.
class Descent : public Component {
    static constexpr int Count = 46;
    static constexpr float Far = 900, Near = 200, Top = 950;  // metres above him from the street, and from that height

    void OnCreated() override {
        for (int i = 0; i < Count; ++i) {
            constexpr float Least = 7, Steps = 3.5f;
            // The remainder mixes the sizes without chance: 14, 21, 10.5, 17.5, 7 for i from 1 to
            // 5, and so on. The first, in the middle of the swarm, gets 21.
            const Ref<SceneObject> larva = PutLarva(Object(), i ? Least + Steps * float(i * 7 % 5) : 3 * Least);
            larva->Get<MeshRenderer>()->CastShadows = Shadows::Off;
        }
    }
    void OnLateFrame() override {
        constexpr float Golden = 137.508f, Wide = 2.1f;  // degrees from one to the next; times their height above him
        const Vec3 eye = Camera::Main()->Object()->Position();
        // 900 at street level, 550 at a height of 475, and 200 from 950 upwards, where the clamp
        // holds it.
        const float above = Lerp(Far, Near, Clamp01(eye.y / Top)), now = float(Time::Now());
        Object()->SetPosition(eye + Up * above);
        int i = 0;
        // The place of a child in this list is its number in the pattern, so any other child hung
        // on this object would be moved about with them.
        for (SceneObject* const larva : Object()->Children()) {
            // The golden angle with a root for the distance spreads them evenly over a disc,
            // without rings or spokes. At 900 above, the second one is 279 m out, the last 1869 m.
            const float turn = Golden * float(i), away = above * Wide * std::sqrt(float(i) / Count);
            const float sways = std::sin(0.4f * now + float(i));
            // Height and distance both grow with above, so each larva stays in the same direction
            // as he climbs. Its size doesn't, so it looks 4.5 times as large at 200 as at 900.
            larva->SetLocalPosition(FromEuler(0, turn, 0) * Vec3(0, 0.12f * above * std::sin(float(3 * i)), away));
            larva->SetLocalRotation(FromEuler(75 + 20 * sways, 2 * turn + 5 * now, 0));
            ++i;
        }
    }
};

/// The first ones are already below the others. They burn, and come towards whoever climbs; he may burst them.
class Hail : public Component {
    void OnEnabled() override { StartRoutine(Falls()); }

    Routine Falls() {
        constexpr Vec2 Between{0.1f, 0.32f};  // seconds
        constexpr float Low = 90;             // metres: above the roofs they have burnt up
        while (true) {
            co_await Seconds(double(Random::Range(Between)));
            // The test comes after each wait and doesn't end the loop, so the hail goes on by
            // itself when he climbs again.
            if (game::GameManager::Instance()->VyrnPosition().y > Low) Drop();
        }
    }

    /// Past him, where he sees it.
    void Drop() const {
        // If he stays at his height, one passes him after 280 / 60 = 4.7 s and is 140 m below him
        // when its 7 s are over.
        constexpr float Above = 280, Falls = 60, Lives = 7;        // metres, m/s, seconds
        constexpr Vec2 Away{12, 95}, Sizes{2.5f, 5}, To{-65, 65};  // metres; times their size; degrees from his view
        const float view = Camera::Main()->Object()->EulerAngles().y;
        const Vec3 aside = FromEuler(0, view + Random::Range(To), 0) * Forward * Random::Range(Away);
        const Vec3 from = game::GameManager::Instance()->VyrnPosition() + Up * Above + aside;
        const Ref<SceneObject> falls =
            game::SelectorSpawner::SpawnSelector({"swarm", "larva afloat", 0}, {from, NoRotation}, Lives);
        const Ref<SceneObject> larva = PutLarva(falls, Random::Range(Sizes));
        larva->SetLocalRotation(FromEuler(80, 0, 0));
        larva->Get<MeshRenderer>()->CastShadows = Shadows::Off;
        larva->Add<game::AutoRotMove>()->Degree = {0, 0, 140};
        Burn(falls);
        // The fall belongs to the parent and the spin to the larva in it. On one object, the tilt
        // and the spin would turn the flames as well.
        const auto moves = falls->Add<game::AutoRotMove>();
        moves->Translate = {0, -Falls, 0};
        falls->Get<game::VyrnCombatTarget>()->OnDead.Add(falls.Raw(), [falls] {
            // The dead one takes over the pose, so it must be spawned before the falling one is
            // destroyed.
            game::SelectorSpawner::SpawnSelector({"swarm", "dead larva", 0}, falls->Pose());
            Destroy(falls);
        });
        game::AudioPlayer::PlayAudio({"foe", "missile-near"}, Ref<Transform>(falls), 0.7f, 0.6f, 12, 200);
    }

    static void Burn(const Ref<SceneObject>& falls) {
        static const std::shared_ptr<Material> light = Material::Create("Beam");
        struct Flame {
            float Seconds, Wide;
            Gradient Colors;
            bool Shines;
        };
        // At 60 m/s a trail is as long as its seconds allow: 1.1 s leave 66 m that go from orange
        // to grey, 0.3 s a bright 18 m close behind the larva.
        static const Flame flames[] = {
            {1.1f, 3.4f,
             Gradient({{0, Color::Hex(0xFFB04A, 0.95f)},
                       {0.25f, Color::Hex(0xF2702C, 0.7f)},
                       {0.45f, Color::Hex(0x5C5450, 0.5f)},
                       {1, Color::Hex(0x6E6A68, 0)}}),
             false},
            {0.3f, 5, Gradient({{0, Color::Hex(0xFFDFA0)}, {1, Color::Hex(0xFF8030, 0)}}), true}};
        for (const Flame& flame : flames) {
            const auto tail = NewObject("flame", falls)->Add<Trail>();
            if (flame.Shines) tail->Material = light;
            tail->Lifetime = flame.Seconds;
            tail->LeastStep = 2;
            tail->StartWidth = flame.Wide;
            tail->EndWidth = 1.2f * flame.Wide;  // smoke spreads
            tail->Colors = flame.Colors;
        }
        Instantiate(Effect("ember trail"), falls)->SetLocalScale(4);
    }
};

}  // namespace

Ref<SceneObject> PutDescent(const Ref<SceneObject>& parent) {
    const Ref<SceneObject> descent = NewObject("the brood over the city", parent);
    // Off before the components are added, so that Hail's OnEnabled doesn't start the routine
    // while the chapter is still being built.
    descent->SetActive(false);
    descent->Add<Descent>();
    descent->Add<Hail>();
    return descent;
}

}  // namespace content::brood
