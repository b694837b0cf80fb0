/*
 * Gives foes their visible, hittable bodies and lets scripts call them into the city. `AddFigure`
 * assembles a model, rigs it, puts boxes on its parts and adds the animator. A `Callable` enters
 * itself in a shared map and offers its script commands when it is constructed; `Call` then brings
 * the foe and remembers it in `_last`, on which `Fell` and the watch rely. Foes given by a
 * selector go through `Place`, which looks for ground near the hero.
 */
#include "content/foes/Figure.h"

#include "content/players/Sparring.h"
#include "engine/core/Log.h"
#include "engine/input/Script.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Watch.h"
#include "engine/render/MeshRenderer.h"
#include "game/enemies/Swarm.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/population/CityAliveManager.h"

#include <algorithm>
#include <limits>
#include <map>
#include <optional>
#include <stdexcept>

namespace content::foes {

using namespace engine;

// Parts without a mesh are mere joints and get neither box nor layer. The box takes the mesh's own
// bounds, so it turns with the part.
static void AddBox(SceneObject& part) {
    const auto shown = part.Get<MeshRenderer>();
    if (!shown) return;
    part.SetLayer(game::Layers::Npc);
    const Bounds& form = shown->Mesh->Bounds();
    const auto box = part.Add<BoxCollider>();
    box->SetCenter(form.Center);
    box->SetSize(form.Size());
}

Ref<Animator> AddFigure(const Ref<SceneObject>& parent, const modelling::Model& model,
                        std::shared_ptr<const StateGraph> states, std::span<const modelling::BoneOfPart> bones) {
    // Made at the first call and shared by all figures after it.
    static const modelling::Surfaces surfaces("foe");
    const Ref<SceneObject> figure = NewObject("figure", parent);
    modelling::Assemble(model, surfaces, figure.Raw());
    modelling::AddRig(*figure, bones);
    // Runs after assembly, because the boxes are measured from the meshes that it creates.
    for (const Ref<MeshRenderer>& part : figure->InChildren<MeshRenderer>(true)) AddBox(*part->Object());
    const auto animator = figure->Add<Animator>();
    animator->Graph = std::move(states);
    return animator;
}

/// Where nothing taller than a kiosk stands within `room` metres.
static bool HasRoom(Vec3 place, float room) {
    constexpr LayerMask Solid = 1u << game::Layers::Building;
    // The tested space starts a metre above the ground: with `room` 3 its centre is 4 m up. Low
    // things and the ground itself therefore don't count, nor does anything outside the building
    // layer.
    return Physics::IsFree(place + Up * (room + 1), room, Solid, Triggers::Ignored);
}

/// Ahead of him first, then to the sides, then farther away.
static std::optional<Vec3> FindGround(const SceneObject& hero, float away, float room) {
    // Ten directions on four rings make at most 40 tries. With `away` 20 the rings lie at 20, 35,
    // 50 and 65 m; the ground found may be up to `Search` metres off the wanted point.
    constexpr float Turns[] = {0, 20, -20, 45, -45, 80, -80, 130, -130, 180}, Search = 10, Farther = 15;
    // Taken from the navigation point, not from the hero, who may be high in the air where no
    // ground is within `Search`.
    const float height = game::CityAliveManager::VyrnNavPoint().y;
    std::optional<Vec3> anywhere;
    for (int i = 0; i < 4; ++i)
        for (const float turn : Turns) {
            const Vec3 way = FromEuler(0, hero.EulerAngles().y + turn, 0) * Forward;
            const Vec3 wanted = hero.Position() + way * (away + Farther * float(i));
            const std::optional<Vec3> ground = Navigation::NearestPoint({wanted.x, height, wanted.z}, Search);
            if (!ground) continue;
            if (HasRoom(*ground, room)) return ground;
            // The first ground without enough room is kept as a last resort. The result is empty
            // when no try met any ground.
            if (!anywhere) anywhere = ground;
        }
    return anywhere;
}

// A static inside a function exists as soon as it is first asked for, so callables that are
// globals in other files can register in any order. `std::less<>` allows lookup by `string_view`
// without building a string.
static std::map<std::string, const Callable*, std::less<>>& All() {
    static std::map<std::string, const Callable*, std::less<>> all;
    return all;
}

const Callable& Callable::Find(std::string_view name) {
    const auto found = All().find(name);
    if (found == All().end()) throw std::invalid_argument(Concat("nobody is called ", name));
    return *found->second;
}

// The direction is flattened before it becomes a rotation, so the foe stands upright even if the
// hero is above him. Without ground the result is an empty reference.
static Ref<SceneObject> Place(const game::PrefabSelector& foe, float away, float room) {
    const SceneObject& hero = *game::VyrnController::Instance()->Object();
    const std::optional<Vec3> ground = FindGround(hero, away, room);
    if (!ground) {
        Log::Error("no ground near the hero for ", foe.id);
        return {};
    }
    return game::SelectorSpawner::SpawnSelector(foe, {*ground, LookRotation(game::X0Z(hero.Position() - *ground))});
}

// The map and the commands keep this object's address, so it must stay where it is for as long as
// they may be used. A second callable of the same name takes the first one's place in the map.
Callable::Callable(const char* name, Comes comes) : Name(name), _comes(std::move(comes)) {
    All()[name] = this;
    Script::Offer(name, {this, [this] { Call(); }});
    Script::Offer(std::string("spar ") + name, {this, [this] { Spar(*this, false); }});
    Script::Offer(std::string("fell ") + name, {this, [this] { Fell(); }});
    Script::Offer(std::string("face ") + name, {this, [this] { Spar(*this, true); }});
}

Callable::Callable(const char* name, game::PrefabSelector foe, float away, float room)
    : Callable(name, [foe = std::move(foe), away, room] { return Place(foe, away, room); }) {}

// The watch reads `_last` whenever it is asked, so it follows the newest foe. It says "fell" also
// when nobody came.
Ref<SceneObject> Callable::Call() const {
    game::VyrnState::Instance()->CanBePursuit = false;  // it isn't his doing
    Watch::Add(Name, this, [this] {
        const auto targets = _last ? TargetsOf(*_last) : std::vector<Ref<game::VyrnCombatTarget>>();
        return std::ranges::any_of(targets, [](const auto& target) { return target->Health > 0; }) ? "fights" : "fell";
    });
    return _last = _comes();
}

// Keeps the targets that share the highest priority: of 0, 5 and 5 the two fives remain. Without
// targets the list stays empty.
std::vector<Ref<game::VyrnCombatTarget>> Callable::TargetsOf(const SceneObject& foe) {
    std::vector<Ref<game::VyrnCombatTarget>> all = foe.InChildren<game::VyrnCombatTarget>();
    int most = std::numeric_limits<int>::min();
    for (const auto& target : all) most = std::max(most, target->Priority);
    std::erase_if(all, [most](const auto& target) { return target->Priority < most; });
    return all;
}

// The swarm's count is capped before the blows, or it could refill as its members die: 7 killed
// and 5 alive make it 12. What ranks below the highest priority at this moment is not struck.
void Callable::Fell() const {
    if (!_last) return;
    if (const auto swarm = _last->Get<game::Swarm>())  // no more come
        swarm->TargetCount = swarm->KilledCount() + swarm->CurrentCount();
    for (const Ref<game::VyrnCombatTarget>& target : TargetsOf(*_last)) target->TakeDamage(1e6f, false);
}

}  // namespace content::foes
