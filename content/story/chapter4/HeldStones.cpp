/*
 * Lets rocks rise from where a golem fell, hang in the air for a while, drop one after another and
 * at last sink into the ground. The Hold routine keeps the time and sets flags, and OnFrame moves
 * each stone by them: towards its hanging place until it Falls, then down until it Lies. Both
 * share the list of stones and the age, and the object destroys itself at the end.
 */
#include "content/story/chapter4/HeldStones.h"

#include "content/foes/Foes.h"
#include "content/foes/Tells.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/sound/AudioPlayer.h"

#include <vector>

namespace content {

using namespace engine;

namespace {

class HeldStones : public Component {
    static constexpr int Count = 30;
    static constexpr float Flies = 0.8f;  // seconds, before it stops

    struct Stone {
        Ref<SceneObject> Object;
        Vec3 Hangs;
        // Ground is the height found below the hanging place at the start, so a fall needs no
        // physics, only a comparison.
        float Ground, Speed = 0;
        bool Falls = false, Lies = false;
    };

    void OnStarted() override {
        constexpr Vec2 Away{3, 13}, High{1.6f, 9}, Sizes{0.12f, 0.5f};  // metres; times what it throws
        static const auto material = Material::Create("Model", "held stones");
        for (int i = 0; i < Count; ++i) {
            const Ref<SceneObject> stone = NewObject("held stone", Object());
            // They stay hidden until Hold shows them, 3.6 seconds later.
            stone->SetActive(false);
            const auto shown = stone->Add<MeshRenderer>();
            shown->Mesh = Rock();
            shown->Materials = {material};
            stone->SetLocalScale(Random::Range(Sizes));
            stone->SetRotation(FromEuler(Random::Range(0.f, 360.f), Random::Range(0.f, 360.f), 0));
            // Steps of 137.5 degrees, the golden angle, spread the stones around without rows: 0,
            // 137.5, 275, then 52.5.
            const Vec3 aside = FromEuler(0, 137.5f * float(i), 0) * Forward * Random::Range(Away);
            const Vec3 below = foes::OnGround(Object()->Position() + aside);
            _stones.push_back({stone, below + Up * Random::Range(High), below.y});
        }
        // Started only when the list is full: Hold keeps references into it across its waits, so
        // nothing may be added afterwards.
        StartRoutine(Hold());
    }

    static std::shared_ptr<Mesh> Rock() {
        // Built once and shared by all the stones.
        static const auto mesh = [] {
            const modelling::DetailScope scope(modelling::DetailLevel::Middle);
            modelling::Model rock;
            foes::ThrownRock(rock);
            return Mesh::Create(rock.Mesh(), "held stone");
        }();
        return mesh;
    }

    Routine Hold() {
        constexpr double Held = 5.5, Lie = 25;           // seconds
        constexpr Vec2 Between{0.05f, 0.3f};             // seconds
        constexpr float Near = 30, Far = 400, Deep = 2;  // metres
        constexpr double Breaks = 3.6;                   // seconds after the last blow he falls apart
        co_await Seconds(Breaks);
        for (const Stone& stone : _stones) stone.Object->SetActive(true);
        // OnFrame has counted on through the wait. Without this the age would be past Flies, and
        // the stones would appear already in place.
        _age = 0;
        co_await Seconds(double(Flies) - 0.15);
        game::AudioPlayer::PlayAudio({"film", "hiccup"}, Object()->Position(), 1, 1, Near, Far);
        co_await Seconds(Held);
        for (Stone& stone : _stones) {
            stone.Falls = true;
            co_await Seconds(double(Random::Range(Between)));
        }
        // Even from 9 metres a stone falls for only about 1.4 seconds, so the last one lies long
        // before the sinking starts.
        co_await Seconds(Lie);
        for (float sunk = 0; sunk < Deep; sunk += Time::Delta()) {
            // One metre a second for two seconds. The stones are children and no longer set their
            // own position, so they sink along.
            Object()->Translate(-Up * Time::Delta());
            co_await NextFrame();
        }
        Destroy(Object());
    }

    void OnFrame() override {
        constexpr float Gravity = 9.81f;
        _age += Time::Delta();
        // Fast at first and slow at the end: after 0.4 of the 0.8 seconds they have gone 1 - 0.5
        // cubed, 0.875 of the way.
        const float out = 1 - std::pow(1 - Clamp01(_age / Flies), 3.f);
        for (Stone& stone : _stones) {
            if (!stone.Falls) stone.Object->SetPosition(Lerp(Object()->Position() + Up * 4.f, stone.Hangs, out));
            if (!stone.Falls || stone.Lies) continue;
            stone.Speed += Gravity * Time::Delta();
            stone.Object->Translate(Up * (-stone.Speed * Time::Delta()));
            // Lies is set in Land, so each stone puffs and sounds once, and then rests where this
            // frame left it, at or a little below Ground.
            if (stone.Object->Position().y <= stone.Ground) Land(stone);
        }
    }

    static void Land(Stone& stone) {
        const Vec3 place = stone.Object->Position();
        stone.Lies = true;
        foes::ShowEffect("smoke puff", place, 0.5f, 3);
        game::AudioPlayer::PlayAudio({"destruction", "debris"}, place, 0.4f, Random::Range(0.8f, 1.3f), 6, 90);
    }

    std::vector<Stone> _stones;
    float _age = 0;  // seconds
};

}  // namespace

void HoldStones(Vec3 golem) {
    const Ref<SceneObject> stones = NewObject("what the golem was");
    // Set before the component is added, because OnStarted lays the stones out around this
    // position.
    stones->SetPosition(golem);
    stones->Add<HeldStones>();
}

}  // namespace content
