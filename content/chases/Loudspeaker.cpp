/*
 * Builds a sound recipe for the spoken words, narrows and distorts the voice, and hands the clip
 * with its subtitle to the subtitle player; without a player the line is dropped.
 */
#include "content/chases/Loudspeaker.h"

#include "content/sounds/speech/Speakers.h"
#include "content/staging/Screenplay.h"
#include "content/texts/Texts.h"
#include "engine/core/Text.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"

namespace content {

void SayByLoudspeaker(const char* text, const char* words) {
    const auto speak = [words] {
        // Cutting both the lows and the highs leaves the thin band of a loudspeaker.
        return speech::Say(speech::Clerk, words).HighPass(650).LowPass(2700).Boost(1500, 7).Drive(2.5);
    };
    Recipe recipe = Once(engine::Concat("speech/loudspeaker/", text), Kind::Speech, 1, speak, 3);
    recipe.Data = words;
    const auto line = std::make_shared<game::SubtitleData>();
    line->audioClip = staging::Make(recipe);
    line->subtitles = {{0, Say(text)}};
    if (const engine::Ref<game::SubtitlePlayer> player = game::SubtitlePlayer::Instance()) player->Add(line);
}

}  // namespace content
