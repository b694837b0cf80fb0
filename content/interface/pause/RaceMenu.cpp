// The menu of a race: its levels at the left; at the right the way of the chosen one as a bird sees it, and its time.
#include "content/Offered.h"
#include "content/interface/Arrives.h"
#include "content/interface/Pieces.h"
#include "content/interface/pause/PauseMenu.h"
#include "content/races/Gates.h"
#include "content/texts/Texts.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Painter.h"
#include "engine/ui/ScrollView.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/GenericUIComponent.h"
#include "game/pause/PauseMenuManager.h"
#include "game/races/TraversalBadge.h"
#include "game/races/TraversalChallengeManager.h"
#include "game/session/progress/ProgressStore.h"

#include <algorithm>
#include <cmath>

namespace content {

using namespace engine;
using game::TraversalChallengeManager;

namespace {

// ---- a level's row ----

/// Gold where there is a best time.
class BestTime : public Plate {
public:
    // Both are set by MakeLevel before the row is ever painted; Paint asks neither whether it is
    // there.
    Ref<game::TraversalBadge> Badge;
    Ref<Image> Icon;

private:
    void Paint(Painter& painter, Vec2 size) override {
        const bool hasOne = Badge->HasRecord;
        // The colour has to be set before Plate::Paint, which draws with it. Doing this at each
        // painting means that a new record needs no message to turn the plate gold.
        Color = hasOne ? Gold : Glove.WithAlpha(0.1f);
        Icon->Color = Badge->Time->Color = hasOne ? Ink : Glove.WithAlpha(0.5f);
        Plate::Paint(painter, size);
    }
};

// One row, from which the game makes one for each level. Tile and LooksAt give it its look and its
// way of being chosen.
Ref<SceneObject> MakeLevel() {
    const Panel row(NewTemplate("Level"));
    row.Add<RectTransform>()->SetPlace(Spot{C, 0, 0, 560, 84}.ToPlace());
    row.Add<Tile>();
    row.Icon("Locked", {L, 30, 0, 38, 38}, "lock");
    row.Text("Name", {L, 86, 0, 260, 84}, Say("race/level"), type::Label)->Object()->GetOrAdd<game::LocalizedGlyvex>();
    const Panel best = row.Group("Best", {R, 26, 0, 160, 48});
    const auto plate = best.Add<BestTime>();
    plate->Badge = best.Add<game::TraversalBadge>();
    plate->Icon = best.Icon("Clock", {L, 20, 0, 28, 28}, "clock");
    // The badge needs its text, as BestTime colours it through Badge->Time.
    plate->Badge->Time = best.Text("Time", {R, 22, 0, 90, 48}, "", type::Small, {.Align = TextAlign::Right});
    MakeButton(row);
    row.Object()->Get<game::GenericUIComponent>()->PlaySfx = false;  // it is only looked at
    row.Add<LooksAt>();
    return row.Object();
}

// The templates are made inside the function, and "level" is the name by which the row is found in
// "race menu".
const Category<game::PrefabHolder> Added{"race menu",
                                         [] {
    return std::vector<game::PrefabHolder::Container>{{"level", {MakeLevel()}}};
                                         }};

// ---- the way ----

/// Seen from above, north up, with a light that flies it.
class WayFromAbove : public Image {
public:
    void Paint(Painter& painter, Vec2 size) override {
        const Ref<TraversalChallengeManager> races = TraversalChallengeManager::Instance();
        const Ref<game::TraversalChallenge> race = races ? races->ActiveChallenge : nullptr;
        // Each step may come up empty: no manager, no race or no chosen level. Then nothing is
        // painted, and the way measured last is kept.
        const auto level = race ? race->GetLevel(races->CurrentlySelectedLevelInstance) : nullptr;
        if (!level) return;
        // The way is measured only when another level is chosen, not at each painting; that also
        // sends the light back to the start.
        if (std::exchange(_level, level) != level) Measure();
        const Vec2 spans = _high - _low;
        // One scale for both directions keeps the shape true, and the tighter one wins: a way 940
        // wide and 440 deep in a field of 470 by 440 gets 0.5 and not 1. The limit of 1 avoids
        // dividing by zero where the way runs straight along an axis.
        const float scale = std::min(size.x / std::max(spans.x, 1.f), size.y / std::max(spans.y, 1.f));
        // The middle of the measured box comes to (0, 0). Height is dropped here and told by the
        // strokes instead.
        const auto place = [&](Vec3 at) { return (Vec2(at.x, at.z) - (_low + _high) / 2.f) * scale; };
        for (size_t i = 1; i < _way.size(); ++i) {
            // Low parts are thin and faint, high ones broad and clear: y = -3 gives 0, so width 5
            // and alpha 0.35; y = 72 gives 0.5, so 7.5 and 0.575; from 147 on it is 10 and 0.8.
            const float height = Clamp01((_way[i].y + 3) / 150);
            Stroke(painter, place(_way[i - 1]), place(_way[i]), 5 + 5 * height,
                   Glove.WithAlpha(0.35f + 0.45f * height));
        }
        for (const Ref<Transform>& gate : level->Checkpoints) Disc(painter, place(gate->Position()), 16, Gold);
        // A level needs at least one checkpoint, because Measure adds points only on the way to
        // one.
        Disc(painter, place(_way.front()), 22, Glove);
        // The light takes about 4.5 seconds for the whole way, in real time, so it flies while the
        // game stands still. With 13 points, one second gives 0.22 * 12 = 2.64, which is 64
        // hundredths of the way from point 2 to point 3. It counts points, not metres, so long and
        // short stretches take equally long.
        const float flown = std::fmod(float(Time::RealNow() - _since) * 0.22f, 1.f) * float(_way.size() - 1);
        Disc(painter,
             place(Lerp(_way[size_t(flown)], _way[std::min(size_t(flown) + 1, _way.size() - 1)],
                        flown - std::floor(flown))),
             26, Glove);
    }

private:
    void Measure() {
        constexpr int Steps = 12;
        _way.clear();
        _since = Time::RealNow();
        Ref<Transform> last = _level->InitialPosition;
        for (const Ref<Transform>& gate : _level->Checkpoints) {
            // Only the first stretch includes its own beginning; later ones would repeat the end
            // of the one before. One gate gives 13 points, two give 25.
            for (int i = last == _level->InitialPosition ? 0 : 1; i <= Steps; ++i)
                _way.push_back(OnWay(last->Pose(), gate->Pose(), float(i) / Steps));
            last = gate;
        }
        // The box starts inside out, so the first point sets all four sides.
        _low = Vec2(1e9f);
        _high = -_low;
        for (const Vec3& at : _way) {
            _low = glm::min(_low, Vec2(at.x, at.z));
            _high = glm::max(_high, Vec2(at.x, at.z));
        }
    }
    static void Disc(Painter& painter, Vec2 at, float width, const content::Color& color) {
        static const auto& disc = Painter::MaterialOf("Ring");
        painter.Add(disc, {.Center = at, .Size = Vec2(width), .Room = Vec2(1), .A = {width, 0, 0, 0}, .First = color});
    }
    static void Stroke(Painter& painter, Vec2 from, Vec2 to, float width, const content::Color& color) {
        static const auto& plate = Painter::MaterialOf("Plate");
        const float length = glm::length(to - from);
        // Points that lie together have no direction, and the axis below is divided by this
        // length.
        if (length < 0.01f) return;
        // The stroke reaches half its width beyond each end, so neighbours overlap and bends show
        // no gaps. From (0, 0) to (20, 0) with width 6 it is 26 long around (10, 0).
        painter.Add(plate, {.Center = (from + to) / 2.f,
                            .Size = {length + width, width},
                            .Room = Vec2(1),
                            .Axis = (to - from) / length,
                            .A = {0, width / 2, 0, 0},
                            .B = Vec4(1),
                            .First = color});
    }

    // The level that the points and the box below belong to; they change only together, in
    // Measure.
    Ref<game::TraversalChallengeInstance> _level;
    std::vector<Vec3> _way;
    Vec2 _low{0}, _high{0};
    double _since = 0;
};

/// The race's name, what the chosen level earns, and the cape on the first one.
class ShowsRace : public Component {
public:
    Ref<game::LocalizedGlyvex> Name;
    Ref<Text> Credits;

private:
    void OnEnabled() override { _isDue = true; }
    void OnLateFrame() override {
        const Ref<TraversalChallengeManager> races = TraversalChallengeManager::Instance();
        // This comes before _isDue is used up, so if the page opens before there is a race, the
        // name and the cape wait for it.
        if (!races || !races->ActiveChallenge) return;
        const std::string race = races->ActiveChallenge->SaveID();
        const int level = races->CurrentlySelectedLevelInstance;
        // The sum depends on whether this level already has a record, so it is worked out on each
        // frame and follows both the choice and a new record. The text is touched only when it
        // differs.
        const std::string earns =
            Concat(races->ComputeClearCredits(level, !game::ProgressStore::HasTraversalRecord(race, level)));
        if (Credits->Get() != earns) Credits->Set(earns);
        if (!std::exchange(_isDue, false)) return;
        // The race's SaveID is the end of the key: "canyon" becomes "race/canyon". A new race
        // needs a sentence with such a key.
        Name->SetSentence(Say(Concat("race/", race)));
        const auto& rows = races->InstancedLevelInterface;
        if (!rows.empty() && rows.front()) EventSystem::Select(Ref<SceneObject>(rows.front()->Object()));
        // The rows have to be there by now, since this is done once for each opening. Choosing a
        // row again starts the race with the level that is selected in the manager.
        for (const Ref<Image>& row : rows)
            row->Object()->Get<LooksAt>()->OnChosenAgain = {races.Raw(), [races] { races->StartChallenge(); }};
    }
    bool _isDue = false;
};

}  // namespace

void PutRaceMenu(game::PauseMenuManager& menu, TraversalChallengeManager& races) {
    // Only the address is kept, so the races have to live as long as the menu uses them.
    menu.traversalChallengeManager = &races;
    const Panel page = Panel(Ref<SceneObject>(menu.PauseMenuGroup->Object())).Group("Race", {});
    page.Object()->SetActive(false);
    page.Plate("Shade", {L, -160, 0, 1150, All}, {.Color = Ink.WithAlpha(0.92f), .Fade = {1, 0, 1, 1}});
    PutCape(page);
    const Ref<ShowsRace> shows = page.Add<ShowsRace>();

    const Panel words = Arrives::Put(page, "Words", {TL, 92, 130, 1060, 140});
    TextStyle name = type::Title;
    name.Size *= 0.85f;  // Sunday outings are long words in many languages
    shows->Name = Localized(words.Text("Name", {TL, 24, 0, 1030, 130}, Say("race/canyon"), name));

    const Panel window = Arrives::Put(page, "Levels", {TL, 92, 330, 640, 560}, 0.05f);
    window.Add<Mask>()->Lean = Slope;
    const Ref<Image> ground = window.Add<Image>();
    ground->Color = Transparent;
    // The ground can't be seen, but it takes the pointer between and below the rows too.
    ground->StopsPointers = true;
    // The column grows with its rows while the window stays 560 high. Five rows of 84 with gaps of
    // 12 need 468 and fit; six need 564, and the list has to scroll.
    const Panel rows = window.Column("Rows", {T, 0, 0, All, Fit}, {.Spacing = 12, .Across = 0.5f, .Lean = Slope});
    const Ref<ScrollView> list = window.Add<ScrollView>();
    list->Content = rows.Rect();
    list->Lean = Slope;

    const Panel about = Arrives::Put(page, "About", {R, 96, -10, 620, 800}, 0.1f);
    about.Plate("Ground", {T, 0, 0, 660, 780}, Glass);
    about.Group("Way", {T, 0, 60, 470, 440}).Add<WayFromAbove>();
    about.Icon("Clock", {TL, 10, 596, 52, 52}, "clock", Gold);
    races.SelectedLevelTime = about.Text("Limit", {TL, 82, 590, 200, 64}, "", type::Heading);
    shows->Credits = PutPrice(about, {TL, 2, 680, Fit, 64});
    races.StartButton = PutButton(about, "Start", {TR, 64, 584, 290, 78}, Say("race/start"), "flag");

    races.TraversalMenu = page.Object();
    races.ScrollContainer = rows.Rect();
}

}  // namespace content
