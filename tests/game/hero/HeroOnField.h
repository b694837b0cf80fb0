/*
 * Builds ground, hero and camera for each test and plays them by feeding inputs and running
 * frames. An input set with Hold() stays until it is set again, and it takes effect as Run() steps
 * the frame loop; Tap(), Wait() and FlyAt() pass their time through Run() too. SetUp() keeps its
 * objects for the tests, and TearDown() destroys them and resets what is static.
 */
#pragma once
// The hero in a player's hands, on a field with nothing but ground.
#include "content/scenes/game/GameScene.h"
#include "engine/FrameLoop.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "game/foundation/Controls.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/session/GameManager.h"
#include "game/view/CamControl.h"

#include "tests/Near.h"

namespace game {

namespace Button = game::Controls;
using Mode = VyrnState::State;

class HeroOnField : public testing::Test {
public:
    void SetUp() override {
        InputFeed::Reset();
        engine::Input::Bind(Button::Table());
        // The box is 10 high about y = -5, so the ground lies at y = 0.
        Ground = AddBox({0, -5, 0}, {4000, 10, 4000}, GameConstants::GROUND_TAG, Layers::Ground);
        Hero = content::AddHero({0, 0, 0});
        View = content::AddCamera(Hero);
        Run(0.5f);
        Self = Hero->state;
    }
    void TearDown() override {
        Fps = 60;
        InputFeed::Reset();
        // The list is built in full before the first object goes: Hero, View and Self can no
        // longer be asked for their objects once destroyed.
        for (const Ref<SceneObject>& object : std::vector<Ref<SceneObject>>{
                 Ground, Hero->Object(), View->Object(), Self->Object(), GameManager::Instance()->Object()})
            DestroyNow(object);
    }

    static Ref<SceneObject> AddBox(Vec3 place, Vec3 size, Name tag, int layer) {
        const Ref<SceneObject> box = NewObject("box");
        box->SetPosition(place);
        box->SetTag(tag);
        box->SetLayer(layer);
        box->Add<BoxCollider>()->SetSize(size);
        return box;
    }
    static inline int Fps = 60;
    static void Run(float seconds) {
        // At least one frame runs, so at 20 frames a second a call for 1/60 s passes 0.05 s.
        for (int i = 0; i < std::max(RoundToInt(seconds * float(Fps)), 1); ++i) engine::FrameLoop::Run(1. / Fps);
    }
    static void Hold(const char* input, float value = 1) { InputFeed::Set(Name(input), value); }
    static void Tap(const char* input) {
        Hold(input);
        Run(1 / 60.f);
        Hold(input, 0);
    }
    /// Seconds until something is so, at most ten.
    template <class F>
    static float Wait(F isSo) {
        // A condition that already holds gives 0. One that never does gives about 10 without
        // failing, so it shows in a check of the result.
        const double begin = Time::Now();
        while (!isSo() && Time::Now() < begin + 10) Run(1 / 60.f);
        return float(Time::Now() - begin);
    }
    Vec3 Place() const { return Hero->Object()->Position(); }
    float Speed() const { return Hero->Velocity() * 20; }
    /// In flight, high above the ground, at full speed.
    void FlyAt(float height, float pitch) {
        // Boost is still held on return, and the caller lets it go.
        Tap(Button::Hover);
        Hero->SetPositionForced({0, height, 0});
        View->SetYawPitch(0, pitch, true);
        Hold(Button::Boost);
        Run(1.8f);
    }

    Ref<SceneObject> Ground;
    Ref<VyrnController> Hero;
    Ref<CamControl> View;
    Ref<VyrnState> Self;
};

}  // namespace game
