#pragma once
#include "content/props/Furniture.h"
#include "engine/scene/OnlyOne.h"
#include "game/city/drawing/StaticGenericRenderer.h"
#include "game/destruction/props/IPropDestroyListener.h"

#include <array>
#include <optional>

namespace content {

using engine::Vec3;

/// Draws the furniture of the streets, each kind at once, makes what is near the hero solid, and knows what is broken.
/// Sets the lamps of the traffic lights. It needs a `GPURendererManager` and a `StaticLODManager`.
class Furnishings final : public engine::Component,
                          public engine::OnlyOne<Furnishings>,
                          public game::IPropDestroyListener {
public:
    void Add(Furniture kind, const engine::Pose& pose);
    bool Stands(Vec3 place) const;  ///< Something is there, and whole.

private:
    struct Thing {
        Furniture Kind;
        engine::Mat4 Place;
        bool IsBroken = false;
    };
    struct Ruin {
        Vec3 Foot;
        float Radius;
    };

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void Gather(Vec3 around);

    Thing* FindStanding(Vec3 place, float within, std::optional<Furniture> kind = {});  // the nearest
    void Break(Thing& thing);
    void BreakStruck(engine::Ref<game::PropDestruction> struck);
    void DropPennants(Vec3 post, engine::Quat);
    void Bury(Vec3 foot, float radius) { _ruins.push_back({foot, radius}); }
    void BreakUnderRuins();
    void Mend();

    static constexpr size_t Kinds = size_t(Furniture::Count);
    std::array<engine::Ref<game::StaticGenericRenderer>, Kinds> _renderers;
    std::vector<Thing> _things;
    std::vector<Ruin> _ruins;  // that still bury something
    Vec3 _gatheredAround{1e9f};
};

}  // namespace content
