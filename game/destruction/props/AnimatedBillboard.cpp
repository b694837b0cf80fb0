/*
 * Works out from the current time which picture is due and how many rounds have passed, and writes
 * both into shared materials. Timing gives the parts of a round, on which FrameAt and CycleAt both
 * rest. Separately, it passes crack values on to `CrackMaterials` and tells the
 * BillboardDestruction on a newly bound collider where it stands.
 */
#include "game/destruction/props/AnimatedBillboard.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/render/Texture.h"
#include "game/city/drawing/StaticGenericRenderer.h"
#include "game/destruction/BillboardDestruction.h"
#include "game/foundation/tables/ShaderIds.h"

#include <algorithm>
#include <cmath>

namespace game {

void AnimatedBillboard::OnStarted() {
    BillboardDestruction::RegisterManager(this);
    if (!StaticRenderer) return Log::Error("nobody draws the animated billboards of ", Object()->Name);
    for (const std::shared_ptr<Material>& each : AnimatedMaterials()) {
        each->Set(cycleIndexProperty, 0);
        each->Set(bannerIndexProperty, 0);
    }
    StaticRenderer->OnColliderBind.Add(this, &AnimatedBillboard::OnColliderBind);
}

void AnimatedBillboard::OnDestroyed() {
    BillboardDestruction::UnregisterManager(this);
    // The renderer may outlive this component, so it must not keep the handler.
    if (StaticRenderer) StaticRenderer->OnColliderBind.Remove(this, &AnimatedBillboard::OnColliderBind);
}

void AnimatedBillboard::OnColliderBind(const Ref<Transform>& target) {
    if (const Ref<BillboardDestruction> board = target->Get<BillboardDestruction>())
        board->BindStaticInstance(target->Position());
    else
        Log::Error("the collider of a billboard takes no holes: ", target->Name);
}

void AnimatedBillboard::SetMaterialProperties(std::span<const Vec4> crackParams, int count, float radius) {
    for (const std::shared_ptr<Material>& each : CrackMaterials) {
        if (!each) continue;
        each->Set(ShaderIds::_CrackParams, crackParams);
        each->Set(ShaderIds::_CrackCount, count);
        each->Set(ShaderIds::_CrackRadius, radius);
    }
}

// Gathered at first use, each material once, and then kept: changes to `material` or to the
// renderer's forms after that are not noticed.
const std::vector<std::shared_ptr<Material>>& AnimatedBillboard::AnimatedMaterials() {
    if (!animatedMaterials.empty()) return animatedMaterials;
    const auto add = [&](const std::shared_ptr<Material>& each) {
        if (each && std::ranges::find(animatedMaterials, each) == animatedMaterials.end())
            animatedMaterials.push_back(each);
    };
    for (const std::shared_ptr<Material>& each : material) add(each);
    if (StaticRenderer)
        for (const StaticGenericRenderer::Form& form : StaticRenderer->Forms) {
            add(form.material);
            add(form.material_sub);
        }
    return animatedMaterials;
}

// ---- the pictures ----

AnimatedBillboard::Cycle AnimatedBillboard::Timing() const {
    // Call this only while Runs holds, as the unsigned size less 2 would wrap round for a single
    // picture. Four pictures at 10 a second without delays give 0.1 s for each end, 0.2 s for the
    // middle and 0.6 s in all.
    const float frame = 1 / framesPerSecond, middle = frame * float(textures.size() - 2);
    const float first = frame + std::max(startFrameDelay, 0.f), last = frame + std::max(endFrameDelay, 0.f);
    return {frame, first, middle, last, 2 * middle + first + last};
}

int AnimatedBillboard::FrameAt(double seconds) const {
    if (!Runs()) return 0;
    const Cycle cycle = Timing();
    const int last = int(textures.size()) - 1;
    // Reduced as a double first, since a float would lose the fractions of a second after a long
    // run.
    float at = Repeat(float(std::fmod(seconds, double(cycle.Length))), cycle.Length);
    if (at < cycle.First) return 0;
    at -= cycle.First;
    if (at < cycle.Middle) return std::min(int(at / cycle.Frame) + 1, last);
    at -= cycle.Middle;
    if (at < cycle.Last) return last;
    // On the way back, four pictures without delays show 2 at 0.45 s and 1 at 0.55 s; picture 0
    // then opens the next round.
    return std::max(last - 1 - int((at - cycle.Last) / cycle.Frame), 0);
}

int AnimatedBillboard::CycleAt(double seconds) const {
    return Runs() ? int(std::floor(seconds / double(Timing().Length))) : -1;
}

void AnimatedBillboard::OnFrame() {
    if (textures.empty()) return;
    CountCycles(CycleAt(Time::Now()));
    const int frame = FrameAt(Time::Now());
    // The materials are touched only when the picture changes; −1 at the start makes sure that the
    // first one is set.
    if (std::exchange(currentFrame, frame) == frame) return;
    for (const std::shared_ptr<Material>& each : AnimatedMaterials())
        each->Set(frameTextureProperty, std::shared_ptr<const Texture>(textures[size_t(frame)]));
}

void AnimatedBillboard::CountCycles(int cycle) {
    if (cycle < 0) {
        lastCycle = -1;
        cycleCount = 0;
        return;
    }
    // The highest round so far is kept, so a clock that steps back counts nothing twice. The first
    // round seen is only a starting point: 40 leaves the count at 0, and 43 after it adds 3.
    const int before = std::exchange(lastCycle, std::max(cycle, lastCycle));
    if (before < 0 || cycle <= before) return;
    cycleCount += cycle - before;
    // With 3, the banner changes at counts 3, 6 and so on. Anything below 2 counts as 1, which
    // also avoids dividing by zero.
    const int banner = cycleCount / (cyclesPerBannerOffset < 2 ? 1 : cyclesPerBannerOffset);
    for (const std::shared_ptr<Material>& each : AnimatedMaterials()) {
        each->Set(cycleIndexProperty, cycleCount);
        each->Set(bannerIndexProperty, banner);
    }
}

}  // namespace game
