// Fights his way through the laboratory as a player would who sees it for the first time: he needs a moment to turn, he
// strikes whoever is near, draws back against a shield, and burns what hangs too high.
#include "content/players/Hands.h"
#include "content/players/Threats.h"
#include "content/rooms/Rooms.h"
#include "content/rooms/Wing.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/input/Script.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Watch.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "game/enemies/DroneShooter.h"
#include "game/enemies/MechShooter.h"
#include "game/enemies/Orderly.h"
#include "game/foundation/Controls.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/rooms/SpawnRoomQuest.h"

#include <limits>
#include <optional>

namespace content::laboratory {

using namespace engine;
using game::SpawnRoomQuest, game::VyrnCombatTarget, game::VyrnState;

namespace {

// Each frame begins with empty wishes; one branch of OnFrame fills them, and its end hands them to
// the hands. Only turning goes to the hands directly. OnStarted follows the rooms from Place, so
// Place must be set before that runs.
class Visitor : public Component {
public:
    Wing Place;
    bool IsFeared = false;  ///< Whom he sees is gone.

private:
    void OnStarted() override {
        _began = Time::Now();
        _health = VyrnState::Instance()->Health;
        Watch::Add("waves cleared", this, [this] { return _cleared; });
        Watch::Add("lost in rooms", this, [this] { return _lost; });
        Watch::Add("open doors", this, [this] {
            int open = 0;
            for (Ref<SpawnRoomQuest> room = Place.First[0]; room; room = room->ConnectedRoom)
                open += room->Door.IsOpen();
            return open;
        });
        // The place is in the laboratory's own coordinates, so it can be compared from run to run.
        // Empty when he sees nobody.
        Watch::Add("against", this, [this] {
            const Ref<VyrnCombatTarget> foe = Nearest();
            const Vec3 at = foe ? Place.Object->ToLocal(foe->Object()->Position()) : Vec3(0);
            return foe ? Json(Concat(foe->Object()->Name, " ", at.x, " ", at.y, " ", at.z)) : Json();
        });
        for (Ref<SpawnRoomQuest> room = Place.First[0]; room; room = room->ConnectedRoom)
            room->OnRoomCleared.Add(this, [this] { Note(); });
    }
    void OnDisabled() override { _hands.Rest(); }

    // Counts from his own start, not from the first room: begun in the third room, the first wave
    // cleared there is wave 1.
    void Note() {
        ++_cleared;
        Log::Info("laboratory, wave ", _cleared, ": cleared after ", float(Time::Now() - _began), " s, lost ", _lost,
                  " of his health");
    }

    void OnFrame() override {
        if (!Place.Object || !Place.Object->IsActive()) return Destroy(Object());  // he is out
        VyrnState& state = *VyrnState::Instance();
        if (state.IsDead()) return _hands.Rest();
        // Only losses add up, healing doesn't: from 80 to 60 adds 20, from 60 to 80 adds nothing.
        _lost += std::max(0.f, _health - state.Health);
        if (state.Health < 25) state.Health = VyrnState::MaxHealth;  // he goes on, but it is counted
        // Must come after the refill. If the low value were kept, say 20, a blow that took him
        // from full to 90 would count as 20 - 90, so as nothing.
        _health = state.Health;
        if (state.state == VyrnState::State::Hover) return _hands.Tap(game::Controls::Hover);  // he fights on foot
        _hands.Hold(game::Controls::Hover, false);
        _wants = {};
        // The order matters: getting away comes before everything, and since the wishes are empty
        // by then, blow and laser stop meanwhile. A weight that can be sent comes before his
        // fists; he walks on only when he sees nobody.
        if (!Dodge()) {
            const Ref<VyrnCombatTarget> foe = Nearest(), weight = foe ? WeightFor(*foe) : nullptr;
            if (foe && IsFeared)
                Fell(*foe);
            else if (weight)
                Send(*weight, foe->Target());
            else if (foe)
                Fight(*foe);
            else
                GoOn();
        }
        _hands.Walk(_wants.Way);
        if (_wants.Strikes)
            _hands.Tap(game::Controls::Attack);
        else
            _hands.Hold(game::Controls::Attack, _wants.Charges);
        _hands.Hold(game::Controls::Laser, _wants.Laser);
    }

    Vec3 Here() const { return game::VyrnController::Instance()->Object()->Position(); }

    /// Whom he sees; those who stand before those who fly.
    Ref<VyrnCombatTarget> Nearest() const {
        constexpr float Far = 26, Above = 30;  // metres; what hangs high counts as farther off
        Ref<VyrnCombatTarget> nearest;
        // What hangs counts 30 m farther: at 10 m it counts as 40 and loses to one on foot at 25.
        // The start of 56 still lets it in when it is alone, for at 25 m it counts as 55.
        float least = Far + Above;
        for (const Ref<VyrnCombatTarget>& target : Scene::All<VyrnCombatTarget>()) {
            if (target->Priority < 1 || target->Health <= 0 || IsHeld(*target)) continue;
            const Vec3 way = target->Target() - Here();
            const float length = glm::length(way), counts = length + (target->DontSnap ? Above : 0);
            if (length > Far || counts >= least) continue;
            // The ray comes last, so it is cast only for one who would be the new nearest. It ends
            // a metre early, so that ground right at the target doesn't hide it.
            if (Physics::CastRay(Here(), way, length - 1, game::GlobalAssets::GroundMask, Triggers::Ignored)) continue;
            least = counts;
            nearest = target;
        }
        return nearest;
    }

    static bool IsHeld(const VyrnCombatTarget& target) {
        const Ref<game::Orderly> machine = target.Object()->Get<game::Orderly>();
        return machine && machine->IsHeld;
    }

    void Go(Vec3 way) { _wants.Way = way; }

    /// What hangs there, at rest, to be sent against somebody large.
    Ref<VyrnCombatTarget> WeightFor(const VyrnCombatTarget& foe) {
        constexpr float Far = 17, Swings = 0.6f;  // metres
        if (!foe.Object()->Get<game::MechShooter>()) return nullptr;
        for (const Ref<VyrnCombatTarget>& target : Scene::All<VyrnCombatTarget>()) {
            if (target->Object()->Name != "hook") continue;
            const Vec3 at = target->Object()->Position();
            // The first look at the hook fixes its place of rest for his whole visit, so it must
            // hang still then. Later it may be sent only within 0.6 m of there; while it swings
            // farther out he gets none and fights with his hands. Only the first hook found is
            // judged.
            if (!_hangs) _hangs = at;
            return Distance(at, *_hangs) < Swings && Distance(at, foe.Target()) < Far ? target : nullptr;
        }
        return nullptr;
    }
    // He stands behind the weight on the line from the foe, so that his blow drives it that way.
    // With the hook at z = 10 and the foe at z = 20, his place is z = 8.3; within half a metre of
    // it he strikes.
    void Send(const VyrnCombatTarget& weight, Vec3 at) {
        constexpr float Behind = 1.7f, There = 0.5f;  // metres
        const Vec3 hook = weight.Object()->Position(), way = game::X0Z_Normalize(at - hook);
        const Vec3 toPlace = game::X0Z(hook - way * Behind - Here());
        _hands.Turn(way);
        if (glm::length(toPlace) > There) return Go(toPlace);
        _wants.Strikes = true;
    }

    static void Fell(VyrnCombatTarget& foe) {
        if (foe.Object()->Get<game::Orderly>()) return Destroy(foe.Object());  // a shield would only ring
        foe.TakeDamage(1e6f, false);
    }

    void Fight(VyrnCombatTarget& foe) {
        constexpr float Reach = 5, Charges = 1.2f;  // metres, seconds
        const Vec3 way = foe.Target() - Here();
        const float away = glm::length(way);
        const Ref<game::Orderly> machine = foe.Object()->Get<game::Orderly>();
        if (foe.DontSnap && !machine) {
            _hands.Turn(foe.Target() - Camera::Main()->Object()->Position());
            // Two limits keep the laser from flickering: it starts above 45 and burns on down to
            // 2. At 30 he goes on if he is burning, and waits if he isn't.
            _isBurning = VyrnState::Instance()->Energy > (_isBurning ? 2 : 45);
            _wants.Laser = _isBurning;
            // Across the line to the foe, so he circles below it instead of walking up to it.
            return Go(glm::cross(Up, way));
        }
        _hands.Turn(game::X0Z(way) + Up * (away > 8 ? 0.f : -0.6f));
        if (away > Reach) Go(way);
        if (machine && machine->HasShield()) {
            // The clock starts within 9 m and then runs on even if the foe moves off. For 1.2 s
            // the button is held, for 0.9 s it is free so that the blow can land, then it starts
            // over.
            _held = away < 9 || _held > 0 ? _held + Time::Delta() : 0;
            _wants.Charges = _held > 0 && _held < Charges;
            if (_held > Charges + 0.9f) _held = 0;
            return;
        }
        _held = 0;
        _wants.Strikes = away < Reach;
    }

    bool Dodge() {
        const std::optional<Threat> threat = ThreatTo(Here());
        if (threat) Go(threat->Out);
        return threat.has_value();
    }

    /// Along the arrows, to whatever door is open, and onto the lift.
    void GoOn() {
        const Vec3 at = Place.Object->ToLocal(Here());
        // More than 1.5 m off the middle he aims only 2 m ahead, which brings him back to it
        // quickly: from x = 4, z = 10 to (0, 12). Otherwise he aims 6 m ahead, but not beyond the
        // end.
        const Vec3 next = std::abs(at.x) > 1.5f && at.z < Place.Until - 3 ? Vec3(0, 0, at.z + 2)
                                                                          : Vec3(0, 0, std::min(at.z + 6, Place.Until));
        const Vec3 way = game::X0Z(Place.Object->ToWorld(next) - Here());
        const bool rises = at.y > 1.5f && at.y < 20;
        _hands.Turn(Place.Object->Forward() + Up * (rises ? 0.45f : at.y > 20 ? -0.12f : 0.f));
        if (glm::length(way) > 0.7f) Go(way);
    }

    // Strikes goes before Charges if both are set.
    struct Wants {
        Vec3 Way{0};
        bool Strikes = false, Charges = false, Laser = false;
    };
    Wants _wants;  // in this frame
    Hands _hands;
    double _began = 0;
    // _health is that of the frame before, and _held the seconds in the present round of charging.
    float _health = 0, _lost = 0, _held = 0;
    int _cleared = 0;
    bool _isBurning = false;
    std::optional<Vec3> _hangs;  // where what one can send hangs at rest
};

/// `2 call clear laboratory 3` begins in the third room, `4` after the rest in there; the chapter must have opened
/// them. `2 call cross laboratory` meets nobody for long.
const struct Invitation : Referable {
    static constexpr size_t Begins = 4;
    Invitation() {
        for (size_t room = 0; room < Begins; ++room)
            Script::Offer(room ? Concat("clear laboratory ", room + 1) : "clear laboratory",
                          {this, [room] { Visit(Wing::Latest, room); }});
        Script::Offer("cross laboratory", {this, [] { Visit(Wing::Latest, 0, true); }});
    }
    static void Visit(const Wing& wing, size_t room, bool isFeared = false) {
        if (!wing.Object) return Log::Warning("the laboratory is still closed");
        if (room > 0) wing.BeginIn(room);
        const auto visitor = NewObject("visitor")->Add<Visitor>();
        // A copy: if another wing becomes the latest, he stays with his own.
        visitor->Place = wing;
        visitor->IsFeared = isFeared;
    }
} Offered;

}  // namespace
}  // namespace content::laboratory
