// The hero says all that he has to say; his lips and his head move to it.
#include "content/figures/clips/Standing.h"
#include "content/gallery/Gallery.h"
#include "content/hero/Hero.h"
#include "content/hero/HeroLooks.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Routine.h"
#include "engine/platform/Watch.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/hero/suits/SuitEquip.h"

namespace content {
namespace {

using namespace engine;

// Speaks without end and keeps nothing but a reference to the hero's sounds. Build must set that
// reference right after adding the component, because the routine reads it from its first step.
class Speech : public Component {
public:
    Ref<game::Vyrn_SFX> Sounds;

private:
    void OnStarted() override { StartRoutine(Speak()); }
    Routine Speak() {
        // The only waits sit in the innermost loop, so at least one of the two lists must hold a
        // line. Each line starts after half a second of silence and is then waited out frame by
        // frame, so that no line cuts off the one before.
        for (;;)
            for (const auto* lines : {&Sounds->SideQuestDialogue, &Sounds->CurseCounter})
                for (size_t i = 0; i < lines->size(); ++i) {
                    co_await Seconds(0.5);
                    Sounds->PlayVoice((*lines)[i]);
                    while (Sounds->Vocal->IsPlaying()) co_await NextFrame();
                }
    }
};

Routine Build() {
    NewObject("sun")->Add<Light>()->Object()->SetRotation(FromEuler(35, -25, 0));
    const Ref<SceneObject> hero = NewObject("hero");
    hero->SetRotation(FromEuler(0, 180, 0));
    AddHeroSounds(hero);
    const Person body = Embody(NewObject("body", hero), HeroLook());
    // A graph with a single state never leaves it: he stands, and what moves besides is his
    // speech.
    body.Animator->Graph =
        std::make_shared<StateGraph>(StateGraph{.Layers = {{.Name = "Base", .States = {{"Only", clips::Stand()}}}}});
    AddHeroSuits(hero, body);
    hero->Add<Speech>()->Sounds = hero->Get<game::Vyrn_SFX>();

    const auto suits = hero->Get<game::SuitEquip>();
    // The face is asked for anew at each reading, so the five values follow a change of suit. The
    // number of the vowel in the enum serves as the index of the blend shape.
    for (const FaceShape vowel : {FaceShape::A, FaceShape::E, FaceShape::I, FaceShape::O, FaceShape::U})
        Watch::Add(NameOf(vowel), &*suits, [suits, vowel] { return suits->EquippedFace()->BlendWeight(int(vowel)); });

    const auto camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    camera->Clear = Camera::Ground::Color;
    camera->Background = Color::Hex(0xa8c6e8);
    camera->FieldOfView = 24;
    camera->Object()->Add<AudioListener>();
    // The hero was turned by 180 degrees and so faces the camera on the negative z side, about 1.3
    // m from his face.
    camera->Object()->SetPosition({0.25f, 1.78f, -1.3f});
    camera->Object()->LookAt({0, 1.76f, 0});
    co_return;
}

const GalleryScene Added{"Speaking", Build};

}  // namespace
}  // namespace content
