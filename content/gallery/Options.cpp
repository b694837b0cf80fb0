// A page of options as the game has them: it keeps what was chosen, also for the next start, and applies it at once.
#include "content/gallery/Backdrop.h"
#include "content/gallery/Gallery.h"
#include "content/interface/Pieces.h"
#include "content/texts/Texts.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/platform/FrameRate.h"
#include "engine/platform/Watch.h"
#include "engine/render/Quality.h"
#include "engine/render/RenderTarget.h"
#include "game/language/LanguageInfo.h"
#include "game/language/LanguageManager.h"
#include "game/language/LocalizedText.h"
#include "game/settings/GO_SettingsPage.h"
#include "game/settings/OptionRow.h"
#include "game/settings/UITextWriter.h"

namespace content {

using namespace engine;
using game::GO_Option, game::LanguageInfo, game::LanguageManager, game::OptionRow;
namespace OptionChoiceLists = game::OptionChoiceLists;

namespace {

std::shared_ptr<RenderTarget> PreviewPicture;

std::shared_ptr<game::GO_OptionText> About(const std::string& key) {
    const auto text = std::make_shared<game::GO_OptionText>();
    text->Label = Say("option/" + key);
    text->Description = Say("option/" + key + "/about");
    text->Preview = std::make_shared<Sprite>(Sprite{.Texture = PreviewPicture});
    return text;
}

class SamplePage : public game::GO_SettingsPage {
    static constexpr int FrameRates[] = {30, 45, 60}, ShadowSizes[] = {768, 1536, 2048};

    std::string PageKey() const override { return "GALLERY"; }

    void BuildOptions() override {
        AddRawChoice("TEXT_LANGUAGE", About("TEXT_LANGUAGE"), LanguageInfo::NativeNames(), 0, [](int index) {
            if (game::Language(index) != LanguageManager::CurrentLanguage())
                LanguageManager::SaveLanguage(game::Language(index));
        });
        AddSlider(
            "MASTER_VOLUME", About("MASTER_VOLUME"), 0, 1, 1, [](float value) { AudioListener::Volume.Master = value; },
            0.05f, 100, GO_Option::Percent, GO_Option::WholeNumber);
        AddSeparator();
        AddSlider(
            "RESOLUTION", About("RESOLUTION"), 30, 100, 100,
            [](float value) { Quality::Current.RenderScale = value / 100; }, 5, 1, GO_Option::Percent,
            GO_Option::WholeNumber);
        AddChoice("FRAME_RATE", About("FRAME_RATE"), OptionChoiceLists::LowMediumHigh, 1,
                  [](int index) { FrameRate::Limit = FrameRates[index]; });
        AddSeparator();
        AddChoice("SHADOWS", About("SHADOWS"), OptionChoiceLists::OffHardSoft, 2,
                  [](int index) { Quality::Current.Shadows = Light::Edge(index); });
        AddChoice("SHADOW_DETAIL", About("SHADOW_DETAIL"), OptionChoiceLists::LowMediumHigh, 1,
                  [](int index) { Quality::Current.ShadowSize = ShadowSizes[index]; });
    }
};

/// Fills the list with the page's options and shows what the selected one is about.
class SampleOptions : public Component {
public:
    Panel Rows{nullptr};
    Ref<CutPicture> Picture;
    Ref<Text> Description;

private:
    void OnStarted() override {
        _page = Object()->Add<SamplePage>();
        _page->LoadAndApply();
        LanguageManager::OnLanguageChanged.Add(this, &SampleOptions::RefreshRows);
        for (const std::shared_ptr<GO_Option>& option : _page->Options()) PutRow(*option);
        EventSystem::Select(_rows[0]->ValueButton->Object());
        Watch::Add("options", this, &SampleOptions::Values);
    }

    void PutRow(GO_Option& option) {
        if (option.isSeparator()) return void(Rows.Group("Gap", {C, 0, 0, 0, 12}));
        const Ref<Selectable> control = option.isSlider() ? Ref<Selectable>(SliderRow(Rows, option.Key, "", 0, ""))
                                                          : Ref<Selectable>(ChoiceRow(Rows, option.Key, "", ""));
        _rows.push_back(std::make_shared<OptionRow>());
        _rows.back()->Bind(&option, control->Object()->Parent(), {this, &SampleOptions::ShowAbout},
                           {this, &SampleOptions::Keep});
    }

    void RefreshRows(game::Language) {
        for (const std::shared_ptr<OptionRow>& row : _rows) row->Refresh();
    }
    void ShowAbout(OptionRow& row) {
        game::UITextWriter::Set(Description->Object()->Get<game::LocalizedText>(), row.Option->Description(), "");
        Picture->Texture = row.Option->Preview()->Texture;
    }
    void Keep(OptionRow& row) { _page->Save(true); }

    Json Values() {
        Json values;
        for (const std::shared_ptr<OptionRow>& row : _rows) values.Set(row->Option->Key, row->Option->Value);
        return values;
    }

    Ref<SamplePage> _page;
    std::vector<std::shared_ptr<OptionRow>> _rows;
};

void PutTabs(const Panel& screen) {
    const Panel bar = screen.Group("Bar", {T, 0, 0, All, 108});
    bar.Plate("Back", {}, PlateLook{.Color = Ink.WithAlpha(0.86f), .Lean = 0});
    const Panel tabs = bar.Row("Tabs", {L, 68, 0, 1400, 76}, {.Spacing = 14});
    KeyHint::Put(tabs, {C, 0, 0, Fit, 40}, "TabLeft");
    for (const auto& [name, icon] : {std::pair("map", "map"),
                                     {"suits", "suit"},
                                     {"skills", "skills"},
                                     {"options", "options"},
                                     {"tutorials", "book"}})
        PutTab(tabs, name, icon, Say(Concat("tab/", name)))->SetOpen(std::string_view(name) == "options");
    KeyHint::Put(tabs, {C, 0, 0, Fit, 40}, "TabRight");
}

void PutPages(const Panel& screen) {
    const Panel pages = screen.Column("Pages", {L, 64, 40, 350, 620}, {.Spacing = 16});
    for (const auto& [name, icon] : {std::pair("game", "pad"),
                                     {"display", "display"},
                                     {"audio", "sound"},
                                     {"graphics", "picture"},
                                     {"controls", "mouse"}}) {
        const bool open = std::string_view(name) == "display";
        const Panel page = pages.Group(name, {C, 0, 0, 350, 76});
        if (open) page.Plate("Open", {}, Set);
        const Color color = open ? Ink : Glove.WithAlpha(0.75f);
        page.Icon("Icon", {L, 34, 0, 40, 40}, icon, color);
        page.Text("Name", {L, 92, 0, 240, 76}, Say(Concat("page/", name)), type::Label, {.Color = color});
    }
}

Routine Build() {
    co_await PutCityBehind();
    PreviewPicture = RenderTarget::Create(640, 360);
    PutCamera("preview camera", {-302.5f, 4.6f, -566}, 4, -4, PreviewPicture);
    NewObject("language")->Add<LanguageManager>();

    const Panel screen = Panel::Screen("Options", 0);
    screen.Veil(0.86f);
    PutCape(screen);
    PutTabs(screen);
    PutPages(screen);
    const Ref<SampleOptions> options = screen.Add<SampleOptions>();
    options->Rows = screen.Column("Rows", {L, 480, 40, 720, 760}, {.Spacing = 12, .Stretches = true});
    const Panel about = screen.Group("About", {});  // between the rows and the window's edge
    about.Rect()->SetPlace({.AnchorMin{0, 0.5f}, .AnchorMax{1, 0.5f}, .Position{583, -40}, .Size{-1294, 640}});
    options->Picture = about.Picture("Picture", {T, 10, 0, All, 240}, PreviewPicture);
    options->Description = about.Text("Words", {T, 8, 264, All, 360}, Say("option/RESOLUTION/about"), type::Small,
                                      {.Color = Glove.WithAlpha(0.85f), .Lines = 9, .Height = VerticalAlign::Top});
    PutPrompts(screen, std::vector<Prompt>{{"Confirm", Say("ui/choose")}, {"Back", Say("ui/back")}});
    co_return;
}

const GalleryScene Added{"Options", Build};

}  // namespace
}  // namespace content
