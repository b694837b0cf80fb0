// Short messages in the upper middle, and what lies over the whole picture: splashes, and the warning of the police.
#include "content/interface/hud/Hud.h"
#include "content/texts/Texts.h"
#include "engine/animation/SimpleAnimation.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/SoundClip.h"
#include "engine/render/Material.h"
#include "engine/ui/Canvas.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/UIScreenEffectsManager.h"
#include "game/language/LocalizedGlyvex.h"

namespace content {

using namespace engine;

// ---- messages ----

/// A plate as wide as its words, with a golden edge.
static Ref<CanvasGroup> MakeMessage() {
    const Panel root(NewTemplate("Message"));
    root.Add<RectTransform>()->SetPlace(Spot{C, 0, 0, Fit, 84}.ToPlace());
    const Ref<Plate> back = root.Add<Plate>();
    back->Color = Glass;
    root.Add<HorizontalLayout>()->Set({.Padding = {58, 52}});
    const Ref<Text> words = root.Text("Words", {C, 0, 0, Fit, 84}, "", type::Heading, {.Align = TextAlign::Center});
    words->Object()->Add<game::LocalizedGlyvex>();
    const Ref<Plate> mark = root.Plate("Mark", {L, 0, 0, 14, 84}, Gold);
    mark->Object()->Add<LayoutElement>()->Set({.Ignored = true});
    return root.Add<CanvasGroup>();
}

void PutMessages(const Panel& screen) {
    const Panel place = screen.Group("Place", {T, 0, 270, 0, 0});  // below the large stars of the police
    const auto box = screen.Add<game::CelebrationBox>();
    static const Ref<CanvasGroup> message = MakeMessage();
    box->CelebrationBoxPreset = message;
    box->ParentPanel = place.Object();
    // Three often follow one another, and who reads them wants to go on.
    box->fadeInDuration = box->fadeOutDuration = 0.25f;
    box->displayDuration = 1.35f;
    box->timeInBetween = 0.1f;
    box->s_Completed = Say("toast/completed");
    box->s_Failed = Say("toast/failed");
    box->s_Credits = Say("toast/credits");
    box->s_Reputation = Say("toast/reputation");
    box->s_PursuitEnded = Say("toast/pursuit_ended");
    box->s_EscapePursuitToProceed = Say("toast/escape_first");
    box->S_MapUnlocked = Say("toast/map_unlocked");
    box->S_UseForceBlow = Say("toast/force_blow");
    box->S_TraversalUnlock = Say("toast/race_unlocked");
    box->S_ChapterCompleted = Say("toast/chapter_completed");
}

// ---- the police ----

namespace {

/// Large stars, as many golden ones as on the HUD; the latest is stamped onto the picture.
class StarsOfWarning : public Component {
public:
    float Size = 1;  ///< Of the latest.
    std::vector<Ref<Image>> Stars;

private:
    void OnLateFrame() override {
        const Ref<game::GameplayHUD> hud = game::GameplayHUD::Instance();
        if (!hud || Object()->Get<CanvasGroup>()->Alpha <= 0) return;
        for (size_t i = 0; i < Stars.size(); ++i) {
            const auto isLit = [&](size_t star) {
                return star < hud->HeatStars.size() && hud->HeatStars[star]->Material;
            };
            Stars[i]->Color = isLit(i) ? Gold : Glove.WithAlpha(0.35f);
            Stars[i]->Object()->SetLocalScale(isLit(i) && !isLit(i + 1) ? Size : 1);
        }
    }
};

Ref<SimpleAnimation> PutWarning(const Panel& screen) {
    constexpr int Count = 3;
    constexpr float GlowTime = 1.6f, WordsTime = 2.2f, GoneTime = 2.5f, StampTime = 0.25f;
    const Panel warning = screen.Group("Police", {});
    const Ref<CanvasGroup> all = warning.Add<CanvasGroup>();
    all->Alpha = 0;
    const Panel light = warning.Group("Light", {});
    const Ref<CanvasGroup> glow = light.Add<CanvasGroup>();
    const PlateLook look{.Color = Gold.WithAlpha(0.55f), .Lean = 0, .Fade = {1, 0, 1, 1}};
    light.Plate("Left", {L, 0, 0, 150, All}, look);
    light.Plate("Right", {R, 0, 0, 150, All}, look)->Fade = {0, 1, 1, 1};

    const Panel middle = warning.Group("Middle", {T, 0, 120, 900, 190});
    const auto stars = warning.Add<StarsOfWarning>();
    for (int i = 0; i < Count; ++i)
        stars->Stars.push_back(middle.Icon("Star", {T, float(i - 1) * 130, 0, 112, 112}, "star", Gold, 2));
    const Panel words = middle.Row("Words", {B, 0, 10, Fit, 56}, {.Padding = {34, 34}});
    words.Add<Plate>()->Color = Glass;
    words.Text("Text", {C, 0, 0, Fit, 56}, Say("hud/heat"), type::Label);

    const Ref<SimpleAnimation> clip = warning.Add<SimpleAnimation>();
    clip->Clips = {{"Warning",
                    GoneTime,
                    {Change(all, &CanvasGroup::Alpha, Curve::Linear(WordsTime, 1, GoneTime, 0)),
                     Change(glow, &CanvasGroup::Alpha, Curve::Linear(0, 1, GlowTime, 0)),
                     Change(stars, &StarsOfWarning::Size, [](float t) {
                         const float left = 1 - Clamp01(t / StampTime);
                         return 1 + 1.2f * left * left * left;
                     })}}};
    warning.Add<AudioSource>()->Resource = Resources::Load<Sound>("sounds/menu/heat");
    return clip;
}

}  // namespace

// ---- splashes ----

/// Flat drops, each time in another place and another shape; see Splash.glsl.
static std::shared_ptr<game::ScreenEffectCategory> Splashes() {
    const auto make = [](float size, int shapes) {
        const Panel root(NewTemplate("Splash"));
        root.Add<RectTransform>()->SetPlace(Spot{C, 0, 0, size, size}.ToPlace());
        root.Add<Image>()->Material = Material::Create("Splash");
        return game::ScreenEffectConfig{
            .Template = root.Object(), .Frames = true, .StartEndFrames = {0, shapes - 1}, .Dissolve = true};
    };
    const auto category = std::make_shared<game::ScreenEffectCategory>();
    category->categoryID = "splash";
    category->sfx = {"people", "splat"};
    category->effectLifetime = 2;
    category->configs = {make(150, 40), make(210, 40), make(110, 40)};
    return category;
}

void PutScreenEffects(const Panel& screen) {
    const auto effects = screen.Add<game::UIScreenEffectsManager>();
    effects->parent = screen.Group("Effects", {}).Rect();
    static const auto splashes = Splashes();
    effects->effectCategoryAssets = {splashes};
    effects->HeatTriggerEffects = PutWarning(screen);
}

}  // namespace content
