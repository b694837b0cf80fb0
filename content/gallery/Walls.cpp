// The hero flies through a tower at full speed: into the wall, through furnished rooms, out over the square. "Walls"
// shows it through the game's own camera, the others from where he comes out, from the pavement, and a room from
// within.
#include "content/city/CityPlan.h"
#include "content/city/CityScene.h"
#include "content/destruction/Rooms.h"
#include "content/destruction/WayThrough.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/scene/Scene.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/view/CamControl.h"

namespace content {
namespace {

using namespace engine;
using State = game::VyrnState::State;

// Only a wish: PlaceOfTower looks up the building that really stands nearest to it.
constexpr Vec3 Tower{33, 0, 33};         // north of the square: he comes out into the sun
constexpr float Height = 44;             // at which he flies
constexpr float Fast = 90, Inside = 46;  // m/s
constexpr float Start = 58;              // metres before the wall

// Starts from a point far outside the city, so the first building replaces it and nearer ones
// follow. Without buildings that far point would come back.
Vec3 PlaceOfTower() {
    Vec3 nearest(1e6f);
    for (const CityPlan::Building& building : CityPlan::Whole().Buildings)
        if (Distance(building.Place, Tower) < Distance(nearest, Tower)) nearest = building.Place;
    return nearest;
}

// Plan and scene are matched by place: less than 1 m apart counts as the same building. The result
// is empty when none fits.
Ref<SceneObject> FindTower() {  // it may not be switched on yet
    for (const Ref<game::SingleBuilding>& building : Scene::All<game::SingleBuilding>(true))
        if (Distance(building->Object()->Position(), PlaceOfTower()) < 1) return building->Object();
    return {};
}

// Flies the hero along a fixed line in place of his controller. It integrates the place itself,
// opens the way there, and then tells state, body and camera what is going on.
class Breaker : public Component {
public:
    Ref<game::VyrnController> Hero;
    Ref<game::CamControl> Camera;
    Ref<Light> Lamp;  ///< The light of the rooms on him.
    Vec3 Way{0, 0, -1};

private:
    void OnStarted() override {
        // His own controller must rest, or two would move him at once.
        Hero->SetEnabled(false);
        const Ref<SceneObject> tower = FindTower();
        _way = WayThrough::Into(tower, tower->Position() + Vec3(4, Height, 0), Way);
        // The run-up is measured from the entrance in the wall rather than from the tower's
        // middle.
        _place = _way->Entrance() - Way * Start;
    }
    void OnFrame() override {
        const float dt = Time::Delta();
        // While time stands still there is no step to take.
        if (dt == 0) return;
        const bool inside = _way->Holds(_place);
        // Inside he drops to 46 at once; outside he gains 120 m/s each second, so getting back to
        // 90 takes 44 / 120, about 0.37 s.
        _speed = inside ? Inside : MoveTowards(_speed, Fast, 120 * dt);
        _place += Way * (_speed * dt);
        // Told the place after the step, so the way is opened for where he is now and not for
        // where he was.
        _way->Pass(_place, _speed);
        game::VyrnState& state = *Hero->state;
        state.state = State::Flight;
        state.BuildingHoleDirection = Way;
        state.BuildingHoleA = _way->Entrance();
        state.BuildingHoleB = _way->Entrance() + Way * _way->Length();
        if (inside) state.SetInsideBuilding(true);
        Lamp->SetEnabled(inside);
        Hero->Object()->SetPose({_place, LookRotation(Way)});
        Animator& body = *Hero->AnimatedBody;
        using game::AnimHashes, game::AnimatorLayers;
        // The cross-fade may begin only once, since starting it anew each frame would never let it
        // finish; the values below are simply set again.
        if (!std::exchange(_flies, true)) body.CrossFade(AnimHashes::Flight, 0.1f, AnimatorLayers::Air);
        body.Set(AnimHashes::Mode, 2);
        body.Set(AnimHashes::Flight, true);
        body.Set(AnimHashes::BrakeVelocity, 1);
        body.SetLayerWeight(AnimatorLayers::Air, 1);
        if (Camera) Camera->SetYawPitch(ToEuler(LookRotation(Way)).y, 4, false);
    }

    Ref<WayThrough> _way;
    Vec3 _place{0};
    float _speed = Fast;
    bool _flies = false;
};

// Hangs on the hero and goes with him. It starts dark, and the breakers light it only while he is
// inside.
Ref<Light> AddLamp(game::VyrnController& hero) {
    const Ref<SceneObject> lamp = NewObject("lamp", hero.Object());
    lamp->SetLocalPosition({0, 1.2f, -0.8f});
    const Ref<Light> light = lamp->Add<Light>();
    light->Kind = Light::Shape::Point;
    light->Color = {1.7f, 1.45f, 1.1f};
    light->Range = 3;
    light->SetEnabled(false);
    return light;
}

// With an eye the camera stands still, at a place counted from the tower; without one the game's
// own camera follows him. The city is awaited first, because the breaker searches the scene for
// the tower as soon as it starts.
Routine Build(std::optional<Pose> eye, float fieldOfView = 60) {
    AddSky(15);
    co_await AddCity();
    const Vec3 tower = PlaceOfTower();
    const Ref<Breaker> breaker = NewObject("breaker")->Add<Breaker>();
    // Hero and lamp are filled in without a co_await after Add, since the breaker uses both
    // unasked.
    breaker->Hero = AddHero(tower + Vec3(4, Height, Start));
    breaker->Lamp = AddLamp(*breaker->Hero);
    if (!eye) {
        breaker->Camera = AddCamera(breaker->Hero);
        co_return;
    }
    const Ref<Camera> camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    camera->FieldOfView = fieldOfView;
    camera->Object()->SetPose({tower + eye->Position, eye->Rotation});
    camera->Object()->Add<Bloom>();
    camera->Object()->Add<AntiAliasing>();
}

/// For who plays himself: whatever building he flies into gives way. It asks only ahead of him, and only above 30 m/s.
class FreeBreaker : public Component {
public:
    Ref<game::VyrnController> Hero;
    Ref<Light> Lamp;

private:
    // Without a way he is only watched, and a ray looks for a wall ahead. Once there is one he is
    // led to its middle, then counted as inside, and at the far end the way is let go so that the
    // next building can be found.
    void OnFrame() override {
        const float dt = Time::Delta();
        if (dt == 0) return;
        Lamp->SetEnabled(_wasInside);
        const Vec3 here = Hero->Object()->Position();
        // The first frame measures from the origin, about 139 m from his start, which at 60 frames
        // a second would be over 8000 m/s. The upper bound of 300 below keeps that, and other
        // sudden changes of place, from opening a wall.
        const Vec3 moved = here - std::exchange(_before, here);
        const float speed = glm::length(moved) / dt;
        if (!_way && speed > 30 && speed < 300) {
            static const LayerMask walls = 1u << game::Layers::Building;
            const Vec3 ahead = moved / (speed * dt);
            // Looks about a third of a second ahead: at 90 m/s the ray is 33.5 m long.
            const Hit hit = Physics::CastRay(here, ahead, 2 + speed * 0.35f, walls);
            // Only a nearly upright face counts, met within about 45 degrees of head-on; roofs and
            // grazing flights do not. The way begins 0.1 m behind the surface and runs straight
            // into the wall, whatever his own angle.
            if (hit && std::abs(hit.Normal.y) < 0.25f && glm::dot(hit.Normal, ahead) < -0.7f)
                if (const Ref<game::SingleBuilding> building =
                        hit.Collider->Object()->InParents<game::SingleBuilding>())
                    _way = WayThrough::Into(building->Object(), hit.Point - hit.Normal * 0.1f, -hit.Normal);
        }
        if (!_way) return;
        game::VyrnState& state = *Hero->state;
        // Under half of his speed along the way means he heads more than 60 degrees off it. This
        // is asked only before he has entered; from then on he may not lose the way by turning.
        if (!_wasInside && glm::dot(moved, _way->Way()) < 0.5f * speed * dt) {  // he turned away
            Destroy(Ref<SceneObject>(_way->Object()));
            _way = {};
            return;
        }
        // He is led to the middle of the way while he comes nearer: at the wall it is too late.
        const Vec3 off = _way->Object()->ToLocal(here);
        // Corrects sideways and in height only, and leaves progress along the way to him. The
        // exponential makes the pull independent of the frame rate: at 60 frames a second it takes
        // about 18% of the remaining offset each frame.
        Hero->Move(_way->Object()->DirectionToWorld({-off.x, -off.y, 0}) * (1 - std::exp(-12 * dt)));
        _way->Pass(here, speed);
        if (_way->Holds(here)) {
            _wasInside = true;
            state.BuildingHoleDirection = _way->Way();
            // A way of 20 m thus gets a line of 28 m.
            constexpr float Beyond = 4;  // he cannot leave the line between them while he counts as inside
            state.BuildingHoleA = _way->Entrance() - _way->Way() * Beyond;
            state.BuildingHoleB = _way->Entrance() + _way->Way() * (_way->Length() + Beyond);
            state.SetInsideBuilding(true);
        } else if (std::exchange(_wasInside, false)) {
            // Happens once, in the frame in which he has left. The way is forgotten but not
            // destroyed, unlike the one he turned away from.
            state.SetInsideBuilding(false);
            _way = {};
        }
    }

    Ref<WayThrough> _way;
    Vec3 _before{0};
    bool _wasInside = false;
};

/// The hero stands on the square before the tower, and obeys.
Routine BuildPlayed() {
    AddSession();
    content::AddSky();
    const Ref<game::VyrnController> hero = AddHero({37, 0, -134});
    AddCamera(hero);
    // Can be set up before the city has arrived, as it finds buildings only by its ray.
    const Ref<FreeBreaker> breaker = NewObject("breaker")->Add<FreeBreaker>();
    breaker->Hero = hero;
    breaker->Lamp = AddLamp(*hero);
    Rooms();
    co_await AddCity();
}

// Both points are counted from the tower's foot; Build shifts the place, and the direction stays
// as it is.
Pose Looking(Vec3 from, Vec3 to) { return {from, LookRotation(to - from)}; }

// The empty braces mean no eye, and so the game's own camera.
const GalleryScene Followed{"Walls", [] { return Build({}); }};
const GalleryScene Played{"WallsPlayed", BuildPlayed};
const GalleryScene Out{"WallsExit", [] { return Build(Looking({13, Height - 2, -38}, {3, Height, -16}), 54); }};
const GalleryScene In{"WallsEntrance", [] { return Build(Looking({13, Height - 1, 36}, {5, Height + 0.5f, 16}), 56); }};
// Seen from over 300 m away through a field of view of only 9 degrees, which brings the tower near
// and flattens the depth.
const GalleryScene Far{"WallsFar", [] { return Build(Looking({-50, 170, -330}, {4, Height, -16}), 9); }};
const GalleryScene Below{"WallsPavement", [] { return Build(Looking({16, 1.7f, -62}, {4, 36, -16}), 50); }};
const GalleryScene Room{"WallsRoom", [] {
                            return Build(Looking({7.3f, Height + 1.6f, -0.7f}, {3, Height - 1.2f, -6}), 78);
                        }};

}  // namespace
}  // namespace content
