/*
 * Keeps scene objects and their agents in the crowd together. Once a frame MoveAgents takes over
 * what code did to the objects, joins agents that have no ground yet, sets their speeds, advances
 * the grounds and writes the new positions back. `_shown` is the position last agreed on, and a
 * difference from it means that code moved the object. FollowObject can lose the ground, so
 * callers check IsOnMesh again after it.
 */
#include "engine/navigation/Ground.h"

#include <algorithm>
#include <cmath>

namespace engine {

using navigation::FromMesh;
using navigation::Ground;
using navigation::Place;

constexpr float FarFromGround = 20;  ///< A destination that lies farther off is none.
constexpr float Jump = 1;            ///< Moved this far by code it looks for the ground anew.

static std::vector<NavAgent*> agents;  // those that are switched on

static void ToMesh(Vec3 v, float* to) { to[0] = v.x, to[1] = v.y, to[2] = v.z; }

void NavAgent::OnEnabled() {
    agents.push_back(this);
    Join();
}
void NavAgent::OnDisabled() {
    Leave();
    std::erase(agents, this);
}

Ground::~Ground() {
    // Agents leave here, in the body, because the crowd that they leave is a member and is
    // destroyed right after it.
    for (NavAgent* agent : agents)
        if (agent->_ground == this) agent->Leave();
    std::erase(All, this);
}

bool NavAgent::Join() {
    Ground* under = nullptr;
    const Place place = Ground::Under(Object()->Position() - Up * Offset, Areas, Kind, under);
    if (!place) return false;
    _number = under->Add(*this, place);
    if (_number < 0) return false;
    _ground = under;
    _shown = Object()->Position();
    return true;
}

void NavAgent::Leave() {
    if (!IsOnMesh()) return;
    Here().Remove(_number);
    _ground = nullptr;
    _number = -1;
}

// ---- paths ----

bool NavAgent::SetDestination(Vec3 destination) {
    if (!IsOnMesh() && !(IsActiveAndEnabled() && Join())) return false;
    FollowObject();
    if (!IsOnMesh()) return false;  // it was put where there is no ground
    // Compared with what was asked for, not with the target, which may have been pulled metres
    // away onto the mesh. Asking again in each frame thus keeps the path.
    if (HasPath() && SquaredDistance(destination, _destination) < 0.05f * 0.05f) return true;
    Ground& ground = Here();
    const Place place = ground.Nearest(ground.ToMesh(destination), FarFromGround, Areas);
    if (!place || !ground.SendTo(_number, place)) return false;
    _destination = destination;
    return true;
}
Vec3 NavAgent::Destination() const {
    return HasPath() ? Here().ToWorld(FromMesh(Here().At(_number).targetPos)) : Object()->Position();
}
bool NavAgent::HasPath() const { return IsOnMesh() && Here().At(_number).targetState == DT_CROWDAGENT_TARGET_VALID; }
float NavAgent::RemainingDistance() const { return HasPath() ? Here().WayLeft(_number) : 0; }
void NavAgent::DropPath() {
    if (IsOnMesh()) Here().DropPath(_number);
}

// ---- moving ----

Vec3 NavAgent::Velocity() const { return IsOnMesh() ? Here().Turn() * FromMesh(Here().At(_number).vel) : Vec3(0); }
void NavAgent::SetVelocity(Vec3 velocity) {
    if (!IsOnMesh()) return;
    dtCrowdAgent& agent = Here().At(_number);
    for (float* v : {agent.vel, agent.nvel, agent.dvel}) ToMesh(Inverse(Here().Turn()) * velocity, v);
}

void NavAgent::Move(Vec3 offset) {
    if (!IsOnMesh()) return;
    FollowObject();
    if (!IsOnMesh()) return;
    // FollowObject has come first, or Show would overwrite a move that code made to the object
    // before.
    Here().Shift(_number, FromMesh(Here().At(_number).npos) + Inverse(Here().Turn()) * offset);
    Show(0);
}

void NavAgent::FollowObject() {
    const Vec3 at = Object()->Position(), shown = _shown;
    if (at == shown) return;
    if (Distance(at, shown) < Jump) {
        Here().Shift(_number, Here().ToMesh(at - Up * Offset));
        _shown = at;
        return;
    }
    // Asked before Leave, which gives up the path with the agent's number; `_destination` outlasts
    // it and is sent again.
    const bool hadPath = HasPath();
    Leave();
    if (Join() && hadPath) SetDestination(_destination);
}

/// The speed from which it can still brake to rest at its stopping distance.
float NavAgent::SpeedToRest() const {
    if (_isStopped) return 0;
    if (!HasPath()) return Speed;
    const dtCrowdAgent& agent = Here().At(_number);
    // Braking from v takes v * v / 2a, here with four fifths of the acceleration: Speed 4,
    // Acceleration 8 and StoppingDistance 1 give 16 / 12.8 + 1 = 2.25. The way is never shorter
    // than the straight line, so beyond that WayLeft need not be worked out.
    const float braking = Speed * Speed / (1.6f * Acceleration) + StoppingDistance;
    if (Distance(FromMesh(agent.npos), FromMesh(agent.targetPos)) > braking) return Speed;
    // The same formula solved for the speed: with 1.5 left in that example, the root of 12.8 *
    // 0.5, about 2.5.
    return std::min(Speed, std::sqrt(1.6f * Acceleration * std::max(Here().WayLeft(_number) - StoppingDistance, 0.f)));
}

void NavAgent::Show(float seconds) {
    SceneObject& object = *Object();
    object.SetPosition(Here().ToWorld(FromMesh(Here().At(_number).npos)) + Up * Offset);
    // Read back from the object, since FollowObject compares exactly and rounding would look like
    // a move.
    _shown = object.Position();
    const Vec3 velocity = Velocity(), ahead(velocity.x, 0, velocity.z);
    if (TurnsItself && seconds > 0 && SquaredLength(ahead) > 0.01f)
        object.SetRotation(RotateTowards(object.Rotation(), LookRotation(ahead), TurnSpeed * seconds));
}

void Navigation::MoveAgents(float seconds) {
    if (seconds <= 0) return;
    for (NavAgent* agent : agents) {
        if (agent->IsOnMesh()) agent->FollowObject();
        if (agent->IsOnMesh() || agent->Join()) agent->Here().Tune(agent->_number, *agent, agent->SpeedToRest());
    }
    constexpr float LongestStep = 0.1f;
    // A long frame goes in short steps, 0.25 as 0.1, 0.1 and 0.05, so that agents don't leap past
    // corners and each other.
    for (float left = seconds; left > 0; left -= LongestStep)
        for (Ground* ground : Ground::All) ground->Advance(std::min(left, LongestStep));
    for (NavAgent* agent : agents)
        if (agent->IsOnMesh()) agent->Show(seconds);
}

}  // namespace engine
