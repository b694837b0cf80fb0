// What force leaves in the air of the city, one after the other: dust, fire, sparks, water, and the trail of a beam.
#include "content/effects/Effects.h"

#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/Bloom.h"
#include "engine/scene/Scene.h"

namespace content {

using namespace engine;

namespace {

// One effect and the view of it. Name, place, view and hour must be given for each; the duration
// falls back to 3 s.
struct Shot {
    const char* Effect;
    Vec3 Place;
    float Turn, Tilt;  ///< Of the camera, degrees.
    float Away;        ///< Metres between it and the effect.
    float Hour;
    double Seconds = 3;
};
const Shot Shots[] = {
    {"landing", {-301, 0.02f, -540}, 8, 10, 15, 15},          {"explosion", {-299, 0.6f, -530}, 3, 5, 24, 15},
    {"fire", {-303, 0.1f, -535}, 3, 6, 12, 0, 2.5},           {"splash", {1750, -2.9f, -600}, -60, 4, 30, 15},
    {"water jet", {-309, 0.1f, -535}, -20, 4, 14, 12, 2.5},   {"ice breath", {-303, 1.7f, -545}, 30, 6, 16, 12, 2},
    {"fire breath", {-303, 1.7f, -545}, 30, 6, 16, 17.1f, 2}, {"power sparks", {-303, 1.7f, -545}, 30, 6, 8, 0, 1.5},
    {"leaves", {-309, 4, -535}, -20, 4, 14, 12, 2.5},
};

class EffectsShow : public Component {
public:
    Ref<Camera> Camera;

private:
    void OnStarted() override { StartRoutine(Show()); }

    // Shows the effects in turn without end; a round of the nine takes 22 s. Each is destroyed
    // before the next is made, so no two of them stand in the scene together.
    Routine Show() {
        for (size_t i = 0;; i = (i + 1) % std::size(Shots)) {
            const Shot& shot = Shots[i];
            game::TavroSkyControl::SetTimeOfDay(shot.Hour);
            const Quat turn = FromEuler(shot.Tilt, shot.Turn, 0);
            Camera->Object()->SetPose({shot.Place + Up * (shot.Away * 0.12f) - turn * Forward * shot.Away, turn});
            // Steps back from the effect along the line of sight, so it lies ahead whatever the
            // turn and tilt. The camera is then raised by 12% of the distance, 1.8 m at 15 m,
            // which sets the effect a little below the centre.
            const Ref<SceneObject> effect = Instantiate(Effect(shot.Effect), {shot.Place, NoRotation});
            co_await Seconds(shot.Seconds);
            Destroy(effect);
        }
    }
};

Routine Build() {
    // The camera is handed over before the first co_await, since the show uses it in its first
    // step.
    const auto show = NewObject("show")->Add<EffectsShow>();
    show->Camera = NewObject("camera")->Add<engine::Camera>();
    show->Camera->IsMain = true;
    show->Camera->FieldOfView = 55;
    show->Camera->Object()->Add<Bloom>();
    AddSky(15);
    // A thin plate that reaches 2000 m to each side, enough to include the splash at x = 1750.
    NewObject("ground")->Add<BoxCollider>()->SetSize({4000, 0.02f, 4000});
    co_await AddCity();
}

const GalleryScene Added{"Effects", Build};

}  // namespace
}  // namespace content
