#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/OnlyOne.h"
#include "engine/ui/Selectable.h"
#include "game/language/LocalizedGlyvex.h"

namespace engine {
class CanvasGroup;
}
namespace game {
class SuitData;
class SuitEquip;
}  // namespace game

namespace content {

/// A suit was in it. The camera goes up to the hero, who wears it already, and the player may leave it at that. All who
/// give suits tell of them here.
class SuitPrize : public engine::Component, public engine::OnlyOne<SuitPrize> {
public:
    engine::Ref<game::SuitEquip> Hero;
    engine::Ref<engine::CanvasGroup> Page;
    engine::Ref<engine::SceneObject> Box;  ///< Hidden; see `game::RewardBox`.
    engine::Ref<game::LocalizedGlyvex> About;

    engine::Routine GoUp(std::shared_ptr<game::SuitData> suit);  ///< Ends when words can be seen there.
    void Wear();
    void KeepOld();

private:
    void OnStarted() override;

    std::shared_ptr<game::SuitData> _suit;
};

}  // namespace content
