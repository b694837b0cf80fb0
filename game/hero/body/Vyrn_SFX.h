#pragma once
#include "engine/scene/OnlyOne.h"
#include "game/cinematics/subtitles/SubtitleData.h"
#include "game/foundation/chance/ShuffleBag.h"
#include "game/foundation/pooling/AudioPool.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/body/VelocitySFX.h"

namespace game {

class VyrnController;
class VyrnState;

/// What one hears of the hero: steps, wind, cape, blows, and his voice.
class Vyrn_SFX : public DispatchedBehaviour, public OnlyOne<Vyrn_SFX> {
public:
    // What clips may ask for by name.
    static constexpr const char* CapeUpKey = "cape up";
    static constexpr const char* CapeDownKey = "cape down";
    static constexpr const char* WooshKey = "woosh";
    static constexpr const char* LandKey = "land";

    // ---- set in content ----

    Ref<AudioSource> Vocal;
    std::vector<std::shared_ptr<SubtitleData>> CurseCounter;       ///< To people who had cursed him.
    std::vector<std::shared_ptr<SubtitleData>> SideQuestDialogue;  ///< When a side quest begins.

    VelocitySFX Wind;
    AudioSelector SonicBoom;
    AudioPool Generic_Footsteps;  ///< Of everybody else.
    AudioPool Player_Footsteps, Player_Footsteps_Dirt, Player_Footsteps_Sand;
    AudioSelectorArray Player_FootSlide;  ///< On pavement, earth, sand.
    VelocitySFX CapeFlap;
    AudioPool CapeUp, CapeDown, CombatWoosh;
    AudioSelector Punch, ChargePunch_Start, ChargePunch_End, ChargePunch_Loop, ChargePunch_Max;
    Vec2 ChargePunch_Loop_Volume{0.5f, 0.7f}, ChargePunch_Loop_Pitch{0.8f, 1.2f};  ///< From nothing to fully charged.

    /// Steps for whoever has none of his own; none without a hero.
    static AudioPool* Footsteps() { return Instance() ? &Instance()->Generic_Footsteps : nullptr; }

    void PlayVoice(const std::shared_ptr<SubtitleData>& voice);
    void ClearVoice();
    // These two never interrupt him.
    void Play_CurseCounter();  ///< He answers somebody who cursed him.
    void Play_SideQuestDialogue();

    void PlayOneShot(std::string_view key);
    void Play_PlayerFootstep(float delay, float pitch);
    void Play_PlayerSlide();
    void Play_Punch();
    enum ChargePunch : int { Start, Release, Max };
    Ref<AudioSource> Play_ChargePunch(int which);
    void Play_ChargePunch_Loop(float weight);  ///< 0 ends it.
    void Play_SonicBoom();
    void Play_SonicBoom(Vec3 from);

private:
    using Lines = std::vector<std::shared_ptr<SubtitleData>>;
    enum Surface : int { Pavement, Earth, Sand };

    void OnStarted() override;
    void UpdateMe() override;
    void SetCutsceneMode(bool on);

    Surface SurfaceBelow() const;
    void SayNext(const Lines& lines, ShuffleBag<std::shared_ptr<SubtitleData>>& bag);

    Ref<VyrnController> _controller;
    Ref<VyrnState> _state;
    Ref<AudioSource> _chargeLoop;
    ShuffleBag<std::shared_ptr<SubtitleData>> _retorts, _remarks;
};

}  // namespace game
