/*
 * Lets a cape hang, fly, lie on the ground, change its wearer and blow in the wind, and checks
 * where the cloth ends up. Each test builds a hero whose cape is pinned to his upper chest, moves
 * him or the things around him, and runs frames of a chosen length. The cloth is then read from
 * the cape's mesh and mostly judged as a box measured from the chest, so that the limits hold
 * wherever he is.
 */
#include "engine/animation/Cape.h"
#include "engine/animation/Controls.h"
#include "engine/animation/Rig.h"
#include "engine/physics/Collider.h"

#include "tests/Journal.h"
#include "tests/Near.h"

using namespace engine;
using enum HumanBone;

namespace {

/// Somebody with a cape that is fixed to his upper chest.
struct Hero {
    // Must be built before the cape, whose object is put below this one. The engine:: is needed
    // because the member hides the type of the same name.
    Ref<Rig> Rig = engine::Rig::Build(NewObject("hero"), Skeleton::Standard());
    Ref<Cape> Cape = NewObject("cape", Rig->Object())->Add<engine::Cape>();

    Hero() {
        MeshData collar;
        for (int row = 0; row < Cape::PinnedRows; ++row)
            for (int column = 0; column < Cape::Columns; ++column) {
                // Runs from -1 at the first column to 1 at the last, with 0 in the middle of the
                // back.
                const float across = float(column) / (Cape::Columns - 1) * 2 - 1;
                // Lays each row in an arc round the back: the middle is at x = 0, z = -0.16, and
                // the ends are at about x = 0.2 to either side, with z near 0. Each further row
                // lies 0.04 lower.
                collar.Positions.push_back({0.2f * std::sin(across * 1.7f), 1.5f - 0.04f * float(row),
                                            -0.14f * std::cos(across * 1.7f) - 0.02f});
                // Each point hangs with its full weight on bone 0, which is the only bone in the
                // list given to Pin.
                collar.Weights.push_back({{0}, {1}});
            }
        // Takes the points from the figure's space to that of the chest by subtracting the place
        // of the chest.
        collar.BindPoses = {glm::translate(Mat4(1), -Skeleton::Standard()[UpperChest])};
        Cape->Pin(collar, {Rig->Bone(UpperChest)});
    }
    // The cape lies below the rig's object and goes with it.
    ~Hero() { DestroyNow(Rig->Object()); }

    /// All places of the cloth, seen from the upper chest.
    std::vector<Vec3> Cloth() const {
        std::vector<Vec3> places;
        // The mesh is in the cape's own space, so each point goes through the world to reach that
        // of the chest.
        const Mat4& world = Cape->Object()->ToWorldMatrix();
        for (const Vec3& vertex : Cape->Object()->Get<MeshRenderer>()->Mesh->Data().Positions)
            places.push_back(Rig->Bone(UpperChest)->ToLocal(TransformPoint(world, vertex)));
        return places;
    }
};

struct Box {
    // Turned inside out at first, so the first place sets both corners. Without any places it
    // stays that way.
    Vec3 Min{1e9f}, Max{-1e9f};
};
Box Around(const std::vector<Vec3>& places) {
    Box box;
    for (const Vec3& place : places) {
        // Asked of each place by itself, since a NaN can get lost in the comparisons of min and
        // max.
        EXPECT_TRUE(IsFinite(place));
        box.Min = glm::min(box.Min, place);
        box.Max = glm::max(box.Max, place);
    }
    return box;
}

}  // namespace

TEST(Capes, HangsDownTheBackAndStaysOutOfTheBody) {
    const Hero hero;
    RunFrames(120, 1 / 60.f);
    const Box cloth = Around(hero.Cloth());
    EXPECT_NEAR(cloth.Min.y, -1.05f, 0.15f);
    EXPECT_LT(cloth.Max.z, 0.15f) << "not in front of the chest";
    for (const Vec3& place : hero.Cloth()) {
        // The nearest point of an upright line from 0.3 to 0.1 below the chest. At a height of
        // -0.2 the distance is purely sideways; above and below the line it is taken to its end.
        const Vec3 spine(0, std::clamp(place.y, -0.3f, -0.1f), 0);
        EXPECT_GT(Distance(place, spine), 0.1f);
    }
}

TEST(Capes, FliesBehindAtAnySpeedAndSurvivesJumps) {
    const Hero hero;
    Vec3 place(0);
    for (int frame = 0; frame < 120; ++frame) {
        place += Vec3(0, 0, 5);  // 300 m/s
        hero.Rig->Object()->SetPosition(place);
        RunFrames(1, 1 / 60.f);
    }
    const Box flying = Around(hero.Cloth());
    EXPECT_LT(flying.Min.z, -0.8f);
    // At rest the cloth reaches down to about -1.05, so a lowest point above -0.9 means it has
    // been lifted.
    EXPECT_GT(flying.Min.y, -0.9f) << "it lies in the wind";
    EXPECT_LT(glm::length(flying.Max - flying.Min), 2.2f) << "no longer than the cloth";

    // A jump of thousands of metres with a turn, then frames of no length and a very long one. A
    // division by the step, or a pull across the whole distance, would show as places that are not
    // finite or as stretched cloth.
    hero.Rig->Object()->SetPose({{-3000, 50, 8000}, FromEuler(20, 170, 0)});
    RunFrames(1, 1 / 60.f);
    RunFrames(3, 0);
    RunFrames(1, 0.3f);
    const Box after = Around(hero.Cloth());
    EXPECT_LT(glm::length(after.Max - after.Min), 2.5f);
}

TEST(Capes, LiesOnTheGround) {
    const Hero hero;
    const Ref<BoxCollider> ground = NewObject("ground")->Add<BoxCollider>();
    ground->SetSize({20, 1, 20});
    ground->Object()->SetPosition({0, 0.2f, 0});  // up to 0.7 m: he stands in it to his knees
    RunFrames(90, 1 / 60.f);
    const float chest = Skeleton::Standard()[UpperChest].y;
    // The cloth is measured from the chest, so the height of the ground is too. The cloth may sink
    // 0.01 into it.
    EXPECT_GT(Around(hero.Cloth()).Min.y, 0.69f - chest);
    DestroyNow(ground->Object());
}

TEST(Capes, MovesToAnotherRig) {
    const Hero first, second;
    second.Rig->Object()->SetPosition({20, 0, 0});
    // The bones are asked for by name and found below the second hero's chest. The cape's object
    // itself stays with the first hero, 20 away, so the place has to be compared in the world.
    first.Cape->ReplaceBones(
        [&](const std::string& name) { return second.Rig->Object()->Find("Bone_Hips/Bone_Spine/Bone_Chest/" + name); });
    RunFrames(2, 1 / 60.f);
    const Vec3 place = TransformPoint(first.Cape->Object()->ToWorldMatrix(),
                                      first.Cape->Object()->Get<MeshRenderer>()->Mesh->Data().Positions[0]);
    EXPECT_LT(Distance(place, second.Rig->Bone(UpperChest)->Position()), 0.4f);
}

TEST(Capes, WindBlowsItAside) {
    const Hero hero;
    hero.Cape->IndependentWind = true;
    hero.Cape->Wind = {.Main = 40, .DirectionAngleY = 90};
    RunFrames(90, 1 / 60.f);
    EXPECT_GT(Around(hero.Cloth()).Max.x, 0.6f);

    // The cape still hangs out to the right when the zone takes over, so it has to swing across to
    // the other side within the 90 frames.
    hero.Cape->IndependentWind = false;
    const Ref<WindZone> zone = NewObject("wind")->Add<WindZone>();
    zone->Wind.Main = 40;
    zone->Object()->SetEulerAngles({0, -90, 0});
    RunFrames(90, 1 / 60.f);
    EXPECT_LT(Around(hero.Cloth()).Min.x, -0.6f);
    DestroyNow(zone->Object());
}

TEST(Capes, NeverRisesAboveTheCollarWhileHeIsUpright) {
    for (const float rate : {15.f, 60.f, 240.f}) {
        const Hero hero;
        // One second at each rate, for the cloth to settle before he moves.
        RunFrames(int(rate), 1 / rate);
        Vec3 place(0);
        const auto move = [&](Vec3 velocity, float seconds) {
            for (int frame = 0; frame < int(seconds * rate); ++frame) {
                // The place is kept from one move to the next, so each begins where the last one
                // ended and only the speed changes suddenly.
                place += velocity / rate;
                hero.Rig->Object()->SetPosition(place);
                RunFrames(1, 1 / rate);
                const Box cloth = Around(hero.Cloth());
                EXPECT_LT(cloth.Max.y, 0.25f) << rate << " frames a second, " << velocity.z << " m/s ahead";
                EXPECT_LT(cloth.Max.z, 0.15f) << "not in front of the chest";
            }
        };
        move({0, 0, 12}, 1.5f);  // he runs at once,
        move({0, 0, 0}, 1);      // stops at once,
        move({0, -40, 0}, 2);    // and falls
    }
}
