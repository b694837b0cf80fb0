// Everybody in the street says what he has to say: lips, faces, and words to read.
#include "content/gallery/Gallery.h"
#include "content/interface/hud/Hud.h"
#include "content/people/Cast.h"
#include "content/people/Faces.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"
#include "game/people/NPCGender.h"
#include "game/session/catalogue/VyrnResource.h"

namespace content {
namespace {

using engine::NewObject, engine::Ref, engine::SceneObject;
using game::FaceExpression, game::NPCGender, game::PedestrianVoice;

class Talk : public engine::Component {
public:
    struct Speaker {
        Ref<SceneObject> Man;
        Ref<game::PedestrianFace> Face;
        NPCGender Gender;
    };
    std::vector<Speaker> People;

private:
    void OnStarted() override { StartRoutine(Go()); }

    engine::Routine Go() {
        using Voice = PedestrianVoice;
        const struct {
            std::shared_ptr<game::SubtitleData> (Voice::*Next)();
            FaceExpression Feels;
        } says[] = {{&Voice::Praise, FaceExpression::Smile},
                    {&Voice::Curse, FaceExpression::Angry},
                    {&Voice::Panic, FaceExpression::Fear}};
        for (size_t round = 0;; ++round)
            for (size_t i = 0; i < People.size(); ++i) {
                const auto& [next, feels] = says[(round + i) % std::size(says)];
                Speaker& one = People[i];
                LookAt(*one.Man);
                one.Face->SwitchExpression(feels);
                co_await engine::Seconds(0.4);
                const auto speaker = game::VyrnResource::Data()->NPCGender_Speaker[size_t(one.Gender)];
                game::SubtitlePlayer::Instance()->Add((one.Face->voiceData.get()->*next)(), one.Face->source, speaker,
                                                      one.Gender >= NPCGender::Police);
                while (one.Face->source->IsPlaying()) co_await engine::NextFrame();
                one.Face->SwitchExpression(FaceExpression::Neutral);
            }
    }

    static void LookAt(const engine::SceneObject& person) {
        engine::SceneObject& camera = *engine::Camera::Main()->Object();
        camera.SetPosition(person.Position() + Vec3(0.3f, 1.65f, -1.9f));
        camera.LookAt(person.Position() + Vec3(0, 1.52f, 0));
    }
};

engine::Routine Build() {
    const Ref<engine::Light> sun = NewObject("sun")->Add<engine::Light>();
    sun->Color = {1.9f, 1.76f, 1.55f};
    sun->Object()->SetRotation(engine::LookRotation({-0.55f, -0.7f, 0.75f}));
    const auto camera = NewObject("camera")->Add<engine::Camera>();
    camera->IsMain = true;
    camera->FieldOfView = 30;
    camera->Clear = engine::Camera::Ground::Color;
    camera->Background = Color::Hex(0x8fb4d8);
    camera->Object()->Add<engine::AudioListener>();
    PutSubtitles(NewObject("screen"), nullptr);

    // Bodies of the street, by their numbers.
    const struct {
        int Body;
        const char* Voice;
        NPCGender Gender;
    } cast[] = {
        {7, "young-man", NPCGender::Male},   {1, "clerk", NPCGender::Male},   {5, "heavy-man", NPCGender::Male},
        {9, "old-man", NPCGender::Male},     {0, "woman", NPCGender::Female}, {2, "young-woman", NPCGender::Female},
        {4, "old-woman", NPCGender::Female}, {3, "thug", NPCGender::Thug},    {15, "officer", NPCGender::Police}};
    const auto talk = NewObject("talk")->Add<Talk>();
    float place = 0;
    for (const auto& [body, voice, gender] : cast) {
        const Ref<SceneObject> stand = NewObject("stand");
        stand->SetPose({{place += 1.4f, 0, 0}, engine::AngleAxis(185, engine::Up)});
        Talk::Speaker one{Instantiate(Cast::Everybody().Figures[size_t(body)], stand->Pose(), stand), nullptr, gender};
        const auto head = one.Man->Find("Level0/Face")->Get<engine::SkinnedMeshRenderer>();
        one.Face = head->Object()->Get<game::PedestrianFace>();
        if (!one.Face) one.Face = AddFace(head, voice);
        one.Face->source = NewObject("voice", one.Man)->Add<engine::AudioSource>();
        talk->People.push_back(one);
    }
    co_return;
}

const GalleryScene Added{"Voices", Build};

}  // namespace
}  // namespace content
