/*
 * Drives an Animator through small state tables and checks which states it is in, how its bones
 * turn and which clip events it raises. Boxing builds the table that most cases share, and the
 * fixture hangs a figure with that table below an object whose Boxer receives the events. The
 * receivers write to the journal, so one string shows both what happened and in which order.
 * Frames last 0.1 s unless a case says otherwise, and Advance(0) takes a step without letting time
 * pass.
 */
#include "engine/animation/Animator.h"
#include "engine/core/Time.h"

#include "tests/Journal.h"
#include "tests/Near.h"

using namespace engine;

namespace {

/// A movement that shows in one bone: it turns by so many degrees.
Clip Bend(HumanBone bone, float degrees, float length = 0.5f) {
    // The pose is the same at each moment of the clip, so an angle measured later depends on the
    // weights of the clips alone and not on the time.
    return Clip(length, [=](float) {
        BodyPose pose;
        pose[bone] = AngleAxis(degrees, Up);
        return pose;
    });
}

struct Boxer : Component {
    void Hit(float power) { Note(power > 1 ? "Hit hard" : "Hit"); }
    // The weight is noted in whole per cent, rounded, so that small float errors do not change the
    // text.
    void Step(ClipEvent event) { Note("step " + std::to_string(int(std::lround(event.Weight * 100)))); }
    void Stumble() { Ref<SceneObject>()->SetActive(true); }  // throws
};

// These are indices into the Layers of the table in Boxing and must keep their order.
enum { Base, Fists, Shudder };

// The table is built once and shared, which works because it is const: a case that needs another
// table gives the figure a new one. What a figure does with the table, such as its parameters and
// its current states, is kept in the Animator.
std::shared_ptr<const StateGraph> Boxing() {
    using enum ParameterKind;
    static const auto punch = Bend(HumanBone::RightUpperArm, 90).Once().On(0.25f, &Boxer::Hit, 1.f);
    // This clip lasts 4 s and the walk 1 s. It is kept out of step so that blending the two does
    // not stretch the walk.
    const Clip stand = Bend(HumanBone::Spine, 0, 4).OutOfStep();
    // The step comes at 0.05 s of 1 s here and at 0.025 s of 0.5 s in the run. Both are 5 % of the
    // way through, so clips that are in step raise them together.
    const Clip walk = Bend(HumanBone::Spine, 20, 1).On(0.05f, &Boxer::Step);
    const Clip run = Bend(HumanBone::Spine, 40, 0.5f).On(0.025f, &Boxer::Step);
    // clang-format off
    static const auto graph = std::make_shared<const StateGraph>(StateGraph{
        .Parameters = {{"Y"}, {"Attack", Trigger}, {"Guard", Bool}},
        .Layers = {
            {
                .Name = "Base",
                .States = {{"Locomotion", Along("Y", {{0, stand}, {1, walk}, {2, run}}), "Locomotion"},
                           {"Land", Bend(HumanBone::Spine, 60).Once(), {}, {"Land/rise", 0.1f}},
                           {"Land/rise", Bend(HumanBone::Spine, 30).Once(), "Locomotion", {"Locomotion", 0.1f}}},
            },
            {
                .Name = "Fists",
                .States = {{"Null"},
                           {"Punch1", punch, {}, {"Null", 0.2f}},
                           {"Punch2", punch, {}, {"Null", 0.2f}},
                           {"Guard", Bend(HumanBone::RightUpperArm, 45), "Guard"}},
                .Transitions = {{"Null", "Punch1", 0.1f, Fired("Attack")},
                                {"Punch1", "Punch2", 0.1f, Fired("Attack") && Past(0.6f)},
                                {Any, "Guard", 0, Is("Guard")},
                                {"Guard", "Null", 0, !Is("Guard")}},
            },
            {
                .Name = "Shudder",
                .Kind = LayerKind::Additive,
                .States = {{"Null"}, {"Shudder", Bend(HumanBone::Spine, 10)}},
            },
        },
    });
    // clang-format on
    return graph;
}

class States : public testing::Test {
protected:
    // The Boxer is on the parent and not on the figure itself, so the events have to find a
    // receiver further up. The journal is emptied first, as it is shared between cases.
    void SetUp() override {
        Journal.clear();
        Body = NewObject("ring")->Add<Boxer>()->Object();
        Figure = NewObject("figure", Body)->Add<Animator>();
        Figure->Graph = Boxing();
    }
    void TearDown() override { DestroyNow(Body); }

    // A Name is turned back into readable text by comparing it with the rows of the layer. What
    // matches no row, such as the next state when there is no fade, becomes "-".
    std::string In(int layer) const {
        const auto name = [&](Name n) -> std::string {
            for (const State& state : Figure->Graph->Layers[layer].States)
                if (Name(state.Row) == n) return std::string(state.Row);
            return "-";
        };
        return name(Figure->Current(layer).Name) + " > " + name(Figure->Next(layer).Name);
    }
    // This is the size of the turn away from rest, without its direction.
    float Turn(HumanBone bone) const { return Angle(Figure->Pose()[bone], NoRotation); }

    Ref<SceneObject> Body;
    Ref<Animator> Figure;
};

}  // namespace

TEST_F(States, TableHasNoFaults) { EXPECT_EQ(Boxing()->Faults(), std::vector<std::string>()); }

// State b leads on to c, and its transition leads to d under a condition on Y, while the table has
// just the state b and the parameter X. That makes three faults, listed in this order.
TEST_F(States, FaultsNameWhatIsMissing) {
    const StateGraph graph{{{"X"}},
                           {{.Name = "a", .States = {{"b", {}, {}, {"c"}}}, .Transitions = {{"b", "d", 0, Is("Y")}}}}};
    const std::vector<std::string> wanted{"a, b: no state called c", "a, b: no state called d",
                                          "a, b: a parameter that is not in the table, or twice"};
    EXPECT_EQ(graph.Faults(), wanted);
}

TEST_F(States, AFightInTheOrderOfItsTable) {
    EXPECT_EQ(In(Fists), "Null > -") << "before its first frame it is in its first state";
    Figure->Fire("Attack");
    std::string last;
    for (int frame = 0; frame < 14; ++frame) {
        if (frame == 3) Figure->Fire("Attack");  // too early: it waits
        RunFrames(1);
        // Only changes are noted, so the journal weaves the states together with the hits that the
        // clips raise in between.
        if (In(Fists) != last) Note(last = In(Fists));
    }
    EXPECT_EQ(TakeJournal(),
              "Null > Punch1, Punch1 > -, Hit, Punch1 > Punch2, Punch2 > -, Hit, Punch2 > Null, Null > -");
    EXPECT_EQ(Figure->Get("Attack"), 0) << "used once";
}

TEST_F(States, WhatCodePlaysShowsAfterTheNextStep) {
    // The clip starts at 0.1 s and one frame adds 0.1 s, so it is 0.2 s into its 0.5 s, which is a
    // Time of 0.4. The fade has done 0.1 s of its 0.3 s, a third.
    Figure->CrossFade("Punch2", 0.3f, Animator::AnyLayer, {.Seconds = 0.1f});
    EXPECT_EQ(In(Fists), "Null > -");
    RunFrames(1);
    EXPECT_EQ(In(Fists), "Null > Punch2") << "a state without a layer is found";
    EXPECT_NEAR(Figure->Next(Fists).Time, 0.4f, 1e-5f) << "the offset counts in seconds";
    EXPECT_NEAR(Figure->Fade(Fists).Length, 0.3f, 1e-5f);
    EXPECT_NEAR(Figure->Fade(Fists).Share, 1 / 3.f, 1e-5f);

    // The parameter "Guard" is not set, so the table wants to leave this state at once. The first
    // step still shows it, and the second takes the transition to Null, which has no fade.
    Figure->Play("Guard");
    Figure->Advance(0);
    EXPECT_EQ(In(Fists), "Guard > -") << "it stays for one step, so that code can set what the table tests";
    EXPECT_EQ(Figure->Current(Fists).Tag, Name("Guard"));
    // EXPECT_FALSE around == is used on purpose: an empty Name does not compare equal even to
    // another empty one.
    EXPECT_FALSE(Figure->Next(Fists).Name == Name()) << "an empty next state equals no name";
    Figure->Advance(0);
    EXPECT_EQ(In(Fists), "Null > -");

    // Name::Whole picks the row with its full text, since "Land" alone would fit two rows. An
    // offset in Lengths is a share of the clip, so 0.5 is the Time itself.
    Figure->Play(Name::Whole("Land/rise"), Base, {.Lengths = 0.5f});
    Figure->Advance(0);
    EXPECT_EQ(Figure->Current(Base).Name, Name("Land")) << "two rows share a name";
    EXPECT_EQ(Figure->Current(Base).Row, Name::Whole("Land/rise"));
    EXPECT_EQ(Figure->Current(Base).Time, 0.5f);
}

// When a new fade begins, the state with the larger share stays as the one to fade from. Punch1
// had a third when Guard was asked for, so Null stays. Guard then has two thirds when Punch2 is
// asked for, so Guard stays and Null goes.
TEST_F(States, AFadeWithinAFadeKeepsWhatWasSeenMore) {
    Figure->CrossFade("Punch1", 0.3f);
    RunFrames(1);
    Figure->CrossFade("Guard", 0.3f);
    RunFrames(1);
    EXPECT_EQ(In(Fists), "Null > Guard");
    RunFrames(1);
    Figure->CrossFade("Punch2", 0.3f);
    Figure->Advance(0);
    EXPECT_EQ(In(Fists), "Guard > Punch2");
    TakeJournal();

    float most = 0;  // nothing jumps, however quickly one follows the other
    Quat last = Figure->Pose()[HumanBone::RightUpperArm];
    const Name names[] = {"Punch1", "Guard", "Null", "Punch2"};
    for (int frame = 0; frame < 60; ++frame) {
        // A new fade starts after 4 frames although each needs 15, so none of them ends before the
        // next one begins.
        if (frame % 4 == 0) Figure->CrossFade(names[frame / 4 % 4], 0.25f, Fists);
        RunFrames(1, 1 / 60.f);
        most = std::max(most, Angle(last, Figure->Pose()[HumanBone::RightUpperArm]));
        last = Figure->Pose()[HumanBone::RightUpperArm];
    }
    // The widest fade, 90 degrees in 15 frames, turns the arm by 6 degrees a frame. A pose that
    // was dropped instead of faded would show as a far larger jump.
    EXPECT_LT(most, 8);
}

TEST_F(States, WhatFadesOutRaisesNothing) {
    Figure->Play("Punch1");
    RunFrames(1);
    Figure->CrossFade("Null", 0.5f, Fists);
    // The hit at 0.25 s falls within the fade of 0.5 s that began at 0.1 s, so the clip does run
    // past it, but silently.
    RunFrames(8);
    EXPECT_EQ(TakeJournal(), "");
}

TEST_F(States, EventsKnowTheirWeight) {
    // 1.25 lies a quarter of the way from the walk at 1 to the run at 2, hence the weights 75 and
    // 25.
    Figure->Set("Y", 1.25f);
    RunFrames(8);
    EXPECT_EQ(TakeJournal(), "step 75, step 25") << "both clips are in step";
    Figure->Set("Y", 0.5f);
    // Ten frames last 1 s, one round of the walk, so its step comes once.
    RunFrames(10);
    EXPECT_EQ(TakeJournal(), "step 50") << "who stands does not slow the one who walks";

    Figure->SetLayerWeight(Fists, 0);
    Figure->Play("Punch1");
    Figure->Set("Y", 0);
    RunFrames(5);
    EXPECT_EQ(TakeJournal(), "Hit") << "an unseen layer runs on";
    EXPECT_EQ(Turn(HumanBone::RightUpperArm), 0);
}

TEST_F(States, AThrowingReceiverKeepsNobodyFromHisEvent) {
    Clip clip = Bend(HumanBone::Spine, 0).Once();
    // On changes the clip it is called on, so its result is not needed here. The first two events
    // share a moment, and the one that throws comes first.
    clip.On(0.1f, &Boxer::Stumble).On(0.1f, &Boxer::Hit, 2.f).On(0.5f, &Boxer::Hit, 1.f);
    Figure->Graph = std::make_shared<const StateGraph>(StateGraph{{}, {{.States = {{"a", clip, {}, {"b"}}, {"b"}}}}});
    RunFrames(8);
    EXPECT_EQ(TakeJournal(), "Hit hard, Hit") << "the last one stands at the very end of the clip";
}

// The base turns the chest by 20 degrees. The masked layer leaves the chest out, the additive one
// puts half of its 40 on top, and the layer without a clip changes nothing: 20 + 20 = 40.
TEST_F(States, LayersCoverAddAndKeepOut) {
    const auto bend = [](float degrees) { return Bend(HumanBone::Chest, degrees); };
    // clang-format off
    Figure->Graph = std::make_shared<const StateGraph>(StateGraph{{}, {
        {.Name = "base", .States = {{"a", bend(20)}}},
        {.Name = "masked", .Mask = ~MaskFrom(HumanBone::Chest), .States = {{"b", bend(80)}}},
        {.Name = "added", .Kind = LayerKind::Additive, .Weight = 0.5f, .States = {{"c", bend(40)}}},
        {.Name = "empty", .States = {{"Null"}}},
    }});
    // clang-format on
    Figure->Advance(0);
    EXPECT_NEAR(Turn(HumanBone::Chest), 40, 0.5f);
}

TEST_F(States, TimeRunsPastOneAndSpeedCounts) {
    Figure->Play("Guard");
    // Without this the table would send the figure back to Null.
    Figure->Set("Guard", 1);
    RunFrames(11);
    // Time counts in lengths of the clip: 1.1 s of a clip of 0.5 s are 2.2. At double speed a
    // frame then adds 0.4.
    EXPECT_NEAR(Figure->Current(Fists).Time, 2.2f, 1e-4f);
    Figure->Speed = 2;
    RunFrames(1);
    EXPECT_NEAR(Figure->Current(Fists).Time, 2.6f, 1e-4f);
    Time::Scale = 0;
    Figure->UnscaledTime = true;
    RunFrames(1);
    // The scale is global, so it is set back before anything else runs.
    Time::Scale = 1;
    EXPECT_NEAR(Figure->Current(Fists).Time, 3.0f, 1e-4f);
}

TEST_F(States, WhoRestsUnseenStandsStill) {
    Figure->Play("Punch1");
    RunFrames(1);
    Figure->RestUnseen = true;
    RunFrames(5);
    // The clip stays at the 0.1 s it had reached. When it may move again, three frames take it to
    // 0.4 s, past its hit at 0.25 s, which shows that the event was put off and not lost.
    EXPECT_NEAR(Figure->Current(Fists).Time, 0.2f, 1e-4f);
    EXPECT_EQ(TakeJournal(), "");
    Figure->RestUnseen = false;
    RunFrames(3);
    EXPECT_EQ(TakeJournal(), "Hit");
}

TEST_F(States, EveryBoneIsWrittenAnewAndScaledOnesStay) {
    const Ref<Rig> rig = Rig::Build(Figure->Object(), Skeleton::Standard());
    Figure->Play("Guard");
    Figure->Set("Guard", 1);
    const Ref<SceneObject> arm = Figure->Bone(HumanBone::RightUpperArm), head = Figure->Bone(HumanBone::Head);
    head->SetLocalScale(0);
    for (int i = 0; i < 3; ++i) {
        // No time passes, yet the pose is written again. If it were added to what the bones hold,
        // the arm would be at 75 degrees in the second round.
        RunFrames(1, 0);
        EXPECT_NEAR(Angle(arm->LocalRotation(), NoRotation), 45, 0.1f);
        EXPECT_NEAR(Angle(rig->Bone(HumanBone::RightElbowHelper)->LocalRotation(), NoRotation), 0, 0.1f);
        EXPECT_EQ(head->LocalScale(), Vec3(0));
        arm->Rotate(AngleAxis(30, Up));  // as a late step does
        head->Translate(Up);
    }
    Figure->Advance(0);
    // The head was moved up in each round, and the step puts it back to its place relative to the
    // neck. Its scale of 0 was left alone.
    ExpectNear(head->LocalPosition(), Skeleton::Standard()[HumanBone::Head] - Skeleton::Standard()[HumanBone::Neck]);
}

TEST_F(States, ACopyBeginsAnewAndMovesItsOwnBones) {
    Rig::Build(Figure->Object(), Skeleton::Standard());
    Figure->Play("Guard");
    Figure->Set("Guard", 1);
    RunFrames(3);
    // The copy takes neither the state nor the parameters with it, so it starts in Null with
    // "Guard" at 0, while the figure it came from goes on guarding.
    const Ref<Animator> copy = Instantiate(Figure->Object())->Get<Animator>();
    EXPECT_EQ(copy->Current(Fists).Name, Name("Null"));
    EXPECT_EQ(copy->Get("Guard"), 0);
    RunFrames(1);
    EXPECT_NEAR(Angle(copy->Bone(HumanBone::RightUpperArm)->LocalRotation(), NoRotation), 0, 0.1f);
    EXPECT_NEAR(Angle(Figure->Bone(HumanBone::RightUpperArm)->LocalRotation(), NoRotation), 45, 0.1f);
    DestroyNow(copy->Object());
}

TEST_F(States, GoalsMoveBodyHandsAndFeet) {
    const Ref<Rig> rig = Rig::Build(Figure->Object(), Skeleton::Standard());
    // The body is moved, turned and scaled so that a goal taken in the wrong space would miss its
    // place. The goals for hand and foot are in world space.
    Body->SetPose({{5, 1, 2}, FromEuler(0, 130, 0)});
    Body->SetLocalScale(1.5f);
    const Vec3 rail = Body->ToWorld({0.3f, 1.3f, 0.35f}), stair = Body->ToWorld({-0.1f, 0.4f, 0.2f});
    Figure->OnGoals.Add(Body.Raw(), [&](BodyGoals& goals) {
        goals.Height = 0.1f;
        goals.RightHand = {rail, FromEuler(10, 20, 30), 1, 1, -Up};
        goals.LeftFoot = {.Position = stair, .Weight = 1};
        goals.Turn(HumanBone::Head, FromEuler(0, 40, 0));
    });
    Figure->Advance(0);
    ExpectNear(rig->Bone(HumanBone::RightHand)->Position(), rail, 0.002f);
    EXPECT_LT(Angle(rig->Bone(HumanBone::RightHand)->Rotation(), FromEuler(10, 20, 30)), 0.1f);
    ExpectNear(rig->Bone(HumanBone::LeftFoot)->Position(), stair, 0.002f);
    EXPECT_NEAR(Angle(rig->Bone(HumanBone::Head)->LocalRotation(), NoRotation), 40, 0.1f);
    // The body stands at 1, the hips are 0.985 above it at a scale of 1.5, and the raise of 0.1 is
    // not scaled: 2.5775 in all.
    EXPECT_NEAR(rig->Bone(HumanBone::Hips)->Position().y, 1 + 0.985f * 1.5f + 0.1f, 0.001f);

    const Vec3 shoulder = rig->Bone(HumanBone::RightUpperArm)->Position();
    const Vec3 elbow = rig->Bone(HumanBone::RightLowerArm)->Position();
    EXPECT_LT(elbow.y, (shoulder.y + rail.y) / 2) << "the elbow hangs";
    // Measured in the body's own space, ahead is +z however the body is turned.
    const Vec3 knee = Body->ToLocal(rig->Bone(HumanBone::LeftLowerLeg)->Position());
    EXPECT_GT(knee.z, 0.1f) << "the knee points ahead";
}
