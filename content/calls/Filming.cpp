// For scripts that film what the menus show: `1 call bare` takes the signs off the picture, `1 call with frost` gives
// him another power, `1 call for slam` another deed.
#include "engine/core/Text.h"
#include "engine/input/Script.h"
#include "engine/ui/Canvas.h"
#include "game/hero/VyrnController.h"
#include "game/hero/skills/SkillUtils.h"
#include "game/session/catalogue/VyrnInteractionData.h"
#include "game/session/catalogue/VyrnResource.h"

namespace content {

namespace {

void TakeOffSigns() {
    const std::span<engine::Canvas* const> shown = engine::Canvas::All();
    for (engine::Canvas* canvas : std::vector(shown.begin(), shown.end())) canvas->SetEnabled(false);
}

struct Deed {
    const char* Name;
    bool IsGood;
    int Index;  ///< Among the good or the evil ones.
};
constexpr Deed Deeds[] = {{"hug", true, 0}, {"carry", true, 1}, {"slam", false, 0}, {"stare", false, 1}};

void Choose(const Deed& deed) {
    game::VyrnState::Instance()->SetGoodMode(deed.IsGood);
    const auto& data = game::VyrnResource::Interactions(deed.IsGood)[size_t(deed.Index)];
    if (!data->SkillID.empty()) game::SkillUtils::Unlock(data->SkillID);
    game::VyrnResource::SetSelectedInteraction(deed.IsGood, deed.Index);
}

const struct Crew : engine::Referable {
    Crew() {
        const auto offer = [this](std::string name, auto call) {
            engine::Script::Offer(std::move(name), {this, call});
        };
        offer("bare", TakeOffSigns);
        for (const Deed& deed : Deeds) offer(engine::Concat("for ", deed.Name), [&deed] { Choose(deed); });
        for (int power = 0; const char* name : {"laser", "wind", "frost", "fire"}) {
            offer(engine::Concat("with ", name),
                  [power] { game::VyrnController::Instance()->Laser.ForceLoadProjectile(power); });
            ++power;
        }
    }
} Offered;

}  // namespace
}  // namespace content
