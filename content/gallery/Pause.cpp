// The menu for which the game stops, over the running city: Escape opens it, Tab the powers. What it shows is made up;
// how it looks and moves isn't.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/hero/HeroLooks.h"
#include "content/interface/Arrives.h"
#include "content/interface/HeldPicture.h"
#include "content/interface/HeroStage.h"
#include "content/interface/Pictures.h"
#include "content/interface/Screens.h"
#include "content/interface/TabBar.h"
#include "content/interface/hud/Hud.h"
#include "content/interface/hud/Markers.h"
#include "content/interface/hud/OnMap.h"
#include "content/scenes/game/GameScene.h"
#include "content/texts/Texts.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/ui/Painter.h"
#include "game/foundation/Controls.h"
#include "game/foundation/control/InputManager.h"
#include "game/hero/VyrnController.h"
#include "game/hero/skills/SkillData.h"
#include "game/hero/suits/SuitData.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/MinimapRenderer.h"
#include "game/language/LanguageManager.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/pause/PauseMenuManager.h"

namespace content {

using namespace engine;
namespace Controls = game::Controls;

namespace {

using Sentence = std::shared_ptr<game::Sentence>;
constexpr WordsLook Quiet2{.Color = Glove.WithAlpha(Soft)};

// Shows a sentence through the LocalizedGlyvex on the text's object, which is added at the first
// call. Later calls replace the sentence on that same component, so a text can be told something
// new as often as needed.
void Tell(const Ref<Text>& text, const Sentence& sentence) {
    text->Object()->GetOrAdd<game::LocalizedGlyvex>()->SetSentence(sentence);
}

// ---- what pages have in common ----

/// Three bands of light behind the hero.
void PutLight(const Panel& page) {
    // The bands meet without a gap: the middle one covers -130 to 130, the outer ones go on from
    // there to 310 on either side. Only the first entry has to spell out the tuple; the others
    // take its type.
    for (const auto& [x, width, alpha] : {std::tuple(-220.f, 180.f, 0.08f), {0.f, 260.f, 0.17f}, {220.f, 180.f, 0.08f}})
        page.Plate("Light", {C, x, 0, width, All}, {.Color = Glove.WithAlpha(alpha), .Fade = {1, 1, 1, 0.5f}});
}

/// A price with its coin.
Ref<Text> PutPrice(const Panel& panel, const Spot& spot) {
    // The number is returned, not the row. Callers who want to hide the price have to switch off
    // the text's parent, or the coin would remain.
    const Panel row = panel.Row("Price", spot, {.Spacing = 16});
    row.Icon("Coin", {C, 0, 0, 44, 44}, "credit", Gold);
    return row.Text("Credits", {C, 0, 0, Fit, 64}, "", type::Heading);
}

// ---- the first screen ----

Panel PutPauseScreen(const Panel& menu, std::vector<Ref<Button>>& lines) {
    // Builds the first screen and hands its menu lines back through the vector, since the
    // component that they will act on wires them later, in PutMenu.
    const Panel screen = menu.Group("Pause", {});
    screen.Plate("Shade", {L, -160, 0, 1150, All}, {.Color = Ink.WithAlpha(0.92f), .Fade = {1, 0, 1, 1}});
    PutCape(screen);
    // SamplePause finds this group and "Lower" by name in every paused frame to move them while
    // the menu fades in, so both names must stay as they are.
    const Panel middle = screen.Group("Center", {L, 150, -10, 900, 620});
    middle.Text("Words", {TL, 4, 0, Fit, 44}, Say("pause/waits"), type::Label, Quiet2);
    const Panel list = Menu(middle, {TL, 0, 62, 900, 560});
    for (const char* key : {"pause/resume", "tab/map", "tab/suits", "tab/skills", "tab/options", "ui/to_menu"})
        lines.push_back(MenuLine(list, key, Say(key)));

    // The place given here is where the movement in SamplePause::OnFrame ends; change both
    // together.
    const Panel lower = screen.Group("Lower", {BR, 64, 120, 600, 400});
    lower.Plate("Back", {}, Glass);
    lower.Text("Now", {TL, 76, 32, 300, 36}, Say("pause/now"), type::Small, {.Color = Gold});
    lower.Text("Title", {TL, 70, 66, 480, 64}, Say("objective/sample"), type::Heading);
    lower.Text("Task", {TL, 58, 132, 480, 70}, Say("objective/sample/text"), type::Small,
               {.Color = Glove.WithAlpha(0.85f), .Lines = 2, .Height = VerticalAlign::Top});
    lower.Bar("Done", {TL, 54, 216, 474, 10})->FillAmount = 0.4f;
    lower.Icon("People", {BL, 46, 52, 56, 56}, "cheer");
    lower.Text("Reputation", {BL, 126, 78, 260, 44}, Say("pause/reputation"), type::Small, Quiet2);
    lower.Text("Points", {BR, 64, 74, 160, 52}, "+340", type::Label, {.Align = TextAlign::Right});
    lower.Bar("Liked", {BL, 120, 54, 404, 12})->FillAmount = 0.67f;
    return screen;
}

// ---- the map ----

/// A button that shows whether something is on.
void PutSwitch(const Panel& row, const char* icon, bool on) {
    // The icon's name also names the object. The colours are swapped when it is on: a dark icon on
    // the bright plate.
    const Panel button(row.Plate(icon, {C, 0, 0, 84, 84}, on ? Set : Quiet)->Object());
    button.Icon("Icon", {C, 0, 0, 46, 46}, icon, on ? Ink : Glove);
    MakeButton(button);
}

/// The city in blue ink, and the hour at its lower edge.
Ref<RawImage> PutMapPage(const Panel& page) {
    // Returns the empty image that the HUD is to fill with its map; PutMenu stores it as the HUD's
    // MapMenu.
    const Ref<RawImage> map = page.Group("Map", {}).Add<RawImage>();
    map->StopsPointers = true;
    const Panel hour = Arrives::Put(page, "Hour", {BL, 64, 40, 640, 108}, 0.1f, {0, -90});
    hour.Plate("Back", {}, Glass);
    const Panel row = hour.Row("Row", {}, {.Padding = {34, 30}, .Spacing = 12});
    row.Text("Time", {C, 0, 0, 130, 84}, "15:20", type::Heading);
    const Panel way = row.Group("Way", {C, 0, 0, 220, 84});
    // Invisible, but it gives the slider a surface of 220 by 84, where the bar itself is only 12
    // high.
    way.Add<Image>()->Color = Transparent;
    const Ref<Slider> slider = way.Add<Slider>();
    slider->Fill = way.Bar("Fill", {C, 0, 0, All, 12});
    slider->Handle = way.Ring("Handle", {L, 0, 0, 30, 30}, Ring::Disc)->Object()->Get<RectTransform>();
    // With the pivot in the middle, the centre of the disc and not its edge marks the value.
    slider->Handle->SetPivot(Vec2(0.5f));
    // Agrees with the time beside it: 0.64 of 24 hours is 15.36, about 15:20.
    slider->SetValue(0.64f);
    row.Group("Gap", {C, 0, 0, 6, 10});
    PutSwitch(row, "clock", true);
    PutSwitch(row, "rain", false);
    return map;
}

// ---- suits ----

class SuitsPage : public Component {
public:
    static void Put(const Panel& page, const Ref<HeroStage>& stage);

private:
    // Listens only while the page is on, so a selection made on another page changes nothing here.
    void OnEnabled() override { EventSystem::OnSelected.Add(this, &SuitsPage::Follow); }
    void OnDisabled() override { EventSystem::OnSelected.Remove(this, &SuitsPage::Follow); }
    // The selection event brings no argument, so the selected object is compared with each tile;
    // selecting something other than a tile leaves the shown suit as it is.
    void Follow() {
        for (size_t i = 0; i < _tiles.size(); ++i)
            if (_tiles[i]->Object() == EventSystem::Selected().Raw()) Choose(int(i));
    }
    void PutTileOf(const Panel& grid, int suit);
    void Choose(int suit);

    // One index serves for all: _suits[i], _tiles[i] and the suit number given to the stage mean
    // the same suit.
    std::vector<std::shared_ptr<game::SuitData>> _suits = MakeSuits();
    std::vector<Ref<Button>> _tiles;
    Ref<HeroStage> _stage;
    Ref<Text> _name, _about, _price;
    Ref<Button> _wear, _buy, _try, _reward;
};

// Must be called with rising numbers from 0, because the tile is appended and its position is
// later read as the suit's number. It also needs _stage, for the portrait.
void SuitsPage::PutTileOf(const Panel& grid, int suit) {
    // The qualified name picks the asset's plain name for the object; the unqualified Name is the
    // sentence that Choose shows.
    const game::SuitData& data = *_suits[size_t(suit)];
    const Panel tile(PutTile(grid, data.DataAsset::Name, {})->Object());
    tile.Picture("Portrait", {C, 0, 0, All, All}, _stage->Portrait(suit))->Material = Painter::MaterialOf("CutFigure");
    // The first suit stands for the one being worn, so it alone gets the disc and the check mark.
    if (suit == 0) tile.Ring("Worn", {TL, 26, 14, 46, 46}, Ring::Disc);
    if (suit == 0) tile.Icon("Check", {TL, 36, 24, 26, 26}, "check", Ink);
    if (data.CustomUnlock) tile.Icon("Lock", {TL, 30, 16, 40, 40}, "lock", Glove);
    if (data.IsPurchasable()) tile.Icon("Coin", {TL, 30, 16, 38, 38}, "credit", Gold);
    _tiles.push_back(tile.Object()->Get<Button>());
}

// The stage is set before the tiles are made, since they ask it for portraits, and Choose comes
// last, since it writes to every text and button on the page.
void SuitsPage::Put(const Panel& page, const Ref<HeroStage>& stage) {
    const Ref<SuitsPage> suits = page.Add<SuitsPage>();
    suits->_stage = stage;
    const Panel list = Arrives::Put(page, "Suits", {L, 92, 50, 560, 668});
    const Panel grid = list.Group("Grid", {});
    // Three rows of 212 with two gaps of 16 make exactly the 668 that the list is high.
    grid.Add<GridLayout>()->Set({.Cell = {208, 212}, .Spacing = {16, 16}, .Columns = 2, .Lean = Slope});
    for (int i = 0; i < int(suits->_suits.size()); ++i) suits->PutTileOf(grid, i);

    const Panel about = Arrives::Put(page, "About", {R, 64, 40, 500, 640}, 0.08f);
    suits->_name =
        about.Text("Name", {TL, 0, 0, 500, 220}, "", type::Title, {.Lines = 2, .Height = VerticalAlign::Bottom});
    suits->_about = about.Text("Words", {TL, 0, 236, 480, 140}, "", type::Body,
                               {.Color = Glove.WithAlpha(0.85f), .Lines = 3, .Height = VerticalAlign::Top});
    suits->_price = PutPrice(about, {TL, 0, 388, Fit, 64});
    // Buy, Wear and Reward lie on the same spot, 472 down; Choose switches each on or off by the
    // suit's own flags.
    suits->_buy = PutButton(about, "Buy", {TL, 0, 472, 480, 78}, Say("ui/buy"));
    suits->_try = PutButton(about, "Try", {TL, -15, 562, 480, 78}, Say("suit/try"), "video");
    suits->_wear = PutButton(about, "Wear", {TL, 0, 472, 480, 78}, Say("suit/wear"));
    suits->_reward = PutButton(about, "Reward", {TL, 0, 472, 480, 78}, Say("suit/reward"), "lock");
    suits->Choose(0);
}

// Brings the whole page in line with one suit: the figure on the stage, the texts, the price and
// the buttons. Everything is set each time, so nothing of the suit shown before is left.
void SuitsPage::Choose(int suit) {
    const game::SuitData& data = *_suits[size_t(suit)];
    _stage->Wear(suit);
    Tell(_name, data.Name);
    Tell(_about, data.Description);
    _price->Set(Concat(data.Credits));
    // The parent is the row from PutPrice, so the coin goes with the number.
    _price->Object()->Parent()->SetActive(data.IsPurchasable());
    _buy->Object()->SetActive(data.IsPurchasable());
    _try->Object()->SetActive(data.TryUsingAds);
    _wear->Object()->SetActive(data.UnlockByDefault);
    // Suit 0 is already worn: its button is shown but can't be pressed.
    _wear->Interactable = suit != 0;
    _reward->Object()->SetActive(data.CustomUnlock);
}

// ---- skills ----

/// What is learned is white, what could be next gold.
void ShowSteps(const Panel& steps, int level, int count) {
    // With level 2 of 4, steps 0 and 1 are white, step 2 is gold, step 3 is faint and the fifth is
    // hidden. When everything is learned no gold is seen, since the step after the last is
    // switched off.
    for (size_t i = 0; i < steps.Object()->Children().size(); ++i) {
        SceneObject* step = steps.Object()->Children()[i];
        step->SetActive(int(i) < count);
        step->Get<Plate>()->Color = int(i) < level ? Glove : int(i) == level ? Gold : Glove.WithAlpha(0.2f);
    }
}

// Always makes five steps; ShowSteps hides those that a skill doesn't have. That way one row on
// the right can serve skills of different lengths, up to five levels.
Panel PutSteps(const Panel& panel, const Spot& spot, float width) {
    const Panel steps = panel.Row("Steps", spot, {.Spacing = 6});
    for (int i = 0; i < 5; ++i) steps.Plate("Step", {C, 0, 0, width, spot.Height}, Glove);
    return steps;
}

class SkillsPage : public Component {
public:
    static void Put(const Panel& page);

private:
    // What one tile stands for, kept together so that Follow can pass it to Choose whole.
    struct Place {
        Ref<Button> Tile;
        std::shared_ptr<game::SkillData> Skill;
        int Level;
    };
    void OnEnabled() override { EventSystem::OnSelected.Add(this, &SkillsPage::Follow); }
    void OnDisabled() override { EventSystem::OnSelected.Remove(this, &SkillsPage::Follow); }
    void Follow() {
        for (const Place& place : _places)
            if (place.Tile->Object() == EventSystem::Selected().Raw()) Choose(place);
    }
    void PutGroup(const Panel& list, const game::SkillGroupData& group);
    void Choose(const Place& place);

    std::vector<std::shared_ptr<game::SkillGroupData>> _groups = MakeSkillGroups();
    std::vector<Place> _places;
    Ref<Text> _name, _about, _price;
    // Empty until Put has made the row; Choose must not run before that.
    Panel _steps{nullptr};
};

void SkillsPage::PutGroup(const Panel& list, const game::SkillGroupData& group) {
    // Made-up levels for all groups in one run. The index is the number of tiles made so far, so
    // the second group goes on where the first stopped, and the groups together may hold nine
    // skills at most.
    constexpr int Learned[] = {3, 2, 3, 1, 2, 0, 0, 1, 0};
    const Panel box = list.Group("Group", {C, 0, 0, 640, 150});
    box.Text("Title", {TL, 24, 0, Fit, 38}, group.GroupTitle, type::Small, Quiet2);
    const Panel row = box.Row("Skills", {BL, 0, 0, Fit, 104}, {.Spacing = 8});
    for (const auto& skill : group.Skills) {
        const int level = Learned[_places.size()];
        const Ref<Button> button = PutTile(row, skill->Name, {C, 0, 0, 98, 104});
        const Panel tile(button->Object());
        // The named icon only serves to create the image; the skill's own sprite replaces it at
        // once.
        tile.Icon("Icon", {T, 4, 18, 50, 50}, "skills", Glove.WithAlpha(level ? 1 : 0.45f))->Sprite = skill->Icon;
        // The width makes every row of visible steps 66 wide with its gaps of 6: three levels give
        // steps of 18, and 3 * 18 + 2 * 6 = 66.
        const Panel steps = PutSteps(tile, {B, -5, 14, Fit, 8}, 72.f / float(skill->LevelCount()) - 6);
        ShowSteps(steps, level, skill->LevelCount());
        _places.push_back({button, skill, level});
    }
}

// Tiles first, details second, first choice last: Choose needs both the entries in _places and the
// texts on the right.
void SkillsPage::Put(const Panel& page) {
    const Ref<SkillsPage> skills = page.Add<SkillsPage>();
    const Panel list = Arrives::Put(page, "Skills", {L, 92, 50, 700, 690});
    const Panel column = list.Column("Groups", {}, {.Spacing = 26, .Across = 0, .Lean = Slope});
    for (const auto& group : skills->_groups) skills->PutGroup(column, *group);

    const Panel about = Arrives::Put(page, "About", {R, 64, 50, 500, 700}, 0.08f);
    about.Picture("Film", {TL, -8, 0, 470, 262}, Pictures::Get("cover2"));
    skills->_name = about.Text("Name", {TL, 0, 290, 500, 66}, "", type::Heading);
    skills->_steps = PutSteps(about, {TL, 0, 368, Fit, 14}, 60);
    skills->_about = about.Text("Words", {TL, 0, 400, 480, 90}, "", type::Body,
                                {.Color = Glove.WithAlpha(0.85f), .Lines = 2, .Height = VerticalAlign::Top});
    skills->_price = PutPrice(about, {TL, 0, 512, Fit, 64});
    // Choose fetches this component with Get to set its tail before it calls Tell, which would
    // otherwise be the one to add it. So it has to be there before the first choice.
    skills->_about->Object()->GetOrAdd<game::LocalizedGlyvex>();
    PutButton(about, "Upgrade", {TL, -14, 600, 480, 78}, Say("skill/upgrade"), "skills");
    // Needs at least one skill in the groups, as front() of an empty vector is undefined.
    skills->Choose(skills->_places.front());
}

void SkillsPage::Choose(const Place& place) {
    // Describes the next level, or the last one when all are learned: level 0 of 3 shows step 1,
    // level 3 of 3 shows step 3 and not a fourth.
    const auto step = place.Skill->GetStep(std::min(place.Level + 1, place.Skill->LevelCount()));
    Tell(_name, place.Skill->Title);
    // Written even when the step has no tail, so that the yellow words of the skill chosen before
    // don't stay behind the new sentence.
    _about->Object()->Get<game::LocalizedGlyvex>()->tail =
        step.Tail.empty() ? "" : Concat(" <color=yellow>", step.Tail, "</color>");
    Tell(_about, step.Description);
    _price->Set(Concat(step.Cost));
    ShowSteps(_steps, place.Level, place.Skill->LevelCount());
}

// ---- options ----

/// Rows in the middle, the open page at the left, and what the selected row does at the right.
class OptionsPage : public Component {
public:
    static void Put(const Panel& page);

private:
    void OnEnabled() override { EventSystem::OnSelected.Add(this, &OptionsPage::Follow); }
    void OnDisabled() override { EventSystem::OnSelected.Remove(this, &OptionsPage::Follow); }
    // Builds the key of the explanation from the row's own: MASTER_VOLUME leads to
    // "option/MASTER_VOLUME/about". Selecting something that isn't a row leaves the words as they
    // are.
    void Follow() {
        for (const auto& [row, key] : _rows)
            if (row->Object() == EventSystem::Selected().Raw()) Tell(_about, Say(Concat("option/", key, "/about")));
    }
    // The keys are bare pointers and aren't copied, so they must outlive the page; the literals in
    // Put do.
    std::vector<std::pair<Ref<Selectable>, const char*>> _rows;
    Ref<Text> _about;
};

void OptionsPage::Put(const Panel& page) {
    // clang-format off
    const Panel pages = Arrives::Put(page, "Pages", {L, 92, 40, 330, 560}).Column("List", {}, {.Spacing = 14, .Across = 0, .Lean = Slope});
    for (const auto& [name, icon] : {std::pair("game", "pad"), {"display", "display"}, {"audio", "sound"}, {"graphics", "picture"}, {"controls", "mouse"}}) {
        // The display page is the one shown as open; its dark words and icon need the bright plate
        // that only it gets.
        const bool open = std::string_view(name) == "display";
        const Panel one = pages.Group(name, {C, 0, 0, 290, 76});
        if (open) one.Plate("Open", {}, Set);
        const Color color = open ? Ink : Glove.WithAlpha(0.75f);
        one.Icon("Icon", {L, 28, 0, 40, 40}, icon, color);
        one.Text("Name", {L, 84, 0, 190, 76}, Say(Concat("page/", name)), type::Label, {.Color = color});
    }
    // clang-format on
    const Ref<OptionsPage> options = page.Add<OptionsPage>();
    const Panel rows = Arrives::Put(page, "Rows", {L, 450, 40, 700, 640}, 0.05f)
                           .Column("List", {}, {.Spacing = 12, .Stretches = true, .Lean = Slope});
    // Both helpers make a row and note it with its key in one go; a row made without them would
    // have no explanation at the right.
    const auto choice = [&](const char* key, const Words& value) {
        options->_rows.emplace_back(ChoiceRow(rows, key, Say(Concat("option/", key)), value), key);
    };
    const auto slider = [&](const char* key, float share, const char* value) {
        options->_rows.emplace_back(SliderRow(rows, key, Say(Concat("option/", key)), share, value), key);
    };
    choice("TEXT_LANGUAGE", "English");
    slider("MASTER_VOLUME", 0.8f, "80 %");
    slider("SENSITIVITY", 0.4f, "1.0");
    rows.Group("Gap", {C, 0, 0, 0, 12});
    slider("RESOLUTION", 0.65f, "65 %");
    choice("FRAME_RATE", "60");
    choice("SHADOWS", Say("choice/Soft"));
    choice("SHADOW_DETAIL", Say("choice/High"));

    const Panel rest = Arrives::Put(page, "Rest", {}, 0.1f);  // of the window's width, but not more than it needs
    // The anchors span the parent's width and the size takes 1290 off it: a parent 1920 wide
    // leaves 630. With the pivot in the middle, the panel runs from 1225 to 65 short of the right
    // edge, clear of the rows, which end at 1150.
    rest.Rect()->SetPlace({.AnchorMin{0, 0.5f}, .AnchorMax{1, 0.5f}, .Position{580, -40}, .Size{-1290, 640}});
    const Panel about = rest.Row("Row", {}, {.Stretches = true}).Group("About", {});
    // This holds the upper limit: the outer panel grows with the window, while the column inside
    // asks for 660 at most and can shrink to 200.
    about.Add<LayoutElement>()->Set({.Least = {200, 640}, .Preferred = {660, 640}});
    about.Picture("Picture", {T, 10, 0, All, 260}, Pictures::Get("free"));
    options->_about = about.Text("Words", {T, 8, 280, All, 300}, "", type::Body,
                                 {.Color = Glove.WithAlpha(0.85f), .Lines = 6, .Height = VerticalAlign::Top});
}

// ---- powers ----

/// What he can do with his eyes: names at the left, and what the selected one does at the right.
class BeamList : public Component {
public:
    // Builds the list and its preview, then switches the whole off; a click on a line in PutPowers
    // switches it on. The object's name "Beams" is used by SamplePause::Open to find it.
    static Panel Put(const Panel& screen) {
        const Panel list = screen.Group("Beams", {});
        const Ref<BeamList> beams = list.Add<BeamList>();
        const Panel left = Arrives::Put(list, "List", {L, 150, -20, 700, 620}, 0, {-90, 0});
        left.Text("Kind", {TL, 4, 0, Fit, 44}, Say("power/beam"), type::Label, Quiet2);
        const Panel lines = Menu(left, {TL, 0, 62, 700, 560});
        // The lines are made in the order of the skills, so one index serves for both in the loop
        // below and in Follow.
        for (const auto& skill : beams->_skills)
            beams->_lines.push_back(MenuLine(lines, skill->Name, skill->Title, type::Heading, "laser"));
        // MenuLine was given "laser" for every line just so that there is an "Icon" child; here
        // each gets its skill's own sprite.
        for (size_t i = 0; i < beams->_lines.size(); ++i)
            beams->_lines[i]->Object()->Find("Icon")->Get<Image>()->Sprite = beams->_skills[i]->Icon;

        const Panel right = Arrives::Put(list, "Preview", {BR, 64, 120, 720, 640}, 0.05f, {0, -100});
        right.Plate("Back", {}, Glass);
        right.Picture("Film", {TL, 66, 30, 600, 330}, Pictures::Get("cover3"));
        beams->_name = right.Text("Name", {TL, 62, 386, 580, 64}, "", type::Heading);
        beams->_about = right.Text("Words", {TL, 52, 454, 580, 46}, "", type::Body, {.Color = Glove.WithAlpha(0.85f)});
        // Refers to the first line, so the group must hold at least one skill.
        PutButton(right, "Wear", {BL, 40, 36, 600, 78}, Say("ui/choose"), "check")->SelectInstead = beams->_lines[0];
        list.Object()->SetActive(false);
        return list;
    }

private:
    void OnEnabled() override { EventSystem::OnSelected.Add(this, &BeamList::Follow); }
    void OnDisabled() override { EventSystem::OnSelected.Remove(this, &BeamList::Follow); }
    // Tells the name and the description of the selected line's skill; a selection outside the
    // list, such as the button in the preview, leaves them standing.
    void Follow() {
        for (size_t i = 0; i < _lines.size(); ++i) {
            if (_lines[i]->Object() != EventSystem::Selected().Raw()) continue;
            Tell(_name, _skills[i]->Title);
            // The description is that of the first level, so every skill here needs at least one.
            Tell(_about, _skills[i]->Levels[0].Description);
        }
    }

    // Takes the third group, so there must be three. The vector is copied, and its shared pointers
    // keep the skills alive after the temporary groups are gone.
    std::vector<std::shared_ptr<game::SkillData>> _skills = MakeSkillGroups()[2]->Skills;
    std::vector<Ref<Button>> _lines;
    Ref<Text> _name, _about;
};

/// Two large lines and the side that he is on. A line's list opens beside it.
Panel PutPowers(const Panel& menu) {
    const Panel screen = menu.Group("Powers", {});
    screen.Plate("Shade", {L, -160, 0, 1250, All}, {.Color = Ink.WithAlpha(0.92f), .Fade = {1, 0, 1, 1}});
    PutCape(screen);
    // Made before the lines, because their click handlers capture it.
    const Panel beams = BeamList::Put(screen);
    const Panel lines = Menu(Arrives::Put(screen, "Lines", {L, 150, -40, 700, 560}, 0, {-90, 0}), {});
    for (const auto& [kind, power, icon] :
         {std::tuple("power/beam", "skill/frost", "freeze"), {"power/grip", "power/surprise", "shuffle"}}) {
        const Panel line = lines.Row(kind, {C, 0, 0, Fit, 168}, {.Spacing = 40});
        line.Icon("Icon", {C, 0, 0, 92, 92}, icon);
        const Panel words = line.Column("Words", {C, 0, 0, Fit, 110}, {.Across = 0});
        words.Text("Kind", {C, 0, 0, Fit, 40}, Say(kind), type::Small, {.Color = Glove.WithAlpha(0.85f)});
        words.Text("Power", {C, 0, 0, Fit, 66}, Say(power), type::Heading);
        line.Add<Image>()->Color = Transparent;
        const Ref<CapeSeat> seat = line.Add<CapeSeat>();
        seat->FromWindowEdge = true;
        seat->Right = 70;
        // The parent of the menu is the arriving panel "Lines", so the lines vanish together with
        // it and the list takes their place. Open undoes both when the powers are shown again.
        MakeButton(line)->OnClick.Wire(line.Object().Raw(), [lines, beams] {
            lines.Object()->Parent()->SetActive(false);
            beams.Object()->SetActive(true);
        });
    }
    const Panel sides = lines.Row("Side", {C, 0, 0, Fit, 84}, {.Spacing = 4});
    for (const auto& [name, icon, on] : {std::tuple("power/good", "shield", true), {"power/evil", "horns", false}}) {
        const Panel side = sides.Row(name, {C, 0, 0, Fit, 84}, {.Padding = {40, 44}, .Spacing = 16});
        const Ref<Plate> plate = side.Add<Plate>();
        plate->Color = on ? Glove : Glove.WithAlpha(0.1f);
        plate->Opens = true;
        side.Icon("Icon", {C, 0, 0, 42, 42}, icon, on ? Ink : Glove);
        side.Text("Name", {C, 0, 0, Fit, 84}, Say(name), type::Label, {.Color = on ? Ink : Glove});
        MakeButton(side);
    }
    return screen;
}

// ---- the menu ----

/// Opens and closes as the game's own class does.
class SamplePause : public Component {
public:
    // The numbers carry meaning. From 0 on they are indices into Pages, the tabs and the header
    // names; below 0 are the screens without tabs. Open tests the sign to tell the two kinds
    // apart.
    enum Screen : int8_t { Powers = -2, First = -1, Map, Suits, Skills, Options };

    // The panels and the Refs below are empty at first; PutMenu has to fill them all before the
    // first frame in which a key could call Open.
    Panel Menu{nullptr}, FirstScreen{nullptr}, PowersScreen{nullptr}, General{nullptr}, Hero{nullptr};
    std::vector<Panel> Pages;
    Ref<HeldPicture> Game;
    Ref<HeroStage> Stage;
    Ref<TabBar> Tabs;
    Ref<Text> Credits;

    // Shows one screen and hides the rest, pausing the game first if it runs. Every part is set
    // anew on each call, so it can be called from any screen for any other.
    void Open(Screen screen) {
        // Only on the way in from play: Pause sets the menu's alpha to 0, and going from tab to
        // tab must not fade the whole menu again.
        if (!_paused) Pause(true);
        // Compared before _screen is overwritten: from Map (0) to Suits (1) the side is 1, back
        // again it is -1. It is set before the panels below are switched on. Stepping round from
        // Options to Map also counts as going back.
        Arrives::Side = screen < _screen ? -1 : 1;
        _screen = screen;
        FirstScreen.Object()->SetActive(screen == First);
        PowersScreen.Object()->SetActive(screen == Powers);
        // Puts the powers back to their two lines, in case the list of beams was open when the
        // menu was left.
        PowersScreen.Object()->Find("Lines")->SetActive(true);
        PowersScreen.Object()->Find("Beams")->SetActive(false);
        General.Object()->SetActive(screen >= 0);
        const bool showsHero = screen == Suits || screen == Skills;
        Hero.Object()->SetActive(showsHero);
        // The credits sit in a row with their coin; its parent object is what has to go.
        Credits->Object()->Parent()->SetActive(showsHero);
        Stage->Show(screen == Skills ? HeroStage::View::Near : HeroStage::View::Whole);
        // For the negative screens no index matches, so every page is switched off and every tab
        // looks unselected.
        for (int i = 0; i < int(Pages.size()); ++i) {
            Pages[size_t(i)].Object()->SetActive(i == screen);
            // The tab's own image is the ground and its first child the icon; the two swap black
            // and white when selected.
            const Ref<SceneObject> tab(Tabs->Tabs[size_t(i)]->Object());
            tab->Get<Image>()->Color = i == screen ? White : Black.WithAlpha(0.9f);
            tab->Children()[0]->Get<Image>()->Color = i == screen ? Black.WithAlpha(0.9f) : White;
        }
        _map->isInMapView = screen == Map;
        // The rest is about the header of the tabs, and a negative number must not reach the array
        // of names.
        if (screen < 0) return;
        constexpr const char* Names[] = {"tab/map", "tab/suits", "tab/skills", "tab/options"};
        Tell(Tabs->Header, Say(Names[screen]));
        // Starts the header's own fade and slide again at each change of tab; OnFrame brings it
        // back up.
        Tabs->Header->Object()->Get<CanvasGroup>()->Alpha = 0;
    }
    // Does everything that separates play from menu, in both directions. It doesn't choose a
    // screen; that is left to Open.
    void Pause(bool pause) {
        _paused = pause;
        // From here on scaled time stands still, which is why Rise counts in unscaled time.
        Time::Scale = pause ? 0 : 1;
        Input::SetInPlay(!pause);
        game::GameplayHUD::HideGameplayUI(pause);
        const Ref<CanvasGroup> group = Menu.Object()->Get<CanvasGroup>();
        // Zero in both directions: on opening it is where the fade begins, on closing it hides the
        // menu at once. The screens themselves stay switched on, so the next line must also take
        // the pointers from them.
        group->Alpha = 0;
        group->BlocksPointers = group->Interactable = pause;
        pause ? Game->Hold() : Game->Release();
        game::MinimapRenderer::SwitchMiniMode(!pause);
        // Leaves nothing selected when play goes on.
        if (!pause) EventSystem::Select(nullptr);
    }

private:
    // Open writes to _map each time, so it is made here, before anything can open the menu.
    void OnCreated() override {
        _map = Object()->Add<game::PauseMenuManager>();
        game::InputManager::Input()->PointFor(_map);
    }
    // The three keys work in play as well and are tested first; each returns, so one frame does
    // one thing. The Pause key closes any screen, while the HeroMenu key closes only the powers
    // and otherwise goes to them. The animation below runs only while paused.
    void OnFrame() override {
        if (Input::WasPressed(Controls::Map)) return Open(Map);
        if (Input::WasPressed(Controls::Pause)) return _paused ? Pause(false) : Open(First);
        if (Input::WasPressed(Controls::HeroMenu)) return _paused && _screen == Powers ? Pause(false) : Open(Powers);
        if (!_paused) return;
        // The two presses cancel each other out when both come in the same frame.
        const int step = Input::WasPressed(Controls::TabRight) - Input::WasPressed(Controls::TabLeft);
        // The number of pages is added because % keeps the sign in C++: from Map, one to the left
        // is (0 - 1 + 4) % 4 = 3, Options, and not -1, which is the first screen.
        if (step && _screen >= 0) Open(Screen((_screen + step + int(Pages.size())) % int(Pages.size())));
        Rise(*Menu.Object()->Get<CanvasGroup>());
        const Ref<CanvasGroup> header = Tabs->Header->Object()->Get<CanvasGroup>();
        Rise(*header);
        // Tied to the header's alpha: it starts 60 to the left and arrives as it becomes opaque.
        Tabs->Header->Object()->Get<RectTransform>()->SetAnchoredPosition({-60 * (1 - header->Alpha), 0});
        const float a = Menu.Object()->Get<CanvasGroup>()->Alpha;
        // Shrinks from 1.2 to full size as the menu fades in.
        FirstScreen.Object()->Find("Center")->SetLocalScale(1.2f - 0.2f * a);
        // Rises from 20 to 120, the place that PutPauseScreen gave it.
        FirstScreen.Object()->Find("Lower")->Get<RectTransform>()->SetAnchoredPosition({-64, 20 + 100 * a});
    }
    // Covers a share of the remaining way in each frame: at 60 frames per second a tenth, so 0.5
    // becomes 0.55. The clamp keeps a frame longer than a sixth of a second from overshooting 1.
    static void Rise(CanvasGroup& group) { group.Alpha = Lerp(group.Alpha, 1, Clamp01(6 * Time::UnscaledDelta())); }

    Ref<game::PauseMenuManager> _map;
    bool _paused = false;
    Screen _screen = First;
};

// Builds the whole menu over a finished HUD and wires it up. Things are made in the order in which
// they need each other: the stage before the suits that ask it for portraits, the pages and tabs
// before the clicks that open them.
void PutMenu(game::GameplayHUD& hud) {
    const Panel game = Panel::Screen("Held game", int(Order::StopsPlay));
    // A screen of its own, apart from the held picture: the fade on this group must not touch the
    // picture of the game behind it.
    const Panel menu = Panel::Screen("Pause menu", int(Order::Pause));
    menu.Add<CanvasGroup>()->Alpha = 0;
    const Ref<SamplePause> pause = NewObject("pause")->Add<SamplePause>();
    pause->Menu = menu;
    pause->Game = game.Group("Picture", {}).Add<HeldPicture>();
    std::vector<Ref<Button>> lines;
    pause->FirstScreen = PutPauseScreen(menu, lines);
    pause->PowersScreen = PutPowers(menu);

    const Panel general = pause->General = menu.Group("General", {});
    general.Plate("Veil", {}, PlateLook{.Color = Ink.WithAlpha(0.62f), .Lean = 0});
    pause->Hero = general.Group("Hero", {C, -30, 0, 860, All});
    // Made before the stage, so that the bands lie behind the figure.
    PutLight(pause->Hero);
    pause->Stage = HeroStage::Put(pause->Hero);
    PutCape(general);
    // Same order as the Screen values, as is that of the tabs below; Open uses one index for both.
    for (const char* name : {"map", "suits", "skills", "options"}) pause->Pages.push_back(general.Group(name, {}));
    pause->Tabs = TabBar::Put(general);
    for (const auto& [name, icon] :
         {std::pair("map", "map"), {"suits", "suit"}, {"skills", "skills"}, {"options", "options"}})
        pause->Tabs->Add(name, icon);
    pause->Credits = PutPrice(general, {TR, 64, 22, Fit, 64});
    pause->Credits->Set("12480");
    hud.MapMenu = PutMapPage(pause->Pages[SamplePause::Map]);
    SuitsPage::Put(pause->Pages[SamplePause::Suits], pause->Stage);
    SkillsPage::Put(pause->Pages[SamplePause::Skills]);
    OptionsPage::Put(pause->Pages[SamplePause::Options]);

    for (int i = 0; i < 4; ++i) {
        const auto open = [pause, i] { pause->Open(SamplePause::Screen(i)); };
        pause->Tabs->Tabs[size_t(i)]->OnClick.Wire(pause.Raw(), open);
        lines[size_t(i) + 1]->OnClick.Wire(pause.Raw(), open);
    }
    lines[0]->OnClick.Wire(pause.Raw(), [pause] { pause->Pause(false); });
    const Panel hints = menu.Group("Hints", {});
    PutCape(hints);
    // Goes straight back to the game from whichever screen is open, not to the screen before.
    PutBackPrompt(hints)->OnClick.Wire(pause.Raw(), [pause] { pause->Pause(false); });
    // Switched off only after everything has been built and wired; Open turns on what is needed.
    for (const Panel& screen : {pause->FirstScreen, pause->PowersScreen, general}) screen.Object()->SetActive(false);
}

// The menu takes the HUD as an argument, so PutHud runs first. The map of the city and the marks
// on it come after the city has been awaited.
Routine Build() {
    AddSession();
    AddSky();
    NewObject("language")->Add<game::LanguageManager>();
    AddCamera(AddHero({150, 60, -560}));
    co_await AddCity();
    PutMenu(*PutHud());
    PutMapOfCity();
    // Three sample places for the map; each name serves both as the object's name and as its icon.
    for (const auto& [icon, place] :
         {std::pair("fire", Vec3(330, 0, 220)), {"bat", {-200, 0, 420}}, {"flag", {-420, 0, 60}}}) {
        const Ref<SceneObject> object = NewObject(icon);
        object->SetPosition(place);
        PutOnMap(object, icon);
    }
}

const GalleryScene Added{"Pause", Build};

}  // namespace
}  // namespace content
