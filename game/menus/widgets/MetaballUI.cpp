/*
 * Shows up to five blobs through a material of its own, each blended between two stored
 * arrangements. SetState starts a routine that walks _share to 0 or 1 and pushes each step to the
 * material, while SetLerpFactor sets it at once. The material is made in OnEnabled and dropped in
 * OnDisabled; without it Push does nothing.
 */
#include "game/menus/widgets/MetaballUI.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Material.h"
#include "engine/render/Shader.h"
#include "engine/ui/Image.h"

#include <algorithm>
#include <array>

namespace game {

static const PropertyId Blobs = "Blobs", BlobCount = "BlobCount", BlobMelt = "Melt";

/// Whoever set the lists may have forgotten one of the three.
void MetaballUI::KeepInRange() {
    blobCount = std::clamp(blobCount, 1, MostBlobs);
    // Missing blobs are added with radius 0 and surplus ones dropped, so Push can index both lists
    // up to blobCount.
    stateA.resize(size_t(blobCount));
    stateB.resize(size_t(blobCount));
}

void MetaballUI::OnEnabled() {
    KeepInRange();
    if (!metaballShader && Shader::Exists(DefaultShader)) metaballShader = Shader::Find(DefaultShader);
    const Ref<Image> image = Object()->Get<Image>();
    if (metaballShader && image) _material = image->Material = std::make_shared<Material>(metaballShader, "Drops");
    _share = useToggle ? float(stateToggle) : lerpFactor;
    Push(_share);
}

void MetaballUI::OnDisabled() {
    _transition->Stop();
    _material = nullptr;
}

void MetaballUI::Push(float share) {
    if (!*_material) return;
    KeepInRange();
    std::array<Vec4, MostBlobs> blobs{};
    for (size_t i = 0; i < size_t(blobCount); ++i)
        blobs[i] = glm::mix(stateA[i].ToVector4(), stateB[i].ToVector4(), Clamp01(share));
    _material->Set(BlobCount, blobCount);
    _material->Set(BlobMelt, Melt);
    _material->Set(Blobs, std::span<const Vec4>(blobs));
}

void MetaballUI::TriggerToggle() {
    if (useToggle) SetState(!stateToggle);
}

void MetaballUI::SetState(bool toStateB) {
    stateToggle = toStateB;
    onTrigger();
    // An inactive object only remembers the state; OnEnabled then shows it at once, without a
    // transition or an arrival event.
    if (!Object()->IsActive()) return;
    _transition->Stop();
    StartRoutine(*_transition, Flow(toStateB ? 1 : 0));
}

Routine MetaballUI::Flow(float goal) {
    while (!Approximately(_share, goal)) {
        _share = MoveTowards(_share, goal, transitionSpeed * Time::Delta());
        // Only the pushed value is eased. _share itself moves evenly, so a change turned round
        // midway goes back from where it was; at speed 5 a full one takes 0.2 seconds.
        Push(SmoothStep(0, 1, _share));
        co_await NextFrame();
    }
    _share = goal;
    Push(goal);
    (goal > 0 ? onStateB : onStateA)();
}

void MetaballUI::SetLerpFactor(float value) {
    useToggle = false;
    _share = lerpFactor = Clamp01(value);
    Push(_share);
}

}  // namespace game
