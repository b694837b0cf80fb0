#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/core/RefSet.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/SceneObject.h"
#include "engine/timeline/Director.h"
#include "game/Game.h"

namespace game {

class GenericPedestrian;
class RuntimeManualSpawner;
class SequenceFlowController;
class SequenceProp;
class TavroSkyStaticPreset;

enum class AutoBindType { Player, Camera, Pedestrian };
enum class SequenceEndAnimation { None, Idle, Hover, Flight, NulliteState };
enum class SequenceEndLighting { None, Time, Preset };

/// A film scene of the game, played with the real hero, camera and people: they take the places of the stand-ins that
/// its timeline moves, and get their own back when it ends. It plays the `Director` on its object, in a scene with a
/// `SequenceManager`.
///
///     const Ref<SequenceInstance> scene = SequenceInstance::PlayFromKey("the capsule", true);
///     scene->_onEnd.Add(this, &Chapter::GoOn);
class SequenceInstance : public DispatchedBehaviour {
public:
    /// Whom a track moves instead of its stand-in. Tracks of faces and lines take his face and mouth.
    struct AutoBind {
        int bindLayer = 0;  ///< Index of the track: `Timeline::IndexOf`.
        AutoBindType bindType = AutoBindType::Player;
        Ref<RuntimeManualSpawner> pedestrianSpawner{};  ///< Makes him, if nobody is there yet.
    };
    std::vector<AutoBind> autoBinds;
    std::string SourceKey;       ///< Under which `SequenceHolder` has it.
    bool AutoPlay = false;       ///< In its first frame.
    bool AutoDestroy = true;     ///< At its end,
    bool isInsideParent = true;  ///< with its parent.

    bool LetterboxStart = false, LetterboxEnd = false;  ///< Bars while it plays, and after it.
    std::shared_ptr<TavroSkyStaticPreset> StartLightingPreset;
    SequenceEndLighting EndLighting = SequenceEndLighting::None;  ///< None: the sky of the hour.
    float EndTimeOfDay = 6;
    std::shared_ptr<TavroSkyStaticPreset> EndLightingPreset;

    Event<> _onStart, _onEnd;

    // How the hero and the camera get back into the game.
    bool usePlayerEndAnimationTransition = false;  ///< They glide.
    float PlayerEndAnimationTransition = 0;        ///< Share of the way per second, like the next.
    float CameraEndTransition = 0;                 ///< 0: it is behind him at once.
    float CapeVelocityFadeTime = 0;                ///< Seconds before the end in which his cape calms down.
    SequenceEndAnimation EndAnimationType = SequenceEndAnimation::None;
    bool UseEndFade = false;  ///< To black.
    float EndFadeTime = 1;    ///< Seconds.

    bool HoldWithoutExit = false;  ///< The last picture stays until `StopHold`.
    bool PlayConnectedSequence = false;
    std::string ConnectedSequenceKey;
    bool ConnectedSequenceFade = true;  ///< Through black.

    bool DisableAdaptiveExposure = false;
    float AdaptiveExposureFadeTime = 2;  ///< Seconds in which it comes back.
    bool SyncGPUCull = false;            ///< The city is chosen anew for each clip of one track: of its shots.
    int SyncGPUCullTrack = 0;

    static inline Event<Ref<SequenceInstance>> OnAnySequenceEnd;  ///< It is still in sequence mode.

    /// Where one goes on who sees it again on the same day, with no other between: he has lost what comes after it.
    static constexpr const char* AgainMarker = "again";

    /// None when there is no such sequence.
    static Ref<SequenceInstance> PlayFromKey(std::string_view key, bool fade);
    void WakeUp();  ///< Switches on its object and all above it.
    void Play();    ///< Once at a time.
    void AutoBindNow();
    void StopHold();           ///< Fades as content says, then ends.
    void StopHoldImmediate();  ///< Ends now.
    void DestroySequence();    ///< Also in the middle: everybody gets back what is his, but no end is told.
    void GiveWay();            ///< It was to begin, and another one does: whoever waits for its end is told it.
    void PlayConnectedSequenceNow() { TryPlayConnected(); }
    bool IsRunning() const { return _isRunning; }
    bool IsHolding() const { return _isHolding; }
    Ref<SequenceFlowController> Flow() const { return _flow; }

    // For signals on its timeline.
    void ReleaseFlow();
    void ReleaseFlow(std::string_view key);
    void JumpToMarker(std::string_view label);
    void TriggerLightning();
    void SwitchLighting(std::shared_ptr<TavroSkyStaticPreset> preset);

private:
    struct PedestrianRestore {
        Ref<GenericPedestrian> Pedestrian;
        Ref<RuntimeManualSpawner> Spawner;
        Ref<Transform> Body, Parent;
        Pose Place;  // in that parent
        Vec3 Scale;
    };

    void OnCreated() override;
    void OnStarted() override;
    void OnDisabled() override;
    void LateUpdateMe() override;
    void EnsureDirector();

    void TakePlace(Track& track, const AutoBind& bind);
    Ref<Referable> Invite(const AutoBind& bind, const Ref<Transform>& standIn);
    void TakeOverPedestrian(const Ref<GenericPedestrian>& pedestrian, const Ref<Transform>& standIn,
                            const Ref<RuntimeManualSpawner>& spawner);
    void RestorePedestrians();
    void TransferProps(const Ref<Transform>& from, const Ref<Transform>& to);
    void ReleaseProps();

    void PrepareCullSync();
    void GoOnWhereHeLost();
    Routine EndFadeRoutine();
    Routine CapeFadeRoutine();
    void CalmCape(float seconds);

    void OnDirectorStopped(Director& director);
    void HandBack();
    Ref<SequenceInstance> FindConnected() const;
    bool TryPlayConnected();  // true: the screen stays black until then
    Routine HoldReleaseRoutine();
    void EndHold();
    void OnTreeGoes(const SceneObject& tree);
    void Interrupt();

    Ref<Director> _director;
    Ref<SequenceFlowController> _flow;
    Director::Wrap _savedWrapMode = Director::Wrap::None;
    Fresh<bool> _isRunning{false}, _isHolding{false}, _fadedToBlack{false}, _exposureDisabled{false};
    RoutineHandle _endFade, _capeFade, _holdRelease;
    Fresh<std::vector<PedestrianRestore>> _pedestrians;
    Fresh<std::vector<Ref<SequenceProp>>> _props;
    Fresh<RefSet<SceneObject>> _guests;  // everybody whom it has ever bound: not to be taken for a stand-in
    Fresh<std::vector<ClipSpan>> _shots;
    int _shot = -1;
};

}  // namespace game
