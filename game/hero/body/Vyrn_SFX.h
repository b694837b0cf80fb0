#pragma once
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/body/VelocitySFX.h"

namespace game {

class AudioPool;
class SubtitleData;

/// What one hears of the hero: steps, wind, cape, blows, and his voice.
class Vyrn_SFX : public DispatchedBehaviour {
public:
    static inline Ref<Vyrn_SFX> Instance;

    // What clips may ask for by name.
    static constexpr const char* CapeUpKey = "cape up";
    static constexpr const char* CapeDownKey = "cape down";
    static constexpr const char* WooshKey = "woosh";
    static constexpr const char* LandKey = "land";

    Ref<AudioSource> Vocal;
    VelocitySFX Wind, CapeFlap;

    void PlayVoice(const std::shared_ptr<SubtitleData>& voice) {}
    void ClearVoice() {}
    void Play_CurseCounter() {}  ///< He answers somebody who cursed him.
    void Play_SideQuestDialogue() {}
    void PlayOneShot(std::string_view key) {}
    void Play_PlayerFootstep(float delay, float pitch) {}
    void Play_PlayerSlide() {}
    void Play_Punch() {}
    enum ChargePunch : int { Start, Release, Max };
    Ref<AudioSource> Play_ChargePunch(int which) { return nullptr; }
    void Play_ChargePunch_Loop(float weight) {}  ///< 0 ends it.
    void Play_SonicBoom() {}
    void Play_SonicBoom(Vec3 from) {}
};

}  // namespace game
