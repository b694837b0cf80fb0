#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/core/RoutineHandle.h"
#include "game/foundation/areas/ShapeAreaBase.h"

namespace game {

enum class ShapeAudioMode {
    EdgeOnly,  ///< It always comes from the nearest point of an outline: surf, a street.
    Surface,   ///< Inside the area it is where the listener is: a park, a crowd.
};

/// Lets a sound come from a whole region: one source that is always where the region is nearest to the main camera.
/// Out of its hearing it is silent.
class ShapeAudioArea3D : public ShapeAreaBase {
public:
    Ref<AudioSource> audioEmitter;  ///< The area moves it; sources on and below its object play with it.
    ShapeAudioMode mode = ShapeAudioMode::Surface;
    float updateThreshold = 0.05f;  ///< Metres that the listener moves before the source is placed anew.
    bool useDistanceCulling = true;
    bool useFlatYCulling = true;  ///< Silent also for who is too far above or below.

    /// Fades over to another source in so many seconds, or just takes it when nothing is heard.
    void SwitchAudioSource(Ref<AudioSource> newAudioSource, float duration);

private:
    struct Voice {
        Ref<AudioSource> Source;
        float Volume;  ///< In full.
    };
    using Voices = std::vector<Voice>;
    /// A source and all others on and below its object.
    static Voices VoicesOf(const Ref<AudioSource>& source);
    static void Play(const Voices& voices);
    static void Stop(const Voices& voices);
    static void SetLoudness(const Voices& voices, float share);

    void OnStarted() override;
    void OnLateFrame() override;
    void OnDisabled() override { EndCrossfade(true); }
    bool IsOutOfHearing(Vec3 listener) const;
    void PlaceEmitter();
    Routine Crossfade(float duration);
    void EndCrossfade(bool arrived);

    Ref<Transform> _listener;
    Vec3 _placedFor{0};  // the listener, in the space of the object
    Vec3 _hearingCenter{0};
    float _hearingRadius = 0;
    bool _isPlaying = false;
    Voices _leaving, _coming;  // during a crossfade; the first of each is an emitter
    RoutineHandle _crossfade;
};

}  // namespace game
