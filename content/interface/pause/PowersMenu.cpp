// What he does with his eyes and with people, and the side that he is on. A line's list opens in its place.
#include "content/interface/Arrives.h"
#include "content/interface/Pictures.h"
#include "content/interface/Pieces.h"
#include "content/interface/pause/PauseMenu.h"
#include "content/previews/Previews.h"
#include "content/texts/Texts.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/GenericUIComponent.h"
#include "game/pause/VyrnMenuManager.h"
#include "game/session/catalogue/VyrnInteractionData.h"
#include "game/session/catalogue/VyrnProjectile.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/progress/ProgressStore.h"

namespace content {

using namespace engine;

namespace {

/// The game changes the icon; the name beside it follows. What he hasn't learned yet is dim.
class NamesPower : public Component {
public:
    // Icon and Name have to be set before the first late frame, since they are used there without
    // asking.
    Ref<Image> Icon;
    Ref<game::LocalizedText> Name;
    bool IsBeam = false;  ///< Else something that he does with people.

private:
    // Forgetting the sprite makes the next frame look the name up again even if the icon is the
    // same, so a power learned while this was closed is no longer dim when it opens.
    void OnEnabled() override { _shown = nullptr; }
    void OnLateFrame() override {
        const bool isLookedAt = EventSystem::Selected() == Ref<SceneObject>(Object());
        // A known power is opaque, an unknown one has 0.45, and 0.8 while it is selected, so that
        // its name can be read then. This runs before the early return below, because the
        // selection moves without the icon changing.
        Icon->Color.a = Name->Object()->Get<Text>()->Color.a = _isKnown ? 1 : isLookedAt ? 0.8f : 0.45f;
        // The exchange stores the new sprite and gives back the old one, so the search below runs
        // only after a change. _isKnown therefore holds until the sprite changes or the component
        // is enabled again.
        if (std::exchange(_shown, Icon->Sprite) == Icon->Sprite) return;
        const game::VyrnResource& all = *game::VyrnResource::Data();
        _isKnown = true;
        // The parameter is auto so that one search serves projectiles and interactions alike.
        // Empty places are skipped, and the search goes on after a hit: if two powers share a
        // sprite, the later one gives the name.
        const auto take = [&](const auto& list) {
            for (const auto& power : list) {
                if (!power || power->Icon != Icon->Sprite) continue;
                Name->SetSentence(power->Name);
                _isKnown = power->isUnlocked();
            }
        };
        // Set before the search, this name stands when no power has the icon; _isKnown is still
        // true then, so it is shown bright.
        Name->SetSentence(Say("power/surprise"));
        if (IsBeam) {
            take(all.Projectiles);
        } else {
            // Both sides are searched whichever he is on: the icon alone decides. For a sprite
            // that is in both lists, the evil name would win.
            take(all.GoodInteraction);
            take(all.EvilInteraction);
        }
    }
    // Sprites are compared by address. Holding the old one here keeps its address from being used
    // for another, which would look like no change.
    std::shared_ptr<const Sprite> _shown;
    bool _isKnown = true;
};

// The kind is at once the key of a sentence, the name of a panel and this choice, so a renamed key
// has to be changed here too.
bool IsBeam(std::string_view kind) { return kind == "power/beam"; }

/// Its list is what lies to the right of it, not the side below.
class OpensList : public Button {
    // Right (1, 0) clicks and gives true, left (-1, 0) gives true without a click, and up or down
    // gives false.
    bool OnNavigate(Vec2 direction) override {
        if (direction.x > 0) Click();
        return direction.x != 0;
    }
};

/// One of the two large lines.
Ref<Button> PutPower(const Panel& lines, const char* kind) {
    const Panel line = lines.Row(kind, {C, 0, 0, Fit, 168}, {.Spacing = 40});
    const Ref<NamesPower> names = line.Add<NamesPower>();
    names->IsBeam = IsBeam(kind);
    names->Icon = line.Icon("Icon", {C, 0, 0, 92, 92}, "shuffle");
    const Panel words = line.Column("Words", {C, 0, 0, Fit, 118}, {.Spacing = 8, .Across = 0});
    words.Text("Kind", {C, 0, 0, Fit, 40}, Say(kind), type::Small, {.Color = Glove.WithAlpha(0.85f)});
    // This sentence stands until NamesPower has looked the icon up. It keeps the LocalizedGlyvex
    // and not the Text, because it sets whole sentences; the colour it reaches through the same
    // object.
    names->Name = words.Text("Power", {C, 0, 0, Fit, 66}, Say("power/surprise"), type::Heading)
                      ->Object()
                      ->Get<game::LocalizedGlyvex>();
    line.Add<Image>()->Color = Transparent;
    const Ref<CapeSeat> seat = line.Add<CapeSeat>();
    seat->FromWindowEdge = true;
    seat->Right = 70;
    line.Add<OpensList>();
    return MakeButton(line);
}

/// The game dims the side that he isn't on.
class ShowsSide : public Component {
public:
    Ref<Plate> Back;
    Ref<Image> Icon;
    Ref<Text> Name;

private:
    void OnLateFrame() override {
        // The Signal on this object is never seen; its alpha is the only word about which side is
        // on. Above 0.75 counts as on, so the game's dimming has to go to 0.75 or lower to be
        // noticed.
        const bool isOn = Object()->Get<Signal>()->Color.a > 0.75f;
        Back->Color = Glove.WithAlpha(isOn ? 1 : 0.1f);
        // On the full Glove plate the icon and name must be Ink to be read, on the faint one
        // Glove.
        Icon->Color = Name->Color = isOn ? Ink : Glove;
    }
};

// What is returned is the unseen Signal, for the game to colour. It must be on the same object as
// ShowsSide, which looks for it there.
Ref<Image> PutSide(const Panel& row, const char* name, const char* icon) {
    const Panel side = row.Group(name, {C, 0, 0, 230, 84});
    const Ref<Signal> signal = side.Add<Signal>();
    const Ref<ShowsSide> shows = side.Add<ShowsSide>();
    shows->Back = side.Plate("Back", {}, Quiet);
    shows->Icon = side.Icon("Icon", {L, 40, 0, 42, 42}, icon);
    shows->Name = side.Text("Name", {L, 98, 0, 120, 84}, Say(name), type::Label);
    MakeButton(side);
    return signal;
}

// ---- the lists ----

/// A tick stands behind what he would use now: the game paints its line white for it. Where he wants to be surprised it
/// paints that one red; what takes part has a pale tick then.
class TicksChosen : public Component {
public:
    // Despite its name this is the line's unseen Signal, which only carries the colour that the
    // game gives.
    Ref<Signal> Plate;
    Ref<Image> Tick;
    bool IsBeam = false;

private:
    void OnLateFrame() override {
        constexpr float TakesPart = 0.3f;
        // For a beam the first test already fails, so the chosen interaction isn't asked for.
        const bool isSurprise = !IsBeam && game::VyrnResource::SelectedInteraction(game::ProgressStore::GOOD_EVIL()) ==
                                               game::GameConstants::RANDOM_INTERACTION;
        const bool isWhite = Plate->Color.g > 0.5f;
        // Red alone tells whether there is a tick, green tells white from red. When he wants to be
        // surprised, white (1, 1, 1) gives 0.3 and red (1, 0, 0) gives 1; otherwise white gives 1.
        // Where red is 0.5 or less there is no tick.
        Tick->Color.a = Plate->Color.r <= 0.5f ? 0 : isSurprise && isWhite ? TakesPart : 1;
    }
};

/// Whatever stands for a power has its icon as its first child and its mark as its second. Its name follows the icon.
Ref<Button> PutEntry(const Panel& list, const char* kind) {
    const Panel line = list.Row("Power", {TL, 0, 0, Fit, 76}, {.Spacing = 20});
    const Ref<NamesPower> names = line.Add<NamesPower>();
    names->IsBeam = IsBeam(kind);
    names->Icon = line.Icon("Icon", {C, 0, 0, 45, 45}, "laser");
    // It has no size and the layout ignores it, so it leaves no gap between icon and words. It
    // must stay the second child: ListOfPowers reads parts[1] to find the marked entry.
    line.Group("Mark", {C, 0, 0, 0, 0}).Add<LayoutElement>()->Set({.Ignored = true});
    names->Name = line.Text("Words", {C, 0, 0, Fit, 76}, Say("power/surprise"), type::Heading)
                      ->Object()
                      ->Get<game::LocalizedGlyvex>();
    const Ref<TicksChosen> ticks = line.Add<TicksChosen>();
    ticks->Tick = line.Icon("Tick", {C, 0, 0, 34, 34}, "check");
    ticks->Plate = line.Add<Signal>();
    ticks->IsBeam = IsBeam(kind);
    const Ref<CapeSeat> seat = line.Add<CapeSeat>();
    seat->Right = 24;
    seat->FromWindowEdge = true;
    seat->Wind = 1;
    const Ref<Button> button = MakeButton(line);
    line.Object()->Get<game::GenericUIComponent>()->PlaySfx = false;  // it is only looked at
    line.Add<LooksAt>();
    return button;
}

/// Choosing again what one looks at is wearing it, or learning it.
class ListOfPowers : public Component {
public:
    Ref<game::VyrnMenuManager> Menu;

private:
    // Opening is only noted here. The entries are gone through in the late frame, so those that
    // are added in between are included.
    void OnEnabled() override { _isDue = true; }
    void OnLateFrame() override {
        if (!std::exchange(_isDue, false)) return;
        Ref<Button> marked;
        for (const Ref<Button>& entry : Object()->InChildren<Button>()) {
            // This is bound at each opening, as entries may have been added since the last. Every
            // Button below this object is taken for an entry, so it needs a LooksAt and at least
            // two children.
            entry->Object()->Get<LooksAt>()->OnChosenAgain = {this, &ListOfPowers::Act};
            const auto parts = entry->Object()->Children();
            // The first entry is taken for want of a better one, and a switched-on mark replaces
            // it. With three entries and the mark on the third, the third is selected; with no
            // mark, the first; with an empty list, nothing.
            if (!marked || parts[1]->IsSwitchedOn()) marked = entry;
        }
        if (marked) EventSystem::Select(marked->Object());
    }
    // The two buttons lie in the same place, and whether EquipButton is switched on decides which
    // is meant. Clicking the button itself keeps this way and the mouse's way the same.
    void Act() { (Menu->EquipButton->Object()->IsSwitchedOn() ? Menu->EquipButton : Menu->UnlockButton)->Click(); }
    bool _isDue = false;
};

// `list` is filled for the caller with the panel that opens and closes; the returned button is the
// one entry put in it. ListOfPowers sits on that panel, so it is enabled with it.
Ref<Button> PutList(const Panel& all, const char* kind, Ref<SceneObject>& list,
                    const Ref<game::VyrnMenuManager>& menu) {
    const Panel left = Arrives::Put(all, kind, {L, 150, -20, 700, 720}, 0, {-90, 0});
    list = left.Object();
    left.Add<ListOfPowers>()->Menu = menu;
    left.Text("Kind", {TL, 4, 0, Fit, 44}, Say(kind), type::Label, Secondary);
    return PutEntry(Menu(left, {TL, 0, 62, 700, 650}), kind);
}

void PutPreview(const Panel& all, game::VyrnMenuManager& menu) {
    const Panel place = all.Group("Place", {BR, 64, 120, 720, 640});
    menu.PreviewContainer = place.Object();
    const Panel right = place.Group("Preview", {B, 0, 0, 720, 640});
    menu.RightPanel = right.Add<CanvasGroup>();
    right.Plate("Back", {}, Glass);
    right.Picture("Picture", {TL, 66, 30, 600, 330}, Pictures::Get("cover3"));
    // The film lies exactly over the still picture and starts switched off and empty, so the
    // picture shows until there is something to play.
    const Ref<CutPicture> film = right.Picture("Film", {TL, 66, 30, 600, 330}, nullptr);
    film->Object()->SetActive(false);
    menu.PreviewVideo = film;
    menu.PreviewTitle = Localized(right.Text("Name", {TL, 62, 386, 580, 64}, "", type::Heading));
    menu.PreviewDescription =
        Localized(right.Text("Words", {TL, 52, 454, 580, 46}, "", type::Body, {.Color = Glove.WithAlpha(0.85f)}));
    menu.EquipButton = PutButton(right, "Choose", {BL, 40, 36, 600, 78}, Say("ui/choose"), "check");
    menu.UnlockButton = PutButton(right, "Learn", {BL, 40, 36, 600, 78}, Say("power/learn"), "lock");
}

}  // namespace

Ref<game::VyrnMenuManager> PutPowersMenu(const Panel& screen) {
    // The manager has an object of its own, outside the panel that VyrnMenu points to, so it isn't
    // switched off together with that panel.
    const Ref<game::VyrnMenuManager> menu = NewObject("Powers")->Add<game::VyrnMenuManager>();
    const Panel all = screen.Group("Powers", {});
    menu->VyrnMenu = all.Object();
    menu->MenuRoot = all.Rect();
    all.Plate("Shade", {L, -160, 0, 1250, All}, {.Color = Ink.WithAlpha(0.92f), .Fade = {1, 0, 1, 1}});
    PutCape(all);

    const Panel lines = Arrives::Put(all, "Lines", {L, 150, -40, 700, 560}, 0, {-90, 0});
    menu->PowerMenu = lines.Object();
    const Panel list = Menu(lines, {});
    menu->VyrnBeamButton = PutPower(list, "power/beam");
    menu->InteractionButton = PutPower(list, "power/grip");
    const Panel sides = list.Row("Side", {C, 0, 0, Fit, 84}, {.Spacing = 4});
    // Braces are evaluated from left to right, so good is put first in the row and has index 0,
    // which the next line counts on.
    menu->GoodEvilToggle = {PutSide(sides, "power/good", "shield"), PutSide(sides, "power/evil", "horns")};
    menu->InteractionButton->NextDown = menu->GoodEvilToggle[0]->Object()->Get<Button>();  // however long its name is

    // Both lists have the same place on the screen, over the two large lines. PutList also writes
    // BeamList, and InteractionList below, through its reference.
    menu->VyrnProjectileInstance = PutList(all, "power/beam", menu->BeamList, menu);
    menu->InteractionInstance_Template = PutList(all, "power/grip", menu->InteractionList, menu);
    menu->RandomInteractionIcon = Icons::Get("shuffle");
    menu->NoInteractionIcon = Icons::Get("lock");
    menu->RandomInteractionName = Say("power/surprise");
    menu->RandomInteractionDescription = Say("power/surprise/about");
    menu->GoodShufflePreview = Preview({"hug", "carry"});
    menu->EvilShufflePreview = Preview({"slam", "stare"});
    PutPreview(all, *menu);
    return menu;
}

}  // namespace content
