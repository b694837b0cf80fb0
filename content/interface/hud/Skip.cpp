// Whoever knows a film goes on without it: any key shows how, and one that is held does it.
#include "content/interface/Pieces.h"
#include "content/interface/Screens.h"
#include "content/interface/hud/Hud.h"
#include "content/sequences/Sequences.h"
#include "content/texts/Texts.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "game/cinematics/SequenceManager.h"
#include "game/foundation/Controls.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hero/VyrnState.h"

#include <algorithm>
#include <optional>

namespace content {

using namespace engine;

namespace {

class SkipsFilm : public Component {
public:
    Ref<Bar> Way;  ///< How long it has been held.

private:
    void OnLateFrame() override {
        constexpr float Shows = 3, Holds = 0.7f, FadeSpeed = 5;  // seconds, seconds, per second
        const float step = Time::UnscaledDelta();
        const bool isFilm = IsFilm();
        const bool isHeld = Input::IsHeld(Name(game::Controls::Confirm)) || IsTouched(isFilm);
        if (!isHeld || !isFilm) _isDone = isHeld;
        _left = !isFilm ? 0 : game::Controls::AnythingPressed() ? Shows : _left - step;
        Way->FillAmount = isFilm && isHeld && !_isDone ? Way->FillAmount + step / Holds : 0;
        const Ref<CanvasGroup> group = Object()->Get<CanvasGroup>();
        group->Alpha = MoveTowards(group->Alpha, _left > 0 || Way->FillAmount > 0 ? 1 : 0, step * FadeSpeed);
        if (Way->FillAmount < 1) return;
        _isDone = true;  // the next film wants a press of its own
        _left = 0;
        SkipFilms();
    }
    static bool IsFilm() {
        const Ref<game::VyrnState> hero = game::VyrnState::TryGetInstance();
        const Ref<game::SequenceManager> black = game::SequenceManager::Instance();
        return hero && hero->cutsceneMode && black && black->SequenceFader->Alpha < 0.5f &&
               !game::TavroTimeManager::isTimeFrozen();
    }

    /// By a finger that came during it. Thumbs may still lie where they have just steered.
    bool IsTouched(bool isFilm) {
        if (!Input::ByTouch()) return false;
        const std::span<const Touch> touches = Input::Touches();
        for (const Touch& touch : touches) {
            if (touch.Phase != TouchPhase::Began) continue;
            _finger = isFilm ? std::optional(touch.Finger) : std::nullopt;
            _isDone = false;
        }
        return _finger && std::ranges::find(touches, *_finger, &Touch::Finger) != touches.end();
    }

    float _left = 0;  // seconds
    std::optional<int> _finger;
    bool _isDone = false;
};

}  // namespace

void PutSkip(const Ref<SceneObject>& root) {
    constexpr float Height = 56;
    const Panel screen = Panel::Screen("Skip", int(Order::Subtitles), root);
    const Panel row = screen.Row("Skip", {BR, 64, 110, Fit, Height}, {.Padding = {26, 30}, .Spacing = 14});
    row.Add<Plate>()->Color = Glass;
    row.Add<CanvasGroup>()->Alpha = 0;
    KeyHint::Put(row, {C, 0, 0, Fit, 40}, game::Controls::Confirm);
    row.Text("Words", {C, 0, 0, Fit, Height}, Say("film/skip"), type::Small);
    const Ref<Bar> way = row.Bar("Way", {B, 0, 0, All, 6}, Gold);
    way->Ground = Transparent;
    way->Object()->Add<LayoutElement>()->Set({.Ignored = true});
    row.Add<SkipsFilm>()->Way = way;
}

}  // namespace content
