/*
 * Sends an airliner off a runway. AddRunwayPlane copies the first aircraft under a runway object
 * that is switched off, and replaces its AI pilot by TakeOff. That component moves the kinematic
 * body in the physics step: the plane waits below the ground, then runs up, rolls, climbs and
 * fades. A broken plane or lost controls end this at any stage: Fall hands the body to physics and
 * removes the component.
 */
#include "content/traffic/Traffic.h"
#include "engine/core/Time.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Scene.h"
#include "game/session/GameManager.h"
#include "game/traffic/AIAirController.h"
#include "game/traffic/AirWheeler.h"
#include "game/view/Opponent.h"

namespace content {

using engine::Ref, engine::SceneObject, engine::Time, engine::Vec3;

namespace {

Ref<SceneObject> GearOf(const game::AirWheeler& plane) { return plane.LOD0->Find("gear"); }

/// Waits until the runway and the air above it are free, rolls along it, lifts off and climbs away. Its pilot brakes
/// for the hero and for giants. Whoever strikes the plane has its fall on his hands.
class TakeOff : public engine::Component {
    void OnStarted() override {
        _body = Object()->Get<engine::RigidBody>();
        _plane = Object()->Get<game::AirWheeler>();
        _start = Object()->Position();
        Object()->SetPosition(_start - engine::Up * OutOfSight);
    }

    bool IsRunwayFree() const {
        constexpr float Behind = 250, Ahead = 1000, Beside = 60, Above = 260;  // metres
        // Measured in the axes of the runway, z along it. The lower limit of -1 m leaves out
        // planes that still wait 80 m below, this one among them.
        const auto isInTheWay = [&](const SceneObject& other) {
            const Vec3 off = engine::Inverse(Object()->Rotation()) * (other.Position() - _start);
            return off.z > -Behind && off.z < Ahead && std::abs(off.x) < Beside && off.y > -1 && off.y < Above;
        };
        return std::ranges::none_of(
                   game::AIAirController::AllAirControllers,
                   [&](const Ref<game::AIAirController>& pilot) { return pilot && isInTheWay(*pilot->Object()); }) &&
               std::ranges::none_of(engine::Scene::All<TakeOff>(),
                                    [&](const Ref<TakeOff>& other) { return isInTheWay(*other->Object()); });
    }

    // The hero counts within a box before the plane; for the nearest giant only the sign of the
    // dot product is asked, so being ahead is enough. A waiting plane passes its start, because
    // seen from its own place 80 m lower a hero on the runway would be above the 3 m.
    bool IsSomebodyAhead(Vec3 plane) const {
        constexpr float Sees = 250, Wings = 20, Above = 3;  // metres
        const Vec3 hero = game::GameManager::Instance()->VyrnPosition(),
                   off = engine::Inverse(Object()->Rotation()) * (hero - plane);
        if (off.z > 0 && off.z < Sees && std::abs(off.x) < Wings && off.y < Above) return true;
        const Ref<game::Opponent> giant = game::Opponent::Nearest(plane);
        return giant && glm::dot(giant->Object()->Position() - plane, Object()->Forward()) > 0;
    }

    void OnPhysicsStep() override {
        constexpr float RunsUp = 4, Push = 5, Brakes = 12;                  // seconds, m/s²
        constexpr float Rotates = 58, Fastest = 75;                         // m/s
        constexpr float Nose = 11, NoseSpeed = 3, GearUp = 12, Gone = 260;  // degrees, a second, metres
        if (_plane->ManualBreak || _plane->ControlsLost()) return Fall();
        if (!_isOnRunway) {
            // Looks only at every fiftieth step, as the search goes through all the pilots.
            if (Time::StepNumber() % 50 || !IsRunwayFree() || IsSomebodyAhead(_start)) return;
            _isOnRunway = true;
            Object()->SetPosition(_start);
            _plane->StartFade(true);
        }
        if ((_seconds += Time::Step) < RunsUp) return;
        // From 58 m/s on it no longer brakes. Without a stop it gets there in 11.6 s and about 336
        // m; halted before, it speeds up again once the way is clear.
        const bool brakes = _speed < Rotates && IsSomebodyAhead(Object()->Position());
        _speed = std::clamp(_speed + (brakes ? -Brakes : Push) * Time::Step, 0.f, Fastest);
        if (_speed > Rotates) _nose = std::min(_nose + NoseSpeed * Time::Step, Nose);
        const engine::Quat climbs = engine::FromEuler(-_nose, Object()->EulerAngles().y, 0);
        // The wheels leave the ground only when the nose is up.
        const float lift = engine::Radians(std::max(_nose - Nose / 2, 0.f)) * 1.6f;
        // Flattened, so that the raised nose adds no climb of its own and height comes from lift
        // alone. At 11 degrees lift is about 0.154, which at 75 m/s makes 11.5 m/s upwards.
        const Vec3 ahead = engine::Normalised(Vec3(Object()->Forward().x, 0, Object()->Forward().z));
        _body->MoveTo(Object()->Position() + (ahead + engine::Up * lift) * (_speed * Time::Step));
        _body->TurnTo(climbs);
        const float height = Object()->Position().y;
        if (height > GearUp) GearOf(*_plane)->SetActive(false);
        // The exchange lets the fade start just once, at the first step that finds the plane at
        // 260 m or higher; it flies on afterwards.
        if (height < Gone || std::exchange(_isGone, true)) return;
        _plane->StartFade(false);
    }

    void Fall() {
        _body->IsKinematic = false;
        _body->UsesGravity = true;
        _body->Damping = 0.01f;
        // Keeps the speed it had, so that it falls on in its direction instead of dropping on the
        // spot.
        _body->SetVelocity(Object()->Forward() * _speed);
        engine::Destroy(Ref<TakeOff>(this));
    }

    static constexpr float OutOfSight = 80;  // metres below it

    Vec3 _start{0};
    bool _isOnRunway = false;
    Ref<engine::RigidBody> _body;
    Ref<game::AirWheeler> _plane;
    float _seconds = 0, _speed = 0, _nose = 0;  // seconds, m/s, degrees
    bool _isGone = false;
};

}  // namespace

Ref<SceneObject> AddRunwayPlane() {
    const Ref<SceneObject> runway = engine::NewObject("runway");
    runway->SetPose({{1745, 0.05f, -225}, engine::AngleAxis(90, engine::Up)});
    // It is returned switched off, with the plane already under it.
    runway->SetActive(false);
    const Ref<SceneObject> plane = engine::Instantiate(Aircraft().Templates[0], runway->Pose(), runway);
    engine::DestroyNow(plane->Get<game::AIAirController>());
    plane->Get<engine::RigidBody>()->IsKinematic = true;
    plane->Get<game::AirWheeler>()->AutoSetupMaterialProperty = true;
    GearOf(*plane->Get<game::AirWheeler>())->SetActive(true);
    plane->Add<TakeOff>();
    return runway;
}

}  // namespace content
