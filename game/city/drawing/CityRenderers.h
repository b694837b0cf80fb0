#pragma once
#include "engine/scene/OnlyOne.h"
#include "game/city/drawing/BuildingRenderer.h"
#include "game/city/drawing/StaticGenericRenderer.h"

namespace game {

class PropDestruction;

/// Who draws what in the city.
class CityRenderers : public Component, public OnlyOne<CityRenderers> {
public:
    struct StaticRendererSlot {
        StaticRendererType type;
        Ref<StaticGenericRenderer> renderer;
    };
    std::vector<StaticRendererSlot> staticRenderers;  ///< Each kind that the city has needs one.
    Ref<game::BuildingRenderer> BuildingRenderer;

    Ref<StaticGenericRenderer> GetStaticRenderer(StaticRendererType type) const;

    /// `who` hears of each prop of that kind that breaks: an `IPropDestroyListener`.
    void TellOfBroken(StaticRendererType type, const Ref<Component>& who) const;

    /// The prop that stands exactly there breaks as it would under a blow. `cullOnly`: it just vanishes; `elseCull`: it
    /// does when nothing knows how it breaks. False when none stands there.
    bool DestroyPropFromDistance(Vec3 position, Quat rotation, StaticRendererType type, bool elseCull, bool cullOnly);

private:
    void OnCreated() override;

    static constexpr size_t Kinds = size_t(StaticRendererType::Count);
    std::array<Ref<StaticGenericRenderer>, Kinds> _renderersByType;
    std::array<Ref<PropDestruction>, Kinds> _destructionByType;
};

}  // namespace game
