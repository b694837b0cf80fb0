/*
 * Sets out a flock of birds, leads a flying one along its waypoints and sends all of them off when
 * the hero comes near or one of them is killed. CreateInstances starts a routine that fills
 * `_birds` and then sets `_areCreated`; until that is set, Scare does nothing. Scare sets
 * `_isScared` for good: UpdateMe then stands back, and ScareRoutine moves the birds itself and
 * destroys the flock at the end.
 */
#include "game/people/BirdsFlock.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/destruction/GoreManager.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hero/VyrnController.h"
#include "game/session/GameManager.h"

namespace game {

static const PropertyId RandomValueId = "RandomValue";

void BirdsFlock::OnStarted() {
    if (GameManager::IsInitiated()) _hero = GameManager::Instance()->VyrnController;
    if (FlockType == game::FlockType::Flying && Waypoint && Waypoint->isValid())
        _waypointIndex = Waypoint->GetCurrentPathIndex(Object()->Position(), Object()->Forward(), false);
    if (CreateOnStart) CreateInstances();
}
// AddBird names the flock as the link source of its birds, which is how the end of one gets to
// SingleBird_Dead.
void BirdsFlock::OnEnabled() { OnPropDestroy = {this, &BirdsFlock::SingleBird_Dead}; }
void BirdsFlock::OnDisabled() {
    OnPropDestroy = nullptr;
    _creating.Stop();
    _fleeing.Stop();
}

void BirdsFlock::SetWaypoint(const Ref<TavroWaypoint>& waypoint, int index) {
    Waypoint = waypoint;
    _waypointIndex = index;
}
void BirdsFlock::DestroyMe() {
    // A scared flock destroys itself when ScareRoutine ends, so its flight isn't cut short.
    if (!_isScared) Destroy(Object());
}

// ---- they come ----

void BirdsFlock::CreateInsances(game::FlockType type) {
    FlockType = type;
    CreateInstances();
}
void BirdsFlock::CreateInstances() {
    if (_creating || _areCreated || _isScared) return;
    if (InstancePrefab) return StartRoutine(_creating, CreateRoutine());
    Log::Warning(Object()->Name, " has no bird");
    // Counts as done, so the warning comes once. With `_birds` empty, Scare still does nothing.
    _areCreated = true;
}

Routine BirdsFlock::CreateRoutine() {
    // The two numbers may stand in either order.
    const auto [least, most] = std::minmax(RandomInstance.x, RandomInstance.y);
    const int count = Random::Range(std::max(0, least), most + 1);
    const float apart = 2 * PerInstanceRadius;
    // The tries are shared by the whole flock: 5 birds with 10 attempts each make 50 at most. A
    // crowded place thus ends with fewer birds instead of an endless search.
    for (int tries = count * std::max(PlacementAttemptsPerBird, 1); tries > 0 && int(_birds.size()) < count; --tries) {
        const std::optional<Pose> place = FlockType == game::FlockType::Ground ? PlaceOnGround() : PlaceInAir();
        // Waits after failed tries too, which spreads the ray casts over time. A flying flock is
        // placed without a pause.
        if (FlockType == game::FlockType::Ground) co_await Seconds(double(PlacementInterval));
        if (!place) continue;
        const bool isTaken = std::ranges::any_of(_birds, [&](const Ref<SceneObject>& bird) {
            return bird && Distance(bird->Position(), place->Position) < apart;
        });
        if (!isTaken) AddBird(*place);
    }
    Wear(FlockType == game::FlockType::Flying ? FlyMaterial : IdleMaterial);
    _areCreated = true;
    // A single bird on the ground is no flock, whether there was no room for more or only one was
    // drawn.
    if (FlockType == game::FlockType::Ground && _birds.size() <= 1) Destroy(Object());
}

std::optional<Pose> BirdsFlock::PlaceOnGround() const {
    const Vec2 off = Random::InDisc() * Radius;
    // Starts half a radius up and looks one radius down: with a radius of 6, ground from 3 metres
    // above the flock to 3 below it is found.
    const Vec3 from = Object()->Position() + Vec3(off.x, Radius / 2, off.y);
    const Hit hit = Physics::CastRay(from, -Up, Radius, GroundMask, Triggers::Ignored);
    if (!hit) return {};
    const Quat upright = FromTo(Up, hit.Normal);
    // The random turn is applied first and the tilt after it, so the bird looks anywhere but
    // stands square on a slope.
    return Pose{hit.Point + hit.Normal * GroundOffset, upright * AngleAxis(Random::Range(0.f, 360.f), Up)};
}
Pose BirdsFlock::PlaceInAir() const {
    // A tenth of the way to a random rotation: the birds differ a little and still head where the
    // flock does.
    constexpr float Astray = 0.1f;
    return {Object()->Position() + Random::InSphere() * Radius,
            Slerp(Object()->Rotation(), Random::Rotation(), Astray)};
}

void BirdsFlock::AddBird(const Pose& place) {
    const Ref<SceneObject> bird = Instantiate(InstancePrefab, place, Object());
    if (const auto renderer = bird->FirstInChildren<MeshRenderer>(true)) {
        PropertyBlock block;
        // Kept in the renderer's own block, so birds that share one material can still differ.
        block.Set(RandomValueId, Random::Value());
        renderer->SetBlock(block);
    }
    if (const auto life = bird->Get<PropDestruction>()) life->DestructionLinkSource = this;
    _birds.push_back(bird);
}

void BirdsFlock::Wear(const std::shared_ptr<Material>& material) {
    if (!material) return;
    // Killed birds aren't taken out of `_birds`, so each loop has to test its refs.
    for (const Ref<SceneObject>& bird : _birds)
        if (const auto renderer = bird ? bird->FirstInChildren<MeshRenderer>(true) : nullptr)
            renderer->Materials = {material};
}

// ---- they live ----

void BirdsFlock::UpdateMe() {
    if (_isScared) return;
    if (FlockType == game::FlockType::Flying) FollowPath(Time::Delta());
    // Measured from the middle of the flock, not from the nearest bird.
    if (_areCreated && _hero && Distance(_hero->Object()->Position(), Object()->Position()) <= ScareDistance) Scare();
}

void BirdsFlock::FollowPath(float seconds) {
    if (!Waypoint || !Waypoint->isValid() || FlightSpeed <= 0) return;
    const int count = Waypoint->TotalWaypoints();
    // SetWaypoint takes any index, so it is brought into range before use. After the last point
    // the path begins again: of 4 points, 3 is followed by 0.
    _waypointIndex = std::clamp(_waypointIndex, 0, count - 1);
    if (Distance(Waypoint->GetPath(_waypointIndex), Object()->Position()) <= WaypointArrivalDistance)
        _waypointIndex = (_waypointIndex + 1) % count;
    const Vec3 way = Waypoint->GetPath(_waypointIndex) - Object()->Position();
    // So short a way gives no reliable direction to look in.
    if (SquaredLength(way) <= 1e-4f) return;
    // Clamped to what is left of the way, so a long frame can't carry the flock past its point.
    Object()->SetPosition(Object()->Position() + ClampLength(way, FlightSpeed * seconds));
    Object()->SetRotation(Slerp(Object()->Rotation(), LookRotation(way), TurnSpeed * seconds));
}

// ---- they go ----

void BirdsFlock::Scare() {
    if (_isScared || !_areCreated || _birds.empty()) return;
    if (const auto wings = Object()->Get<AudioSource>()) wings->Play();
    _isScared = true;
    Wear(FlyMaterial);
    StartRoutine(_fleeing, ScareRoutine());
}

Routine BirdsFlock::ScareRoutine() {
    constexpr Vec2 Climbs{35, 55};  // degrees
    constexpr float Rolls = 15;
    CreateFeathers(Object()->Position(), false);
    std::vector<Vec3> sizes;
    for (const Ref<SceneObject>& bird : _birds) {
        // Missing birds get an entry too, so that `sizes` and `_birds` share their indices.
        sizes.push_back(bird ? bird->LocalScale() : Vec3(1));
        if (!bird) continue;
        const Vec3 now = bird->EulerAngles();
        const float climb = Random::Range(Climbs);
        // Flying birds scatter in all directions; those on the ground keep their heading and only
        // tilt upwards.
        bird->SetEulerAngles(FlockType == game::FlockType::Flying
                                 ? Vec3(-climb, Random::Range(0.f, 360.f), Random::Range(-Rolls, Rolls))
                                 : Vec3(now.x - climb, now.y, now.z));
    }
    // With 4 seconds of flight and 1 of shrinking they keep their size until 3 and have half of it
    // at 3.5. A longer shrinking is cut to the whole flight.
    const float shrinks = std::min(ScaleDownDuration, ScareDuration), begin = ScareDuration - shrinks;
    for (float time = 0; time < ScareDuration;) {
        time += Time::Delta();
        const float size = shrinks <= 0 || time <= begin ? 1 : 1 - std::min(1.f, (time - begin) / shrinks);
        for (size_t i = 0; i < _birds.size(); ++i)
            if (_birds[i]) {
                _birds[i]->TranslateLocal(Forward * (ScareSpeed * Time::Delta()));
                // Taken from the first size each time, so the shrinking doesn't multiply from
                // frame to frame.
                _birds[i]->SetLocalScale(sizes[i] * size);
            }
        co_await NextFrame();
    }
    Destroy(Object());
}

void BirdsFlock::SingleBird_Dead(Ref<PropDestruction> from) {
    // The others flee first. When a second bird dies `_isScared` is already set, and only its own
    // blood and feathers are added.
    Scare();
    const Vec3 place = from->Object()->Position();
    GoreManager::CreateBloodSplash(place, 1, false);
    CreateFeathers(place, true);
    Destroy(from->Object());
}

void BirdsFlock::CreateFeathers(Vec3 from, bool small) {
    constexpr float FallFor = 3;
    constexpr int Few = 3, Many = 8;
    const Ref<SceneObject> object = SelectorSpawner::SpawnSelector(Feathers, {from, Random::Rotation()}, FallFor);
    const auto feathers = object ? object->FirstInChildren<ParticleSystem>() : nullptr;
    if (!feathers) return;
    feathers->Tints = {FeatherColor};
    feathers->Bursts = {{0, small ? Few : Many}};
    feathers->Shape.Radius = small ? PerInstanceRadius : Radius;
    // Played last, because the burst at time 0 has to find its number, colour and radius already
    // set.
    feathers->Play();
}

}  // namespace game
