// A clip, and what one would like to change about it before one writes that into the clip: his hands hold a rail, his
// upper body is turned. See game/tools/capture/IKBakerPreview.h and AdditiveAnimPreviewer.h.
#include "content/figures/People.h"
#include "content/figures/Person.h"
#include "content/figures/clips/Standing.h"
#include "content/gallery/Backdrop.h"
#include "content/gallery/Gallery.h"
#include "content/gallery/Toys.h"
#include "content/interface/Palette.h"
#include "engine/core/Text.h"
#include "engine/render/Light.h"
#include "game/tools/capture/AdditiveAnimPreviewer.h"
#include "game/tools/capture/IKBakerPreview.h"
#include "game/tools/drawing/GizmoUtility.h"

#include <algorithm>

namespace content {

using namespace engine;

namespace {

// Sets three copies of one person side by side, all playing the same clip: one as it is, one with
// his hands held to a rail, one with his spine and head turned. Put makes each of them, with his
// name drawn above his head, and the corrections are then added as components on top of the clip.
// The rail can be fitted at once, but the turn has to wait for its previewer to find the bones.
class Label : public Component {
    void OnLateFrame() override {
        game::GizmoUtility::DebugText::DrawText(Object()->Position() + Up * 2.05f, Object()->Name);
    }
};

Person Put(const char* name, float aside) {
    // Made once and shared by all three, who get the same look so that only the corrections
    // differ.
    static const std::vector<Look> looks = Townspeople();
    const Person person = Embody(NewObject(name), looks[2]);
    person.Animator->Graph =
        std::make_shared<StateGraph>(StateGraph{.Layers = {{.Name = "Base", .States = {{"Only", clips::Talk()}}}}});
    // Turned by 180 degrees to face the camera, which stands at z = -5.2.
    person.Object->SetPose({Right * aside, AngleAxis(180, Up)});
    person.Object->Add<Label>();
    return person;
}

void HoldRail(const Person& person) {
    constexpr float High = 1.02f, Before = 0.42f, Apart = 0.24f;  // metres
    const Ref<SceneObject> rail = NewObject("rail");
    rail->SetPosition(person.Object->ToWorld({0, High, Before}));
    Show(rail, BoxMesh({1.1f, 0.05f, 0.05f}), Gold);
    const auto preview = person.Object->Add<game::IKBakerPreview>();
    const auto hold = [&](float side) {
        // A child of the rail, so that moving the rail takes the hands along.
        const Ref<SceneObject> place = NewObject("hand's place", rail);
        // Worked out in the person's own space, where side -1 is his left, although he faces the
        // other way in the world. Apart counts from the middle, so the hands are 0.48 metres from
        // each other.
        place->SetPose(
            {person.Object->ToWorld({side * Apart, High + 0.05f, Before - 0.06f}), person.Object->Rotation()});
        return place;
    };
    preview->L_Hand = hold(-1);
    preview->R_Hand = hold(1);
    // With no weight on rotation, only the places of the hands are corrected and their turn stays
    // that of the clip.
    preview->L_Hand_RotationWeight = preview->R_Hand_RotationWeight = 0;
}

/// Once it has found the bones.
Routine TurnAside(Person person) {
    const auto preview = person.Object->Add<game::AdditiveAnimPreviewer>();
    preview->_hips = person.Animator->Bone(HumanBone::Hips);
    // The search below needs the list of bones, which the previewer fills some time after it is
    // added.
    co_await Until([=] { return !preview->_bones.empty(); });
    const auto turn = [&](HumanBone bone, Vec3 degrees) {
        const auto found = std::ranges::find(preview->_bones, person.Animator->Bone(bone));
        // Rotations go by the same index as the bones. The bone must be in the list: otherwise the
        // index would lie one past its last entry.
        preview->_additive_rot[size_t(found - preview->_bones.begin())] = degrees;
    };
    turn(HumanBone::Spine, {0, 35, 0});
    turn(HumanBone::Head, {0, 0, 18});
}

Routine Build() {
    NewObject("sun")->Add<Light>()->Object()->SetEulerAngles({45, -30, 0});
    const Ref<Camera> camera = PutCamera("camera", {0, 1.5f, -5.2f}, 0, 6);
    camera->IsMain = true;
    camera->FieldOfView = 36;
    camera->Clear = Camera::Ground::Color;
    camera->Background = Slate;
    Put("the clip", -1.6f);
    HoldRail(Put("hands on a rail", 0));
    const Person turned = Put("turned aside", 1.6f);
    // Runs on beside Build, which doesn't wait for it.
    turned.Animator->StartRoutine(TurnAside(turned));
    co_return;
}

const GalleryScene Added{"Corrections", Build};

}  // namespace
}  // namespace content
