#pragma once
#include "engine/animation/Clip.h"
#include "engine/render/ShaderValues.h"
#include "game/foundation/motion/ValuePulseModifier.h"

#include <vector>

namespace engine {
class Cape;
class Renderer;
class SkinnedMeshRenderer;
struct BodyGoals;
}  // namespace engine

namespace game {

class SuitTemplate;
class VyrnController;
class VyrnState;

/// Sits on the hero's animated body: tells the game what his clips do, and gives face, cape and skin what the game
/// wants.
class Vyrn_Animator : public DispatchedBehaviour {
public:
    Ref<SkinnedMeshRenderer> FaceMesh;
    float TeethGrin = 100;                                       ///< 0..100; he relaxes by himself.
    float LaserInfluence = 0;                                    ///< Glow of his eyes, 0..1.
    int TeethGrinKey = -1, CheekBlowKey = -1, EyeBlinkKey = -1;  ///< Shapes of the face; −1: none.
    ValuePulseModifier RootYOffsetModifier;                      ///< Raises his body, in metres.
    Ref<Cape> cape;

    void SetController(Ref<VyrnController> controller) { _bound = controller; }
    void ApplySuit(Ref<SuitTemplate> suit);
    void RefreshRenderers();  ///< Needed after parts of his body changed.
    void LerpInteriorLighting(float value, float duration);
    void SetCapeVelocity(float weight, float duration);  ///< How much his own speed blows the cape, 0..1.
    void UpdateState();                                  ///< Writes what his clips do into `VyrnState`, at once.

    // ---- what clips raise ----

    void Footstep(ClipEvent event);
    void FootSlide();
    void StartFlight();
    void UTurnFlightForce();
    void Generic_SonicFX() { MakeSonicEffects(true); }
    void SFX_SonicBoom();
    void LoseCamera(float lag);  ///< The camera falls behind him for a moment.
    void WindBlast(float ahead);
    void MoveToTarget();
    void Hit(float time);
    void WallHit_Push();
    void PlayOneShot(std::string_view key);

private:
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void UpdateMe() override;
    void LateUpdateMe() override;

    void PlaceBody(BodyGoals& goals);
    Vec3 BackFromWall() const;
    void MakeSonicEffects(bool boom);
    void HideAroundCamera();
    bool HoldsCamera() const;
    void Tell(Renderer& part, PropertyId property, float value);
    void SetInteriorLighting(float value);
    Routine BlendInteriorLighting(float value, float duration);
    Routine BlendCape(float weight, float duration);
    bool IsOnGround() const;

    Ref<VyrnState> _state;
    Ref<VyrnController> _controller, _bound;
    Ref<Animator> _animator;
    Ref<Transform> _hips;
    PropertyBlock _block;
    std::vector<Ref<Renderer>> _allRenderers, _bodyRenderers;  // with the cape, and without
    bool _hiddenByCamera = false;
    RoutineHandle _capeRoutine, _lightingRoutine;
    float _interiorLighting = 0;
    bool _wasInside = false;
};

}  // namespace game
