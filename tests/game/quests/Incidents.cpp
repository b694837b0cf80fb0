// Where fires burn, what puts them out, and how the intros of others begin.
#include "content/Offered.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Canvas.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/cinematics/SequenceManager.h"
#include "game/city/grid/SingleChunk.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/destruction/SingleBuilding.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/quests/BuidlingFireInstance.h"
#include "game/quests/BuildingFireQuest.h"
#include "game/quests/CrimeThugQuest.h"
#include "game/quests/MeteorQuest.h"
#include "tests/game/hero/HeroOnField.h"

using namespace game;

namespace {

// Offers a single burning template under the names by which the quest below asks for its
// FirePrefab. Being a global object, it is built before a test runs.
const content::Category<PrefabHolder> Burning{"tried fires", [] {
                                                  const Ref<SceneObject> fire = NewTemplate("fire");
                                                  fire->Add<VyrnLaserTarget>();
                                                  fire->Add<BuidlingFireInstance>();
                                                  return std::vector<PrefabHolder::Container>{{"fire", {fire}}};
                                              }};

Ref<BoxCollider> AddHouse(Vec3 size, Vec3 scale) {
    const auto box = NewObject("house")->Add<BoxCollider>();
    box->SetSize(size);
    box->Object()->SetLocalScale(scale);
    return box;
}

}  // namespace

TEST(Fires, BurnWhereThereIsRoom) {
    struct Case {
        const char* Name;
        Vec3 Size, Scale;
        int Wanted, Placed;
        bool HasNeighbour = false;
    };
    // Size and scale have to be multiplied: 10 by 20 by 10 at scale 2 is the same tower as 20 by
    // 40 by 20 and must get the same 16 fires. A negative scale mirrors the house and must not
    // make its walls count as negative. Where nothing fits, as on the hut, the answer is 0.
    for (const Case& test : {
             Case{"all places of a tower", {20, 40, 20}, Vec3(1), 50, 16},
             Case{"no more than wanted", {20, 40, 20}, Vec3(1), 3, 3},
             Case{"mirrored", {20, 40, 20}, {-1, 1, 1}, 50, 16},
             Case{"twice as large", {10, 20, 10}, Vec3(2), 50, 16},
             Case{"wide enough for all sides", {40, 40, 40}, Vec3(1), 100, 40},
             Case{"a hut", {4, 3, 4}, Vec3(1), 5, 0},
             Case{"a neighbour stands before one wall", {20, 40, 20}, Vec3(1), 50, 8, true},
         }) {
        SCOPED_TRACE(test.Name);
        const Ref<BoxCollider> house = AddHouse(test.Size, test.Scale);
        const Ref<BoxCollider> neighbour = test.HasNeighbour ? AddHouse({4, 60, 60}, Vec3(1)) : nullptr;
        // The house's wall is at x 10 and the neighbour, 4 thick around 15, begins at 13. The gap
        // of 3 metres is too narrow for fires, which leaves 8 of the 16 places.
        if (neighbour) neighbour->Object()->SetPosition({15, 0, 0});
        const auto quest = NewObject("quest")->Add<BuildingFireQuest>();
        quest->FirePrefab = {"tried fires", "fire", 0};
        EXPECT_EQ(quest->SpawnFireInstances(house, test.Wanted, 5, 3), test.Placed);
        EXPECT_EQ(quest->Object()->InChildren<BuidlingFireInstance>().size(), size_t(test.Placed));
        DestroyNow(quest->Object());
        // The next house is built at the same spot, so one left standing would be in its way and
        // spoil the count.
        DestroyNow(house->Object());
        if (neighbour) DestroyNow(neighbour->Object());
    }
}

TEST(Fires, GoOutInWindAndGrowInHeat) {
    using Beam = LaserType;
    const Ref<SceneObject> object = NewObject("fire");
    const auto target = object->Add<VyrnLaserTarget>();
    const auto fire = object->Add<BuidlingFireInstance>();
    int out = 0;
    fire->OnFinish.Add(&*fire, [&out] { ++out; });
    // One frame and one hit for every 0.02 seconds, so a blast of one second is about fifty hits.
    // It stops early if the target is gone.
    const auto blast = [&](Beam beam, float seconds) {
        for (float t = 0; t < seconds && target; t += 0.02f) {
            engine::FrameLoop::Run(0.02);
            target->TakeDamage(Vec3(0), Forward, beam);
        }
    };
    blast(Beam::Posion, 1);
    EXPECT_NEAR(fire->Health, 100, 1);
    blast(Beam::Normal, 5);
    EXPECT_NEAR(fire->Health, 300, 5) << "no stronger than that";
    blast(Beam::Air, 1.3f);
    EXPECT_FALSE(fire->IsOut());
    // Together 1.7 seconds of wind put out a fire of 300 that 1.3 seconds could not, so the wind
    // takes between about 176 and 230 a second.
    blast(Beam::Air, 0.4f);
    EXPECT_TRUE(fire->IsOut());
    blast(Beam::Freeze, 0.1f);
    EXPECT_EQ(out, 1);
    DestroyNow(object);
}

/// Each is seen once before any comes again, also after a new start of the game.
TEST_F(HeroOnField, StonesBeginWithAnotherIntroEachTime) {
    const Ref<SceneObject> black = NewObject("black");
    black->Add<CanvasGroup>();
    black->Add<SequenceManager>();
    Preferences::Delete(MeteorQuest::PlayedCutscenesKey);
    std::vector<int> seen;
    for (int i = 0; i < 3; ++i) {
        const Ref<SceneObject> object = NewObject("stones");
        const auto quest = object->Add<MeteorQuest>();
        quest->MeteorLaunchPosition = object;
        // The empty first entry must never be chosen. The intros a and b thus have the indices 1
        // and 2, and the stored number holds one bit for each one played: 0b010 for a, 0b100 for
        // b.
        quest->Cutscenes = {nullptr};
        for (const char* name : {"a", "b"}) {
            const Ref<SceneObject> intro = NewObject(name, object);
            intro->Add<Director>();
            quest->Cutscenes.push_back(intro->Add<SequenceInstance>());
        }
        quest->StartQuest();
        Run(0.8f);
        seen.push_back(Preferences::Int(MeteorQuest::PlayedCutscenesKey));
        quest->AbortQuest();
        Run(0.1f);
    }
    EXPECT_NE(seen[0], 0);
    // Every round has a new quest, so only the preferences can remember what was played. After two
    // rounds both bits are set; the third finds nothing unseen and begins again with a single bit.
    EXPECT_EQ(seen[1], 0b110);
    EXPECT_TRUE(seen[2] == 0b010 || seen[2] == 0b100) << seen[2];
    Preferences::Delete(MeteorQuest::PlayedCutscenesKey);
    DestroyNow(black);
}

TEST(Fires, NeverChooseACabin) {
    const Ref<SceneObject> city = NewObject("city");
    const auto grid = city->Add<TavroChunksGlobal>();
    grid->Camera = NewObject("camera", city);
    const auto build = [&](Vec3 size) {
        const Ref<SceneObject> house = AddHouse(size, Vec3(1))->Object();
        house->SetParent(city);
        return house->Add<SingleBuilding>();
    };
    const auto cabin = build({8, 4, 8}), house = build({40, 60, 40});
    // Each chunk within the quest's range of 1 offers both buildings, so whichever chunk is drawn,
    // the cabin could be taken. At even odds, eight quests would miss it by luck only once in 256
    // times.
    for (const Int2 cell : TavroChunksGlobal::GetChunksInRing(Vec3(0), 0, 1, true))
        grid->GetOrCreateChunk(cell)->BuildingsData = {cabin, house};
    for (int i = 0; i < 8; ++i) {
        const auto quest = NewObject("quest", city)->Add<BuildingFireQuest>();
        quest->RandomBuildingChunkRange = 1;
        quest->StartQuest();
        EXPECT_EQ(quest->Building, house);
    }
    DestroyNow(city);
}

/// Else it would wait for ever, and nothing else could happen in the city.
TEST_F(HeroOnField, CrimesGoOnWithoutTheirIntro) {
    const Ref<SceneObject> black = NewObject("black");
    black->Add<CanvasGroup>();
    black->Add<SequenceManager>();
    const auto quest = NewObject("crime")->Add<CrimeThugQuest>();
    const Ref<SceneObject> intro = NewObject("intro", quest->Object());
    intro->Add<Director>();
    quest->IntroSequence = intro->Add<SequenceInstance>();
    quest->StartQuest();
    Run(0.8f);
    ASSERT_TRUE(quest);
    ASSERT_TRUE(SequenceManager::Instance()->IsBusy()) << "he is there, and it begins";
    // The intro vanishes while the manager is busy with it, so its end can never be reported. The
    // quest must notice this and go on by itself; six seconds later it is over and gone.
    DestroyNow(intro);
    Run(6);
    EXPECT_FALSE(quest) << "nobody has come to the fight, so it is over";
    DestroyNow(black);
}
