#pragma once
#include "game/cinematics/subtitles/SubtitleData.h"
#include "game/foundation/chance/ShuffleBag.h"
#include "game/people/NPCAttitude.h"

namespace game {

/// What one kind of voice has to say in the street. Each look names its own through its `PedestrianFace`.
class PedestrianVoice : public DataAsset {
public:
    using Lines = std::vector<std::shared_ptr<SubtitleData>>;

    /// To somebody who ran into him.
    class VoiceInstance {
    public:
        Lines Timid, Bold, Fanatic;

        /// Never the same place in the list twice in a row, if there are more; none without lines.
        std::shared_ptr<SubtitleData> GetClip(NPCAttitude attitude);

    private:
        int _last = -1;
    };

    VoiceInstance BumpReaction;
    Lines Struggle;  ///< In somebody's grip.
    Lines WhileDriving;
    Lines Praising, Cursing;  ///< Of the hero.
    Lines CursingAloft;       ///< While he flies. None: like those before.
    Lines Thanking;           ///< Praise for deeds.
    Lines Panicing;
    Lines Relieved;                                 ///< Of whom he has just saved.
    Lines Alarming;                                 ///< Of who calls the police.
    std::vector<Lines> AfterChapters;               ///< What one tells him once that chapter of the story is over.
    std::vector<std::shared_ptr<SoundClip>> Grunt;  ///< Without words.

    // The next one; all are said before any comes again. None without lines.
    std::shared_ptr<SubtitleData> Struggling() { return Next(_struggle, Struggle); }
    std::shared_ptr<SubtitleData> Driving() { return Next(_driving, WhileDriving); }
    std::shared_ptr<SubtitleData> Praise() { return Next(_praise, Praising); }
    std::shared_ptr<SubtitleData> Thanks() { return Next(_thanks, Thanking); }
    std::shared_ptr<SubtitleData> Curse() { return Next(_curse, Cursing); }
    std::shared_ptr<SubtitleData> CurseAloft() {
        return CursingAloft.empty() ? Curse() : Next(_curseAloft, CursingAloft);
    }
    std::shared_ptr<SubtitleData> Relief() { return Next(_relief, Relieved); }
    std::shared_ptr<SubtitleData> Panic() { return Next(_panic, Panicing); }
    std::shared_ptr<SubtitleData> Alarm() { return Next(_alarm, Alarming); }
    /// About one of the first so many chapters, mostly the latest.
    std::shared_ptr<SubtitleData> News(int chaptersOver);
    std::shared_ptr<SoundClip> GruntClip() const;  ///< Any of them.

private:
    using Bag = ShuffleBag<std::shared_ptr<SubtitleData>>;
    static std::shared_ptr<SubtitleData> Next(Bag& bag, const Lines& lines);

    Bag _struggle, _driving, _praise, _thanks, _curse, _curseAloft, _panic, _alarm, _relief;
    std::vector<Bag> _news;
};

}  // namespace game
