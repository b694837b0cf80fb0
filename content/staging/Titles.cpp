/*
 * Shows words in large letters across the middle of the picture for a while, fading the whole
 * screen in and out through one canvas group.
 */
#include "content/interface/Panel.h"
#include "content/interface/Screens.h"
#include "content/staging/Screenplay.h"
#include "game/cinematics/tracks/CanvasGroupFadeTrack.h"

namespace content::staging {

void Screenplay::Titles(const std::string& words, float lasts) {
    constexpr double Fades = 0.6;  // seconds
    const Panel screen = Panel::Screen("titles", int(Order::Subtitles), _stage);
    // A copy, so the new size stays with these words.
    engine::TextStyle letters = type::Title;
    letters.Size = 240;
    screen.Text("Words", {C, 0, -245, 1500, 260}, words, letters, {.Align = engine::TextAlign::Center});
    const auto group = screen.Add<engine::CanvasGroup>();
    group->BlocksPointers = false;
    During<game::CanvasGroupFadeTrack>(lasts, {.canvasGroup = group}, {.EaseIn = Fades, .EaseOut = Fades});
}

}  // namespace content::staging
