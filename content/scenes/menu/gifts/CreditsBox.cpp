/*
 * Builds a box under the given page that starts inactive and is pinned to a point in the world,
 * then hands a `game::RewardBox` its headline, icon and reward text. Both texts start empty, and
 * the confetti hangs on the icon, so it goes wherever the layout puts that.
 */
#include "content/scenes/menu/gifts/CreditsBox.h"

#include "content/interface/Confetti.h"
#include "content/interface/Pieces.h"
#include "content/interface/Screens.h"
#include "content/scenes/menu/gifts/StandsAt.h"
#include "engine/ui/Canvas.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/rewards/RewardBox.h"

namespace content {

using namespace engine;

Ref<SceneObject> PutCreditsBox(const Panel& page, Vec3 beside, float side) {
    const Panel plate = page.Column("Credits won", {BL, 0, 0, Fit, Fit}, {.Padding = {44, 48, 18, 18}, .Across = 0});
    plate.Object()->SetActive(false);
    plate.Rect()->SetPivot({side, 0.5f});
    plate.Add<Plate>()->Color = Slate;
    plate.Add<Canvas>()->Order = int(Order::Pause);  // a layer of its own: letters stay light where it covers the cape
    const Ref<StandsAt> stands = plate.Add<StandsAt>();
    stands->Place = beside;
    // Side 0 has its pivot on the left edge and moves by +40, side 1 on the right edge and by -40:
    // either way 40 units stay free between point and box.
    stands->Beside = {side ? -40 : 40, 0};

    const Ref<game::RewardBox> box = plate.Add<game::RewardBox>();
    box->AutoClose = 2;
    box->Headline = Localized(plate.Text("From", {C, 0, 0, Fit, 46}, "", type::Label, {.Color = Gold}));
    const Panel amount = plate.Row("Amount", {C, 0, 0, Fit, 76}, {.Spacing = 18});
    box->Icon = amount.Icon("Icon", {C, 0, 0, 54, 54}, "credit", Gold);
    const Ref<ParticleSystem> confetti = PutConfetti(Panel(box->Icon->Object()), "Confetti", {C, 0, 0, 10, 10});
    confetti->Bursts = {{0, 24}};
    confetti->Speed = {300, 1100};
    box->Reward = Localized(amount.Text("Words", {C, 0, 0, Fit, 76}, "", type::Heading));
    return plate.Object();
}

}  // namespace content
