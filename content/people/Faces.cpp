/*
 * Fits heads with what moves them: a speaking face for the street, and a mediator with lip
 * movement for sequences. All of them address the head's shapes by the numbers of FaceShape, so
 * the order of that enum must match the shapes in the mesh. The voice is picked from age, sex and
 * build.
 */
#include "content/people/Faces.h"

#include "engine/core/Text.h"
#include "game/cinematics/face/MouthSync.h"

#include <numeric>

namespace content {

engine::Ref<game::PedestrianFace> AddFace(const engine::Ref<engine::SkinnedMeshRenderer>& head,
                                          std::string_view voice) {
    const auto face = head->Object()->Add<game::PedestrianFace>();
    face->voiceData = engine::Resources::Load<game::PedestrianVoice>(engine::Concat("tables/voices/", voice));
    face->sensitivity = 5;
    face->mouthIndex = int(FaceShape::A);
    face->fearIndex = int(FaceShape::Fright);
    face->smileIndex = int(FaceShape::Smile);
    face->angryIndex = int(FaceShape::Anger);
    face->blinkIndex = int(FaceShape::Blink);
    return face;
}

engine::Ref<game::ShapeKeyAnimatorMediator> AddMediator(engine::SceneObject& to,
                                                        const engine::Ref<engine::SkinnedMeshRenderer>& face) {
    const auto mediator = to.Add<game::ShapeKeyAnimatorMediator>();
    mediator->Face = face;
    mediator->shapeKeys.resize(FaceShapeCount);
    // Slot n drives shape n. The resize has to come first, since iota only fills elements that
    // exist.
    std::iota(mediator->shapeKeys.begin(), mediator->shapeKeys.end(), 0);
    mediator->SetEnabled(false);  // until a sequence wants it
    return mediator;
}

void AddActing(const Person& person) {
    AddMediator(*person.Object, person.Face);
    const auto lips = person.Object->Add<game::MouthSync>();
    lips->timelineMode = lips->advancedMode = true;
    lips->mouthBlendshapeMesh = person.Face;
    lips->visemeIndices = {int(FaceShape::A), int(FaceShape::E), int(FaceShape::I), int(FaceShape::O),
                           int(FaceShape::U)};
    lips->sensitivity = 7;
    lips->head = person.Animator->Bone(engine::HumanBone::Head);
    // Starts switched off like the mediator, so that neither moves the face until something
    // enables it.
    lips->SetEnabled(false);
}

std::string_view VoiceFor(const Look& look) {
    constexpr float Young = 0.12f, Old = 0.75f, Heavy = 0.45f;
    const float age = look.Face.Age;
    // The order decides where several fit. Build counts for men only, and age goes before it: a
    // man with Age 0.8 and Fat 0.6 gets "old-man", one with Age 0.05 and Fat 0.6 "heavy-man".
    if (look.Build.Female > 0.5f) return age > Old ? "old-woman" : age < Young ? "young-woman" : "woman";
    return age > Old ? "old-man" : look.Build.Fat > Heavy ? "heavy-man" : age < Young ? "young-man" : "clerk";
}

}  // namespace content
