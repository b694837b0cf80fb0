/*
 * Builds the start-up scene, whose course the SplashScreenManager directs. BuildStart makes the
 * manager first; each Put function then builds one page and leaves its groups, buttons and bars in
 * the manager's fields. Small components keep the shown progress in step on late frames, and
 * another one prepares the menu meanwhile. Nothing here decides which page comes when.
 */
#include "content/scenes/start/StartScene.h"

#include "content/city/CityScene.h"
#include "content/interface/LanguageList.h"
#include "content/interface/Pieces.h"
#include "content/interface/Screens.h"
#include "content/texts/Texts.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "engine/timeline/Director.h"
#include "engine/timeline/Tracks.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/Controls.h"
#include "game/foundation/loading/MaterialWarmup.h"
#include "game/language/LanguageManager.h"
#include "game/menus/SplashScreenManager.h"
#include "game/online/Backend.h"
#include "game/session/message/MessageBoxData.h"
#include "game/session/message/MessageBoxInstance.h"

namespace content {

using namespace engine;
using game::SplashScreenManager;

namespace {

// The message is made anew on each click, so the backend and the language are asked at that
// moment.
void ShowPolicy() {
    const auto policy = std::make_shared<game::MessageBoxData>();
    policy->Title = Say("start/privacy/policy");
    policy->Content = Say(game::Backend::IsInside() ? "start/privacy/whole/inside" : "start/privacy/whole");
    policy->OnlyOkayButton = true;
    game::MessageBoxInstance::CreateMessageBox(policy);
}

/// How far a bar is, in words.
class Percent : public Component {
public:
    Ref<Image> Of;

private:
    // Read from the bar itself, so words and bar agree: a fill of 0.424 gives 42 %.
    void OnLateFrame() override { Object()->Get<Text>()->Set(Concat(RoundToInt(Of->FillAmount * 100), " %")); }
};

/// A bar that fills once, though on a first start the city follows the textures.
class FillsOnce : public Component {
public:
    Ref<Image> Textures, City;

private:
    void OnLateFrame() override {
        // On a first start the textures make up 0.3 of the bar and the city the rest: textures
        // done and the city half done give 0.3 + 0.7 * 0.5 = 0.65. Later the textures alone fill
        // it.
        const float first = _isNew ? 0.3f : 1;
        Object()->Get<Bar>()->FillAmount = first * Textures->FillAmount + (1 - first) * City->FillAmount;
    }
    // Asked once when the component is made. If it changed on the way, the bar would jump.
    const bool _isNew = SplashScreenManager::IsFirstLaunch();
};

/// The cape, growing along the lower edge.
Ref<Image> PutGrowingCape(const Panel& page) {
    const auto bar = page.Bar("Progress", {B, 0, 0, All, 14}, Magenta, 0.8f);
    bar->Ground = Transparent;
    return bar;
}

void PutIntro(const Panel& screen, SplashScreenManager& start) {
    const Panel intro = screen.Group("Intro", {});
    const Panel sign = intro.Group("Sign", {C, 0, -40, 220, 220});
    sign.Icon("Sign", {}, "sign");
    const auto group = sign.Add<CanvasGroup>();
    // Invisible until the timeline plays.
    group->Alpha = 0;
    start.Intro = intro.Add<Director>();
    start.Intro->Timeline =
        Timeline(ActTrack<CanvasGroup>("sign", group, {{0, 0.8, [](CanvasGroup& of, float t) {
                                                            // Fully there after 0.6 s, while it goes on
                                                            // shrinking from 1.25 to its own size until 0.8 s.
                                                            of.Alpha = SmoothStep(0, 1, t / 0.6f);
                                                            of.Object()->SetLocalScale(SmoothStep(1.25f, 1, t / 0.8f));
                                                        }}}));
}

void PutTextures(const Panel& screen, SplashScreenManager& start) {
    const Panel page = screen.Group("Textures", {});
    start.AssetLoadingPanel = page.Object();
    const Ref<Image> bar = PutGrowingCape(page);
    const auto sum = bar->Object()->Add<FillsOnce>();
    // Two images without any size, used only for their FillAmount: the manager writes them, and
    // FillsOnce adds them up for the bar one sees.
    for (Ref<Image>* part : {&sum->Textures, &sum->City}) {
        *part = page.Group("Part", {BL, 0, 0, 0, 0}).Add<Image>();
        (*part)->FillAmount = 0;
    }
    start.AssetLoadingProgressFill = sum->Textures;
    start.CityProgressFill = sum->City;
    const WordsLook soft{.Color = Glove.WithAlpha(Soft)};
    page.Text("Status", {BL, 64, 40, 900, 40}, Say("start/preparing"), type::Small, soft);
    page.Text("Percent", {BR, 64, 40, 200, 40}, "", type::Small, {.Color = soft.Color, .Align = TextAlign::Right})
        ->Object()
        ->Add<Percent>()
        ->Of = bar;
}

/// Title, text and lines of a menu on black ink.
struct Question {
    Ref<CanvasGroup> Group;
    Panel Lines{nullptr};
};
// The height is shared by title, text and menu, with 83 units for each line of the menu. The
// language page has 440 - 124 - 166 = 150 left for its text, the privacy page 620 - 124 - 249 =
// 247. Whoever adds a line must raise the height as well.
Question PutQuestion(const Panel& screen, const std::string& key, const char* text, float height, int lines) {
    const Panel page = screen.Group(key, {});
    page.Veil(1);
    PutCape(page);
    page.Icon("Sign", {TL, 64, 36, 76, 76}, "sign");
    const Panel panel = page.Group("Words", {L, 200, -20, 1200, height});
    panel.Text("Title", {TL, 0, 0, 1200, 120}, Say(key), type::Title);
    const float menu = 83 * float(lines);
    panel.Text("Text", {TL, 4, 140, 1000, height - 124 - menu}, Say(text), type::Body,
               {.Color = Glove.WithAlpha(0.85f), .Lines = 4, .Height = VerticalAlign::Top});
    PutPrompts(page, std::array{Prompt{game::Controls::Confirm, Say("ui/choose")}});
    return {page.Add<CanvasGroup>(), Menu(panel, {BL, 0, 0, 1200, menu})};
}

void PutLanguage(const Panel& screen, SplashScreenManager& start) {
    const auto [group, lines] = PutQuestion(screen, "start/language", "start/language/hint", 440, 2);
    start.LanguagePanel = group;
    // The line has no words yet. The first text under the button becomes the manager's
    // LanguageLabel.
    start.LanguageButton = MenuLine(lines, "Language", "", type::Heading, "globe");
    start.LanguageLabel = start.LanguageButton->Object()->FirstInChildren<Text>(true);
    start.LanguageNextButton = MenuLine(lines, "Next", Say("ui/next"));
    start.LanguageSelectorPrefab = LanguageListTemplate();
}

void PutPrivacy(const Panel& screen, SplashScreenManager& start) {
    const auto [group, lines] = PutQuestion(screen, "start/privacy", "start/privacy/text", 620, 3);
    start.PrivacyPanel = group;
    // This answer goes straight to the manager; the two lines below only open something and leave
    // the question standing.
    MenuLine(lines, "Agree", Say("start/privacy/agree"))->OnClick.Wire(&start, &SplashScreenManager::AgreePolicy);
    MenuLine(lines, "Policy", Say("start/privacy/policy"))->OnClick.Wire([] { ShowPolicy(); });
    // Nobody shall agree to what he can't read.
    MenuLine(lines, "Language", Say("option/TEXT_LANGUAGE"))->OnClick.Wire([] { OpenLanguageList(); });
}

// Unlike the questions this page has no lines to choose from, only seconds and a bar, which the
// manager gets to count with.
void PutPenalty(const Panel& screen, SplashScreenManager& start) {
    const Panel page = screen.Group("Ads", {});
    page.Veil(1);
    page.Icon("Sign", {TL, 64, 36, 76, 76}, "sign");
    const Panel panel = page.Group("Words", {L, 200, -20, 1200, 400});
    start.DnsPenaltyCountdown = panel.Text("Seconds", {TL, 0, 0, 600, 120}, "0", type::Title);
    panel.Text("Text", {TL, 4, 140, 900, 200}, Say("start/ads"), type::Body,
               {.Color = Glove.WithAlpha(0.85f), .Lines = 4, .Height = VerticalAlign::Top});
    start.DnsPenaltyFill = PutGrowingCape(page);
    start.DnsDetectedPanel = page.Object();
}

/// Draws what the menu will show in advance: on a new machine its first picture would take seconds.
class MenuPreparation : public Component {
    void OnStarted() override {
        // Until the map is painted another one stands in. With none at all the driver would compile for that case.
        constexpr int Side = 6;  // no power of two, like the map's
        // Four bytes for each pixel, 144 in all, and all of them zero.
        const std::vector<std::byte> pixels(size_t(Side * Side) * 4);
        // Must be in place before the warm-up starts, as that draws with it. The real map is
        // painted last.
        Shader::Globals().Set("GroundMap", Texture::Create({.Width = Side, .Height = Side}, pixels));
        StartRoutine(game::MaterialWarmup::WarmScene("Menu"));
        PaintGroundMap();
    }
};

}  // namespace

Routine BuildStart() {
    // The language manager comes before all that carries a sentence.
    NewObject("Language")->Add<game::LanguageManager>();
    NewObject("Ears")->Add<AudioListener>();
    AddNetworkWatch();
    const auto start = NewObject("Start-up")->Add<SplashScreenManager>();
    start->MinPanelSeconds = 1;
    NewObject("Menu in advance")->Add<MenuPreparation>();
    const Panel screen = Panel::Screen("Start-up", 0);
    // Opaque, so nothing of the scene shows through between the pages.
    screen.Veil(1);
    PutIntro(screen, *start);
    PutTextures(screen, *start);
    PutLanguage(screen, *start);
    PutPrivacy(screen, *start);
    PutPenalty(screen, *start);
    // On a screen of its own with the fader's order, so that it can cover the pages, which are on
    // order 0.
    const Panel black = Panel::Screen("Black", int(Order::Fader)).Group("Black", {});
    black.Veil(1)->Color = Black;
    start->Fader = black.Add<CanvasGroup>();
    // Clear and switched off, so it neither darkens nor covers anything until the manager fades.
    start->Fader->Alpha = 0;
    black.Object()->SetActive(false);
    // Nothing is awaited here, but without this word the function would be no coroutine and would
    // have no Routine to return.
    co_return;
}

}  // namespace content
