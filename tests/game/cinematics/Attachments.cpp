/*
 * Checks how things hang on the bones of a figure: anchors that carry somebody or something to a
 * hand, props that choose their offset by the figure's name, and a spring that swings behind its
 * parent. Each test builds its own objects, sets the values of the component, lets a few frames
 * pass and then compares places or angles. At its end it destroys the objects it placed.
 */
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "game/cinematics/attachments/HumanoidBoneAnchor.h"
#include "game/cinematics/attachments/PropAttatchment.h"
#include "game/cinematics/attachments/SpringBone.h"
#include "game/cinematics/attachments/TransformBoneAnchor.h"
#include "tests/Journal.h"
#include "tests/Near.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

Ref<Animator> NewFigure(std::string name, Vec3 place) {
    const Ref<SceneObject> figure = NewObject(std::move(name));
    Rig::Build(figure, Skeleton::Standard());
    figure->SetPosition(place);
    return figure->Add<Animator>();
}

}  // namespace

TEST(Anchors, SwingSomebodyIntoTheHand) {
    const Ref<Animator> holder = NewFigure("holder", {5, 0, 0}), held = NewFigure("held", Vec3(0));
    const auto anchor = held->Object()->Add<HumanoidBoneAnchor>();
    const auto preset = std::make_shared<HumanoidBoneAnchorPreset>();
    preset->positionOffset = {0, 0.1f, 0};
    preset->rotationOffset = {0, 90, 0};
    preset->speed = 2;
    const Ref<Component> runner = anchor;
    runner->StartRoutine(BoneAnchorAnimator::ProcessAnchor(anchor, held, holder, preset));
    RunFrames(2);
    EXPECT_GT(anchor->weight, 0.2f);
    EXPECT_LT(anchor->weight, 0.8f);
    RunFrames(6);
    EXPECT_EQ(anchor->weight, 1);
    const Ref<Transform> hand = holder->Bone(HumanBone::RightHand);
    // The whole figure is moved so that its head, not its root, lands on the offset point of the
    // hand. The rotation is that of the root.
    ExpectNear(held->Bone(HumanBone::Head)->Position(), hand->ToWorld(preset->positionOffset), 1e-3f);
    EXPECT_LT(Angle(held->Object()->Rotation(), hand->Rotation() * FromEuler(0, 90, 0)), 0.1f);

    anchor->weight = 0;  // free again
    held->Object()->SetPosition({1, 2, 3});
    RunFrames(1);
    ExpectNear(held->Object()->Position(), {1, 2, 3});
    DestroyNow(held->Object());
    DestroyNow(holder->Object());
}

TEST(Anchors, LiftThingsOnAnArc) {
    const Ref<SceneObject> car = NewObject("car"), hand = NewObject("hand");
    hand->SetPosition({10, 0, 0});
    const auto anchor = car->Add<TransformBoneAnchor>();
    anchor->height = 2;
    anchor->SetNewTarget(hand, 0.5f);
    RunFrames(1);
    // Halfway there: x is 5 of 10, and the arc stands at its full height of 2.
    ExpectNear(car->Position(), {5, 2, 0});
    DestroyNow(car);
    DestroyNow(hand);
}

TEST(Props, SitWhereTheFigureNeedsThem) {
    const Ref<Animator> figure = NewFigure("Man_FAT_Tall", Vec3(0));
    PropAttatchment phone;
    phone.PropPrefab = NewTemplate("phone");
    phone.PositionOffset = {1, 0, 0};
    // Both "fat" and "fat_tall" occur in the name if case is ignored, and the one listed first
    // wins. The empty keyword would fit every name, so it must count for none. The offset found
    // replaces PositionOffset: added to it, x would be 3 instead of 2.
    phone.KeywordOffsets = {{"", {9, 9, 9}}, {"fat", {2, 0, 0}}, {"fat_tall", {3, 0, 0}}};
    const Ref<SceneObject> held = phone.InstantiateAndAttach(figure);
    EXPECT_EQ(held->Parent(), figure->Bone(HumanBone::RightHand).Raw());
    ExpectNear(held->LocalPosition(), {2, 0, 0});

    const auto reader = Log::SetReader([](Log::Level, const std::string&) {});
    phone.AttachBone = HumanBone::Jaw;
    // Without the bone there is nothing to hang the prop on, so the result is null. The reader
    // above swallows the log meanwhile.
    figure->Object()->Get<Rig>()->Set(HumanBone::Jaw, nullptr);
    EXPECT_FALSE(phone.InstantiateAndAttach(figure));
    Log::SetReader(reader);
    DestroyNow(figure->Object());
}

TEST(Springs, LagBehindAndComeToRest) {
    const Ref<SceneObject> head = NewObject("head"), strand = NewObject("strand", head);
    const auto spring = strand->Add<SpringBone>();
    spring->springEnd = {0, -0.4f, 0};
    spring->dampness = 4;
    const auto sway = [&] { return Angle(strand->DirectionToWorld({0, -1, 0}), {0, -1, 0}); };
    RunFrames(3, 0.02f);
    EXPECT_LT(sway(), 0.1f);
    head->SetPosition({0.3f, 0, 0});
    const auto rest = [&] { strand->SetLocalRotation(NoRotation); };  // as the animation does in each frame
    rest();
    RunFrames(1, 0.02f);
    EXPECT_GT(sway(), 10);
    // Six seconds in all, enough for the swing to die down to less than a degree.
    for (int i = 0; i < 300; ++i) {
        rest();
        RunFrames(1, 0.02f);
    }
    EXPECT_LT(sway(), 1);
    DestroyNow(head);
}
