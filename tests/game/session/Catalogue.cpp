/*
 * Checks the catalogue of skills, suits, projectiles and interactions against a small resource
 * that SetUp registers in place of the game's own. The tests change skills, preferences or
 * progress and then ask VyrnResource, SkillUtils and the suits what came of it. Preferences,
 * progress and the registered resource outlive a test, so the fixture clears the first two before
 * and after each one and puts the game's resource back at the end.
 */
#include "game/session/catalogue/VyrnResource.h"

#include "engine/core/Log.h"
#include "engine/platform/Preferences.h"
#include "game/foundation/assets/KeyValueData.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/skills/SkillUtils.h"
#include "game/hero/suits/SuitData.h"
#include "game/session/catalogue/VyrnProjectile.h"
#include "game/session/progress/ProgressStore.h"

#include <gtest/gtest.h>

#include <set>

using namespace game;

namespace {

/// Four kind interactions, of which the last two have to be learned; three suits, two beams.
class Catalogue : public testing::Test {
protected:
    void SetUp() override {
        Preferences::DeleteAll();
        ProgressStore::ReloadData();
        // Has to be copied before the registration below, after which the path leads to the small
        // resource.
        Real = std::make_shared<VyrnResource>(*VyrnResource::Data());
        Resources::Register(VyrnResource::Path, [] {
            const auto resource = std::make_shared<VyrnResource>();
            const auto group = std::make_shared<SkillGroupData>();
            for (const char* id : {"hug", "fly", "beam"}) {
                const auto skill = std::make_shared<SkillData>();
                skill->unique_id = id;
                skill->Levels = {{.Cost = 60}, {.Cost = 0}, {.Cost = 500}};
                group->Skills.push_back(skill);
            }
            // The null group comes first, so a search for a skill has to step over it to reach the
            // three real ones.
            resource->AllSkillGroups = {nullptr, group};
            // An empty id asks for no skill: entries 0 and 1 are open from the start, 2 waits for
            // hug and 3 for fly.
            for (const char* skill : {"", "", "hug", "fly"}) {
                const auto interaction = std::make_shared<VyrnInteractionData>();
                interaction->SkillID = skill;
                resource->GoodInteraction.push_back(interaction);
            }
            for (int i = 0; i < 3; ++i) resource->AllSuits.push_back(std::make_shared<SuitData>());
            for (const char* skill : {"", "beam"}) {
                const auto projectile = std::make_shared<VyrnProjectile>();
                projectile->SkillID = skill;
                projectile->EnergyConsumption = {10, 8};
                resource->Projectiles.push_back(projectile);
            }
            return resource;
        });
        SkillUtils::ResetOnPlay();
    }
    void TearDown() override {
        // The lambda holds its own shared pointer, so the resource lives on when the fixture and
        // its member are gone.
        Resources::Register(VyrnResource::Path, [real = Real] { return real; });
        SkillUtils::InvalidateCache();
        Preferences::DeleteAll();
        ProgressStore::ReloadData();
    }
    // Gives the different interactions among `count` draws. A set keeps a repeated one once, so a
    // size equal to `count` proves that nothing came twice.
    static std::set<VyrnInteractionData*> Draw(int count) {
        std::set<VyrnInteractionData*> drawn;
        while (count-- > 0) drawn.insert(VyrnResource::GetGoodInteraction().get());
        return drawn;
    }

    std::shared_ptr<VyrnResource> Real;  // the game's own, for the tests after this one
};

}  // namespace

TEST_F(Catalogue, ChoicesSurviveARestartWhileTheyAreUnlocked) {
    SkillUtils::Unlock("hug");
    VyrnResource::SetSelectedInteraction(true, 2);
    Preferences::Set(GameConstants::SELECTED_PROJECTILE, 1);
    ProgressStore::SetSelectedSuit(2);
    Preferences::StoreNow();
    Preferences::Reopen();
    SkillUtils::ResetOnPlay();
    const Ref<VyrnResource> data = VyrnResource::Data();
    EXPECT_EQ(VyrnResource::GetGoodInteraction(), data->GoodInteraction[2]);
    // Only hug was unlocked, so the beam is still locked here: a saved projectile is returned
    // without a look at its skill.
    EXPECT_EQ(VyrnResource::SavedProjectiles(), data->Projectiles[1]);
    EXPECT_EQ(VyrnResource::SavedSuit(), data->AllSuits[2]);

    // What a cloud or an older version left.
    SkillUtils::ResetAll();
    // The reset locks hug again, so choice 2 no longer holds. The random choice takes its place in
    // the preferences too, not just in the answer.
    EXPECT_EQ(VyrnResource::SelectedInteraction(true), GameConstants::RANDOM_INTERACTION);
    EXPECT_EQ(Preferences::Int(GameConstants::SELECTED_GOOD_INTERACTION), GameConstants::RANDOM_INTERACTION);
    // An index outside the list goes to the nearer end: 12 becomes projectile 1 and suit 2, and -7
    // becomes entry 0 of both.
    for (const int index : {12, -7}) {
        Preferences::Set(GameConstants::SELECTED_PROJECTILE, index);
        ProgressStore::SetSelectedSuit(index);
        EXPECT_EQ(VyrnResource::SavedProjectiles(), index > 0 ? data->Projectiles[1] : data->Projectiles[0]);
        EXPECT_EQ(VyrnResource::SavedSuit(), index > 0 ? data->AllSuits[2] : data->AllSuits[0]);
    }
    data->Projectiles.clear();
    EXPECT_EQ(VyrnResource::SavedProjectiles(), nullptr);
    // SetUp fills only the good interactions, so the evil side shows what an empty list gives.
    EXPECT_EQ(VyrnResource::SelectedInteraction(false), GameConstants::NO_INTERACTION);
    EXPECT_EQ(VyrnResource::GetEvilInteraction(), nullptr);
}

TEST_F(Catalogue, EveryUnlockedInteractionHasItsTurn) {
    EXPECT_EQ(Draw(2).size(), 2u);
    // Leaves a round half done. If it went on after fly is learned, its remaining interaction
    // could come up twice within the next three draws.
    Draw(1);
    SkillUtils::Unlock("fly");
    EXPECT_EQ(Draw(3).size(), 3u) << "a new one begins a new round";
}

TEST_F(Catalogue, SkillsCostCreditsAndSaveEnergy) {
    const auto beam = VyrnResource::Data()->Projectiles[1];
    EXPECT_FALSE(beam->isUnlocked());
    EXPECT_EQ(beam->Consumption(), 10);
    EXPECT_TRUE(SkillUtils::Purchase("beam"));
    EXPECT_EQ(ProgressStore::Credits(), 40);
    // The first purchase leads to level 1, which uses the first entry, 10. Level 2 uses the
    // second, 8.
    EXPECT_EQ(beam->Consumption(), 10);
    EXPECT_TRUE(SkillUtils::Purchase("beam")) << "this one is free";
    EXPECT_EQ(beam->Consumption(), 8);
    EXPECT_FALSE(SkillUtils::Purchase("beam"));
    EXPECT_EQ(SkillUtils::GetLevel("beam"), 2);
    // Two of three levels are owned, so the value lies two thirds of the way: 10 + (40 - 10) * 2 /
    // 3 = 30.
    EXPECT_NEAR(SkillUtils::Evaluate("beam", 10, 40), 30, 1e-4f);
    ProgressStore::SetCredits(500);
    // The third level takes all 500 credits, and a fourth doesn't exist.
    EXPECT_TRUE(SkillUtils::Purchase("beam") && !SkillUtils::Purchase("beam"));
    EXPECT_EQ(beam->Consumption(), 8) << "the last entry goes for all higher levels";
    EXPECT_EQ(SkillUtils::GetLevel("unknown"), 0);

    const auto suit = VyrnResource::Data()->AllSuits[1];
    suit->DataAsset::Name = "Classic";
    EXPECT_FALSE(suit->Purchase());
    // The suit costs 100, which leaves 30. A second purchase of the same suit is refused.
    ProgressStore::SetCredits(130);
    EXPECT_TRUE(suit->Purchase() && suit->isUnlocked() && !suit->Purchase());
    EXPECT_EQ(ProgressStore::Credits(), 30);
    EXPECT_EQ(Preferences::Int("[UNLOCKED] Classic"), 1);
}

TEST_F(Catalogue, TheCloudGetsEverythingThatCounts) {
    VyrnResource::Data()->AllSuits[0]->DataAsset::Name = "Classic";
    std::map<std::string, int> places;
    // Numbers the keys in the order in which they are listed, from 0. The positions checked below
    // shift as soon as a key before them is added, dropped or moved.
    for (const ProgressStore::CloudEntry& entry : ProgressStore::CloudEntries())
        places.emplace(entry.Key, int(places.size()));
    EXPECT_EQ(places["Credits"], 0);
    EXPECT_EQ(places["MainQuest_SaveData"], 6);
    EXPECT_EQ(places["Kills_v1_0_0"], 10);
    EXPECT_EQ(places["SideQuestSuccess_v1_0_0"], 30);
    EXPECT_EQ(places["MissionFailed_v1_3_0"], 81);
    EXPECT_EQ(places["[UNLOCKED] Classic"], 82);
    EXPECT_TRUE(places.contains("[SKILL] hug"));
}

TEST_F(Catalogue, ATableOfNumbersReportsWhatIsWrongInIt) {
    // Static, because a lambda without captures can reach it. It is set to 0 separately so that a
    // repeated run in the same process starts afresh.
    static int warnings = 0;
    warnings = 0;
    const Log::Reader reader = Log::SetReader([](Log::Level, const std::string&) { ++warnings; });
    KeyValueData table;
    table.Name = "fares";
    table.entries = {{"bus", 2}, {"bus", 3}, {"train", 5}};
    EXPECT_EQ(table.GetValue("bus"), 2);
    EXPECT_EQ(table.GetValue("train"), 5);
    // The first of two equal keys wins, and the second is reported once, not at each lookup. A key
    // that isn't there gives 0 and a warning of its own.
    EXPECT_EQ(warnings, 1);
    EXPECT_EQ(table.GetValue("boat"), 0);
    EXPECT_EQ(warnings, 2);
    Log::SetReader(reader);
}
