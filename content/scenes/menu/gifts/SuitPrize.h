#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/OnlyOne.h"
#include "engine/ui/Selectable.h"
#include "game/language/LocalizedGlyvex.h"

namespace game {
class SuitData;
class SuitEquip;
}  // namespace game

namespace content {

/// A suit was in it. The camera goes up to the hero, who wears it already, and the player may leave it at that.
class SuitPrize : public engine::Component, public engine::OnlyOne<SuitPrize> {
public:
    engine::Ref<game::SuitEquip> Hero;
    engine::Ref<game::LocalizedGlyvex> From, Name, About;

    void Show(const std::shared_ptr<game::SuitData>& suit, const std::shared_ptr<game::Sentence>& from);
    void Wear();
    void KeepOld();

private:
    std::shared_ptr<game::SuitData> _suit;
};

}  // namespace content
