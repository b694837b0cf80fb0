// How he holds people, and what he can do with them.
#include "content/hero/HeroLooks.h"
#include "content/hero/clips/Feats.h"
#include "content/interface/Icons.h"
#include "content/interface/hud/Markers.h"
#include "content/previews/Previews.h"
#include "content/texts/Texts.h"
#include "engine/core/Text.h"
#include "game/cinematics/attachments/HumanoidBoneAnchorPreset.h"
#include "game/foundation/assets/Holders.h"
#include "game/hero/VyrnController.h"
#include "game/hud/ScreenMarker.h"
#include "game/session/catalogue/VyrnInteractionData.h"
#include "game/view/CameraAnimationData.h"

namespace content {

using engine::Curve, engine::HumanBone;

namespace {

/// Where somebody is while he is held, as the hero's upper chest has it: his hips, and how he is turned.
struct Hold {
    const char* Name;
    // The bone of the held one that is brought to the hero's upper chest: his hips when he is
    // carried, his own upper chest when he is turned to face the hero.
    HumanBone By;
    Vec3 Place, Turn;
    float Height, Speed;  ///< Of the arc on which he comes up; of the whole way, per second.
};
// He is turned a quarter, so he comes to rest sideways. At 2.2 of the whole way per second he
// arrives after about 0.45 s.
constexpr Hold InArms{"in his arms", HumanBone::Hips, {0, -0.16f, 0.42f}, {0, 90, 0}, 0.4f, 2.2f};
/// A hand's breadth below his fist, and as far beyond as a collar is from a chest.
constexpr Vec3 BelowFist{0.18f, 0.11f, 0.71f};
constexpr Hold ByCollar{"by the collar", HumanBone::UpperChest, BelowFist, {0, 180, 0}, 0.3f, 3};
// Ends in the same place as `ByCollar`, but without an arc, and in a sixth of a second instead of
// a third.
constexpr Hold Snatched{"snatched", HumanBone::UpperChest, BelowFist, {0, 180, 0}, 0, 6};
constexpr Hold Embraced{"embraced", HumanBone::UpperChest, {0.09f, 0.02f, 0.38f}, {0, 180, 0}, 0, 2.5f};

// Each call makes a new preset, so two deeds with the same hold can still be changed apart from
// each other.
std::shared_ptr<game::HumanoidBoneAnchorPreset> Make(const Hold& hold) {
    const auto preset = std::make_shared<game::HumanoidBoneAnchorPreset>();
    preset->Name = hold.Name;
    preset->followerBoneType = hold.By;
    preset->targetBoneType = HumanBone::UpperChest;
    preset->positionOffset = hold.Place;
    preset->rotationOffset = hold.Turn;
    preset->height = hold.Height;
    preset->speed = hold.Speed;
    preset->curve = Curve::EaseInOut(0, 0, 1, 1);
    preset->shake = game::ShakeSelector("hero", "hurt", 0).Asset();
    return preset;
}

/// Half round the two, near enough to see their faces.
std::shared_ptr<game::CameraAnimationData> Around(float seconds, float from, float to) {
    // The moving curves are keyed from 0 to 1 whatever `seconds` is, so a deed can be made longer
    // without touching their shape. While the yaw goes from `from` to `to`, the distance shrinks
    // from 3 to 2.5.
    const auto way = std::make_shared<game::CameraAnimationData>();
    way->duration = seconds;
    way->yawCurve = Curve::EaseInOut(0, from, 1, to);
    way->pitchCurve = Curve::Constant(4);
    way->distanceCurve = Curve::EaseInOut(0, 3, 1, 2.5f);
    way->yOffsetCurve = Curve::Constant(0.5f);
    way->fovCurve = Curve::Constant(46);
    return way;
}

struct Interaction {
    const char* Text;
    const char* Icon;
    const char* Skill;  ///< Empty: he can do it from the start.
    const char* Clip;
    const Hold& How;
};

// One text is the key to several things: "hug" names the asset, fetches the title under "deed/hug"
// and the description under "deed/hug/about", and picks the preview. A new deed needs both texts
// under such keys.
std::shared_ptr<game::VyrnInteractionData> Make(const Interaction& deed) {
    const auto made = std::make_shared<game::VyrnInteractionData>();
    made->DataAsset::Name = deed.Text;
    made->Name = Say(engine::Concat("deed/", deed.Text));
    made->Description = Say(engine::Concat("deed/", deed.Text, "/about"));
    made->Icon = Icons::Get(deed.Icon);
    made->SkillID = deed.Skill;
    made->Preview = Preview(deed.Text);
    // Looks at the first character, so `Skill` may be empty but never null. With "_kind_grip" this
    // is false, and the deed belongs to the skill of that id in HeroSkills.cpp.
    made->UnlockByDefault = !*deed.Skill;
    // The clips named below are states of the "Attack" layer in HeroStates.cpp, so a new name has
    // to be given in both places.
    made->AnimationName = deed.Clip;
    made->BoneAnchorPreset = Make(deed.How);
    return made;
}

}  // namespace

void AddGrips(game::VyrnController& hero) {
    game::Vyrn_Lift& hands = hero.Lifting;
    hands.p_Carry = Make(InArms);
    hands.p_NeckGrab = Make(ByCollar);
    hands.p_FlyGrab = Make(Snatched);
    hands.Lift_Radius = {10, 4.5f * 4.5f};                                       // a bus is long
    hands.V_Lift_Curve = Curve{{0, 0}, {0.36f, 0.04f}, {0.84f, 1.05f}, {1, 1}};  // heavy, then a little too high
    const auto addMarker = [&](const char* name, std::shared_ptr<game::ScreenMarkerSettings> settings) {
        const auto marker =
            engine::NewObject(name, engine::Ref<engine::SceneObject>(hero.Object()))->Add<game::ScreenMarker>();
        marker->Settings = std::move(settings);
        return marker;
    };
    hands.LiftAeroIndicator = addMarker("what he could lift", MarkerInReach());
    hands.InterationIndicator = addMarker("whom he could meet", MarkerInReach(Deed::Meet));
    hands.KillIndicator = addMarker("whom he could kill", MarkerInReach(Deed::Kill));
}

std::vector<std::shared_ptr<game::VyrnInteractionData>> MakeGoodDeeds() {
    const auto hug = Make(Interaction{"hug", "cheer", "", "HUG_NPC_G1", Embraced});
    const auto thanks = Make(Interaction{"carry", "help", "_kind_grip", "CARRY_NPC_G1", InArms});
    hug->CameraAnimation = Around(3.4f, 120, 60);
    thanks->CameraAnimation = Around(3.4f, 200, 110);
    return {hug, thanks};
}

std::vector<std::shared_ptr<game::VyrnInteractionData>> MakeEvilDeeds() {
    const auto slam = Make(Interaction{"slam", "fist", "", "NPC_Smash", ByCollar});
    slam->GroundCrack = slam->UseGore = true;
    slam->GoreType = game::InteractionGore::Spine;
    // Taken from the clip's own constant, so the gore moves with it. `stare` plays the same state
    // but sets its own times: the laser at 0.3, the gore at 1.2.
    slam->GoreTime = feats::SlamHits;
    slam->GoreShake = game::ShakeSelector("hero", "knee", 0).Asset();
    const auto stare = Make(Interaction{"stare", "laser", "_rough_grip", "NPC_Smash", ByCollar});
    stare->UseLaser = stare->UseGore = true;
    stare->LaserTime = 0.3f;
    stare->GoreType = game::InteractionGore::Head;
    stare->GoreTime = 1.2f;
    stare->GoreShake = game::ShakeSelector("hero", "hurt", 0).Asset();
    // The list copies the pointers, not the deeds, so the cameras reach the very objects that are
    // returned. Each deed gets a camera of its own.
    for (const auto& deed : {slam, stare}) deed->CameraAnimation = Around(1.9f, 140, 80);
    return {slam, stare};
}

}  // namespace content
