// `2 call hero lines`, or the same in the debug panel, draws what the hero's rules see of him: his capsule, where he is
// going, how fast, and in flight the space before him in which he meets things. Called again it stops.
#include "content/interface/Palette.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "engine/input/Script.h"
#include "engine/physics/CharacterCapsule.h"
#include "game/hero/VyrnController.h"
#include "game/tools/drawing/GizmoUtility.h"

namespace content {

using namespace engine;
using game::GizmoUtility;

namespace {

class HeroLines : public Component {
    void OnLateFrame() override {
        const game::VyrnController& hero = *Object()->Get<game::VyrnController>();
        const CharacterCapsule& capsule = *Object()->Get<CharacterCapsule>();
        const Vec3 middle = Object()->Position() + capsule.Center(), velocity = capsule.Velocity();
        const Vec3 end = Up * (capsule.Height() / 2 - capsule.Radius());
        GizmoUtility::DrawWireCapsule(middle - end, middle + end, capsule.Radius(), Gold, 12);
        GizmoUtility::DrawWireArrowDebugPoint(middle, Normalised(velocity), 0.4f, true, Glove);
        const auto state = hero.state->state;
        if (state == game::VyrnState::State::Flight) {
            const game::Vyrn_Interaction& eyes = hero.Interaction;
            GizmoUtility::DrawSphereCast(middle, middle + Normalised(velocity) * eyes.FrontSurfaceCheckDistance,
                                         eyes.FrontSurfaceCheckRadius, Gold, 12);
        }
        GizmoUtility::DebugText::DrawText(middle + Up * 1.4f,
                                          Concat(EnumName(state), "  ", RoundToInt(glm::length(velocity)), " m/s"));
    }
};

void Toggle() {
    SceneObject& hero = *game::VyrnController::Instance()->Object();
    if (const Ref<HeroLines> lines = hero.Get<HeroLines>())
        Destroy(Ref<Component>(lines));
    else
        hero.Add<HeroLines>();
}

const bool Added = (Script::Offer("hero lines", &Toggle), true);

}  // namespace
}  // namespace content
