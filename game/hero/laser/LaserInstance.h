#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/core/Fresh.h"
#include "engine/render/lines/Ribbon.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/hero/laser/ILaserInstance.h"

#include <map>

namespace game {

class ScorchTrail;

/// Two beams from his eyes. What they do where they end depends on the tag of the surface.
class LaserInstance : public ILaserInstance {
public:
    struct LaserHit {
        Ref<SceneObject> ImpactEffect;  ///< A template; none: nothing is seen.
        std::string tag;                ///< Of the surface.
        bool scorch = false;            ///< The surface burns.
    };

    float Width = 0.5f;            ///< Metres.
    float LerpSpeed = 15;          ///< How fast they swell and shrink, per second.
    Ref<ScorchTrail> LaserScorch;  ///< A template; none: nothing burns.
    Ref<AudioSource> LoopSFX, StartSFX;
    LaserHit DefaultLaserHit;         ///< For tags that are not listed.
    std::vector<LaserHit> LaserHits;  ///< Of two with the same tag the last counts.
    Ref<Line> Left, Right;            ///< Each from its eye to the target.
    Ref<ParticleSystem> LeftParticle, RightParticle;
    std::vector<Ref<ParticleSystem>> AdditionalParticles;

    void AddTrail(Vec3 point, Vec3 normal, Ref<SceneObject> hitObject) override;
    void ReleaseTrail(bool destroy) override;
    void SetTarget(Vec3 point) override;
    void ReleaseImpactEffect() override;
    void ReleaseEffect() override { _isOn = false; }
    void HandleImpactEffects(const Hit& hit) override;
    void ManualUpdate() override;

private:
    void OnCreated() override;
    const LaserHit& GetLaserHit(Name tag) const;
    bool CanScorch(const Ref<SceneObject>& object) const;
    void Switch(bool on);
    void SetBeamWidth(float width);
    void UpdateBeamEnd(Line& beam) const;

    Fresh<std::map<int, LaserHit>> _hitsByTag;
    Fresh<bool> _isOn{false}, _appliedOn{false};
    Vec3 _target{0};
    Fresh<float> _currentWidth{0.f};

    Ref<SceneObject> _impactEffect;
    int _impactTag = 0;  // of the surface that it was made for
    Ref<ScorchTrail> _activeScorch;
    Ref<SceneObject> _scorchObject;  // that it lies on
    Vec3 _lastScorchPoint{0}, _lastScorchNormal{0};
};

}  // namespace game
