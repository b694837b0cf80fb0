// Bats and larvae come, keep apart, fire, die and are counted.
#include "content/foes/swarms/Swarms.h"
#include "engine/FrameLoop.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/CharacterCapsule.h"
#include "engine/scene/Scene.h"
#include "game/enemies/BatBunch.h"
#include "game/enemies/LarvaBunch.h"
#include "game/foundation/areas/BoxRegion.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/hero/projectiles/ProjectileBase.h"

#include "tests/Cost.h"
#include "tests/Near.h"

using namespace game;

namespace {

// Drives swarms through the real frame loop. Put records what it makes in Things so that TearDown
// can remove it, while shots are looked up in the scene because the swarms make them. The fixed
// seed makes the random choices the same in each run.
class Swarms : public testing::Test {
public:
    void SetUp() override { Random::Seed(5); }
    void TearDown() override {
        for (const Ref<SceneObject>& object : Things) DestroyNow(object);
        for (const Ref<ProjectileBase>& shot : Shots()) DestroyNow(shot->Object());
    }
    static void Run(float seconds) {
        // Frames last 0.02 s, so 0.5 s are 25 of them. Times too short for one frame still run
        // one.
        for (int i = 0; i < std::max(RoundToInt(seconds * 50), 1); ++i) engine::FrameLoop::Run(0.02);
    }
    Ref<SceneObject> Put(Vec3 place) {
        Things.push_back(NewObject("thing"));
        Things.back()->SetPosition(place);
        return Things.back();
    }
    /// One that nothing but these fields disturbs.
    template <class T>
    Ref<T> AddSwarm(Vec3 target = {0, 0, 30}) {
        const Ref<SceneObject> object = Put(Vec3(0));
        // Inactive until the test has set its fields. The test must call SetActive(true) itself,
        // or nobody comes.
        object->SetActive(false);
        const Ref<T> swarm = object->Add<T>();
        swarm->Target = Put(target);
        swarm->SpawnInterval = 0.02f;
        // Nobody fires unless a test raises this, so shots do not disturb those about flight and
        // counting.
        swarm->MaxProjectileCount = 0;
        return swarm;
    }
    Ref<BatBunch> AddBats(Vec3 target = {0, 0, 30}) {
        const auto bats = AddSwarm<BatBunch>(target);
        bats->BatPrefab = {"swarm", "bat"};
        return bats;
    }
    static std::vector<Ref<VyrnCombatTarget>> In(const Ref<Swarm>& swarm) {
        return swarm->Object()->InChildren<VyrnCombatTarget>();
    }
    static std::vector<Ref<ProjectileBase>> Shots() { return Scene::All<ProjectileBase>(); }
    /// As a beam does, in every frame.
    static void Burn(const Ref<VyrnCombatTarget>& one) {
        one->Object()->Get<VyrnLaserTarget>()->TakeDamage(Vec3(0), Up, LaserType::Normal);
    }

    std::vector<Ref<SceneObject>> Things;
};

}  // namespace

TEST_F(Swarms, EachDeathCountsOnceAndMakesRoomForMoreUntilAllAreDead) {
    const auto bats = AddBats();
    // Two come first, and two kills earn one more place: 2 + 2 / 2 = 3 alive. With 2 dead and 3
    // alive the target of 5 is reached.
    bats->StartCount = 2, bats->ExtraBatEveryKills = 2, bats->TargetCount = 5;
    int deaths = 0, ends = 0;
    bats->OnBatKilled.Add(bats.Raw(), [&] { ++deaths; });
    bats->OnDead.Add(bats.Raw(), [&] { ++ends; });
    bats->Object()->SetActive(true);
    Run(0.5f);
    EXPECT_EQ(bats->CurrentCount(), 2);

    const auto first = In(bats);
    // Two burns and a blow hit the same bat before a frame can remove it. Together with the other
    // bat that must make 2 kills, not 4.
    Burn(first[0]), Burn(first[0]), first[0]->TakeDamage(50, false);  // all in one frame
    first[1]->TakeDamage(50, false);
    EXPECT_EQ(bats->KilledCount(), 2);
    Run(0.5f);
    EXPECT_EQ(bats->CurrentCount(), 3);

    // Removal without damage is no kill, so the count stays at 2 and a substitute must bring the
    // living back to 3.
    DestroyNow(In(bats)[0]->Object());  // not the hero's doing
    Run(0.1f);
    EXPECT_EQ(bats->KilledCount(), 2);
    EXPECT_EQ(bats->CurrentCount(), 3) << "nobody came for the lost one";
    EXPECT_EQ(ends, 0);
    for (const auto& one : In(bats)) Burn(one);
    // Reads the count and sets it back to 0, so the second round can be checked from the start.
    EXPECT_EQ(std::exchange(ends, 0), 1);

    // The reset swarm must again need five kills. This time they come one by one, and the end may
    // be told only after the fifth.
    bats->ResetSwarm();
    for (int i = 0; i < 5; ++i) {
        EXPECT_EQ(ends, 0);
        Run(0.1f);
        Burn(In(bats)[0]);
    }
    EXPECT_EQ(ends, 1);
    Run(0.2f);
    EXPECT_EQ(bats->CurrentCount(), 0);
    // Five from each round. The bat that was merely destroyed is not among them.
    EXPECT_EQ(deaths, 10);
}

TEST_F(Swarms, OneThatFiresIsSeenToDoSoFirst) {
    const auto bats = AddBats();
    const auto clip = std::make_shared<FractureCellVATAsset>();
    clip->mesh = Mesh::Create({});
    clip->frameCount = 11, clip->duration = 1;
    bats->FireClip = {clip, Material::Create("Model")};
    bats->StartCount = 2;
    bats->BatProjectile = {"swarm", "bat shot"};
    // Each bat could fire again after 0.1 s, but the swarm as a whole has to leave 0.5 s between
    // shots. It is this shared pause that keeps the two from firing together.
    bats->ProjectileCooldown = {0.1f, 0.1f}, bats->GlobalProjectileCooldown = {0.5f, 0.5f};
    bats->MaxProjectileCount = 2;
    bats->Object()->SetActive(true);
    Run(0.5f);
    // Half a second is far more than the bat's own cooldown, yet no shot may be out, since the
    // firing clip has to be seen first.
    EXPECT_TRUE(Shots().empty());
    Run(0.16f);
    // Must stop the test on failure, as the next line takes the first shot from the list.
    ASSERT_EQ(Shots().size(), 1u);
    EXPECT_TRUE(Shots()[0]->Target == bats->Target);
    // 0.3 s is still within the shared pause of 0.5 s, so the second bat has to wait.
    Run(0.3f);
    EXPECT_EQ(Shots().size(), 1u) << "they fired together";
    Run(0.5f);
    EXPECT_EQ(bats->CurrentProjectileCount(), 2);
    // Both shots allowed are out by now. Looking after each frame catches even a brief third one.
    for (int i = 0; i < 40; ++i) {
        Run(0.02f);
        EXPECT_LE(Shots().size(), 2u);
    }
}

TEST_F(Swarms, WhoFliesFastIsAMissileToThem) {
    // At 0.02 s a frame these are steps of 0.2 m and 1.2 m. Only the fast body may kill the bat.
    for (const float speed : {10.f, 60.f}) {
        const auto bats = AddBats();
        bats->StartCount = bats->TargetCount = 1;
        // The bat does not fly off, so both bodies pass it by the same way.
        bats->MoveSpeed = 0;
        bats->Object()->SetActive(true);
        Run(0.1f);
        const Ref<SceneObject> hero = Put({0.5f, 0, -10});
        hero->SetLayer(Layers::Hero);
        const auto body = hero->Add<engine::CharacterCapsule>();
        // Leads the body 20 m along z, from -10 past the swarm at 0 and out on the other side,
        // half a metre beside its middle.
        for (float way = 0; way < 20; way += speed * 0.02f) {
            body->Move({0, 0, speed * 0.02f});
            Run(0.02f);
        }
        // The comparison gives 1 for 60 and 0 for 10, which is the number of kills expected.
        EXPECT_EQ(bats->KilledCount(), speed > 30) << speed;
        DestroyNow(bats->Object());
    }
}

TEST_F(Swarms, TheyKeepApartAndStayInTheirRegion) {
    // The target hangs above the region, so the wish to reach it pulls the bats against the upper
    // border.
    const auto bats = AddBats({0, 40, 0});
    bats->StartCount = 8;
    bats->InnerRadius = bats->OuterRadius = 0, bats->VerticalOffsetRange = Vec2(0);  // all want to the same place
    bats->Region = Put({0, 10, 0})->Add<BoxRegion>();
    bats->Region->Size = {60, 20, 60};
    bats->Object()->SetActive(true);
    Run(6);
    const auto all = In(bats);
    ASSERT_EQ(all.size(), 8u);
    float nearest = 100;
    for (size_t i = 0; i < all.size(); ++i) {
        EXPECT_TRUE(bats->Region->Contains(all[i]->Object()->Position()));
        // Taking j below i looks at each pair once, 28 pairs for 8 bats.
        for (size_t j = 0; j < i; ++j)
            nearest = std::min(nearest, Distance(all[i]->Object()->Position(), all[j]->Object()->Position()));
    }
    EXPECT_GT(nearest, 0.1f);
}

TEST_F(Swarms, LarvaeStayOnTheGroundAndDoNotLookUp) {
    const auto larvae = AddSwarm<LarvaBunch>({0, 25, 40});
    larvae->AlienPrefab = {"swarm", "larva"};
    // The second spawn point is empty. It must neither break the spawning nor lower the number
    // that come.
    larvae->SpawnPoints = {Put({-5, 1, 0}), {}};
    larvae->MaxCount = 6, larvae->TargetCount = 6;
    int ends = 0;
    larvae->OnDead.Add(larvae.Raw(), [&] { ++ends; });
    larvae->Object()->SetActive(true);
    Run(3);
    ASSERT_EQ(larvae->CurrentCount(), 6);
    for (const auto& one : In(larvae)) {
        // They keep the height of 1 m at which they came and look level, although the target is 25
        // m up. That z has grown past 5 shows that they did walk.
        EXPECT_NEAR(one->Object()->Position().y, 1, 1e-3f);
        EXPECT_NEAR(one->Object()->Forward().y, 0, 1e-3f);
        EXPECT_GT(one->Object()->Position().z, 5);
        one->TakeDamage(1000, false);
    }
    // The sixth kill reaches TargetCount, and only that one may announce the end.
    EXPECT_EQ(ends, 1);
}

TEST_F(Swarms, NobodyGoesThroughTheTarget) {
    const Vec3 target{0, 0, 30};
    const auto larvae = AddSwarm<LarvaBunch>(target);
    larvae->AlienPrefab = {"swarm", "larva"};
    larvae->MaxCount = 12;
    larvae->GoesRound = 6;
    larvae->Object()->SetActive(true);
    float nearest = 100, farthest = 0;
    // Ten seconds, measured after each frame, because a larva that cut through the target would be
    // far from it again at the end.
    for (int i = 0; i < 500; ++i) {
        Run(0.02f);
        for (const auto& one : In(larvae)) {
            nearest = std::min(nearest, Distance(one->Object()->Position(), target));
            farthest = std::max(farthest, one->Object()->Position().z);
        }
    }
    EXPECT_GT(nearest, 4);
    // The target is at z = 30, so one of them has to get beyond 38. Staying in front would keep
    // them clear of the target too easily.
    EXPECT_GT(farthest, target.z + 8) << "some have their places behind it";
}

TEST_F(Swarms, LarvaeDoNotHideBehindWalls) {
    const Ref<SceneObject> wall = Put({4, 0, 30});
    wall->SetLayer(Layers::Building);
    // One metre thick around x = 4, the wall reaches from 3.5 to 4.5, and it is too long to be
    // walked around in the time given.
    wall->Add<engine::BoxCollider>()->SetSize({1, 50, 200});
    const auto larvae = AddSwarm<LarvaBunch>({0, 1, 30});
    larvae->AlienPrefab = {"swarm", "larva"};
    larvae->MaxCount = 10;
    larvae->Object()->SetActive(true);
    Run(15);
    ASSERT_EQ(larvae->CurrentCount(), 10);
    // 4.5 is the far face of the wall, seen from the target at x = 0. Whoever is beyond it has
    // lost sight of the target.
    for (const auto& one : In(larvae)) EXPECT_LT(one->Object()->Position().x, 4.5f);
}

/// Microseconds of a frame with so many bats and larvae, fully come.
static double CostOfFrame(int bats, int larvae) {
    // These come from the content's own builders and are not in Things, so this function has to
    // destroy them itself.
    const Ref<BatBunch> flying = content::AddBats(Vec3(0));
    const Ref<LarvaBunch> crawling = content::AddLarvae(Vec3(0), false);
    const Ref<SceneObject> target = NewObject("target");
    flying->StartCount = flying->MaxCount = bats, crawling->MaxCount = larvae;
    flying->SpawnInterval = crawling->SpawnInterval = 0.01f;
    flying->Target = crawling->Target = target;
    flying->MaxProjectileCount = crawling->MaxProjectileCount = 0;
    // 250 frames, enough for 120 bats even if one came per frame. The counts are checked next,
    // since a swarm half come would look too cheap.
    Swarms::Run(5);
    EXPECT_EQ(flying->CurrentCount(), bats);
    EXPECT_EQ(crawling->CurrentCount(), larvae);
    const double cost = CostOf(100, [] { engine::FrameLoop::Run(0.02); });
    for (const Ref<SceneObject>& object : {flying->Object(), crawling->Object(), target.Raw()}) DestroyNow(Ref(object));
    return cost;
}

TEST_F(Swarms, AreCheap) {
    // The cost of a frame without swarms is taken off, so the limits hold for the creatures alone.
    const double empty = CostOf(100, [] { engine::FrameLoop::Run(0.02); });
    ExpectCost("60 bats and 40 larvae, a frame", CostOfFrame(60, 40) - empty, 1000);
    // The limit doubles with the number. If each creature were compared with each other one, the
    // cost would grow about fourfold.
    ExpectCost("twice as many", CostOfFrame(120, 80) - empty, 2000);
}
