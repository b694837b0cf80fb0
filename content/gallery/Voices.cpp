// Everybody in the street says what he has to say: lips, faces, and words to read.
#include "content/gallery/Gallery.h"
#include "content/interface/hud/Hud.h"
#include "content/people/Townsfolk.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Routine.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"
#include "game/people/NPCUtils.h"
#include "game/people/PedestrianFace.h"
#include "game/session/catalogue/VyrnResource.h"

namespace content {
namespace {

using engine::NewObject, engine::Ref, engine::SceneObject;
using game::FaceExpression, game::NPCGender, game::PedestrianFace, game::PedestrianVoice;

/// Each in turn, as long as there are any.
class Talk : public engine::Component {
    void OnStarted() override { StartRoutine(Go()); }

    // People and moods advance together but wrap separately. With 10 figures, the first one
    // praises in turn 0 and curses in turn 10, as 10 % 3 is 1; with a number of figures divisible
    // by 3 each would keep one mood for good. It never ends by itself.
    engine::Routine Go() {
        using Voice = PedestrianVoice;
        const struct {
            std::shared_ptr<game::SubtitleData> (Voice::*Next)();
            FaceExpression Feels;
        } says[] = {{&Voice::Praise, FaceExpression::Smile},
                    {&Voice::Curse, FaceExpression::Angry},
                    {&Voice::Panic, FaceExpression::Fear}};
        const std::vector<Ref<SceneObject>>& people = Townsfolk::Everybody().Figures;
        for (size_t turn = 0;; ++turn) {
            const Ref<SceneObject> somebody = NewObject("somebody");
            // The figure hangs below a holder made for this turn, so destroying the holder removes
            // figure, face and audio source in one go.
            const Ref<SceneObject> figure =
                engine::Instantiate(people[turn % people.size()], somebody->Pose(), somebody);
            const Ref<PedestrianFace> face = figure->FirstInChildren<PedestrianFace>();
            // The face gets the very source that the voice will play from, before a word is said.
            face->source = figure->Add<engine::AudioSource>();
            const auto& [next, feels] = says[turn % std::size(says)];
            face->SwitchExpression(feels);
            // The expression has 0.4 s to settle on the face before the voice begins.
            co_await engine::Seconds(0.4);
            // The gender is read from the object's name, so renaming a figure can change its
            // speaker.
            const NPCGender gender = game::NPCUtils::GetGender(figure->Name);
            // The table picks a member function, which is called on this face's own voice data.
            // The gender's number then serves as index into the speakers, and police and thugs set
            // the last flag.
            game::SubtitlePlayer::Instance()->Add((face->voiceData.get()->*next)(), face->source,
                                                  game::VyrnResource::Data()->NPCGender_Speaker[size_t(gender)],
                                                  gender == NPCGender::Police || gender == NPCGender::Thug);
            while (face->source->IsPlaying()) co_await engine::NextFrame();
            // Reached only once the source is silent; destroying the holder earlier would cut off
            // the sentence.
            co_await engine::Seconds(0.3);
            Destroy(somebody);
        }
    }
};

engine::Routine Build() {
    const Ref<engine::Light> sun = NewObject("sun")->Add<engine::Light>();
    sun->Color = {1.9f, 1.76f, 1.55f};
    sun->Object()->SetRotation(engine::LookRotation({-0.55f, -0.7f, -0.75f}));
    const auto camera = NewObject("camera")->Add<engine::Camera>();
    camera->IsMain = true;
    camera->FieldOfView = 30;
    camera->Clear = engine::Camera::Ground::Color;
    camera->Background = Color::Hex(0x8fb4d8);
    camera->Object()->Add<engine::AudioListener>();
    camera->Object()->SetPosition({0.3f, 1.65f, 1.7f});
    camera->Object()->LookAt({0, 1.5f, 0});
    // The subtitles are put up before Talk, which reaches for the player 0.4 s after it begins.
    PutSubtitles(NewObject("screen"), nullptr);
    NewObject("talk")->Add<Talk>();
    co_return;
}

const GalleryScene Added{"Voices", Build};

}  // namespace
}  // namespace content
