// Stands model for the pictures in content/pictures, one a second. `tools/pictures` takes them.
#include "content/city/CityScene.h"
#include "content/figures/Person.h"
#include "content/gallery/Gallery.h"
#include "content/hero/Hero.h"
#include "content/hero/HeroStates.h"
#include "content/sky/Sky.h"
#include "engine/animation/WindZone.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/scene/Scene.h"
#include "game/city/drawing/GPURendererManager.h"

namespace content {

using namespace engine;

namespace {

// Poses a figure, its cape, the time of day and the camera for six fixed pictures, moving on once
// a second. Build puts the parts together, then Model works out the picture's number from the time
// passed and calls Pose when it changes. A picture is one row of Photos, and the enum gives the
// animator layer on which its state plays.
enum AnimatorLayer { Base, Air };

struct Photo {
    const char* Name;
    float Hour;
    Vec3 Place;
    float Yaw;  ///< Where he looks, in degrees.
    const char* State;
    AnimatorLayer Layer;
    Vec3 From, At;  ///< The camera and what it looks at, seen from his feet: right, up, ahead.
    float FieldOfView;
};
constexpr Photo Photos[] = {
    {"story", 17.1f, {720, 104, -520}, 160, "Locomotion", Base, {-0.7f, 1.25f, 2.1f}, {-0.1f, 1.4f, 0}, 44},
    {"free", 12, {-420, 210, -520}, 215, "Flight", Air, {-1.0f, 1.5f, 2.4f}, {0.1f, 0.85f, 0}, 46},
    {"cover1", 12, {-350, 240, -500}, 240, "Flight", Air, {-1.2f, 1.7f, 2.3f}, {-0.35f, 0.75f, 0}, 50},
    {"cover2", 0, {230, 150, -260}, 110, "Flight", Air, {1.5f, 1.5f, 2.2f}, {0.3f, 0.85f, 0}, 50},
    {"cover3", 15, {75, 0, -126}, 20, "CrashLand", Base, {-1.1f, 0.45f, 1.9f}, {-0.4f, 0.85f, 0}, 58},
    {"cover4", 17.1f, {-820, 74, -300}, 60, "Flight", Air, {-1.5f, 1.3f, -2.2f}, {0.5f, 0.9f, 1.2f}, 55},
};

class Model : public Component {
public:
    Person Body;
    Ref<engine::Camera> Camera;

private:
    // Counting from the start of the model makes the tour begin with the first picture, however
    // long loading took. Unscaled time keeps the pace even if the game's time is slowed.
    void OnStarted() override { _begin = Time::UnscaledNow(); }
    void OnFrame() override {
        // The small addition keeps a clock that reads 2.9996 from showing picture 2 for another
        // frame. After six seconds the remainder leads back to 0.
        const int now = int(Time::UnscaledNow() - _begin + 1e-3) % int(std::size(Photos));
        // The exchange stores the new number and hands back the old one, so Pose runs once per
        // picture. Starting at -1 makes the first one count as a change.
        if (std::exchange(_now, now) != now) Pose(Photos[now]);
    }

    void Pose(const Photo& photo) {
        game::TavroSkyControl::SetTimeOfDay(photo.Hour);
        Object()->SetPose({photo.Place, FromEuler(0, photo.Yaw, 0)});
        // The weight is 1 for pictures in the air and 0 for those on the ground, so that the upper
        // layer does not cover the base state.
        Body.Animator->SetLayerWeight(Air, float(photo.Layer == Air));
        Body.Animator->Set("Flight", 1);
        Body.Animator->Set("Brake", float(photo.Layer == Base));  // on the ground: he stays on his knee
        Body.Animator->Set("BrakeVelocity", 40);
        Body.Animator->Play(photo.State, photo.Layer);
        // The figure has just leapt to another place; without a reset the cloth would carry that
        // leap into the picture.
        Body.Cape->Reset();
        Camera->FieldOfView = photo.FieldOfView;
        // Offsets are turned by the figure's own pose, so it has to be set before the camera is
        // placed.
        Camera->Object()->SetPosition(Object()->ToWorld(photo.From));
        Camera->Object()->LookAt(Object()->ToWorld(photo.At));
        game::GPURendererManager::ForceRender();
    }

    double _begin = 0;
    int _now = -1;
};

Routine Build() {
    const auto model = NewObject("Hero")->Add<Model>();
    model->Body = Embody(NewObject("Body", model->Object()), HeroLook());
    model->Body.Animator->Graph = HeroStates();
    model->Body.Cape->IndependentWind = true;
    model->Body.Cape->Wind = {.Main = 60, .Turbulence = 0.4f, .DirectionAngleY = 200};
    model->Body.Cape->WindRelativeTransform = model->Object();
    model->Camera = NewObject("Camera")->Add<engine::Camera>();
    model->Camera->IsMain = true;
    model->Camera->Object()->Add<Bloom>();
    model->Camera->Object()->Add<AntiAliasing>();
    AddSky(12);
    co_await AddCity();
}

const GalleryScene Added{"Pictures", Build};

}  // namespace
}  // namespace content
