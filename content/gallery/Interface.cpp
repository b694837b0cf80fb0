// The interface: the look in play, and a panel that grows with its words.
#include "content/gallery/Backdrop.h"
#include "content/gallery/Gallery.h"
#include "content/interface/Pieces.h"
#include "content/texts/Texts.h"
#include "engine/core/Routine.h"
#include "engine/render/RenderTarget.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextField.h"
#include "game/language/LanguageManager.h"

namespace content {

using namespace engine;
using game::Language, game::LanguageManager;

namespace {

/// Shows the same screen in the next language every second: those that are hard in different ways.
class LanguageTour : public Component {
public:
    // Called without a check, so it has to be set right after the component is added. It fills an
    // empty screen and is called anew for each language.
    void (*Build)(const Panel& screen) = nullptr;

private:
    // German has long words, Thai and Japanese put no spaces between them, Arabic runs from right
    // to left, and Hindi joins its letters into clusters.
    static constexpr Language Languages[] = {Language::EN, Language::DE, Language::TH, Language::AR, Language::HI, Language::JA};

    void OnStarted() override { StartRoutine(Travel()); }

    Routine Travel() {
        for (size_t i = 0;; i = (i + 1) % std::size(Languages)) {
            // Before Build, because PutSubtitles asks for the current language while it builds.
            LanguageManager::SaveLanguage(Languages[i]);
            // There is no screen yet in the first round. Later the old one goes before the new one
            // is made, so the two don't lie over each other.
            if (_screen) DestroyNow(_screen);
            const Panel screen = Panel::Screen("Screen", 0);
            _screen = screen.Object();
            Build(screen);
            co_await RealSeconds(1);
        }
    }
    // Travel never ends by itself, so the language is put back here.
    void OnDestroyed() override { LanguageManager::SaveLanguage(_home); }

    // Read when the component is made, before Travel saves another one.
    Language _home = LanguageManager::LoadLanguage();
    Ref<SceneObject> _screen;
};

/// What the map shows of the city.
std::shared_ptr<RenderTarget> MapPicture;

// ---- in play ----

/// Where the city wants him. Outside of the window an arrow points there.
void PutMarker(const Panel& screen, const Spot& spot, std::string_view icon, bool outside) {
    const Panel marker = screen.Group("Marker", spot);
    if (outside) {
        // A group without size in the middle of the marker, as a pivot. The arrow sits 36 away
        // from it, so turning the group swings the arrow around the marker; turning the arrow
        // itself would leave it above. The quarter turn suits the right edge, where BuildHud puts
        // its outside marker.
        const Panel direction = marker.Group("Direction", {C, 0, 0, 0, 0});
        direction.Object()->SetLocalEulerAngles({0, 0, -90});
        direction.Icon("Arrow", {C, 0, -36, 20, 20}, "arrow", Gold, 3);
    }
    // Lies under the gold plate, which is 48 by 48, and so shows as a rim of 4 at the sides and 3
    // at top and bottom.
    marker.Plate("Rim", {C, 0, 0, 56, 54}, Glass);
    marker.Plate("Back", {C, 0, 0, 48, 48}, Gold);
    marker.Icon("Icon", {C, 0, 0, 36, 36}, icon, Ink);
    if (!outside) marker.Icon("Point", {C, 0, 38, 22, 22}, "down", Gold, 2.6f);
}

void PutBars(const Panel& screen) {
    const Panel bars = screen.Group("Bars", {TL, 48, 44, 500, 88});
    bars.Plate("Back", {TL, 8, 0, 474, 88}, Glass);
    bars.Icon("Sign", {L, 32, 0, 60, 60}, "sign");
    const Ref<content::Bar> health = bars.Bar("Health", {TL, 116, 20, 340, 26}, Magenta, 0.8f);
    health->FillAmount = 0.72f;
    health->LeavesTrail = true;
    bars.Bar("Energy", {TL, 111, 56, 340, 12})->FillAmount = 0.6f;
}

void PutQuest(const Panel& screen) {
    const Panel quest = screen.Group("Quest", {T, 0, 44, 480, 84});
    quest.Plate("Back", {}, Glass);
    quest.Text("Time", {L, 44, -4, 240, 76}, "01:24", type::Heading);
    quest.Text("Count", {R, 44, -4, 90, 76}, "3", type::Heading, {.Align = TextAlign::Right});
    quest.Icon("Kind", {R, 91, -4, 44, 44}, "fire", Gold);
    quest.Bar("Left", {B, -6, 0, 480, 8})->FillAmount = 0.47f;
}

void PutMinimap(const Panel& screen) {
    const Panel minimap = screen.Group("Minimap", {TR, 56, 44, 236, 236});
    // Needs MapPicture, which ShowHud creates before the tour starts.
    const Ref<CutPicture> map = minimap.Picture("Map", {C, 0, 0, 228, 228}, MapPicture);
    map->Lean = 0;
    // Half of 228. Together with no lean it cuts the square picture to a circle.
    map->Radius = 114;
    minimap.Ring("Rim", {}, 8, Ink.WithAlpha(0.9f));
    minimap.Icon("Goal", {C, 58, -62, 28, 28}, "pin", Gold, 3);
    minimap.Icon("Hospital", {C, -66, 34, 22, 22}, "cross", Glove, 3);
    minimap.Icon("You", {C, 0, 0, 36, 36}, "arrow", Magenta, 3);
    KeyHint::Put(minimap, {BL, -16, 0, Fit, 40}, "Map");
    const Panel heat = screen.Group("Heat", {TR, 76, 296, 196, 52});
    heat.Plate("Back", {C, 0, 0, 188, 52}, Glass);
    // Three places, 50 apart, at 28, 78 and 128. The first two are lit and the third is faint, for
    // a heat of two.
    for (int i = 0; i < 3; ++i)
        heat.Icon("Star", {L, 28 + float(i) * 50, 0, 40, 40}, "star", i < 2 ? Gold : Glove.WithAlpha(0.22f));
}

void PutControls(const Panel& screen) {
    // The height is exactly that of five rows of 60 with four gaps of 8: 300 + 32 = 332. A sixth
    // row needs 68 more.
    const Panel column = screen.Column("Controls", {BR, 48, 36, 166, 332}, {.Spacing = 8, .Lean = -Slope});
    // The input's name, which also finds the key to show, and the icon beside it.
    const std::pair<const char*, const char*> controls[] = {
        {"HeroMenu", "powers"}, {"Turbo", "turbo"}, {"Laser", "freeze"}, {"Lift", "lift"}, {"Hover", "hover"}};
    for (const auto& [input, icon] : controls) {
        const Panel row = column.Group(input, {C, 0, 0, 166, 60});
        row.Plate("Back", {}, Ink.WithAlpha(0.7f));
        row.Icon("Icon", {R, 20, 0, 36, 36}, icon);
        // Hints are as wide as their key, so each is centred in a group of fixed width. That way
        // they line up from row to row.
        KeyHint::Put(row.Group("Left", {L, 10, 0, 96, 60}), {C, 0, 0, Fit, 44}, input);
    }
}

void PutSubtitles(const Panel& screen) {
    // Two lines of 52 and a gap of 2 make the 106.
    const Panel subtitles = screen.Column("Subtitles", {B, 0, 40, 1100, 106}, {.Spacing = 2});
    // Gives plain words in the language of this moment. They don't follow a later change, which
    // does no harm as the tour builds the screen again for each language.
    const auto now = [](std::string_view key) { return Say(key)->ToShow(LanguageManager::CurrentLanguage()); };
    for (const std::string& words : {"<color=#B0B8CC>" + now("speaker/Female") + ":</color>  " + now("subtitle/sample/son"),
                                     now("subtitle/sample/hold_on")}) {
        // As wide as its words and 28 on either side, so the plate behind it fits any language.
        const Panel line = subtitles.Row("Line", {C, 0, 0, Fit, 52}, {.Padding = {28, 28}});
        line.Add<content::Plate>()->Color = Ink.WithAlpha(0.74f);
        line.Text("Words", {C, 0, 0, Fit, 52}, words, type::Body);
    }
}

// Has the signature that LanguageTour::Build asks for. Everything is put on the screen it is
// given, so it goes away with that screen.
void BuildHud(const Panel& screen) {
    PutMarker(screen, {C, 330, -120, 60, 60}, "fire", false);
    PutMarker(screen, {R, 15, 60, 60, 60}, "help", true);
    const Panel grab = screen.Group("Grab", {C, -210, 190, 120, 60});
    grab.Plate("Back", {L, 0, 0, 52, 52}, Ink.WithAlpha(0.86f));
    grab.Icon("Icon", {L, 8, 0, 36, 36}, "lift");
    KeyHint::Put(grab, {L, 58, 0, Fit, 40}, "Lift");
    PutBars(screen);
    PutQuest(screen);
    PutMinimap(screen);
    PutControls(screen);
    PutSubtitles(screen);
}

// ---- a panel that grows with its words ----

constexpr const char* ShortTask = "Bring three people down from the tower.";
// Ends in a colour tag, so the growing text has markup to deal with too.
constexpr const char* LongTask =
    "Bring three people down from the tower before the fire reaches the ninth floor. Two of them can't walk: carry "
    "them one by one, and put them down where the ambulance waits. <color=yellow>+1,200 credits</color>";

/// After two seconds all its texts say more.
class Growing : public Component {
public:
    // ShowPanel fills this and Names while it builds the panel, well before Grow uses them.
    Ref<Text> Task;
    std::vector<Ref<Text>> Names;

private:
    void OnStarted() override { StartRoutine(Grow()); }
    Routine Grow() {
        // Gives the panel time to be laid out with the short texts, so that it really has to grow
        // afterwards.
        co_await RealSeconds(2);
        Task->Set(LongTask);
        // Adds to what is there: "fire" becomes "fire, and more of it". It runs only once, so the
        // names don't go on growing.
        for (const Ref<Text>& name : Names) name->Set(name->Get() + ", and more of it");
    }
};

Ref<TextField> PutTextField(const Panel& panel, std::string_view hint) {
    const Panel field(panel.Plate("Code", {C, 0, 0, 0, 72}, Quiet)->Object());
    const Ref<TextField> input = field.Add<TextField>();
    input->Label = field.Text("Label", {C, 40, 0, All, 60}, "", type::Label);
    // In the same place and size as the label, so the hint stands where the typed words will.
    input->Placeholder = field.Text("Hint", {C, 40, 0, All, 60}, hint, type::Label, {.Color = Glove.WithAlpha(0.4f)});
    // A child of the label, so its place is counted from the label and not from the field.
    input->Caret = Panel(Ref<SceneObject>(input->Label->Object())).Plate("Caret", {C, 0, 0, 3, 40}, Gold);
    return input;
}

Ref<ScrollView> PutList(const Panel& panel, std::vector<Ref<Text>>& names) {
    const Panel window = panel.Group("List", {C, 0, 0, 0, 330});
    window.Add<Mask>()->Lean = Slope;
    const Ref<Image> ground = window.Add<Image>();
    ground->Color = Transparent;
    // The image can't be seen, but it catches the pointer in the gaps between the rows as well.
    ground->StopsPointers = true;
    // As high as its rows: eight of 64 and seven gaps of 8 make 568. The window shows 330 of them,
    // which leaves 238 to scroll.
    const Panel content =
        window.Column("Content", {T, 0, 0, All, Fit}, {.Spacing = 8, .Stretches = true, .Lean = Slope});
    for (const char* icon : {"fire", "help", "flag", "bat", "cross", "meteor", "swim", "plane"}) {
        const Panel row(PutTile(content, icon, {C, 0, 0, 0, 64})->Object());
        row.Icon("Icon", {L, 30, 0, 36, 36}, icon, Gold);
        // Handed back through names, so that Growing can lengthen it later.
        names.push_back(row.Text("Name", {L, 86, 0, 400, 60}, icon, type::Label));
    }
    const Ref<ScrollView> list = window.Add<ScrollView>();
    list->Content = content.Rect();
    list->Lean = Slope;
    return list;
}

Routine ShowPanel() {
    const Panel screen = Panel::Screen("Panel", 0);
    screen.Plate("Back", {}, PlateLook{.Color = Color::Hex(0x3A4A6B), .Lean = 0});
    // Fits its columns, which in turn fit their texts. So a longer task makes the column and the
    // box higher, without any code that resizes them.
    const Panel box =
        screen.Row("Box", {C, 0, 0, Fit, Fit}, {.Padding = {110, 110, 50, 50}, .Spacing = 50, .Across = 1});
    box.Add<content::Plate>()->Color = Slate;
    PutCape(box);

    const Panel left =
        box.Column("Left", {C, 0, 0, 660, Fit}, {.Spacing = 16, .Across = 0, .Stretches = true, .Lean = Slope});
    left.Text("Title", {C, 0, 0, Fit, Fit}, "Objective", type::Heading);
    // Sits on the box, since it changes texts in both columns.
    const Ref<Growing> growing = box.Add<Growing>();
    growing->Task =
        left.Text("Task", {C, 0, 0, Fit, Fit}, ShortTask, type::Body, {.Color = Glove.WithAlpha(0.85f), .Lines = 9});
    SliderRow(left, "Brightness", "Brightness", 0.4f, "0.80");
    PutTextField(left, "Your code")->Set("FLY-2024");
    const Panel faded = left.Row("Faded", {C, 0, 0, 0, 80}, {.Spacing = 16});
    // Fades both buttons as one. They are 322 wide with a gap of 16, which fills the column's 660.
    faded.Add<CanvasGroup>()->Alpha = 0.4f;
    PutButton(faded, "Cancel", {C, 0, 0, 322, 80}, "Cancel");
    PutButton(faded, "Okay", {C, 0, 0, 322, 80}, "Okay", "check");

    const Panel right =
        box.Column("Right", {C, 0, 0, 560, Fit}, {.Spacing = 16, .Across = 0, .Stretches = true, .Lean = Slope});
    right.Text("Title", {C, 0, 0, Fit, Fit}, "Incidents", type::Heading);
    PutList(right, growing->Names);
    const Panel grid = right.Group("Grid", {C, 0, 0, 0, Fit});
    // Four cells and three gaps take 442 of the 560. The six icons make two rows, so this also
    // shows one that isn't full.
    grid.Add<GridLayout>()->Set({.Cell = {100, 100}, .Spacing = {14, 14}, .Columns = 4, .Lean = Slope});
    for (const char* icon : {"bolt", "fist", "laser", "freeze", "lift", "hover"})
        Panel(PutTile(grid, icon, {})->Object()).Icon("Icon", {C, 0, 0, 56, 56}, icon);
    // The body awaits nothing, so this is what makes it a coroutine and lets it return a Routine.
    co_return;
}

Routine ShowHud() {
    co_await PutCityBehind();
    // Kept outside of the function because BuildHud is a plain function and can only reach it
    // there. It has to exist before the camera draws into it and before the first minimap shows
    // it.
    MapPicture = RenderTarget::Create(256, 256);
    PutCamera("map camera", {-520, 500, -420}, 52, 90, MapPicture)->FieldOfView = 30;
    NewObject("tour")->Add<LanguageTour>()->Build = BuildHud;
    co_return;
}

const GalleryScene Scenes[] = {{"Hud", ShowHud}, {"Panel", ShowPanel}};

}  // namespace
}  // namespace content
