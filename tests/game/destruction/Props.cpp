/*
 * Tests what breaks or plays when props are hit: health and its short pause between blows,
 * listeners that take over the decision, chains, thrown things, holes in billboards, and two kinds
 * of playback. Breakable supplies props with a collider and a set health. The tests strike them,
 * let frames or physics steps pass, and then look at whether the reference still points to a
 * living object. Playback is checked against times worked out beforehand.
 */
#include "engine/render/MeshRenderer.h"
#include "game/destruction/BillboardDestruction.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/fracture/FractureCellVATPlayer.h"
#include "game/destruction/props/AnimatedBillboard.h"
#include "game/destruction/props/IPropDestroyListener.h"
#include "game/destruction/props/ImpactProp.h"
#include "game/destruction/props/PropDestructionChain.h"
#include "tests/engine/physics/Stage.h"

namespace game {
namespace {

// Holes are counted across all billboards, so that shared state is cleared before each test;
// otherwise holes from one test would use up the places of the next.
class Breakable : public Stage {
protected:
    void SetUp() override {
        Stage::SetUp();
        BillboardDestruction::ResetStaticState();
    }
    Ref<PropDestruction> Prop(Vec3 place, float health = 1) {
        const Ref<SceneObject> object = Empty(place);
        object->Add<BoxCollider>();
        const auto prop = object->Add<PropDestruction>();
        prop->Health = health;
        // Health is changed after the component was added, so the running health has to be set
        // again from the new value.
        prop->ResetHealth();
        return prop;
    }
};

TEST_F(Breakable, PropsBreakWhenTheirHealthIsGone) {
    const Ref<PropDestruction> bench = Prop(Vec3(0), 2);
    int broken = 0;
    bench->onDestroy.Add(&*bench, [&broken](Vec3, Quat) { ++broken; });
    bench->TouchDamage(Vec3(0));  // it doesn't mind
    // Of the health of 2 this leaves 1. The next two calls fall into the pause after a blow and
    // change nothing; once 0.11 seconds have passed, the last blow takes the remaining 1.
    bench->DamageProp(Vec3(0), 1, true);
    bench->DamageProp(Vec3(0), 1, true);  // too soon
    bench->DestroyPropInstant(Vec3(0));   // that as well
    EXPECT_EQ(broken, 0);
    FrameLoop::Run(0.11);
    bench->DamageProp(Vec3(0), 1, true);
    EXPECT_EQ(broken, 1);
    // The event comes with the blow itself, but the object is looked for after a further frame,
    // when its removal is done.
    FrameLoop::Run(0.02);
    EXPECT_FALSE(bench);
}

// Stands in for a bridge or the like: it notes which prop was reported and does nothing else, so
// whatever then happens to the prop is the prop's own doing.
class Decider : public Component, public IPropDestroyListener {
public:
    Ref<PropDestruction> Told;
    void Hear(Ref<PropDestruction> prop) { Told = prop; }
};

TEST_F(Breakable, WhoIsLinkedDecides) {
    const Ref<PropDestruction> section = Prop(Vec3(0));
    const auto bridge = Empty()->Add<Decider>();
    bridge->OnPropDestroy = {bridge, &Decider::Hear};
    section->DestructionLinkSource = bridge;
    section->DestroyProp(Vec3(0), false);
    FrameLoop::Run(0.02);
    EXPECT_EQ(bridge->Told, section);
    // With a linked listener the prop reports its end and leaves its object alone.
    EXPECT_TRUE(section);
}

TEST_F(Breakable, ChainsSpread) {
    const Ref<PropDestruction> first = Prop(Vec3(0)), near = Prop({6, 0, 0}), far = Prop({30, 0, 0});
    first->Object()->Add<PropDestructionChain>()->TriggerChainDestruction();
    FrameLoop::Run(0.05);
    // The chain takes its time: nothing has happened after 0.05 seconds, while after 0.65 the
    // neighbour 6 m away is gone. The prop that set it off stays, as does the one at 30 m.
    EXPECT_TRUE(near);
    for (int i = 0; i < 12; ++i) FrameLoop::Run(0.05);
    EXPECT_TRUE(first);
    EXPECT_FALSE(near);
    EXPECT_TRUE(far);
}

TEST_F(Breakable, ThrownThingsBurstWhereTheyHitHard) {
    Block({0, -0.5f, 0}, {50, 1, 50});
    for (const float height : {2.f, 12.f}) {  // 6 and 15 m/s
        const Ref<SceneObject> bottle = Crate({0, height, 0})->Object();
        bottle->Add<ImpactProp>();
        // 110 steps of 0.02 seconds make 2.2; a fall from 12 m takes about 1.6.
        Steps(110);
        EXPECT_EQ(bool(bottle), height < 5) << height;
        // The survivor is cleared away so that the next one lands on bare ground.
        if (bottle) DestroyNow(bottle);
    }
}

TEST_F(Breakable, BillboardsTakeTwoHolesAndTheWorldThree) {
    const auto board = [&](float x) {
        const Ref<SceneObject> object = Empty({x, 5, 0});
        object->Add<BoxCollider>()->SetSize({8, 4, 0.4f});
        return object->Add<BillboardDestruction>();
    };
    // Open means that a ray from 3 m before the board to 3 m behind it meets nothing. A point
    // beside the board would count as open too, so the points tested lie within its 8 by 4 m.
    const auto isOpen = [](Vec3 at) { return !Physics::CastRay(at - Forward * 3.f, Forward, 6); };
    const Ref<BillboardDestruction> a = board(0), b = board(20);
    const Ref<PropDestruction> prop = a->Object()->Add<PropDestruction>();
    prop->Health = 10;
    prop->ResetHealth();
    a->CreateHole({-2, 5, 0}, Forward, false);
    EXPECT_TRUE(isOpen({-2, 5, 0}));
    // Holes are small: 2 m to the side and 1.5 m above the centre the board is still solid.
    EXPECT_FALSE(isOpen({0, 5, 0}));
    EXPECT_FALSE(isOpen({-2, 6.5f, 0}));
    a->CreateHole({3.5f, 6.5f, 0}, Forward, false);  // at its edge
    EXPECT_TRUE(isOpen({3.9f, 6.9f, 0}));
    a->CreateHole({0, 5, 0}, Forward, false);
    // Its third hole is refused, and the two it has stay as they are.
    EXPECT_FALSE(isOpen({0, 5, 0}));
    b->CreateHole({20, 5, 0}, Forward, false);
    EXPECT_TRUE(isOpen({-2, 5, 0}));
    b->CreateHole({22.5f, 5, 0}, Forward, false);  // the fourth: the oldest closes
    EXPECT_FALSE(isOpen({-2, 5, 0}));
    EXPECT_TRUE(isOpen({3.5f, 6.5f, 0}));
    a->BindStaticInstance({50, 5, 0});  // now it stands for another one
    // Bound to another place, the board closes the holes it had for the former one.
    EXPECT_FALSE(isOpen({3.5f, 6.5f, 0}));
}

TEST_F(Breakable, BillboardsRunTheirPicturesBackAndForth) {
    const auto board = Empty()->Add<AnimatedBillboard>();
    board->textures.resize(4);
    board->startFrameDelay = 1;
    board->endFrameDelay = 0.5f;
    // A frame lasts 0.1 seconds, and the delays lengthen the first and the last. Frame 0 holds
    // until 1.1, frame 3 from 1.3 to 1.9, then 2 and 1 follow until a new cycle starts at 2.1.
    const struct {
        double Time;
        int Frame, Cycle;
    } moments[] = {{0, 0, 0},    {1.05, 0, 0}, {1.15, 1, 0}, {1.25, 2, 0},
                   {1.85, 3, 0}, {1.95, 2, 0}, {2.05, 1, 0}, {2.15, 0, 1}};
    for (const auto& moment : moments) {
        EXPECT_EQ(board->FrameAt(moment.Time), moment.Frame) << moment.Time;
        EXPECT_EQ(board->CycleAt(moment.Time), moment.Cycle) << moment.Time;
    }
    board->textures.resize(1);
    EXPECT_EQ(board->FrameAt(7), 0);
    // A single picture never runs, and -1 says that there is no cycle.
    EXPECT_EQ(board->CycleAt(7), -1);
}

TEST_F(Breakable, FracturesPlayByTheClock) {
    const auto player = Empty()->Add<FractureCellVATPlayer>();
    player->Object()->Add<MeshRenderer>();
    player->asset = std::make_shared<FractureCellVATAsset>();
    player->asset->frameCount = 61;
    // 61 frames have 60 gaps between them, which at 30 a second take 2 seconds.
    EXPECT_EQ(player->GetDuration(), 2);
    player->startDelay = 0.5f;
    player->useFadeDistance = true;
    // Switching it off and on starts the clock afresh with the new delay: 3 * 0.2 - 0.5 = 0.1.
    player->SetEnabled(false);
    player->SetEnabled(true);
    const auto shown = [&](const char* value) { return player->targetRenderer->Block().GetFloat(value); };
    for (int i = 0; i < 3; ++i) FrameLoop::Run(0.2);
    EXPECT_NEAR(player->GetTime(), 0.1f, 1e-4f);
    player->SetTime(1.7f);
    // 1.7 seconds * 30 frames = 51.
    EXPECT_NEAR(shown("Frame"), 51, 1e-3f);
    EXPECT_NEAR(shown("FadeDistance"), 50, 1e-3f);
    player->SetTime(1.9f);
    FrameLoop::Run(0.2);
    // 1.9 + 0.2 = 2.1, which is 0.1 past the duration of 2.
    EXPECT_NEAR(player->GetTime(), 0.1f, 1e-4f);  // it goes round
    player->loop = false;
    player->autoDestroy = true;
    player->SetTime(1.9f);
    FrameLoop::Run(0.2);
    FrameLoop::Run(0.02);
    EXPECT_FALSE(player);
}

}  // namespace
}  // namespace game
