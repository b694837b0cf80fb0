/*
 * Collects what touched and what overlapped during a step, and tells the listeners on both sides
 * afterwards. NoteContact queues a contact as it is reported; NoteTriggers works out the
 * overlapping pairs anew, compares them with those of the step before and queues the differences.
 * Deliver then empties the queue. The queue and the lists of pairs belong to the file, not to an
 * object, and what they hold are plain pointers with a session number, checked again before
 * anybody is told.
 */
#include "engine/physics/simulation/Calls.h"

#include "engine/physics/simulation/Body.h"
#include "engine/physics/simulation/Space.h"

#include <algorithm>
#include <array>

namespace engine::physics {
namespace {

/// A collider as it was when something happened to it.
struct Party {
    Solid* Of = nullptr;
    uint32_t Session = 0;

    Party() = default;
    explicit Party(Solid& solid) : Of(&solid), Session(solid.Session) {}
    // Reads through `Of` even when the collider has been switched off, so a Solid must outlive the
    // parties that name it. One whose session number has changed since counts as gone.
    bool IsHere() const { return Of->IsOn && Of->In && Of->Session == Session; }
    // By session and not by pointer, so the order doesn't depend on where things lie in memory.
    auto operator<=>(const Party& other) const { return Session <=> other.Session; }
    bool operator==(const Party& other) const { return Session == other.Session; }
};

// TellTrigger picks the listener's method by the distance from Entered, so the last three must
// stay together and in this order.
enum class What : uint8_t { ContactBegan, ContactEnded, Entered, Stayed, Left };

struct Happening {
    What Kind;
    Party First, Second;
    Vec3 Velocity{0};
    std::array<ContactPoint, Calls::MaxPoints> Points{};
    size_t PointCount = 0;
};
std::vector<Happening> happenings;

/// The one that was switched on first stands first.
struct Overlapping {
    Party First, Second;
    bool OnlyPassed = false;  ///< Gone through since the last step, and out again.
    auto operator<=>(const Overlapping& other) const {
        return std::pair(First.Session, Second.Session) <=> std::pair(other.First.Session, other.Second.Session);
    }
    // OnlyPassed is left out, so that a pair is the same pair however it was met.
    bool operator==(const Overlapping& other) const { return First == other.First && Second == other.Second; }
};
std::vector<Overlapping> overlaps, overlapsBefore;

}  // namespace

// ---- triggers ----

/// Whether a character went through a shape on its way since the last step.
static bool WentThrough(const Solid& character, const Shape& shape) {
    const Vec3 axis = character.Now.Core.HalfEdges[0];
    for (const auto& [from, to] : character.Way) {
        // The axis at both ends of the stretch spans a flat hull, and the radius makes it the room
        // the capsule swept. From x = 0 to x = 4 the corners lie at -2 and 2 around a middle of 2.
        // Without a Way nothing is tested.
        const Vec3 start = -(to - from) * 0.5f;  // from the middle of this stretch
        const Vec3 corners[] = {start - axis, start + axis, -start - axis, -start + axis};
        Convex swept = Convex::Hull(corners, (from + to) * 0.5f);
        swept.Radius = character.Now.Core.Radius;
        if (Overlap(swept, shape)) return true;
    }
    return false;
}

static Box BoundsWithWay(const Solid& solid) {
    Box bounds = solid.Bounds;
    for (const auto& [from, to] : solid.Way)
        bounds = bounds + Box::Around(from, solid.Bounds.HalfSize()) + Box::Around(to, solid.Bounds.HalfSize());
    return bounds;
}

static void FindOverlaps(Solid& solid) {
    auto consider = [&](Solid* other) {
        if (other == &solid) return;
        // Two parts of one body don't meet. The carrier is tested for null first, or any two
        // without a body would count as parts of the same one.
        if ((solid.Carrier && solid.Carrier == other->Carrier) || !Space::MayMeet(solid, *other)) return;
        const bool isInside = Overlap(solid.Now, other->Now);
        if (!isInside && !WentThrough(solid, other->Now) && !WentThrough(*other, solid.Now)) return;
        Party first(solid), second(*other);
        // The same order whichever of the two was looked at, so that a pair found twice can be
        // recognised.
        if (second < first) std::swap(first, second);
        overlaps.push_back({first, second, !isInside});
    };
    const Box region = BoundsWithWay(solid);
    // Whatever is no trigger needs to look among the triggers alone; a trigger looks among the
    // others as well.
    Space::MovingTriggers.Overlap(region, consider);
    if (solid.IsTrigger) Space::Moving.Overlap(region, consider);
    if (!solid.MovesByItself()) return;  // those that stand in each other tell nobody
    Space::StandingTriggers.Overlap(region, consider);
    if (solid.IsTrigger) Space::Standing.Overlap(region, consider);
}

void Calls::NoteTriggers() {
    std::swap(overlaps, overlapsBefore);
    overlaps.clear();
    // What neither came nor moved is where it was. Who was switched off leaves without a word.
    std::erase_if(overlapsBefore, [](const Overlapping& o) {
        return o.OnlyPassed || !o.First.IsHere() || !o.Second.IsHere() || !Space::MayMeet(*o.First.Of, *o.Second.Of);
    });
    // Pairs in which somebody stirred are not carried over, since FindOverlaps looks for them
    // again.
    for (const Overlapping& o : overlapsBefore)
        if (!o.First.Of->IsStirred && !o.Second.Of->IsStirred) overlaps.push_back(o);
    for (Solid* solid : Space::Stirred)
        if (solid->IsOn && solid->In) FindOverlaps(*solid);
    // In a loop of its own: FindOverlaps also reads the Way of the other collider, which must not
    // be cleared before all have been looked at.
    for (Solid* solid : Space::Stirred) {
        solid->IsStirred = false;
        solid->Way.clear();
    }
    Space::Stirred.clear();

    // Two that both stirred have found each other twice. The comparison below needs both lists
    // sorted; the old one still is from the step before.
    std::ranges::sort(overlaps);
    const auto repeated = std::ranges::unique(overlaps);
    overlaps.erase(repeated.begin(), repeated.end());
    auto before = overlapsBefore.begin();
    auto note = [](What kind, const Overlapping& o) {
        happenings.push_back({.Kind = kind, .First = o.First, .Second = o.Second});
    };
    // Both lists are walked side by side. With (1,2) and (3,4) before, and (1,2) and (2,5) now,
    // the first has stayed, (2,5) has entered and (3,4) has left. Who enters is told of staying in
    // the same step too.
    for (const Overlapping& o : overlaps) {
        for (; before != overlapsBefore.end() && *before < o; ++before) note(What::Left, *before);
        const bool wasInside = before != overlapsBefore.end() && *before == o;
        if (wasInside)
            ++before;
        else
            note(What::Entered, o);
        // Who only passed through has left already. Such pairs are dropped at the next step, so
        // leaving isn't told twice.
        note(o.OnlyPassed ? What::Left : What::Stayed, o);
    }
    for (; before != overlapsBefore.end(); ++before) note(What::Left, *before);
}

// ---- contacts ----

void Calls::NoteContact(const Solid& first, const Solid& second, Vec3 velocity, std::span<const ContactPoint> points) {
    Happening& contact = happenings.emplace_back();
    contact.Kind = points.empty() ? What::ContactEnded : What::ContactBegan;
    contact.First = Party(const_cast<Solid&>(first));
    contact.Second = Party(const_cast<Solid&>(second));
    contact.Velocity = velocity;
    // Points beyond MaxPoints are dropped: of six, the first four are kept.
    contact.PointCount = std::min(points.size(), MaxPoints);
    std::copy_n(points.begin(), contact.PointCount, contact.Points.begin());
}

// ---- telling ----

static SceneObject* BodyObjectOf(const Solid& solid) { return solid.Carrier ? &solid.Carrier->Object : nullptr; }

static void TellTrigger(const Happening& happening, const Party& own, const Party& other) {
    constexpr void (TriggerListener::*Calls[])(const Ref<Collider>&) = {
        &TriggerListener::OnTriggerEntered, &TriggerListener::OnTriggerStayed, &TriggerListener::OnTriggerLeft};
    const auto call = Calls[int(happening.Kind) - int(What::Entered)];
    const Ref<Collider> collider = other.Of->Owner;
    SceneObject *const object = own.Of->Object, *const body = BodyObjectOf(*own.Of);
    auto tell = [&](TriggerListener& listener) {
        // Asked again for each listener, as the one before may have switched off or destroyed
        // either side.
        if (own.IsHere() && other.IsHere()) (listener.*call)(collider);
    };
    Tell<TriggerListener>(*object, tell);
    // `own` is checked before the body is touched, since the listeners on the collider's object
    // may have done away with it.
    if (body && body != object && own.IsHere()) Tell<TriggerListener>(*body, tell);
}

static void TellContact(const Happening& happening, const Party& own, const Party& other, bool isFirst) {
    if (!own.IsHere() || !other.IsHere()) return;
    Contact contact{.Own = own.Of->Owner, .Other = other.Of->Owner, .Points = {}, .Velocity = happening.Velocity};
    std::array<ContactPoint, Calls::MaxPoints> points = happening.Points;
    // Velocity and normals are noted as the first one sees them; the second gets them reversed, in
    // a copy. The span points into that copy, so it ends with this call.
    if (!isFirst) {
        contact.Velocity = -contact.Velocity;
        for (ContactPoint& point : points) point.Normal = -point.Normal;
    }
    contact.Points = std::span(points).first(happening.PointCount);
    SceneObject* const body = BodyObjectOf(*own.Of);
    // Unlike triggers, contacts are told to one object: the body's if there is a body, else the
    // collider's.
    Tell<ContactListener>(body ? *body : *own.Of->Object, [&](ContactListener& listener) {
        if (happening.Kind == What::ContactBegan)
            listener.OnContactBegan(contact);
        else
            listener.OnContactEnded(contact);
    });
}

void Calls::Deliver() {
    static std::vector<Happening> due;
    // Swapped out before anybody is called: what listeners cause is queued for the next delivery
    // and doesn't disturb the list being walked.
    std::swap(due, happenings);
    for (const Happening& happening : due) {
        const bool isContact = happening.Kind == What::ContactBegan || happening.Kind == What::ContactEnded;
        if (!happening.First.IsHere() || !happening.Second.IsHere()) continue;
        if (isContact) {
            TellContact(happening, happening.First, happening.Second, true);
            TellContact(happening, happening.Second, happening.First, false);
        } else {
            TellTrigger(happening, happening.First, happening.Second);
            TellTrigger(happening, happening.Second, happening.First);
        }
    }
    due.clear();
}

}  // namespace engine::physics
