// What the hero learns. Only what changes something in the game stands here: flight and fists by the tables of
// `game::VyrnState::SkillEnergy`, beams and grips by the skill that they name.
#include "content/hero/HeroLooks.h"
#include "content/interface/Icons.h"
#include "content/previews/Previews.h"
#include "content/texts/Texts.h"
#include "engine/core/Text.h"
#include "game/hero/VyrnState.h"

namespace content {

namespace {

using Energy = game::VyrnState::SkillEnergy;

struct Step {
    int Credits;
    const char* Gain;  ///< Compared with the level before the first; the same in all languages.
};
struct Skill {
    const char* Id;
    const char* Text;
    const char* Icon;
    const char* Better;  ///< What further levels bring.
    std::vector<Step> Steps;
};
struct Group {
    const char* Text;
    std::vector<Skill> Skills;
};

const std::vector<Step> BeamSteps{{600, ""}, {500, "−15 %"}, {900, "−30 %"}};

const std::vector<Group> Groups{
    // clang-format off
    {"flight",
     {{Energy::FLIGHT_SKILL_ID, "turbo", "turbo", "less-energy",
       {{250, "−10 %"}, {400, "−20 %"}, {650, "−30 %"}, {1000, "−40 %"}, {1500, "−50 %"}}}}},
    {"fists",
     {{Energy::CHARGE_PUNCH_SKILL_ID, "charged-punch", "fist", "charges-faster",
       {{250, "+13 %"}, {400, "+21 %"}, {750, "+33 %"}, {1100, "+50 %"}, {1600, "+67 %"}}}}},
    {"beams",
     {{"_laser", "laser", "laser", "less-energy", {{0, ""}, {500, "−15 %"}, {900, "−30 %"}}},
      {"_wind_breath", "wind", "air", "less-energy", BeamSteps},
      {"_ice_breath", "frost", "freeze", "less-energy", BeamSteps},
      {"_fire_breath", "fire", "fire", "less-energy", BeamSteps}}},
    {"grips", {{"_kind_grip", "kind-grip", "help", "less-energy", {{400, ""}}}, {"_rough_grip", "rough-grip", "hand", "less-energy", {{400, ""}}}}},
    // clang-format on
};

std::shared_ptr<game::SkillData> Make(const Skill& skill) {
    const auto made = std::make_shared<game::SkillData>();
    made->Name = made->unique_id = skill.Id;
    made->Title = Say(engine::Concat("skill/", skill.Text));
    made->Icon = Icons::Get(skill.Icon);
    made->PreviewVideo = Preview(skill.Text);
    for (const Step& step : skill.Steps) {
        const bool unlocks = !*step.Gain;
        const std::string text = unlocks ? engine::Concat(skill.Text, "/about") : skill.Better;
        made->Levels.push_back({Say(engine::Concat("skill/", text)), step.Gain, step.Credits});
    }
    return made;
}

}  // namespace

std::vector<std::shared_ptr<game::SkillGroupData>> MakeSkillGroups() {
    std::vector<std::shared_ptr<game::SkillGroupData>> all;
    for (const Group& group : Groups) {
        const auto& made = all.emplace_back(std::make_shared<game::SkillGroupData>());
        made->Name = group.Text;
        made->GroupTitle = Say(engine::Concat("skills/", group.Text));
        for (const Skill& skill : group.Skills) made->Skills.push_back(Make(skill));
    }
    return all;
}

}  // namespace content
