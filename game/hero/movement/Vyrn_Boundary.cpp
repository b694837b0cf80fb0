/*
 * Keeps the hero inside a polygon in two ways: BlocksMotion judges a step before it is made, and
 * LateUpdateMe pulls him back afterwards. Both measure in the object's own space, on x and z, with
 * height as a separate limit. Both report a touch to RegisterContact, which starts the ripple, the
 * sound and the message. Enabled boundaries stand in the shared list Active, which AnyBlocksMotion
 * goes through. The ripple's age is kept in _pulseTime and handed to the material through the
 * renderer's property block.
 */
#include "game/hero/movement/Vyrn_Boundary.h"

#include "engine/core/Time.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/VyrnController.h"
#include "game/hud/CelebrationBox.h"

#include <algorithm>

namespace game {

static constexpr float NoPulse = -1;
static constexpr float Tolerance = 0.001f;  // so far outside still counts as inside

void Vyrn_Boundary::OnCreated() {
    FindController();
    if (!boundaryRenderer) boundaryRenderer = Object()->Get<Renderer>();
    ApplyPulse();
}

void Vyrn_Boundary::OnEnabled() {
    // A second entry would make AnyBlocksMotion count this boundary's Inward twice.
    if (!std::ranges::count(Active, Ref<Vyrn_Boundary>(this))) Active.push_back(this);
}

void Vyrn_Boundary::OnDisabled() { std::erase(Active, Ref<Vyrn_Boundary>(this)); }

void Vyrn_Boundary::FindController() {
    if (!vyrnController && findVyrnAutomatically) vyrnController = Scene::First<game::VyrnController>();
}

// ---- the polygon ----

static Vec2 ClosestPointOnSegment(Vec2 p, Vec2 a, Vec2 b) {
    const Vec2 way = b - a;
    const float length = glm::dot(way, way);
    // Two corners in the same place give an edge of length 0; its start is the answer then,
    // instead of a division by zero.
    return length > 0 ? a + way * Clamp01(glm::dot(p - a, way) / length) : a;
}

static float SqrDistanceToSegment(Vec2 p, Vec2 a, Vec2 b) {
    const Vec2 way = p - ClosestPointOnSegment(p, a, b);
    return glm::dot(way, way);
}

// Counts the edges crossed by a ray towards greater x: an odd number means inside. Points on the
// outline are tested first, because the crossing test may put them on either side. Needs at least
// one corner, so callers check HasValidPolygon.
bool Vyrn_Boundary::ContainsXZ(Vec2 p) const {
    constexpr float OnEdge = 1e-6f;  // squared
    bool inside = false;
    Vec2 previous = XZ(Points.back());
    for (const Vec3& corner : Points) {
        const Vec2 here = XZ(corner);
        if (SqrDistanceToSegment(p, previous, here) < OnEdge) return true;
        // An edge counts only when its ends lie on different sides of p.y. That leaves out level
        // edges, which would divide by zero, and counts a corner shared by two edges correctly.
        if ((p.y < previous.y) != (p.y < here.y) &&
            p.x < here.x + (p.y - here.y) * (previous.x - here.x) / (previous.y - here.y))
            inside = !inside;
        previous = here;
    }
    return inside;
}

Vec2 Vyrn_Boundary::ClosestPointOnOutline(Vec2 p) const {
    Vec2 closest = XZ(Points.front());
    float best = INFINITY;
    for (size_t i = 0; i < Points.size(); ++i) {
        const Vec2 point = ClosestPointOnSegment(p, XZ(Points[i]), XZ(Points[(i + 1) % Points.size()]));
        const float distance = glm::dot(point - p, point - p);
        if (distance < best) best = distance, closest = point;
    }
    return closest;
}

float Vyrn_Boundary::WithinHeights(float y) const {
    const auto [low, high] = std::minmax(minimumHeight, maximumHeight);
    return std::clamp(y, low, high);
}

// ---- what lies outside ----

Vec3 Vyrn_Boundary::ConstrainPosition(Vec3 worldPosition) const {
    if (!HasValidPolygon()) return worldPosition;
    Vec3 place = Object()->ToLocal(worldPosition);
    if (!ContainsXZ(XZ(place))) {
        const Vec2 edge = ClosestPointOnOutline(XZ(place));
        place = {edge.x, place.y, edge.y};
    }
    if (lockHeight) place.y = WithinHeights(place.y);
    return Object()->ToWorld(place);
}

Vyrn_Boundary::Distance Vyrn_Boundary::Measure(Vec3 worldPosition) const {
    Distance distance;
    const Vec3 place = Object()->ToLocal(worldPosition);
    if (!ContainsXZ(XZ(place))) {
        const Vec2 back = ClosestPointOnOutline(XZ(place)) - XZ(place);
        distance.Side = glm::length(back);
        // The way back is turned into the world and then flattened, so Inward is level even if the
        // object is tilted. Side stays in the object's own units.
        const Vec3 inward = X0Z(TransformVector(Object()->ToWorldMatrix(), {back.x, 0, back.y}));
        if (SquaredLength(inward) > Tolerance) distance.Inward = Normalised(inward);
    }
    if (lockHeight) distance.Height = std::abs(WithinHeights(place.y) - place.y);
    return distance;
}

bool Vyrn_Boundary::IsOutside(Vec3 worldPosition) const {
    if (!lockPosition || !HasValidPolygon()) return false;
    const Distance distance = Measure(worldPosition);
    return distance.Side > Tolerance || distance.Height > Tolerance;
}

/// Who is outside already may come closer.
bool Vyrn_Boundary::BlocksMotion(Vec3 from, Vec3 motion, Hit& hit) {
    hit = {};
    if (!blockMotion || !lockPosition || !HasValidPolygon()) return false;
    // Judges only where the step ends, not the way there.
    const Distance after = Measure(from + motion);
    if (after.Side <= Tolerance && after.Height <= Tolerance) return false;
    const Distance before = Measure(from);
    // Refused only if the step doesn't bring him nearer: from 2 outside to 1.5 is allowed, from 2
    // to 2 or from 0 to 0.5 is not. Side and height are judged apart.
    hit.Side = after.Side >= before.Side && after.Side > Tolerance;
    hit.Height = after.Height >= before.Height && after.Height > Tolerance;
    if (!hit.Side && !hit.Height) return false;
    if (hit.Side) hit.Inward = after.Inward;
    RegisterContact(ConstrainPosition(from + motion));
    return true;
}

bool Vyrn_Boundary::AnyBlocksMotion(Vec3 from, Vec3 motion, Hit& hit) {
    hit = {};
    bool blocks = false;
    for (const Ref<Vyrn_Boundary>& boundary : Active) {
        Hit one;
        // Goes on after the first refusal, so that hit gathers the sides, heights and directions
        // of the others too.
        if (!boundary || !boundary->BlocksMotion(from, motion, one)) continue;
        blocks = true;
        hit.Side |= one.Side;
        hit.Height |= one.Height;
        hit.Inward += one.Inward;
    }
    // Directions of two walls facing each other can cancel out; Inward is then zero although the
    // step is blocked.
    hit.Inward = SquaredLength(hit.Inward) > Tolerance ? Normalised(hit.Inward) : Vec3(0);
    return blocks;
}

// ---- holding him ----

void Vyrn_Boundary::LateUpdateMe() {
    // Comes before the checks, so that a running ripple still ends when the lock is switched off.
    UpdatePulse();
    if (!lockPosition || !HasValidPolygon()) return;
    FindController();
    if (vyrnController) PullBack();
}

void Vyrn_Boundary::PullBack() {
    constexpr float Near = 1e-6f;  // squared
    const Vec3 place = vyrnController->Object()->Position();
    // The material gets the place he reached, before he is pulled back.
    if (boundaryRenderer) {
        PropertyBlock block = boundaryRenderer->Block();
        block.Set(HeroId, Vec4(place, 0));
        boundaryRenderer->SetBlock(block);
    }
    const Vec3 allowed = ConstrainPosition(place);
    if (SquaredDistance(allowed, place) <= Near) return;
    RegisterContact(allowed);
    const auto capsule = vyrnController->Object()->Get<CharacterCapsule>();
    // An enabled capsule is moved by the difference; without one the position is set directly.
    if (capsule && capsule->IsEnabled())
        capsule->Move(allowed - place);
    else
        vyrnController->Object()->SetPosition(allowed);
}

// ---- showing it ----

void Vyrn_Boundary::RegisterContact(Vec3 point) {
    if (!boundaryRenderer || Time::Now() < _nextContactTime) return;
    const float again = contactRetriggerDistance * contactRetriggerDistance;
    // While a ripple runs, a new touch must be far enough from the last: with a distance of 2, one
    // 1.5 away is dropped. Once the ripple is over, the same spot may start another.
    if (_pulseTime != NoPulse && SquaredDistance(point, _lastContactPoint) < again) return;
    _lastContactPoint = point;
    // Kept in the renderer's own space, so the ripple stays in place on a wall that moves.
    _pulseLocalPoint = boundaryRenderer->Object()->ToLocal(point);
    _pulseTime = 0;
    _pulseDuration = ReadPulseDuration();
    _nextContactTime = Time::Now() + contactCooldown;
    ApplyPulse();
    TellContact(point);
}

/// Whoever keeps flying against it hears it each time, but isn't told each time.
void Vyrn_Boundary::TellContact(Vec3 point) {
    constexpr float HeardFrom = 1, HeardTo = 50, ShownFor = 1;  // metres, seconds
    constexpr double SaidAgain = 12;                            // seconds
    AudioPlayer::PlayAudio(ContactSFX, point, Volume, 1, HeardFrom, HeardTo);
    const Ref<CelebrationBox> box = Message ? CelebrationBox::Instance() : nullptr;
    if (!box || Time::Now() < _nextMessageTime) return;
    _nextMessageTime = Time::Now() + SaidAgain;
    box->CreateBox(Message, "", "", ShownFor, 1, CelebrationBox::AudioCategory, "Generic");
}

void Vyrn_Boundary::UpdatePulse() {
    if (_pulseTime == NoPulse) return;
    _pulseTime += Time::Delta();
    // The end is still passed on once by ApplyPulse, so the material sees NoPulse; after that the
    // early return saves the work.
    if (_pulseTime >= _pulseDuration) _pulseTime = NoPulse;
    ApplyPulse();
}

void Vyrn_Boundary::ApplyPulse() {
    if (!boundaryRenderer) return;
    // Starts from the block already set, so the hero's position written by PullBack is kept.
    PropertyBlock block = boundaryRenderer->Block();
    block.Set(ContactId, Vec4(_pulseLocalPoint, _pulseTime));
    boundaryRenderer->SetBlock(block);
}

// Needs a renderer, which RegisterContact has checked. A duration in the material below Shortest
// is raised to it: 0 becomes 0.05.
float Vyrn_Boundary::ReadPulseDuration() const {
    constexpr float Usual = 1.25f, Shortest = 0.05f;
    const std::shared_ptr<Material>& material = boundaryRenderer->Material();
    return material && material->Has(DurationId) ? std::max(material->GetFloat(DurationId), Shortest) : Usual;
}

}  // namespace game
