// Cards that explain how something is done: one over the held game, and all of them on a page of the pause menu.
#include "content/Offered.h"
#include "content/interface/Arrives.h"
#include "content/interface/Icons.h"
#include "content/interface/Pieces.h"
#include "content/interface/Screens.h"
#include "content/interface/pause/PauseMenu.h"
#include "content/previews/Previews.h"
#include "content/texts/Texts.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Text.h"
#include "engine/input/Script.h"
#include "engine/ui/ScrollView.h"
#include "game/foundation/Controls.h"
#include "game/language/LanguageManager.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/tutorial/Cards.h"
#include "game/tutorial/InstructionHolder.h"
#include "game/tutorial/InstructionPanel.h"
#include "game/tutorial/InstructionPanelManager.h"
#include "game/tutorial/TutorialMenuManager.h"

#include <algorithm>

namespace content {

using namespace engine;
namespace cards = game::cards;

namespace {

// ---- what stands on them ----

struct Lesson {
    // An empty Film leaves the card without a preview. Icon is a name for Icons::Get, where an
    // unknown one is reported and gives an empty picture.
    std::string_view Key, Film, Icon;  ///< The words stand under the same key, with dashes.
};
/// In the order in which they first come.
constexpr Lesson Lessons[] = {
    {cards::NoFlying, "no-flying", "hover"},
    {cards::Punch, "punch", "fist"},
    {cards::ChargedPunch, "charged-punch", "bolt"},
    {cards::Beam, "laser", "laser"},
    {cards::Fly, "fly", "arrow"},
    {cards::Turbo, "turbo", "turbo"},
    {cards::StayClose, "stay-close", "fire"},
    {cards::Calls, "calls", "phone"},
    {cards::People, "kind-grip", "hand"},
    {cards::Powers, "frost", "skills"},
    {cards::Catch, "catch", "help"},
    {cards::Violet, "violet", "warning"},
    {cards::MissedPrompt, "right-then", "target"},
};

// Turns the table into the asset that holds the cards. The entry keeps the key as it is, while the
// path of its words gets dashes: a key "two words" would find its title under "card/two-words" and
// its description under "card/two-words/text".
std::shared_ptr<DataAsset> MakeCards() {
    const auto holder = std::make_shared<game::InstructionHolder>();
    for (const Lesson& lesson : Lessons) {
        const auto card = std::make_shared<game::InstructionData>();
        std::string text = Concat("card/", lesson.Key);
        std::ranges::replace(text, ' ', '-');
        card->Name = lesson.Key;
        card->Title = Say(text);
        card->Description = Say(text + "/text");
        card->Icon = Icons::Get(lesson.Icon);
        if (!lesson.Film.empty()) card->PreviewVideo = Preview(lesson.Film);
        holder->entries.push_back({std::string(lesson.Key), card});
    }
    return holder;
}
const Offered Cards{game::InstructionHolder::AssetName, MakeCards};

/// `2 call card punch` shows one.
const struct Teacher : Referable {
    Teacher() {
        // The lambda keeps a reference to the lesson. That holds because Lessons lives as long as
        // the program; a list local to this constructor would be gone when the command runs.
        for (const Lesson& lesson : Lessons)
            Script::Offer(Concat("card ", lesson.Key),
                          {this, [&lesson] { game::InstructionPanelManager::Show(lesson.Key); }});
    }
} Teaches;

/// Names in braces are shown as the keys that do it: "{Attack} hits whoever stands before you."
class WordsWithKeys : public game::LocalizedGlyvex {
public:
    void RefreshText(game::Language language) override {
        // The base has to write the sentence anew first: once the keys are in, the braces are
        // gone, and a change of device could not be answered from the shown text. The tags give
        // the keys the gold of the palette.
        LocalizedGlyvex::RefreshText(language);
        const Ref<Text> words = Object()->Get<Text>();
        words->Set(KeyHint::Named(words->Get(), "<b><color=#FFC23D>", "</color></b>"));
        _device = Input::LastDevice();
        _labels = Input::LabelsOnPad();
    }

private:
    void OnLateFrame() override {
        if (Input::LastDevice() != _device || Input::LabelsOnPad() != _labels)
            RefreshText(game::LanguageManager::CurrentLanguage());
    }
    Device _device{};
    PadLabels _labels{};
};

// Starts empty; the sentence comes later through the component that is returned, which also fills
// in the keys.
Ref<game::LocalizedGlyvex> PutWords(const Panel& panel, const Spot& spot, int lines) {
    const Ref<Text> words = panel.Text("Words", spot, "", type::Body,
                                       {.Color = Glove.WithAlpha(0.9f), .Lines = lines, .Height = VerticalAlign::Top});
    return words->Object()->Add<WordsWithKeys>();
}

// ---- over the held game ----

Ref<game::InstructionPanel> MakeCard() {
    // Across the card, 40 of margin, 600 of film, 50 between and 560 of words make 1250 of 1320. A
    // wider film pushes the words to the right, so the card would have to grow with it.
    constexpr Vec2 Film{600, 338};
    const Panel card(NewTemplate("Card"));
    card.Add<RectTransform>()->SetPlace(Spot{C, 0, 0, 1320, 470}.ToPlace());
    const auto panel = card.Add<game::InstructionPanel>();
    panel->Panel = card.Add<CanvasGroup>();
    // At 4000 by 3000 around the middle of the card it reaches far beyond the card's edges, so a
    // press beside the card stops here as well.
    const Ref<Image> rest = card.Group("Rest", {C, 0, 0, 4000, 3000}).Add<Image>();  // whatever lies behind it waits
    rest->Color = Ink.WithAlpha(0.4f);
    rest->StopsPointers = true;
    card.Plate("Back", {}, Slate);
    PutCape(card);
    panel->PreviewVideoImage = card.Picture("Film", {L, 40, 0, Film.x, Film.y}, nullptr);
    const Panel words = card.Group("About", {L, 40 + Film.x + 50, 0, 560, Film.y});
    panel->Icon = words.Icon("Icon", {TL, 2, 5, 60, 60}, "book", Gold);
    panel->Title = Localized(words.Text("Name", {TL, 82, 0, 478, 70}, "", type::Heading));
    panel->Description = PutWords(words, {TL, 0, 84, 560, 160}, 4);
    panel->OkayButton = PutButton(words, "Okay", {BL, -6, 0, 300, 78}, Say("ui/okay"));
    panel->OkayButton->Shortcut = game::Controls::Back;
    card.Add<AudioSource>()->Resource = Resources::Load<Sound>("sounds/menu/note");
    return panel;
}

}  // namespace

void PutLessons() {
    const Panel screen = Panel::Screen("Cards", int(Order::Lessons));
    const auto manager = screen.Add<game::InstructionPanelManager>();
    manager->Parent = screen.Object();
    // One template for as long as the program runs, however often the lessons are put on a screen.
    static const Ref<game::InstructionPanel> card = MakeCard();
    manager->PanelPreset = card;
}

// ---- all of them ----

Ref<game::TutorialMenuManager> PutLessonsPage(const Panel& page) {
    // Fills the menu's fields with the parts it works on: at the left one row as a preset and the
    // column for the rows, at the right the film, words and button for a lesson.
    const auto menu = page.Add<game::TutorialMenuManager>();
    const bool isNarrow = IsNarrow();
    const float left = isNarrow ? 92 : 190, width = isNarrow ? 500 : 560;
    const Panel window = Arrives::Put(page, "List", {L, 0, 40, 880, 740});
    window.Add<Mask>();
    const Ref<Image> ground = window.Add<Image>();
    ground->Color = Transparent;
    // Unseen, but it takes the pointer in the gaps between the rows too.
    ground->StopsPointers = true;
    const Panel rows =
        window.Column("Rows", {T, 0, 0, All, Fit}, {.Padding = {left, 0}, .Spacing = 8, .Across = 0, .Lean = Slope});
    // Menu and ScrollView share this rectangle. Its height fits its rows, so the length to scroll
    // follows their number.
    menu->Content = rows.Rect();
    menu->Scroll = window.Add<ScrollView>();
    menu->Scroll->Content = rows.Rect();
    menu->Scroll->Lean = Slope;

    const Panel row = rows.Group("Row", {TL, 0, 0, width, 66});
    row.Add<LayoutElement>()->Set({.Preferred = {width, 66}});
    const auto entry = row.Add<game::TutorialEntry>();
    entry->Background = row.Add<Tile>();
    entry->Title = Localized(row.Text("Name", {L, 36, 0, width - 80, 60}, "", type::Label));
    entry->Button = MakeButton(row);
    row.Add<LooksAt>()->OnChosenAgain = {menu, &game::TutorialMenuManager::OnViewClick};
    menu->EntryPreset = entry;

    // The .f makes the choice a float: a whole number picked at run time may not be narrowed
    // within braces. Under R it counts from the right edge inward.
    const Panel about = Arrives::Put(page, "About", {R, isNarrow ? 60.f : 96, 40, 760, 740}, 0.08f);
    menu->PreviewContainer = about.Object();
    menu->PreviewVideoImage = about.Picture("Film", {TL, 0, 0, 720, 405}, nullptr);
    menu->DescriptionText = PutWords(about, {TL, 4, 440, 700, 130}, 3);
    menu->ViewButton = PutButton(about, "Show", {TL, -14, 590, 420, 78}, Say("card/show"), "play");
    return menu;
}

}  // namespace content
