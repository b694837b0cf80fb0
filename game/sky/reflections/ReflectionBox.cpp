/*
 * Hands a cubemap and the walls of a box to target materials, or to a property block on each
 * target renderer. Bake takes the cubemap with a probe that lives just for that, waits over frames
 * until it is there, and ends in ApplyToTargets. The targets hold copies of the box, so after a
 * change of the fields or a call of FitBoundsToChildren, ApplyToTargets has to run again.
 */
#include "game/sky/reflections/ReflectionBox.h"

#include "engine/core/Routine.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/scene/SceneObject.h"

namespace game {

static const PropertyId Cube("Reflection"), BoxMin("RoomMin"), BoxMax("RoomMax"), CapturePosition("RoomMiddle");

Vec3 ReflectionBox::BoundsCenterWorld() const { return Object()->Position() + boundsCenter; }
Vec3 ReflectionBox::CapturePositionWorld() const { return Object()->Position() + captureOffset; }

void ReflectionBox::Write(ShaderValues& values) const {
    const Bounds box = WorldBounds();
    if (bakedCubemap) values.Set(Cube, bakedCubemap);
    values.Set(BoxMin, box.Min());
    values.Set(BoxMax, box.Max());
    values.Set(CapturePosition, CapturePositionWorld());
}

void ReflectionBox::ApplyTo(const std::shared_ptr<Material>& material) const {
    // A material that does not know RoomMin is left untouched; property blocks are written without
    // this test.
    if (material && material->Knows(BoxMin)) Write(*material);
}

void ReflectionBox::ApplyToTargets() {
    for (const Ref<Renderer>& target : targetRenderers) {
        if (!target) continue;
        if (applyMode == ReflectionApplyMode::PropertyBlock) {
            // Begins with the block the renderer has, so that other values in it survive SetBlock.
            PropertyBlock block = target->Block();
            Write(block);
            target->SetBlock(block);
        } else {
            for (const std::shared_ptr<Material>& material : target->Materials) ApplyTo(material);
        }
    }
    for (const std::shared_ptr<Material>& material : targetMaterials) ApplyTo(material);
}

void ReflectionBox::FitBoundsToChildren() {
    const std::vector<Ref<Renderer>> seen = Object()->InChildren<Renderer>(true);
    if (seen.empty()) return;
    // Begins with a real box instead of an empty one, which would draw the world's origin into the
    // result.
    Bounds all = seen.front()->WorldBounds();
    for (const Ref<Renderer>& renderer : seen) all.Include(renderer->WorldBounds());
    // Kept relative to the object: standing at x = 10 with the middle of everything at x = 12, it
    // stores 2.
    boundsCenter = all.Center - Object()->Position();
    boundsSize = all.Size();
}

void ReflectionBox::OnStarted() {
    if (bakeOnStart) StartRoutine(Bake());
}

Routine ReflectionBox::Bake() {
    const Ref<SceneObject> stand = NewObject("reflection", Object());
    stand->SetPosition(CapturePositionWorld());
    const Ref<ReflectionProbe> probe = stand->Add<ReflectionProbe>();
    probe->Resolution = faceResolution;
    probe->Near = nearClip;
    probe->Far = farClip;
    probe->Layers = cullingMask;
    const auto showTargets = [this](bool show) {
        if (!hideTargetsWhileBaking) return;
        for (const Ref<Renderer>& target : targetRenderers)
            if (target) target->SetEnabled(show);
    };
    // The targets stay hidden through all the frames of waiting, so that they are not in their own
    // reflection.
    showTargets(false);
    while (!probe->Texture()) co_await NextFrame();
    showTargets(true);
    // Taken over before the stand, and the probe with it, is destroyed.
    bakedCubemap = probe->Texture();
    Destroy(stand);
    ApplyToTargets();
}

}  // namespace game
