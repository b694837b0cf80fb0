/*
 * Builds road vehicles and drives them along a Lane with forces on a rigid body. Make assembles
 * colliders, parts and perhaps a trailer. In each physics step the speed is measured, Stand
 * carries the body on springs, and if it touches the ground one of two drivers, Drive or
 * DriveAsWritten, steers and pushes it. OnFrame turns the results into wheels, lean and lamps.
 * Once LoseControl has run the vehicle is a loose body that loses health by its contacts, until
 * Explode replaces it with pieces.
 */
#include "content/traffic/RoadCar.h"

#include "content/city/Palette.h"
#include "content/effects/Effects.h"
#include "content/modelling/Inks.h"
#include "content/vehicles/Vehicles.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "game/city/Signals.h"
#include "game/foundation/tables/Layers.h"

#include <cmath>
#include <ctime>
#include <map>

namespace content {

using namespace engine;
using game::Layers, game::Signals;
using modelling::DetailLevel, modelling::Finish, modelling::Ink, modelling::Model, modelling::Solid;

namespace {

constexpr LayerMask Street = 1u << Layers::Ground;
// The ground is left out: the casts for obstacles run close above the road and would strike it on
// slopes.
constexpr LayerMask Obstacles =
    1u << Layers::Default | 1u << Layers::Hero | 1u << Layers::Npc | 1u << Layers::DestroyedProp;

// clang-format off
constexpr CarKind Kinds[] = {
    {"sedan", 1350, 12.5f, 3, 5},            {"hatchback", 1050, 12, 3, 5},
    {"off-roader", 1900, 12, 2.6f, 3},       {"sports car", 1300, 14, 4.5f, 1.5f},
    {"pick-up", 1900, 12, 2.6f, 2},          {"taxi", 1400, 13, 3.2f, 3},
    {"police car", 1500, 12.5f, 3.5f, 1},    {"van", 2100, 11.5f, 2.2f, 2},
    {"bus", 11000, 10.5f, 1.5f, 1.2f, 0, 50},
    {"lorry", 8000, 10.5f, 1.4f, 1, 0, 50, false, "trailer"},
    {"motorbike", 260, 13, 4, 1.5f, 0, 8, true},
    {"bicycle", 95, 5.5f, 1.5f, 2, 2.3f, 5, true},
};
// clang-format on

/// What all copies of a design share.
struct Parts {
    Model Form;
    // Runs parallel to the parts of Form; a part without geometry has a null entry, so that the
    // indices still agree.
    std::vector<std::shared_ptr<Mesh>> Meshes;
    std::shared_ptr<Mesh> Brakes, Right, Left;
    Vec3 Low, High;
};

std::shared_ptr<Mesh> MeshOf(const Solid& solid) {
    Model model;
    model += solid;
    return Mesh::Create(model.Mesh(), "lamps");
}

const Parts& PartsOf(const char* name) {
    // A map keeps its entries in place when it grows. Make relies on this: it still holds the
    // parts of the lorry while those of the trailer are added.
    static std::map<std::string, Parts> all;
    const auto [found, isNew] = all.try_emplace(name);
    Parts& parts = found->second;
    if (!isNew) return parts;
    parts.Form = FindVehicle(name)->Make(DetailLevel::Near);
    for (MeshData& mesh : parts.Form.MeshesOfParts())
        parts.Meshes.push_back(mesh.Positions.empty() ? nullptr : Mesh::Create(std::move(mesh), name));
    const Solid& body = parts.Form.Parts[0].Form;
    parts.Low = body.Low();
    parts.High = body.High();

    // Lamps that shine for a moment lie over those of the model.
    Solid brakes;
    // They end up at the outermost lamp corner on the right, at the height of the lamp's middle.
    // An x that stays 0 means that no such lamp was found, and the loop below then leaves that end
    // without an indicator.
    Vec3 back(0, 0, 0), front(0, 0, 0);
    for (const Solid::Face& face : body.Faces) {
        const Vec3 middle = face.Middle();
        if (face.Ink.Finish == Finish::TailLamp && middle.z < 0) {
            Solid::Face lit = face;
            lit.Ink = Ink(0xFF1408, Finish::Glow);
            // Lifted 12 mm off the lamp beneath, or the two faces would flicker through each
            // other.
            for (Vec3& point : lit.Points) point += face.Normal() * 0.012f;
            brakes.Faces.push_back(lit);
            for (const Vec3& point : face.Points)
                if (point.x > back.x) back = Vec3(point.x, middle.y, middle.z);
        }
        if (face.Ink.Finish == Finish::HeadLamp && middle.z > 0)
            for (const Vec3& point : face.Points)
                if (point.x > front.x) front = Vec3(point.x, middle.y, middle.z);
    }
    // Without tail lamps there are no indicators either, so a test of Brakes is enough for all
    // three.
    if (brakes.Faces.empty()) return parts;
    parts.Brakes = MeshOf(brakes);
    const Ink amber(0xFF9A10, Finish::Glow);
    for (const float side : {1.f, -1.f}) {
        Solid lamps;
        for (const Vec3& at : {back, front})
            if (at.x > 0)
                lamps += modelling::Box({0.13f, 0.13f, 0.16f}, amber).At(side * (at.x - 0.04f), at.y - 0.06f, at.z);
        (side > 0 ? parts.Right : parts.Left) = MeshOf(lamps);
    }
    return parts;
}

std::shared_ptr<Material> Coat() {
    static const std::shared_ptr<Material> coat = Material::Create("Model", "traffic");
    return coat;
}

Ref<SceneObject> Show(const std::string& name, Ref<SceneObject> parent, const std::shared_ptr<Mesh>& mesh,
                      Color paint) {
    const Ref<SceneObject> object = NewObject(name, parent);
    // Even without a mesh the object is needed, as a joint for its children and for the wheels.
    if (!mesh) return object;
    static const auto light = Material::Create("LightCone");
    const auto renderer = object->Add<MeshRenderer>();
    renderer->Mesh = mesh;
    renderer->Materials = {name == "beam" ? light : Coat()};
    if (name == "beam") renderer->CastShadows = Shadows::Off;
    // Colours go into a block for each renderer, because the material is shared by the whole
    // traffic.
    PropertyBlock block;
    block.Set("Paint", paint);
    block.Set("Trim", palette::White);
    renderer->SetBlock(block);
    return object;
}

/// A box from the ground clearance up.
void AddCollider(SceneObject& object, Vec3 low, Vec3 high, float clearance) {
    const auto box = object.Add<BoxCollider>();
    low.y = clearance;
    box->SetCenter((low + high) / 2.f);
    box->SetSize(high - low);
    box->SetMaterial({0.35f, 0.05f});
}

// Goes towards `to` by no more than `most`: from 0 to 1 with 0.2 gives 0.2, and from 0.9 it gives
// 1.
float Approach(float from, float to, float most) { return from + std::clamp(to - from, -most, most); }

// Adds the processor time of its thread from here to the end of the scope to RoadCar::Seconds,
// early returns included; time spent waiting doesn't count.
struct Stopwatch {
    double From = Now();
    ~Stopwatch() { RoadCar::Seconds += Now() - From; }
    static double Now() {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
    }
};

}  // namespace

std::span<const CarKind> CarKinds() { return Kinds; }

// ---- making one ----

Ref<RoadCar> RoadCar::Make(const CarKind& kind, std::shared_ptr<const Lane> lane, float way, bool isShown) {
    // The order matters in places: the lane is moved into the car, so it is read as `lane` before
    // that and as car->Way after it, and the body must exist before the trailer can be joined to
    // it.
    const Parts& parts = PartsOf(kind.Design);
    const Vec3 along = lane->Along(way);
    const Ref<SceneObject> object = NewObject(kind.Design);
    object->SetPose({lane->At(way) + Up * 0.05f, LookRotation(along)});
    const Color paint = palette::CarPaint[Random::Range(0, int(std::size(palette::CarPaint)))];

    Vec3 low = parts.Low, high = parts.High;
    const bool isBike = kind.HasTwoWheels;
    // A bike gets a fixed box that includes its rider, whatever the size of the model.
    if (isBike) low = {-0.3f, 0, -0.9f}, high = {0.3f, 1.65f, 0.9f};
    // Short vehicles get two boxes, one above the other. A car 1.5 m high has its waist at 0.93 m,
    // where the lower box ends and the cabin begins.
    const bool isCar = !isBike && high.z < 2.8f;
    const float waist = isCar ? high.y * 0.62f : high.y;
    AddCollider(*object, low, {high.x, waist, high.z}, isBike ? 0.35f : 0.32f);
    // A narrower cabin lets it roll on when it tumbles.
    if (isCar) AddCollider(*object, {low.x * 0.72f, 0, low.z * 0.72f}, {high.x * 0.72f, high.y, high.z * 0.3f}, waist);

    const auto body = object->Add<RigidBody>();
    body->Mass = kind.Mass;
    body->AngularDamping = 1.5f;
    body->CenterOfMass = Vec3(0, isBike ? 0.5f : 0.55f, 0);
    body->IsInterpolated = true;

    ++Made;
    const auto car = object->Add<RoadCar>();
    car->Kind = &kind;
    car->Way = std::move(lane);
    car->Body = body;
    car->_at = way;
    car->_character = Random::Range(0.92f, 1.08f);
    car->HalfLength = high.z;
    car->HalfWidth = isBike ? 0.35f : high.x;
    car->Height = high.y;

    car->_shell = NewObject("shell", object);
    std::vector<Ref<SceneObject>> objects;
    for (size_t i = 0; i < parts.Form.Parts.size(); ++i) {
        const Model::Part& part = parts.Form.Parts[i];
        const bool isWheel = part.Name.starts_with("wheel");
        // Children look up their parent in the list made so far, so a parent must come before
        // them. The wheels of a car hang on the object and not on the shell, so that they stay on
        // the road while the body leans; those of a bike lean with it.
        Ref<SceneObject> parent = part.Parent > 0      ? objects[size_t(part.Parent)]
                                  : isWheel && !isBike ? object
                                                       : car->_shell;
        const Ref<SceneObject> shown = Show(part.Name, parent, isShown ? parts.Meshes[i] : nullptr, paint);
        // Pivots are measured from the vehicle, local positions from the parent, hence the
        // difference.
        shown->SetLocalPosition(part.Parent > 0 ? part.Pivot - parts.Form.Parts[size_t(part.Parent)].Pivot
                                                : part.Pivot);
        objects.push_back(shown);
        if (part.Name == "handlebar") car->_handlebar = shown;
        if (!isWheel) continue;
        const bool isFront = part.Pivot.z > 0;
        // The front wheel of a bike isn't steered by itself, as OnFrame turns the handlebar
        // instead.
        car->_wheels.push_back({shown, shown->LocalPosition(), isFront && !isBike, isFront});
        (isFront ? car->_frontAxle : car->_backAxle) = part.Pivot.z;
        // The wheel stands on the ground, so the height of its hub is its radius.
        car->_radius = part.Pivot.y;
    }
    if (isShown && parts.Brakes) {
        car->_brakeLamps = Show("brake lamps", car->_shell, parts.Brakes, White);
        car->_rightLamps = Show("right lamps", car->_shell, parts.Right, White);
        car->_leftLamps = Show("left lamps", car->_shell, parts.Left, White);
    }
    if (kind.Trailer) {
        const Parts& box = PartsOf(kind.Trailer);
        constexpr float Hitch = -1.75f;
        const Ref<SceneObject> trailer = NewObject(kind.Trailer);
        // Put with its origin on the hitch, so that the joint doesn't have to pull it into place.
        trailer->SetPose({object->ToWorld({0, 0, Hitch}), object->Rotation()});
        Vec3 boxLow = box.Low;
        boxLow.y = 1.1f;
        AddCollider(*trailer, {-1.25f, 0, -9.4f}, {1.25f, 3.85f, 1.15f}, 0.75f);
        car->Trailer = trailer->Add<RigidBody>();
        car->Trailer->Mass = 6000;
        car->Trailer->AngularDamping = 1.5f;
        car->Trailer->CenterOfMass = Vec3(0, 0.9f, -5);
        car->Trailer->IsInterpolated = true;
        for (size_t i = 0; i < box.Form.Parts.size(); ++i)
            Show(box.Form.Parts[i].Name, trailer, isShown ? box.Meshes[i] : nullptr, paint)
                ->SetLocalPosition(box.Form.Parts[i].Pivot);
        // The trailer is a body of its own and no child of the lorry, which is why OnDestroyed has
        // to remove it.
        const auto joint = trailer->Add<Joint>();
        joint->Connected = body;
        joint->Anchor = {0, 1.06f, 0};
        joint->LowerAngles = {-12, -88, -4};  // a fifth wheel lets it nod and turn, hardly roll
        joint->UpperAngles = {12, 88, 4};
    }
    // It appears already rolling, at 70% of its own speed or at what the lane allows there: a kind
    // with 12 m/s starts with 8.4 on a straight.
    body->SetVelocity(along * std::min(kind.Speed * 0.7f, car->Way->Speed(way)));
    return car;
}

void RoadCar::OnDestroyed() {
    if (Trailer) Destroy(Trailer->Object());
}

float RoadCar::OffLane() const {
    // Height is left out, so the springs and bumps in the road don't count as straying.
    const Vec3 away = Object()->Position() - Way->At(_at);
    return std::sqrt(away.x * away.x + away.z * away.z);
}

// ---- the body ----

/// One of the springs on which a vehicle stands. Both together carry it at 1.2 cm of their travel.
bool RoadCar::Spring(const RigidBody& body, Vec3 point, float* wheel) {
    // Stiffness is an acceleration for each metre, independent of the mass. At 1.2 cm one spring
    // gives 400 * 0.012 = 4.8 m/s², so front and back together give 9.6, close to gravity.
    constexpr float Stiffness = 400, Damping = 20, Travel = 0.5f;
    const SceneObject& object = *body.Object();
    const float length = _radius + Travel / 2;
    // The 12 mm taken off here make up for that travel: at rest the origin of the vehicle lies on
    // the ground and the wheel has no offset.
    const Vec3 up = object.Up(), at = object.ToWorld({point.x, length - 0.012f, point.z});
    // The ray reaches 15 cm further than the spring, so a vehicle that hops a little still counts
    // as standing, though nothing pushes it there.
    const Hit ground = Physics::CastRay(at, -up, length + 0.15f, Street, Triggers::Ignored);
    // Ground steeper than 60 degrees doesn't carry.
    if (!ground || ground.Normal.y < 0.5f) return false;
    if (wheel) *wheel = Lerp(*wheel, std::clamp(length - 0.012f - ground.Distance, -0.15f, 0.12f), 12 * Time::Step);
    const float squeezed = length - ground.Distance;
    if (squeezed > 0) {
        // The damping works against movement both ways; when the body rises fast the sum turns
        // negative and holds it down.
        const float push = squeezed * Stiffness - Damping * glm::dot(body.VelocityAt(at), up);
        const_cast<RigidBody&>(body).AddForceAt(up * push, at, Push::Acceleration);
    }
    return true;
}

/// Springs, grip and balance.
bool RoadCar::Stand() {
    const Vec3 up = Object()->Up(), right = Object()->Right();
    // Both are called before they are combined, as a short cut would leave the back without its
    // spring.
    const bool front = Spring(*Body, {0, 0, _frontAxle}, &_frontWheel),
               back = Spring(*Body, {0, 0, _backAxle}, &_backWheel);
    _isGrounded = front || back;
    if (Trailer && Spring(*Trailer, {0, 0, -7.7f}, nullptr)) {
        const Vec3 side = Trailer->Object()->Right(), axle = Trailer->Object()->ToWorld({0, 0.9f, -7.7f});
        // Grip at the trailer's axle: it takes away sideways speed and lets it roll forward.
        Trailer->AddForceAt(side * (-5 * glm::dot(Trailer->VelocityAt(axle), side)), axle, Push::Acceleration);
    }
    if (!_isGrounded) return false;
    // The back axle rolls where it looks; so the middle of a turning vehicle drifts outward by as much as it is ahead
    // of it.
    const float slip = glm::dot(Body->Velocity(), right) - (AsWritten || HalfLength > 2.9f ? 0 : -_backAxle * _yaw);
    if (Kind->HasTwoWheels || !AsWritten || glm::length(Body->Velocity()) >= 1)
        Body->AddForce(right * (-10 * slip), Push::Acceleration);
    // The cross product is the axis that brings the vehicle upright, and it grows with the tilt.
    // The damping leaves out the turn about its own axis, which belongs to the steering.
    const Vec3 tilt = glm::cross(up, Up);
    Body->AddTorque(tilt * 50.f - (Body->AngularVelocity() - up * glm::dot(Body->AngularVelocity(), up)) * 4.f,
                    Push::Acceleration);
    return true;
}

void RoadCar::LoseControl() {
    // A second call would add another collider and set the time of the loss anew.
    if (_isLost) return;
    _isLost = true;
    _lostAt = Time::Now();
    Body->AngularDamping = 0.05f;
    Body->IsFast = true;
    // It lies on its tyres now.
    if (!Kind->HasTwoWheels)
        AddCollider(*Object(), {-HalfWidth, 0, _backAxle - _radius}, {HalfWidth, 0.32f, _frontAxle + _radius}, 0);
    for (const auto& lamps : {_brakeLamps, _rightLamps, _leftLamps})
        if (lamps) lamps->SetActive(false);
}

void RoadCar::OnContactBegan(const Contact& contact) {
    const float speed = glm::length(contact.Velocity);
    // While it is still driven a blow is counted only, and by the layer of what was struck;
    // touching the ground counts for nothing.
    if (!_isLost && speed > 2 && contact.Other) {
        const int layer = contact.Other->Object()->Layer();
        const auto other = contact.Other->Body() ? contact.Other->Body()->Object()->Get<RoadCar>() : Ref<RoadCar>();
        const Vec3 at = Object()->Position(),
                   in = Object()->DirectionToLocal(contact.Points.empty() ? at : contact.Points[0].Position - at);
        if (LogsCrashes)
            Log::Warning("crash: ", Kind->Design, " ", _why, " ", _speed, " into ", contact.Other->Object()->Name, " ",
                         other ? other->_why : "", " ", other ? other->_speed : 0, " at ", at.x, " ", at.z,
                         " touched at ", in.x, " ", in.z, " t ", Time::Now());
        layer == Layers::Npc      ? ++PeopleHit
        : layer == Layers::Hero   ? ++HeroHit
        : layer == Layers::Ground ? 0
                                  : ++Crashes;
    }
    if (!_isLost || contact.Points.empty()) return;
    // Explode mixes this into the speed of the pieces.
    _lastTouch = contact.Velocity;
    if (speed > 4 && Time::Now() > _lastSpark + 0.12) {
        _lastSpark = Time::Now();
        const Vec3 way = Normalised(contact.Points[0].Normal + Normalised(contact.Velocity) * 0.8f + Up * 0.3f);
        Destroy(Instantiate(Effect("wall drag"), {contact.Points[0].Position, LookRotation(way)}), 0.8f);
    }
    // It scrapes for long and strikes hard; and what has only just left the ground has not struck it yet.
    if (Time::Now() < _lostAt + 0.3) return;
    // The part straight into the surface hurts fifteen times as much as the scraping part. A touch
    // at 10 m/s with 6 of them straight in costs 6 * 1.5 + 4 * 0.1 = 9.4.
    const float into = std::abs(glm::dot(contact.Velocity, contact.Points[0].Normal));
    Health -= into * 1.5f + (speed - into) * 0.1f;
}

// ---- the driver ----

void RoadCar::OnPhysicsStep() {
    const Stopwatch watch;
    if (_isLost) return;
    const Vec3 forward = Object()->Forward();
    // Speed and turn are measured before Stand, which needs the turn to tell slip from cornering.
    _speed = glm::dot(Body->Velocity(), forward);
    _yaw = glm::dot(Body->AngularVelocity(), Object()->Up());
    // In the air there is nothing to push against, so neither driver runs.
    if (!Stand()) return;
    AsWritten ? DriveAsWritten() : Drive();
}

/// What stands or goes on the own way between two places of it: one box for a straight, several round a bend.
Hit RoadCar::CastAlong(float from, float to, float aside, float margin, LayerMask layers) const {
    constexpr float Leg = 4, ForCyclists = 0.5f;
    const auto place = [&](float way) {
        const Vec3 along = Way->Along(way);
        return Way->At(way) + Vec3(along.z, 0, -along.x) * aside + Up * 0.85f;
    };
    Hit hit;
    for (float way = from; way < to - 0.1f;) {
        float end = std::min(way + Leg, to);
        // While both ends are nearly straight, with a radius above 100 m, legs join into one long
        // cast; this saves casts where a single box fits the lane.
        while (end < to && std::abs(Way->Bend(end)) < 0.01f && std::abs(Way->Bend(way)) < 0.01f)
            end = std::min(end + Leg, to);
        // The first leg starts at the vehicle itself, which may be off the lane, and leads back to
        // it; later ones lie wholly on the lane.
        const Vec3 start = way == from && aside == _aside ? Object()->ToWorld({0, 0.85f, HalfLength - 1}) : place(way);
        // Round a bend to the right also over the track beside the lane.
        const float wider = Kind->Aside == 0 && Way->Bend(end) > 0.03f ? ForCyclists : 0;
        const Vec3 leg = place(end) - start, right = Normalised(Vec3(leg.z, 0, -leg.x));
        const Vec3 half(HalfWidth + margin + wider, 0.4f, 0.15f);
        // Half a metre wider and moved right by as much: the left edge stays where it was, the
        // right one gains a metre.
        hit = Physics::CastBox(start + right * wider, half, LookRotation(Normalised(leg)), leg, glm::length(leg),
                               layers, Triggers::Ignored);
        if (hit) {
            // The cast measures from its own start; with the legs before it added, the distance
            // counts from `from`.
            hit.Distance += way - from;
            if (hit.Body != Body && (!Trailer || hit.Body != Trailer)) return hit;
        }
        way = end;
    }
    return {};
}

/// Cyclists let those beside them turn first.
bool RoadCar::IsCutOff() const {
    if (Kind->Aside == 0) return false;
    for (const RoadCar* other : All) {
        if (other->Kind->Aside > 0 || other->_isLost || other->_speed < 0.5f) continue;
        // He looks at vehicles on his left, from just behind him to 7 m ahead, each range
        // stretched by the other one's half length.
        const Vec3 to = Object()->ToLocal(other->Object()->Position());
        if (to.x > 0.5f || to.x < -5 || to.z < -other->HalfLength - 1 || to.z > other->HalfLength + 7) continue;
        // Tested at the nose, 5 m before it and at the middle, so the warning starts before the
        // turn and lasts until half the vehicle has come through it.
        const float nose = other->_at + other->HalfLength;
        if (other->Way->Bend(nose) > 0.03f || other->Way->Bend(nose + 5) > 0.03f ||
            other->Way->Bend(other->_at) > 0.03f)
            return true;
    }
    return false;
}

/// Green is not enough: somebody may still be on his way across.
bool RoadCar::IsCrossed(const Lane::StopLine& line) const {
    const Vec3 middle = Vec3(line.Crossing.x, 0, line.Crossing.y) * CityMap::Chunk;
    for (const RoadCar* other : All) {
        if (other == this || other->_speed < 1) continue;
        const Vec3 away = other->Object()->Position() - middle, forward = other->Object()->Forward();
        // `along` is how far the other one is past the middle in his own direction, negative while
        // he approaches. With a half length of 2 m he blocks at 1 m past it and no longer at 3.
        const float reach = 9 + other->HalfLength, along = line.AlongZ ? away.x * forward.x : away.z * forward.z;
        if (std::abs(away.x) > reach || std::abs(away.z) > reach ||
            std::abs(line.AlongZ ? forward.x : forward.z) < 0.6f)
            continue;
        if (along < other->HalfLength) return true;  // not yet past the middle
    }
    return false;
}

RoadCar::Ahead RoadCar::Look(float reach) const {
    // The cast starts a metre inside the nose, so that what touches the bumper still lies ahead of
    // the box. The metre is taken off the gap again: a hit at 5 leaves 4.
    const float nose = _at + HalfLength - 1;
    Ahead ahead;
    ahead.What = CastAlong(nose, nose + reach + 1, _aside, 0.25f, Obstacles);
    // Who turns looks for people beside his way too: they will be on it.
    if (std::abs(Way->Bend(_at + HalfLength)) > 0.02f || std::abs(Way->Bend(_at + HalfLength + 6)) > 0.02f ||
        std::abs(Way->Bend(_at)) > 0.02f) {
        // A wider box for people alone, and for 8 m only; with this margin the other obstacles at
        // the roadside would stop everybody who turns.
        const Hit walker = CastAlong(nose, nose + 8, _aside, 1.4f, 1u << Layers::Npc);
        const bool walks =
            walker && walker.Body && glm::length(walker.Body->Velocity()) > 0.3f;  // else he waits at the kerb
        if (walks && (!ahead.What || walker.Distance < ahead.What.Distance)) ahead.What = walker;
    }
    if (!ahead.What) return ahead;
    ahead.Gap = std::max(ahead.What.Distance - 1, 0.05f);
    // Only the speed along the own direction counts; whoever comes towards him is taken as
    // standing.
    if (ahead.What.Body) ahead.Speed = std::max(glm::dot(ahead.What.Body->Velocity(), Object()->Forward()), 0.f);
    return ahead;
}

bool RoadCar::IsFree(float aside, float reach) const {
    return !CastAlong(_at + HalfLength + 0.5f, _at + HalfLength + reach, aside, 0.25f, Obstacles);
}

/// Whoever would have to stop on a crossing waits before it: that alone keeps a jam from closing round a block.
bool RoadCar::IsCrossingFull(const Lane::StopLine& line) const {
    // The space he needs behind the crossing: a car with a half length of 2.2 m wants 6.4 m, and a
    // trailer adds 10.
    const float room = 2 * HalfLength + (Trailer ? 10 : 0) + 2;
    const Vec3 exit = Way->At(line.Clear + room / 2);
    for (const RoadCar* other : All)
        if (other != this && other->_speed < 2.5f && !other->_isLost && other->Kind->Aside == Kind->Aside) {
            // Slow ones block if they overlap that space lengthwise and stand within 1.8 m of the
            // lane; the height test leaves out those on another level.
            const Vec3 to = other->Object()->Position() - exit;
            if (std::abs(to.y) < 3 &&
                std::abs(glm::dot(to, Way->Along(line.Clear + room / 2))) < room / 2 + other->HalfLength &&
                std::abs(glm::dot(to, Vec3(Way->Along(line.Clear).z, 0, -Way->Along(line.Clear).x))) < 1.8f)
                return true;
        }
    return false;
}

/// Metres from the nose to the line where he has to stop.
float RoadCar::RedAhead() {
    constexpr float Far = 1000, Comfortable = 3.5f;
    float distance = 0;
    // Next expects a place within the lane, and the nose may already be past the seam while _at is
    // not.
    const Lane::StopLine* line = Way->Next(std::fmod(_at + HalfLength - 1, Way->Length()), distance);
    if (!line || distance > 60) return Far;
    distance -= 1;
    // Whoever has his nose more than 0.8 m over the line drives on and doesn't stop on the
    // crossing.
    if (distance < -0.8f) return Far;
    const Signals::Light light = Signals::At(line->Crossing, line->AlongZ, Time::Now());
    // Yellow stops him only if he can brake gently. At 10 m/s he needs 100 / 7 = 14.3 m; with less
    // than that he goes through.
    if (light == Signals::Light::Yellow && _speed * _speed > 2 * Comfortable * std::max(distance, 0.1f)) return Far;
    if (light != Signals::Light::Green) return std::max(distance, 0.05f);
    // On green the crossing is looked at within the last 12 m, since what blocks it from further
    // away may have left by then.
    return distance < 12 && (IsCrossingFull(*line) || IsCrossed(*line)) ? std::max(distance, 0.05f) : Far;
}

bool RoadCar::IsSomebodyComing() const {
    constexpr float Far = 50;
    for (const RoadCar* other : All) {
        const Vec3 to = Object()->ToLocal(other->Object()->Position());
        // A strip 2 to 8 m to his left and 50 m long, where the others drive the opposite way, and
        // only those who move.
        if (other->_speed > 1.5f && to.z > 0 && to.z < Far && to.x < -2 && to.x > -8 &&
            glm::dot(other->Object()->Forward(), Object()->Forward()) < -0.7f)
            return true;
    }
    return false;
}

/// Round what will not go away: a hero, a wreck. And past what he can no longer stop for.
void RoadCar::ThinkAside(const Ahead& ahead) {
    // He goes back to his lane once he is past and 8 m of it are free.
    if (_asideWanted != 0 && _at > _asideUntil && IsFree(0, 8)) _asideWanted = 0;
    if (!ahead.What) return;
    for (const RoadCar* other : All)  // who is driven goes on by himself, and so does his trailer
        if (ahead.What.Body && !other->_isLost && (other->Body == ahead.What.Body || other->Trailer == ahead.What.Body))
            return;
    if (ahead.What.Body && glm::length(ahead.What.Body->Velocity()) > 0.3f) return;  // he is on his way
    float toLine = 0;
    // Near a stop line what stands ahead is probably a queue, so he waits 8 s before he takes it
    // for an obstacle.
    if (Way->Next(_at, toLine) && toLine < ahead.Gap + 22 && _patience < 8) return;
    // The way to a halt at 7 m/s², with 0.15 s to react: 10 m/s need 7.1 + 1.5 = 8.6 m. If the gap
    // is shorter he swerves at once.
    const float stops = _speed * _speed / (2 * 7.f) + _speed * 0.15f;
    const bool isLate = _speed > 3 && ahead.Gap < stops && ahead.Gap > 1;
    if (std::abs(Way->Bend(_at)) > 0.02f || std::abs(Way->Bend(_at + 8)) > 0.02f || (Trailer && _patience < 20)) return;
    if (!isLate && _patience < 2) return;
    if (_asideWanted != 0 && Time::Now() < _asideSince + 3) return;  // whoever changes his mind hits
    const float past = ahead.Gap + 9;
    // Negative is left. The smallest swerve comes first, then a wider one, then the right, and the
    // far left last.
    for (const float aside : {-1.9f, -2.9f, 2.f, -4.2f, -5.4f}) {
        // When it is too late to stop, a shorter free way is enough and oncoming traffic isn't
        // asked about.
        if (!IsFree(aside, isLate ? ahead.Gap + 5 : past + 6) || (!isLate && aside < 0 && IsSomebodyComing())) continue;
        if (LogsCrashes)
            Log::Warning("aside: ", Kind->Design, " ", aside, " round ", ahead.What.Object->Name, " gap ", ahead.Gap,
                         " late ", isLate, " at ", Object()->Position().x, " ", Object()->Position().z, " t ",
                         Time::Now());
        _asideWanted = aside;
        _asideUntil = _at + past;
        _asideSince = Time::Now();
        _patience = 0;
        return;
    }
}

void RoadCar::Steer(float curve) {
    constexpr float Gain = 6;
    // Pushes the turn towards curve times speed, so a standing vehicle doesn't turn on the spot.
    Body->AddTorque(Object()->Up() * (Gain * (curve * _speed - _yaw)), Push::Acceleration);
    // The angle of the wheels is only for the eye: a curve of 0.1 with 2.6 m between the axles
    // shows 14.6 degrees.
    _steer = Approach(_steer, std::atan(curve * (_frontAxle - _backAxle)), 2.5f * Time::Step);
}

// Finds the place on the lane first, as steering, speed and the looks ahead all start from _at.
// Then each reason to slow down may lower `push`, and the strongest wins; reversing comes after
// them and overrides both push and curve.
void RoadCar::Drive() {
    constexpr float Rest = 2, Headway = 1.1f, Braking = 3, Hardest = 9;
    _at = Way->Nearest(Object()->Position(), _at);
    const Vec3 forward = Object()->Forward();

    // Along the lane: the back axle follows a place ahead of it; of long vehicles it is the middle, or their nose would
    // swing into those who wait on the other side.
    const float follower = HalfLength > 2.9f ? 0 : _backAxle;
    const float ahead = std::clamp(2.2f + 0.45f * std::abs(_speed), 2.5f, 8.f) + (HalfLength > 2.9f ? 1 : -_backAxle);
    const Vec3 axle = Object()->ToWorld({0, 0, follower}), along = Way->Along(_at + follower + ahead);
    const Vec3 aim = Way->At(_at + follower + ahead) + Vec3(along.z, 0, -along.x) * _aside;
    const Vec3 to = Object()->DirectionToLocal(aim - axle);
    // The circle that leaves the axle straight ahead and passes through the aim. With the aim 1 m
    // to the right and 7 m ahead it is 2 / 50 = 0.04, a radius of 25 m. The clamp keeps it above
    // 3.6 m.
    float curve = 2 * to.x / std::max(to.x * to.x + to.z * to.z, 1.f);
    curve = std::clamp(curve, -0.28f, 0.28f);
    _aside = Approach(_aside, _asideWanted, std::max(std::abs(_speed) * 0.5f, 1.5f) * Time::Step);

    // Speed: the road's, and what the one ahead leaves.
    const float wanted = std::min(Kind->Speed * _character, Way->Speed(_at)) * (_aside != 0 ? 0.5f : 1);
    const float ratio = _speed / std::max(wanted, 0.5f);
    // Full power from a standstill, still 94% at half the wanted speed, and none once it is
    // reached.
    float push = Kind->Acceleration * (1 - ratio * ratio * ratio * ratio);
    push = std::max(push, -3.5f);
    _why = "free";
    const auto keep = [&](float gap, float speed, float rest, const char* why) {
        const float closing = _speed - speed;
        // The gap he would like: at 10 m/s towards a standing car, with 3 m/s² both for power and
        // braking, it is 2 + 11 + 16.7 = 29.7 m. With less than that `left` turns negative and he
        // brakes, harder with the square of the shortfall.
        const float space =
            rest + std::max(_speed * Headway + _speed * closing / (2 * std::sqrt(Kind->Acceleration * Braking)), 0.f);
        const float left = Kind->Acceleration * (1 - std::pow(space / std::max(gap, 0.1f), 2.f));
        if (left < push) push = left, _why = why;
    };
    const float reach = 6 + _speed * 1.4f + _speed * _speed / (2 * Braking);
    const Ahead what = Look(reach);
    // Before somebody who stands there he keeps room to swing out.
    const bool isCar = what.What && what.What.Body && what.What.Object->Layer() == Layers::Default;
    if (what.What) keep(what.Gap, what.Speed, isCar ? Rest : 2 * Rest, isCar ? "car" : "thing");
    const float red = RedAhead();
    // A red light works like a wall that stands at the line; 1000 is the answer of RedAhead for a
    // free way.
    if (red < 1000) keep(red, 0, 0.7f, "light");
    _waitsAtLight = red < 1000;
    if (IsCutOff()) push = std::min(push, -2.f), _why = "cut off";
    push = std::clamp(push, -Hardest, Kind->Acceleration);

    // Nobody waits for ever.
    const bool stands = std::abs(_speed) < 0.3f;
    // Seconds behind something close by. ThinkAside measures its waiting times with it, and it
    // starts anew as soon as he rolls or the way is free.
    _patience = stands && what.What && what.Gap < 6 ? _patience + Time::Step : 0;
    // Waiting at a light doesn't count, or a long red would make him reverse.
    _blocked = stands && !_waitsAtLight ? _blocked + Time::Step : 0;
    ThinkAside(what);
    if (_blocked > (std::abs(_aside) > 0.5f ? 4 : 12) && _reversing <= 0)
        _reversing = Random::Range(1.5f, 3.f), _blocked = 0, _asideWanted = 0;
    if (_reversing > 0) {
        _reversing -= Time::Step;
        push = _speed > -2 ? -2 : 0;
        // The speed is negative now, so the curve must be too: their product, the turn, keeps its
        // sign and the nose still swings towards the aim.
        curve = -curve;
        _why = "reverse";
        const Hit behind = Physics::CastBox(Object()->ToWorld({0, 0.85f, -HalfLength + 1}), {HalfWidth, 0.4f, 0.15f},
                                            Object()->Rotation(), -forward, 3.5f, Obstacles, Triggers::Ignored);
        if (behind && behind.Body != Trailer) _reversing = 0;
    } else if (push < 0) {
        // At 0.2 m/s no more than 2 m/s² are left, and none at rest, so the brake doesn't push him
        // backwards.
        push = std::max(push, -_speed / 0.1f);  // stands, and doesn't roll back
    }
    _isBraking = push < -0.8f || (stands && push <= 0.05f);
    Body->AddForce(forward * push, Push::Acceleration);
    // The trailer brakes for itself; otherwise its whole mass would press on the hitch and fold
    // the two together.
    if (Trailer && push < 0) Trailer->AddForce(Trailer->Object()->Forward() * push, Push::Acceleration);
    _acceleration = Lerp(_acceleration, push, 0.15f);
    _sideways = Lerp(_sideways, _speed * _yaw, 0.15f);
    Steer(curve);
}

// ---- the plain rules ----

void RoadCar::DriveAsWritten() {
    constexpr float Reach = 10, Strength = 5, Arrival = 3, TurnSpeed = 1, TurnDamping = 5, Engine = 8, MostWaiting = 3;
    const bool isBike = Kind->HasTwoWheels;
    const Vec3 forward = Object()->Forward(), up = Object()->Up(), right = Object()->Right();
    _at = Way->Nearest(Object()->Position(), _at);
    constexpr int Points = 12;  // metres between points; in bends one each 3 m
    // The next point to drive to: 12 m on, or 3 m where the lane bends here or just ahead.
    const auto following = [&](int i) {
        const float end =
            float(i) +
            (std::abs(Way->Bend(float(i))) > 0.02f || std::abs(Way->Bend(float(i + 3))) > 0.02f ? 3 : Points);
        return int(std::fmod(end, Way->Length()));
    };
    if (_next < 0) _next = following(int(_at));
    if (Distance(Way->At(float(_next)), Object()->Position()) < Arrival) _next = following(_next);
    const Vec3 to = Way->At(float(_next)) - Object()->Position(), dir = Normalised(to);
    const auto cast = [&](Vec3 way) {
        return Physics::CastBox(Object()->Position() + up, {1, 0.5f, 1}, Object()->Rotation(), way, Reach, Obstacles,
                                Triggers::Ignored);
    };
    const auto brake = [&](float s) {
        Body->AddForce(Body->Velocity() * (-Strength * s), Push::Acceleration);
        if (Trailer) Trailer->AddForce(Trailer->Velocity() * (-Strength * s), Push::Acceleration);
    };
    // Grows with the square as the obstacle comes near: 0.25 at half the reach, 1 at contact.
    const auto closeness = [](const Hit& hit) { return (1 - hit.Distance / Reach) * (1 - hit.Distance / Reach); };
    Hit hit = cast(forward);
    const bool isBlocked = hit && hit.Body != Body;
    if (_reversing > 0) {
        _reversing -= Time::Step;
        if (_reversing <= 0) {
            // When the time is up and the way is still blocked, he goes on backwards for another
            // while.
            _reversing = isBlocked ? Random::Range(0.5f, 1.f) : 0;
            if (!isBlocked) _blocked = 0;
        }
        // In this mode _patience isn't a time but the side to which he swings in reverse; it flips
        // when something is behind him.
        const float side = _patience > 0 ? 1.f : -1.f;
        const Hit behind = cast(right * (0.2f * side) - forward);
        if (behind && behind.Body != Body && behind.Body != Trailer) {
            _patience = _patience > 0 ? 0.f : 1.f;
            return brake(closeness(behind));
        }
        Body->AddForce(forward * (-0.5f * Engine), Push::Acceleration);
        Body->AddTorque(up * (-TurnSpeed * side), Push::Acceleration);
        _why = "reverse";
        return;
    }
    const float steer = std::clamp(glm::dot(dir, right), -1.f, 1.f);
    _steer = steer * 0.52f;
    _why = isBlocked ? "obstacle" : "free";
    _isBraking = isBlocked;
    if (isBlocked) {
        brake(closeness(hit));
    } else {
        // Turning fades out below 2 m/s, or 0.1 for bikes, so that he doesn't spin where he
        // stands.
        const float k = std::min(std::abs(_speed) / (isBike ? 0.1f : 2.f), 1.f);
        Body->AddTorque(up * (TurnDamping * (k * steer * TurnSpeed - _yaw)), Push::Acceleration);
        const float a = Clamp01(glm::dot(dir, forward));
        if (_speed < Kind->Speed)
            Body->AddForce(forward * ((1 - Clamp01(_speed / Kind->Speed)) * a * a * Engine), Push::Acceleration);
        // The further the point lies off the nose, the more he brakes: with a = 0.6 a car brakes
        // by 0.4, while a bike starts to below a = 0.5.
        const float u = isBike ? Clamp01(0.5f - a) : 1 - a;
        _isBraking = u > 0.1f;
        if (_isBraking) Body->AddForce(forward * (-_speed * Strength * u * (isBike ? 0.3f : 1)), Push::Acceleration);
    }
    // Slowness from his own braking in a bend doesn't count as being stuck, but an obstacle does.
    _blocked = glm::length(Body->Velocity()) < 0.1f && (!_isBraking || isBlocked) ? _blocked + Time::Step : 0;
    if (_blocked > MostWaiting) _reversing = Random::Range(0.5f, 1.f);
}

// ---- what one sees ----

void RoadCar::OnFrame() {
    const Stopwatch watch;
    const float delta = Time::Delta();
    if (_burning > 0) {
        // While it burns it loses 8 points of health a second, so fire alone can bring it to the
        // explosion below.
        _burning -= delta;
        Health -= 8 * delta;
        if (!_fire) {
            _fire = Instantiate(Effect("fire"), {Object()->ToWorld({0, 0.9f, HalfLength * 0.6f}), NoRotation});
            _fire->SetParent(Object());
            _fire->SetLocalScale(0.7f);
        }
        // As a child it would tip with the vehicle; flames are to point upward.
        _fire->SetRotation(NoRotation);
    }
    // Leaves at once, as Explode destroys the object.
    if (Health <= 0 && !_isExploded) return Explode();
    if (_isLost || _isExploded) return;
    if (_wheels.empty()) return;
    // Kept within one turn, since a growing angle would lose its fine steps in a float.
    _spin = std::fmod(_spin + Degrees(_speed * delta / _radius), 360.f);
    for (const Wheels& wheel : _wheels) {
        wheel.Object->SetLocalRotation(FromEuler(_spin, wheel.Steers ? Degrees(_steer) : 0, 0));
        if (!Kind->HasTwoWheels)
            wheel.Object->SetLocalPosition(wheel.Rest + Up * (wheel.IsFront ? _frontWheel : _backWheel));
    }
    if (_handlebar) _handlebar->SetLocalRotation(AngleAxis(Degrees(_steer), Up));

    // The nose dips by 0.55° per m/s² of braking, the body leans out of a bend by 0.9°; two-wheelers lean into it.
    const bool isBike = Kind->HasTwoWheels;
    const float pitch = std::clamp(-_acceleration * (isBike ? 0.2f : 0.55f), -3.f, 4.f);
    const float roll = isBike ? -Degrees(std::atan(_sideways / 9.81f)) : std::clamp(_sideways * 0.9f, -4.f, 4.f);
    _pitch = Lerp(_pitch, pitch, 6 * delta);
    _roll = Lerp(_roll, roll, 6 * delta);
    _shell->SetLocalRotation(FromEuler(_pitch, 0, _roll));

    // Hidden vehicles and designs without tail lamps have none of the three.
    if (!_brakeLamps) return;
    _brakeLamps->SetActive(_isBraking);
    float turn = 0;
    // Bend times metres is an angle: 24 m at 0.05 add up to 1.2 rad. Above 0.25, about 14 degrees,
    // he signals, and a change of lane takes precedence.
    for (float way = 0; way < 24; way += 3) turn += Way->Bend(_at + way) * 3;
    if (std::abs(_asideWanted - _aside) > 0.5f) turn = _asideWanted - _aside;
    // One and a half flashes a second, shifted by _character so that a queue doesn't blink in
    // step.
    const bool isLit = std::fmod(Time::Now() * 1.5 + _character * 9, 1.0) < 0.5;
    _rightLamps->SetActive(isLit && turn > 0.25f);
    _leftLamps->SetActive(isLit && turn < -0.25f);
}

/// Flash, then a black shell with its doors and lids flying.
void RoadCar::Explode() {
    _isExploded = true;
    LoseControl();
    // The wreck of a design is modelled when the first one explodes and then kept for later ones.
    static std::map<std::string, std::pair<Model, std::vector<std::shared_ptr<Mesh>>>> wrecks;
    const auto [found, isNew] = wrecks.try_emplace(Kind->Design);
    auto& [form, meshes] = found->second;
    if (isNew) {
        form = WreckOf(*FindVehicle(Kind->Design), HalfLength > 4 ? 4 : 1);
        for (MeshData& mesh : form.MeshesOfParts())
            meshes.push_back(mesh.Positions.empty() ? nullptr : Mesh::Create(std::move(mesh), "wreck"));
    }
    const Vec3 middle = Object()->ToWorld({0, 0.6f, 0});
    Destroy(Instantiate(Effect("explosion"), {middle, NoRotation}), 6);
    for (size_t i = 0; i < meshes.size(); ++i) {
        if (!meshes[i]) continue;
        const Ref<SceneObject> piece = Show("wreck", {}, meshes[i], White);
        piece->SetPose({Object()->ToWorld(form.Parts[i].Pivot), Object()->Rotation()});
        // Piece 0 is the hull. Both layers are among the Obstacles, so other drivers stop for it
        // or go round it.
        piece->SetLayer(i ? int(Layers::DestroyedProp) : int(Layers::Default));
        const Bounds bounds = meshes[i]->Bounds();
        const auto box = piece->Add<BoxCollider>();
        box->SetCenter(bounds.Center);
        // Flat panels get at least 8 cm, as a box without thickness would hardly collide.
        box->SetSize(glm::max(bounds.Size() * 0.9f, Vec3(0.08f)));
        const auto body = piece->Add<RigidBody>();
        body->Mass = i ? 25 : Kind->Mass * 0.7f;
        body->IsInterpolated = true;
        const Vec3 out = Normalised(piece->Position() - middle + Up * 0.5f);
        // Halfway between its own speed and that of the last blow, so the pieces fly on in the
        // direction of the hit.
        body->SetVelocity(glm::mix(Body->Velocity(), _lastTouch, 0.5f) * 0.85f +
                          (i ? out * Random::Range(5.f, 9.f) + Up * 4.f : Up * 3.f));
        body->SetAngularVelocity(i ? Random::Direction() * 7.f : Body->AngularVelocity() + Random::Direction());
        if (i) continue;
        LastWreck = piece;
        const Ref<SceneObject> fire = Instantiate(Effect("fire"), {piece->Position() + Up * 0.5f, NoRotation});
        fire->SetParent(piece);
    }
    // Comes last, as the pieces take their place and speed from it; its trailer goes with it
    // through OnDestroyed.
    Destroy(Object());
}

}  // namespace content
