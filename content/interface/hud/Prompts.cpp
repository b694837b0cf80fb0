// Prompts that slow the world down until the player has pressed.
#include "content/Offered.h"
#include "content/interface/KeyHint.h"
#include "content/interface/Panel.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/SoundClip.h"
#include "game/foundation/Controls.h"
#include "game/foundation/assets/Holders.h"
#include "game/hero/prompts/QTE_Click.h"
#include "game/hero/prompts/QTE_TapTap.h"

namespace content {

using engine::Ref, engine::SceneObject;

static constexpr float Size = 190;  // canvas units, of the disc

template <class T>
static Ref<T> MakePrompt(const char* name, const char* sign) {
    const Panel root(engine::NewTemplate(name));
    root.Add<engine::RectTransform>()->SetPlace(Spot{C, 0, 0, 2 * Size, 2 * Size}.ToPlace());
    const Ref<Ring> area = root.Ring("Area", {C, 0, 0, 2 * Size, 2 * Size}, Ring::Disc, Ink.WithAlpha(0));
    area->StopsPointers = true;  // a finger need not be exact
    const auto prompt = root.Add<T>();
    prompt->Base = root.Ring("Base", {C, 0, 0, Size, Size}, Ring::Disc);
    prompt->Ring = root.Ring("Ring", {C, 0, 0, Size, Size}, 9);
    const Panel key = root.Group("Key", {C, 0, 0, Size, Size});
    key.Icon("Sign", {C, 0, 0, 88, 88}, sign, Glove, 3);
    prompt->Key = key.Object();
    KeyHint::Put(key, {C, 0, 84, Fit, 44}, game::Controls::Attack);
    prompt->Cross = root.Icon("Cross", {C, 0, 0, 110, 110}, "close", Glove, 3)->Object();
    prompt->Cross->SetActive(false);
    return prompt;
}

/// He is on his knees: whoever taps fast enough is free, whoever rests loses ground.
static Ref<SceneObject> MakeNullitePrompt() {
    const auto taps = MakePrompt<game::QTE_TapTap>("struggle free", "fist");
    taps->RequiredTaps = 8;
    taps->NoDurationMode = true;
    taps->TapRecoveryCooldown = 0.45f;
    taps->TimeScale = 0.7f;
    return taps->Object();
}

/// One hears, too, when pressing begins to count.
static Ref<SceneObject> MakePressPrompt() {
    const Ref<SceneObject> prompt = MakePrompt<game::QTE_Click>("press", "fist")->Object();
    const auto sound = prompt->Add<engine::AudioSource>();
    sound->Resource = engine::Resources::Load<engine::Sound>("sounds/menu/prompt-runs");
    sound->Volume = 0.5f;
    return prompt;
}

static std::vector<game::PrefabHolder::Container> MakePrompts() {
    return {{"nullite", {MakeNullitePrompt()}},
            {"press", {MakePressPrompt()}},
            {"taps", {MakePrompt<game::QTE_TapTap>("taps", "fist")->Object()}}};
}

static const Category<game::PrefabHolder> Added{"prompts", MakePrompts};

}  // namespace content
