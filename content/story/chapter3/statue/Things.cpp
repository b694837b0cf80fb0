/*
 * Puts the wave and the gull on a stage and poses them for a given moment. The wave's functions
 * hand on to the standing wave effect with one fixed place. Dive works out the gull's whole pose
 * from the seconds alone, so it keeps no state and can be called for any moment in any order.
 */
#include "content/effects/StandingWave.h"
#include "content/foes/Foes.h"
#include "content/modelling/Assembly.h"
#include "content/story/chapter3/statue/Statue.h"

namespace content::statue {

using engine::Ref, engine::SceneObject;

namespace {

constexpr WavePlace Place{Wave, WaveHeads};

}  // namespace

Ref<SceneObject> PutWave(const Ref<SceneObject>& stage) { return PutStandingWave(stage); }
void Raise(SceneObject& wave, float share) { RaiseStandingWave(wave, Place, share); }

Ref<SceneObject> PutGull(const Ref<SceneObject>& stage) {
    static const modelling::Surfaces surfaces("gull");
    modelling::Model model;
    foes::Gull(model);
    const Ref<SceneObject> gull = engine::NewObject("gull", stage);
    modelling::Assemble(model, surfaces, gull.Raw());
    gull->SetLocalScale(1.5f);
    return gull;
}

/// It has seen a fish, folds its wings and falls. One sees its back.
void Dive(SceneObject& gull, float seconds) {
    const float folds = staging::Eased((seconds + 0.9f) / 0.8f), beat = std::sin(seconds * 13) * (1 - folds);
    // The drop begins at -0.7 seconds, 9 * 0.49 = 4.41 metres above Gull, and passes Gull exactly
    // at 0.
    const float falls = std::max(seconds + 0.7f, 0.f);
    const Vec3 ahead(-0.47f, 0, -0.88f), toUs(0.88f, 0, -0.47f);
    const engine::Quat glides = engine::LookRotation(ahead),
                       dives = engine::LookRotation(ahead * 0.6f - engine::Up * 0.8f, toUs + engine::Up * 0.35f);
    gull.SetPose({Gull + ahead * (5 * seconds) + engine::Up * (9 * (0.49f - falls * falls)),
                  engine::Slerp(glides, dives, folds)});
    // Expects the parts under the gull's first child. Those not named as a wing keep their pose,
    // and `side` mirrors the angles.
    for (SceneObject* part : gull.Children().front()->Children()) {
        const float side = part->Name == "wing left" ? -1.f : part->Name == "wing right" ? 1.f : 0.f;
        if (side == 0) continue;
        part->SetLocalRotation(engine::FromEuler(0, side * -14 * folds, side * (30 * beat + 14 * folds)));
        for (SceneObject* tip : part->Children())
            tip->SetLocalRotation(engine::FromEuler(0, side * 62 * folds, side * (22 * beat - 10 * folds)));
    }
}

}  // namespace content::statue
