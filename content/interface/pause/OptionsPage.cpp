// Pages at the left, the rows of the open one beside them, and at the right what the selected row does.
#include "content/Offered.h"
#include "content/interface/Arrives.h"
#include "content/interface/CapeFocus.h"
#include "content/interface/LanguageList.h"
#include "content/interface/Pictures.h"
#include "content/interface/Pieces.h"
#include "content/interface/pause/PauseMenu.h"
#include "content/texts/Texts.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "engine/input/Input.h"
#include "engine/input/Script.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "game/foundation/Controls.h"
#include "game/language/LanguageSelectorScreen.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/GenericUIComponent.h"
#include "game/session/message/MessageBoxData.h"
#include "game/session/message/MessageBoxInstance.h"
#include "game/settings/GO_AudioSettings.h"
#include "game/settings/GO_ControlSettings.h"
#include "game/settings/GO_DisplaySettings.h"
#include "game/settings/GO_GameSettings.h"
#include "game/settings/GO_GraphicsSettings.h"
#include "game/settings/GameOptionsManager.h"

namespace content {

using namespace engine;
using game::GO_AudioSettings, game::GO_ControlSettings, game::GO_DisplaySettings, game::GO_GameSettings,
    game::GO_GraphicsSettings, game::GameOptionsManager, game::OptionChoice;

namespace {

// ---- what options are called ----

using About = std::shared_ptr<game::GO_OptionText>;

/// "SHADOWS" is "option/SHADOWS" in the texts, "option/SHADOWS/about" what it does, and the picture "options/SHADOWS"
/// shows it.
About Tell(const game::OptionKey& option) {
    const auto text = std::make_shared<game::GO_OptionText>();
    text->Label = Say(Concat("option/", option.Key));
    const std::string about = Concat("option/", option.Key, "/about");
    // English decides for all languages whether there is something to tell: a key missing there
    // leaves the Description null, even if another language has it.
    if (!TextFile::Of(game::Language::EN).Find(about).empty()) text->Description = Say(about);
    const std::string picture = Concat("options/", option.Key);
    if (Pictures::Has(picture)) text->Preview = std::make_shared<Sprite>(Sprite{.Texture = Pictures::Get(picture)});
    return text;
}
/// It is kept like the others, and nobody sees it: nothing in the game answers to it.
About Hide() {
    const auto text = std::make_shared<game::GO_OptionText>();
    text->Skip = true;
    return text;
}

// Name has one overload for each kind of page, and put in PutOptionsPage picks it by the type. A
// new option needs its line here, or it gets no text.
void Name(GO_GameSettings& page) {
    page.Subtitles = Tell(page.SUBTITLES);
    page.SubtitleSize = Tell(page.SUBTITLE_SIZE_KEY);
    page.SubtitleLanguage = Tell(page.SUBTITLE_LANGUAGE);
    page.GameTextLanguage = Tell(page.TEXT_LANGUAGE);
    page.BloodGore = Tell(page.BLOOD_GORE);
    page.Difficulty = Tell(page.DIFFICULTY);
    page.FieldOfView = Tell(page.FOV);
}
void Name(GO_DisplaySettings& page) {
    page.Preset = Tell({"COLOURS"});
    page.Brightness = Tell(page.BRIGHTNESS);
    page.Contrast = Tell(page.CONTRAST);
    page.Saturation = Tell(page.SATURATION);
    page.Sharpness = Tell(page.SHARPNESS);
    page.Resolution = Tell(page.RESOLUTION);
    page.Upscaler = Tell(page.UPSCALER);
    page.FrameRate = Tell(page.FRAME_RATE);
}
void Name(GO_AudioSettings& page) {
    page.MasterVolume = Tell(page.MASTER_VOLUME);
    page.SpeakerMode = Tell(page.SPEAKER_MODE);
    page.SFXVolume = Tell(page.SFX_VOLUME);
    page.MusicVolume = Tell(page.MUSIC_VOLUME);
}
void Name(GO_ControlSettings& page) {
    page.HudSize = Tell(page.HUD_SIZE);
    page.ControlSize = Tell(page.CONTROL_SIZE);
    page.ControlsOpacity = Tell(page.CONTROLS_OPACITY);
    page.Sensitivity = Tell(page.SENSITIVITY);
}
void Name(GO_GraphicsSettings& page) {
    page.Preset = Tell(page.PRESET);
    page.TextureQuality = Tell(page.TEXTURE_QUALITY);
    page.InteriorMapping = Tell(page.INTERIOR_MAPPING);
    page.Shadows = Tell(page.SHADOWS);
    page.ShadowResolution = Tell(page.SHADOW_RESOLUTION);
    page.ShadowDistance = Tell(page.SHADOW_DISTANCE);
    page.LevelOfDetail = Tell(page.LOD);
    page.LODUpdateRate = Tell(page.LOD_UPDATE_RATE);
    page.DrawDistance = Tell(page.DRAW_DISTANCE);
    page.AntiAliasing = Tell(page.ANTI_ALIASING);
    page.MotionBlur = Tell(page.MOTION_BLUR);
    // The presets still carry it, with 0 in all four columns, so choosing any of them sets it to
    // 0.
    page.AmbientOcclusion = Hide();
    page.DepthOfField = Tell(page.DEPTH_OF_FIELD);
    page.Bloom = Tell(page.BLOOM);
    page.PopulationDensity = Tell(page.POPULATION_DENSITY);
    page.VehicleDensity = Tell(page.VEHICLE_DENSITY);
    page.InteriorPopulation = Tell(page.INTERIOR_POPULATION);
    page.DynamicCloud = Tell(page.DYNAMIC_CLOUD);
    page.WaterQuality = Tell(page.WATER_QUALITY);
    page.DestructionQuality = Tell(page.DESTRUCTION_QUALITY);
}

// ---- qualities ----

/// A column for each preset. Medium is what the game looks like on a machine without a graphics card.
std::shared_ptr<game::GO_GraphicsPreset> MakePresets() {
    using Page = GO_GraphicsSettings;
    // The place in this list is the number ApplyPreset gets, and also the column in the table:
    // High is 2, and LOD {0, 1, 3, 4} gives it 3.
    static constexpr OptionChoice Labels[] = {OptionChoice::Low, OptionChoice::Medium, OptionChoice::High,
                                              OptionChoice::Ultra};
    // The width follows Labels. A fifth label would still compile with four values in a row, and
    // the missing one would be 0.
    struct Row {
        game::OptionKey Option;
        float Values[std::size(Labels)];
    };
    // clang-format off
    constexpr Row Rows[] = {
        {Page::TEXTURE_QUALITY,     {2, 2, 2, 3}},
        {Page::INTERIOR_MAPPING,    {0, 1, 1, 1}},
        {Page::SHADOWS,             {1, 2, 2, 2}},
        {Page::SHADOW_RESOLUTION,   {0, 2, 2, 3}},
        {Page::SHADOW_DISTANCE,     {1, 4, 4, 4}},
        {Page::LOD,                 {0, 1, 3, 4}},
        {Page::LOD_UPDATE_RATE,     {0, 1, 1, 2}},
        {Page::DRAW_DISTANCE,       {3, 3, 3, 3}},
        {Page::ANTI_ALIASING,       {0, 1, 2, 2}},
        {Page::MOTION_BLUR,         {0, 0, 0, 0.2f}},
        {Page::AMBIENT_OCCLUSION,   {0, 0, 0, 0}},
        {Page::DEPTH_OF_FIELD,      {0, 1, 1, 1}},
        {Page::BLOOM,               {0, 0, 1, 1}},
        {Page::POPULATION_DENSITY,  {0, 1, 2, 3}},
        {Page::VEHICLE_DENSITY,     {0, 1, 2, 3}},
        {Page::INTERIOR_POPULATION, {0, 1, 1, 1}},
        {Page::DYNAMIC_CLOUD,       {1, 2, 2, 2}},
        {Page::WATER_QUALITY,       {0, 1, 1, 1}},
        {Page::DESTRUCTION_QUALITY, {0, 1, 1, 1}},
    };
    // clang-format on
    const auto asset = std::make_shared<game::GO_GraphicsPreset>();
    // The table is written by rows and kept by columns: for i = 1 this gathers Medium, with 4 for
    // SHADOW_DISTANCE, 1 for LOD and 3 for DRAW_DISTANCE. Each value goes in together with the key
    // of its option.
    for (size_t i = 0; i < std::size(Labels); ++i) {
        game::GO_GraphicsPreset::Preset& preset = asset->Presets.emplace_back();
        preset.Label = Labels[i];
        for (const Row& row : Rows) preset.Values.push_back({row.Option.Key, row.Values[i]});
    }
    return asset;
}

// ---- the forms of rows ----

constexpr float RowsWidth = 700, RowsHeight = 700;

/// A list that scrolls; rows hang below the first child of its first child.
Ref<SceneObject> MakeContainer() {
    const Panel root(NewTemplate("Page of options"));
    root.Add<RectTransform>()->SetPlace(Spot{}.ToPlace());
    // The tree must stay root, Window, Rows: a child put in before the Window or before the Rows
    // would become the first, and the rows of options would hang in it.
    const Panel window = root.Group("Window", {});
    window.Add<Mask>()->Lean = Slope;
    const Ref<Image> ground = window.Add<Image>();
    // It can't be seen but takes the pointer, so that the list can also be pulled in the gaps
    // between rows.
    ground->Color = Transparent;
    ground->StopsPointers = true;
    const Panel rows = window.Column("Rows", {T, 0, 0, All, Fit}, {.Spacing = 12, .Stretches = true, .Lean = Slope});
    const Ref<ScrollView> list = window.Add<ScrollView>();
    list->Content = rows.Rect();
    list->Lean = Slope;
    return root.Object();
}

// Row makers want a panel to build in. Each call gives a new one, so no form shares its parent
// with another.
Panel Workshop() {
    const Panel shop(NewTemplate("Rows of options"));
    shop.Add<RectTransform>();
    return shop;
}

// Between two rows it adds to the spacing of the list: 12 + 14 + 12 = 38 units instead of 12. The
// column stretches its width of 0.
Ref<SceneObject> MakeGap() { return Workshop().Group("Gap", {C, 0, 0, 0, 14}).Object(); }

/// The resolution stands on another page, and who looks for it here is led there.
Ref<SceneObject> MakeShortcut() {
    const Ref<Button> row = ChoiceRow(Workshop(), "To the resolution", Say("option/RESOLUTION"), Say("page/display"));
    row->Object()->Find("Less")->SetActive(false);  // it leads on, and is no choice
    // ChoiceRow returns the button inside the row, but the form is the whole row, its parent.
    // MakeForms does the same for choices and sliders.
    return row->Object()->Parent();
}

Ref<SceneObject> MakeLanguages() { return LanguageListTemplate()->Object(); }

// The keys here are those PutOptionsPage asks for, as in {"options", "slider", 0}, where the 0
// picks the one form behind the key. A changed key must change in both places.
std::vector<game::PrefabHolder::Container> MakeForms() {
    return {{"page", {MakeContainer()}},
            {"choice", {ChoiceRow(Workshop(), "Choice", "", "")->Object()->Parent()}},
            {"slider", {SliderRow(Workshop(), "Slider", "", 0, "")->Object()->Parent()}},
            {"gap", {MakeGap()}},
            {"shortcut", {MakeShortcut()}},
            {"languages", {MakeLanguages()}}};
}

const Category<game::PrefabHolder> Forms{"options", MakeForms};

// ---- the page ----

/// The open page is white, and its rows show all the time: going back leads from them to the list of pages, and from
/// there out. Who comes here finds the last page open, and the keys in it.
class ShowsOpenPage : public Component {
public:
    Ref<GameOptionsManager> Options;
    std::vector<Ref<Button>> Buttons;
    Delegate<void()> Leave;

private:
    void OnEnabled() override { _isDue = true; }
    void OnStarted() override {
        // Clicking the button of a page that is already shown moves the keys to its rows. LooksAt
        // calls this, but not for the click by which it shows the page.
        for (const Ref<Button>& button : Buttons)
            button->Object()->Get<LooksAt>()->OnChosenAgain = {this, &ShowsOpenPage::GoToRows};
    }
    void OnLateFrame() override {
        if (std::exchange(_isDue, false)) {
            // CurrentTab may be below 0 while no page has been open; then page 0 opens, the
            // game's. From here on the tab is used as an index into Buttons without a further
            // test.
            Options->OpenTab(std::max(0, Options->CurrentTab()));
            CapeFocus::ComeBackTo(Buttons[size_t(Options->CurrentTab())]->Object());  // from the rows, not to the first
            // Must follow OpenTab, which brings the rows that are searched here.
            GoToRows();
        } else if (!Options->isTabOpened() && Buttons[0]->IsReachable()) {
            // The game closes its tab by itself, and here that is noticed. The branch above keeps
            // the opening frame out of this, when no tab may be open yet, and IsReachable keeps it
            // quiet while the list can't be used.
            GoBack();
        }
        const Ref<SceneObject> selected = EventSystem::Selected();
        // Until this line it holds the value of the last late frame, and GoBack learns from it
        // where the keys were before the page closed.
        _isAtList = false;
        for (int i = 0; i < int(Buttons.size()); ++i) {
            const Ref<SceneObject> button(Buttons[size_t(i)]->Object());
            // White marks the open page only while the keys are elsewhere: on button 2 with page 2
            // open none is white, and once they go to the rows, button 2 is.
            const bool isAtIt = selected == button, isWhite = i == Options->CurrentTab() && !isAtIt;
            _isAtList |= isAtIt;
            const auto parts = button->Children();
            parts[0]->SetActive(isWhite);
            parts[1]->Get<Image>()->Color = parts[2]->Get<Text>()->Color = isWhite ? Ink : Glove.WithAlpha(0.75f);
        }
    }
    /// The game has closed the page.
    void GoBack() {
        // Back in the rows goes up one step: the page is opened again and its button selected.
        // Back in the list, or a page closed without the key, leaves the options altogether.
        const bool isByKey = Input::WasPressed(game::Controls::Back);
        if (_isAtList || !isByKey) return Leave();
        // CurrentTab must still name the page that was just closed, or another one would open.
        Options->OpenTab(Options->CurrentTab());
        EventSystem::Select(Buttons[size_t(Options->CurrentTab())]->Object());
    }
    void GoToRows() {
        // A row may hand its selection on to another part by SelectInstead. A page without buttons
        // leaves the selection where it is.
        const Ref<Button> first = Options->GameOptionsContainer->FirstInChildren<Button>();
        if (first)
            EventSystem::Select((first->SelectInstead ? first->SelectInstead : Ref<Selectable>(first))->Object());
    }
    bool _isDue = false, _isAtList = false;
};

// ShowsOpenPage reaches the plate, the icon and the name by their places 0, 1 and 2, so nothing
// may be put before or between them.
Ref<Button> PutPageButton(const Panel& list, const char* name, const char* icon) {
    const Panel one = list.Group(name, {C, 0, 0, 290, 76});
    one.Add<Image>()->Color = Transparent;
    one.Plate("Open", {}, Set);
    one.Icon("Icon", {L, 28, 0, 40, 40}, icon);
    one.Text("Name", {L, 84, 0, 190, 76}, Say(Concat("page/", name)), type::Label);
    const Ref<Button> button = MakeButton(one);
    // LooksAt clicks the button when it is selected, so otherwise each step through the list would
    // sound like a press.
    one.Object()->Get<game::GenericUIComponent>()->PlaySfx = false;  // it is only looked at
    one.Add<LooksAt>();
    return button;
}

void PutAbout(const Panel& page, GameOptionsManager& options) {
    const Panel rest = Arrives::Put(page, "Rest", {}, 0.1f);  // of the window's width, but not more than it needs
    // Anchored to both sides, so its width is the window's less 1290: 630 units of 1920, or 310 of
    // 1600.
    rest.Rect()->SetPlace({.AnchorMin{0, 0.5f}, .AnchorMax{1, 0.5f}, .Position{580, -40}, .Size{-1290, 640}});
    const Panel about = rest.Row("Row", {}, {.Stretches = true})
                            .Column("About", {}, {.Padding = {.Above = 60}, .Spacing = 28, .Stretches = true});
    // In 630 units the column gets the 560 it prefers; in 310 it has to shrink, but not below 200.
    about.Add<LayoutElement>()->Set({.Least = {200, 640}, .Preferred = {560, 640}});
    options.PreviewContainer = about.Object();
    options.DescriptionText = about
                                  .Text("Words", {T, 8, 0, All, Fit}, Say("option/RESOLUTION/about"), type::Body,
                                        {.Color = Glove.WithAlpha(0.85f), .Lines = 8, .Height = VerticalAlign::Top})
                                  ->Object()
                                  ->Get<game::LocalizedGlyvex>();
    constexpr Vec2 Size{560, 315};
    const Panel place = about.Group("Place", {});
    place.Add<LayoutElement>()->Set({.Preferred = Size});
    place.Add<Mask>()->Lean = Slope;
    const Panel picture = place.Group("Picture", {});
    // The edge of the mask moves sideways by the slope times the height, so the picture is that
    // much wider than its place: a slope of 0.2 would give 0.2 * 315 = 63 units.
    picture.Rect()->SetPlace({.AnchorMin{0}, .AnchorMax{1}, .Size{Slope * Size.y, 0}});  // to the tips of the mask
    options.PreviewImage = picture.Add<CoveringImage>();
}

/// The open page as it was on the first day.
void AskToReset(const Ref<GameOptionsManager>& options) {
    const auto message = std::make_shared<game::MessageBoxData>();
    message->Title = Say("options/reset");
    message->Content = Say("options/reset/text");
    const Ref<game::MessageBoxInstance> box = game::MessageBoxInstance::CreateMessageBox(message);
    if (!box) return;
    // The reset goes to the tab that is current when Okay is pressed. It must come before SaveAll,
    // or the values from before it would be the ones stored.
    box->OnOkayClick = {options.Raw(), [options] {
                            options->RevertCurrentTabToDefault();
                            options->SaveAll();
                        }};
}

/// Below the rows. Export and import show on the graphics page only.
void PutLowerButtons(const Panel& page, const Ref<GameOptionsManager>& options, GO_GraphicsSettings& graphics) {
    const float left = IsNarrow() ? 92 : 360;  // beside the prompts
    const Panel row = page.Row("Below rows", {BL, left, 36, Fit, 64}, {.Spacing = 12});
    PutButton(row, "Reset", {C, 0, 0, 260, 64}, Say("options/reset"))->OnClick.Wire(options.Raw(), [options] {
        AskToReset(options);
    });
    graphics.ExportButton = PutButton(row, "Export", {C, 0, 0, 300, 64}, Say("preset/export"));
    graphics.ImportButton = PutButton(row, "Import", {C, 0, 0, 300, 64}, Say("preset/import"));
}

}  // namespace

/// The options themselves are always there, so that they count from the first moment.
Ref<GameOptionsManager> PutOptionsPage(const Panel& page, Delegate<void()> leave) {
    const Ref<SceneObject> root = NewObject("Options");
    // Components wake when root is switched on near the end. Whatever the manager and its pages
    // need, such as texts, presets, buttons and forms, has to be set before that.
    root->SetActive(false);  // until all is named
    const Ref<GameOptionsManager> options = root->Add<GameOptionsManager>();
    // The pointer only carries the type, so that T can be deduced, and is never read; hence the
    // nulls below. The page becomes a child of root and sleeps with it.
    const auto put = [&]<class T>(const char* name, T*) {
        const Ref<T> made = NewObject(name, root)->Add<T>();
        Name(*made);
        return made;
    };
    put("Game", static_cast<GO_GameSettings*>(nullptr));
    put("Display", static_cast<GO_DisplaySettings*>(nullptr));
    put("Audio", static_cast<GO_AudioSettings*>(nullptr));
    put("Controls", static_cast<GO_ControlSettings*>(nullptr));
    const Ref<GO_GraphicsSettings> graphics = put("Graphics", static_cast<GO_GraphicsSettings*>(nullptr));
    graphics->PresetAsset = MakePresets();

    const Panel pages = Arrives::Put(page, "Pages", {L, 92, 40, 330, 560})
                            .Column("List", {}, {.Spacing = 14, .Across = 0, .Lean = Slope});
    // It sits on the page and not on root, so it is enabled when the page shows, while the options
    // themselves stay awake.
    const Ref<ShowsOpenPage> shows = page.Add<ShowsOpenPage>();
    shows->Options = options;
    shows->Leave = std::move(leave);
    // The place in this list is the number of the tab: ShowsOpenPage compares it with CurrentTab,
    // and the lines below give the buttons out by it. It differs from the order in which the
    // settings were made above, where Controls comes before Graphics.
    for (const auto& [name, icon] : {std::pair("game", "pad"),
                                     {"display", "display"},
                                     {"audio", "sound"},
                                     {"graphics", "picture"},
                                     {"controls", "mouse"}})
        shows->Buttons.push_back(PutPageButton(pages, name, icon));
    options->GameSettings = shows->Buttons[0];
    options->DisplaySettings = shows->Buttons[1];
    options->AudioSettings = shows->Buttons[2];
    options->GraphicsSettings = shows->Buttons[3];
    options->ControlSettings = shows->Buttons[4];

    const Panel rows = Arrives::Put(page, "Rows", {L, 450, 50, RowsWidth, RowsHeight}, 0.05f);
    // GoToRows takes the first button it finds in here, so nothing but the rows of the pages may
    // be put in.
    options->GameOptionsContainer = rows.Group("Pages", {}).Object();
    options->Container_Template = {"options", "page", 0};
    options->Button_Template = {"options", "choice", 0};
    options->Slider_Template = {"options", "slider", 0};
    options->Separator_Template = {"options", "gap", 0};
    options->Resolution_Template = {"options", "shortcut", 0};
    options->LanguageSelector = {"options", "languages", 0};
    PutAbout(page, *options);
    PutLowerButtons(page, options, *graphics);
    root->SetActive(true);
    // Lets a script choose a quality by name: the one for i = 2 applies High. The action holds the
    // graphics page and its own copy of i, because it runs long after the loop.
    for (int i = 0; i < graphics->PresetAsset->Count(); ++i)
        Script::Offer(Concat("quality ", engine::EnumName((*graphics->PresetAsset)[i]->Label)),
                      {graphics.Raw(), [graphics, i] { graphics->ApplyPreset(i); }});
    return options;
}

}  // namespace content
