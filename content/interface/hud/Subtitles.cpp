// What is said, to be read: below everything else, and above the bars of a film.
#include "content/interface/Screens.h"
#include "content/interface/SpokenWords.h"
#include "content/interface/hud/Hud.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"

namespace content {

using namespace engine;

void PutSubtitles(const Ref<SceneObject>& root, const Ref<RectTransform>& lowerBar) {
    const Panel screen = Panel::Screen("Subtitles", int(Order::Subtitles), root);
    const auto player = screen.Add<game::SubtitlePlayer>();
    player->text = PutSpokenWords(screen);
    player->VOffset = 32;
    player->LowerLetterbox = lowerBar;
}

}  // namespace content
