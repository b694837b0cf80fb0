#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/core/Fresh.h"
#include "engine/jobs/Jobs.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "game/cinematics/face/MouthSyncAnalysis.h"

namespace game {

/// Moves a mouth to a voice: that of its source, or what a sequence plays. Simply, one shape opens with the loudness;
/// in the advanced way the five vowels are heard and each has a shape. The head nods along.
class MouthSync : public Component {
public:
    static constexpr int VISEME_COUNT = MouthSyncTables::VisemeCount;

    bool timelineMode = false;  ///< Hears sequences only.
    Ref<AudioSource> source;
    Ref<SkinnedMeshRenderer> mouthBlendshapeMesh;
    int blendshapeIndex = 0;  ///< The shape of the simple way.
    float weightMultiplier = 1;

    bool advancedMode = false;
    std::array<int, VISEME_COUNT> visemeIndices{};  ///< Shapes of A, E, I, O, U; −1: none.
    float visemeContrast = 3;                       ///< Higher: one vowel at a time.
    float visemeGain = 1;
    float silenceThreshold = 0.02f;  ///< Loudness up to which the mouth is shut.
    float visemeSmoothing = 15;      ///< Per second, like the other two.
    float analysisRate = 50;         ///< Times a second at most.
    bool cullWhenInvisible = true;
    float cullDistance = 25;  ///< Metres to the camera from which nobody sees lips; 0: any.
    bool prewarmOnEnable = true;

    Ref<Transform> head;            ///< What nods; none: nothing.
    float headWobbleAmplitude = 5;  ///< Degrees at full loudness.
    float sensitivity = 50;
    float smoothing = 10, headWobbleSmooth = 10;

    /// What a sequence is at; a `deltaTime` of 0 or less shows it at once, without easing.
    void QueueTimelineData(std::shared_ptr<SoundClip> clip, float time, float deltaTime);
    void ProcessMouthSync(const std::shared_ptr<SoundClip>& clip, float time, float deltaTime);
    void ResetMouthSync();  ///< Shuts the mouth. Needed before it gets another face.

private:
    static constexpr float Never = -1e30f;
    struct Queued {
        std::shared_ptr<SoundClip> Clip;
        float Time = 0, Delta = 0;
        bool IsDue = false;
    };
    struct Listening {
        JobHandle Job;
        std::shared_ptr<MouthSyncAnalysis> Heard;  ///< The job writes it.
        bool IsPending = false;
    };

    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override;

    void UpdateSimpleMouth(const SoundClip& clip, float time, float deltaTime);
    void UpdateVisemes(const std::shared_ptr<SoundClip>& clip, float time, float deltaTime);
    void ShowVisemes(float deltaTime);
    void CloseMouth();
    void ScheduleAnalysis(const std::shared_ptr<SoundClip>& clip, float time, float deltaTime);
    void CollectAnalysis();
    float SampleRms(const SoundClip& clip, float time) const;
    bool ShouldCull() const;
    void ApplyHeadWobble();
    void SetMouthBlendShape(int index, float weight);

    Fresh<Queued> _queued;
    Fresh<Listening> _listening;
    Fresh<MouthSyncAnalysis> _target;  // heard last
    Fresh<std::array<float, VISEME_COUNT>> _visemes;
    Fresh<float> _mouth = 0, _nod = 0;
    Fresh<float> _lastAnalysis = Never;  // time in the clip
};

}  // namespace game
