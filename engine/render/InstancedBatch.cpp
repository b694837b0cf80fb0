/*
 * Passes a batch's places, bounds and values on to its GpuInstances, and queues batches and
 * passing draws with RenderList. Values go there as 32-bit words, together with how many of them
 * belong to one place.
 */
#include "engine/render/InstancedBatch.h"

#include "engine/render/Camera.h"
#include "engine/render/frame/RenderList.h"

#include <bit>

namespace engine {

InstancedBatch::InstancedBatch(std::shared_ptr<engine::Mesh> mesh, std::shared_ptr<engine::Material> material)
    : Mesh(std::move(mesh)), _gpu(std::make_unique<detail::GpuInstances>()) {
    if (material) Parts.push_back({0, std::move(material), {}});
}

// Draw may have queued the batch in this very frame, so it leaves the list here, while its members
// are still whole: they die only after this body.
InstancedBatch::~InstancedBatch() { RenderList::Remove(*this); }

void InstancedBatch::SetPlaces(std::span<const Mat4> places) { _gpu->SetPlaces(places); }
void InstancedBatch::SetBounds(std::span<const Bounds> bounds) { _gpu->SetBounds(bounds); }
size_t InstancedBatch::Count() const { return _gpu->Count(); }
void InstancedBatch::Draw() { RenderList::Add(*this); }

void InstancedBatch::SetValues(PropertyId property, std::span<const float> values) {
    detail::InstanceValues numbers{property, 1, {}};
    // The bits are kept, not rounded to a whole number: 1.0f becomes 0x3F800000.
    for (const float value : values) numbers.Numbers.push_back(std::bit_cast<uint32_t>(value));
    _gpu->SetValues(std::move(numbers));
}

void InstancedBatch::SetValues(PropertyId property, std::span<const Vec4> values) {
    detail::InstanceValues numbers{property, 4, {}};
    // Place after place, x first: two places give eight words.
    for (const Vec4& value : values)
        for (int i = 0; i < 4; ++i) numbers.Numbers.push_back(std::bit_cast<uint32_t>(value[i]));
    _gpu->SetValues(std::move(numbers));
}

void InstancedBatch::SetValues(PropertyId property, std::span<const Color> values) {
    // A packed colour is a single word, hence 1 and not 4.
    detail::InstanceValues numbers{property, 1, {}};
    for (const Color& value : values) numbers.Numbers.push_back(detail::PackColor(value));
    _gpu->SetValues(std::move(numbers));
}

void DrawInstances(std::span<const Mat4> places, const PassingDraw& draw) { RenderList::Add(places, draw); }

}  // namespace engine
