#include "content/people/Faces.h"

#include "engine/core/Text.h"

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

std::string_view VoiceFor(const Look& look) {
    constexpr float Young = 0.12f, Old = 0.75f, Heavy = 0.45f;
    const float age = look.Face.Age;
    if (look.Build.Female > 0.5f) return age > Old ? "old-woman" : age < Young ? "young-woman" : "woman";
    return age > Old ? "old-man" : look.Build.Fat > Heavy ? "heavy-man" : age < Young ? "young-man" : "clerk";
}

}  // namespace content
