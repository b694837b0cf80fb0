/*
 * Puts a mark on the screen that fades in while the hero aims his laser, follows the point aimed
 * at and fills its ring with the laser's readiness. Without a hero or a camera it counts as not
 * aiming.
 */
#include "content/interface/hud/Hud.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "game/hero/VyrnController.h"

namespace content {

using namespace engine;

namespace {

/// A ring that closes while the beam gathers, on the very spot that it will hit.
class Aim : public Component {
public:
    Ref<Ring> Gathers;

private:
    void OnLateFrame() override {
        constexpr float FadeSpeed = 8;  // per second
        const Ref<game::VyrnController> hero = game::VyrnController::Instance();
        const Ref<Camera> camera = Camera::Main();
        const bool isAiming = hero && camera && hero->Laser.IsAiming();
        const Ref<CanvasGroup> group = Object()->Get<CanvasGroup>();
        // Comes before the return, so the mark can fade out, in an eighth of a second, where it
        // last stood.
        group->Alpha = MoveTowards(group->Alpha, isAiming ? 1 : 0, Time::UnscaledDelta() * FadeSpeed);
        if (!isAiming) return;
        const Vec3 seen = camera->WorldToScreen(hero->Laser.AimedAt());
        // A point behind the camera has no proper place on the screen, so the mark keeps its last
        // one.
        if (seen.z > 0) Object()->SetPosition({seen.x, seen.y, 0});
        Gathers->FillAmount = hero->Laser.Readiness();
    }
};

}  // namespace

void PutAim(const Panel& layer) {
    const Panel mark = layer.Group("Mark", {C, 0, 0, 44, 44});
    mark.Add<CanvasGroup>()->Alpha = 0;
    // As large as the mark, 44, so it shows 1.5 units beyond the rings of 41.
    mark.Ring("Shade", {}, 6, Ink.WithAlpha(0.45f));
    mark.Ring("Ground", {C, 0, 0, 41, 41}, 3, Glove.WithAlpha(0.4f));
    const auto aim = mark.Add<Aim>();
    aim->Gathers = mark.Ring("Gathers", {C, 0, 0, 41, 41}, 3);
    mark.Ring("Middle", {C, 0, 0, 6, 6}, Ring::Disc);
}

}  // namespace content
