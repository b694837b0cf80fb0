#pragma once
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "game/people/PedestrianVoice.h"

#include <array>

namespace game {

enum class FaceExpression { Neutral, Fear, Smile, Angry };

/// The face of somebody in the street: it opens its mouth to his voice, shows what he feels, and blinks. Put it on the
/// skinned mesh of the head. What nobody sees rests.
class PedestrianFace : public DispatchedBehaviour {
public:
    Ref<AudioSource> source;  ///< His voice; none: the one beside it.
    std::shared_ptr<PedestrianVoice> voiceData;
    float sensitivity = 50;  ///< How far the mouth opens to a voice of that loudness.
    float smoothing = 10;    ///< Per second.

    // Shapes of the mesh; −1: it has none for this.
    int mouthIndex = -1, fearIndex = -1, smileIndex = -1, angryIndex = -1, blinkIndex = -1;

    bool UseExpression = true;
    FaceExpression CurrentExpression = FaceExpression::Neutral;
    bool UseBlink = true;

    float updatesPerSecond = 30;  ///< 5 at least.
    bool skipWhenNotVisible = true;
    float blendShapeUpdateThreshold = 0.25f;  ///< Of 100; smaller changes are not worth skinning the head anew.
    bool reapplyWhenAnimated = true;          ///< Needed where the animator may write the shapes, too.

    void SwitchExpression(FaceExpression expression);  ///< He comes to it within a second.
    void SwitchEpression(FaceExpression expression) { SwitchExpression(expression); }

private:
    static constexpr int Feelings = 3;  // fear, smile, anger; in the order of `FaceExpression`

    /// A shape of the mesh, and what it was set to last.
    struct Shape {
        int Index = -1;
        float Written = -1;
    };
    /// What the expressions and the lids do by themselves.
    struct State {
        Shape Mouth, Blink, Feeling[Feelings];
        float Open = 0;            // the mouth, 0..1
        float Weight[Feelings]{};  // 0..100
        float Closed = 0;          // the eyes, 0..1
        float BlinkPause = 0;      // seconds until the next
        float BlinkTime = -1;      // since it began; below 0 between two
        float Timer = 0;           // since the last update
        bool Blinked = false;      // it was allowed then
    };

    void OnCreated() override;
    void OnEnabled() override;
    void LateUpdateMe() override;

    Shape ShapeOf(int index) const;
    void Advance(float seconds);
    void EaseExpression(float seconds);
    void AdvanceBlink(float seconds);
    void AdvanceMouth(float seconds);
    float Loudness() const;
    void ResetBlink();
    void WriteAll(bool force);
    void Write(Shape& shape, float value, bool force);

    Ref<SkinnedMeshRenderer> _head;
    Ref<Animator> _animator;
    Fresh<State> _state;
};

}  // namespace game
