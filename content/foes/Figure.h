#pragma once
#include "content/modelling/Assembly.h"
#include "engine/animation/Animator.h"
#include "game/foundation/assets/Holders.h"

#include <functional>

namespace game {
class VyrnCombatTarget;
}

namespace content::foes {

/// Puts the model of a foe below his object, as a figure that clips move. Blows, beams and shots meet a box round each
/// part. The figure of a template serves all copies.
engine::Ref<engine::Animator> AddFigure(const engine::Ref<engine::SceneObject>& parent, const modelling::Model& model,
                                        std::shared_ptr<const engine::StateGraph> states,
                                        std::span<const modelling::BoneOfPart> bones = modelling::UsualBones);

/// A foe that scripts can call into the city that is played: `5 call Golem`. `5 call spar Golem` fights it ten times
/// and logs what that took, `5 call face Golem` only stands there; `5 call fell Golem` is the end of the one called
/// last.
struct Callable : engine::Referable {
    using Comes = std::function<engine::Ref<engine::SceneObject>()>;

    const char* Name;

    Callable(const char* name, Comes comes);
    /// It faces the hero from `away` metres or a little more, where it has `room` metres on all sides.
    Callable(const char* name, game::PrefabSelector foe, float away, float room);
    engine::Ref<engine::SceneObject> Call() const;
    /// All that must be struck: his body, or the parts of his armour.
    static std::vector<engine::Ref<game::VyrnCombatTarget>> TargetsOf(const engine::SceneObject& foe);

    static const Callable& Find(std::string_view name);  ///< Of all; throws for an unknown one.

private:
    void Fell() const;

    Comes _comes;
    mutable engine::Ref<engine::SceneObject> _last;
};

}  // namespace content::foes
