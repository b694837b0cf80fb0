// Everything that the hero can wear, from the front, then from behind.
#include "content/figures/Person.h"
#include "content/figures/clips/Standing.h"
#include "content/gallery/Gallery.h"
#include "content/hero/Hero.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"

namespace content {
namespace {

using engine::NewObject, engine::Ref;

/// Turns to show its back after some seconds.
class Turntable : public engine::Component {
    // The angle is worked out from the time since the start, not added up frame by frame, so the
    // frame rate doesn't matter. It relies on SmoothStep holding its ends: 180 degrees for the
    // first two seconds, 270 at 2.5 s, and 360 from 3 s on.
    void OnFrame() override {
        constexpr float Front = 2, TurnTime = 1;
        const float turned = engine::SmoothStep(0, 180, (float(engine::Time::Now() - _start) - Front) / TurnTime);
        Object()->SetRotation(engine::FromEuler(0, 180 + turned, 0));
    }
    void OnStarted() override { _start = engine::Time::Now(); }
    double _start = 0;
};

engine::Routine Build() {
    const Ref<engine::Light> sun = NewObject("sun")->Add<engine::Light>();
    sun->Object()->SetRotation(engine::FromEuler(40, -28, 0));
    // Centres the row on x = 0, half a step of 1.08 m for each gap. Five suits would stand at
    // -2.16, -1.08, 0, 1.08 and 2.16. A change of the step below needs the same change here.
    float x = -0.54f * float(Suits().size() - 1);
    for (const Suit& suit : Suits()) {
        const Person hero = Embody(NewObject(suit.Name), HeroLook(suit));
        hero.Object->SetPosition({x, 0, 0});
        hero.Object->Add<Turntable>();
        // Each figure gets a graph of its own with one standing state.
        hero.Animator->Graph = std::make_shared<engine::StateGraph>(
            engine::StateGraph{.Layers = {{.Name = "Base", .States = {{"Only", clips::Stand()}}}}});
        x += 1.08f;
    }
    const Ref<engine::Camera> camera = NewObject("camera")->Add<engine::Camera>();
    camera->IsMain = true;
    camera->Clear = engine::Camera::Ground::Color;
    camera->Background = Color::Hex(0xa8c6e8);
    camera->FieldOfView = 24;
    // The camera isn't turned and looks along z from the negative side, which is why the figures
    // begin at 180 degrees.
    camera->Object()->SetPosition({0, 1.02f, -6.6f});
    co_return;
}

const GalleryScene Added{"Suits", Build};

}  // namespace
}  // namespace content
