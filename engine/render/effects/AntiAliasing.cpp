/*
 * Smooths edges by one of three methods, chosen by Kind. Begin runs once for a picture before it
 * is drawn: for Taa it notes the camera's matrix and the followed object's way, and returns the
 * part of a pixel by which the picture is shifted. Draw comes later and, for Taa, reads that same
 * history, so the shift it tells the shader is the one the picture was drawn with.
 */
#include "engine/render/effects/AntiAliasing.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"

#include <glm/gtc/matrix_transform.hpp>

#include <utility>

namespace engine {

namespace {

const KeywordId Fast("FAST"), Colors("COLORS");

/// Parts of a pixel, evenly spread over it after a few pictures.
Vec2 ShiftOf(uint32_t frame) {
    // Eight shifts that come round again: frame 9 takes the second, as frame 1 did.
    constexpr Vec2 Shifts[] = {{0, -0.167f},     {-0.25f, 0.167f},   {0.25f, -0.389f}, {-0.375f, -0.056f},
                               {0.125f, 0.278f}, {-0.125f, -0.278f}, {0.375f, 0.056f}, {-0.4375f, 0.389f}};
    return Shifts[frame % std::size(Shifts)];
}

}  // namespace

Vec2 AntiAliasing::Begin() {
    if (Kind != Method::Taa) {
        // Lets go of the sum, so that a later change back to Taa starts anew.
        _history = History();
        return Vec2(0);
    }
    History& history = *_history;
    const Ref<Camera> camera = Object()->Get<Camera>();
    if (history.Frame + 1 != Time::Frame()) history.Sum = nullptr;  // what it shows is long gone
    history.Frame = Time::Frame();
    // The last picture's matrix has to be saved before the new one replaces it. Both are without
    // the shift.
    history.Before = history.ToClip;
    history.ToClip = camera->Projection() * camera->View();
    const Vec3 place = Followed ? Followed->Position() : Vec3(0);
    // The exchange stores the new place and gives back the old: from x = 3 to x = 5 the way is 2.
    history.Way = place - std::exchange(history.Place, place);
    return ShiftOf(history.Frame);
}

void AntiAliasing::Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) {
    if (Kind == Method::Smaa) return DrawSmaa(source, target);
    if (Kind == Method::Taa) return DrawTaa(source, target);
    static const std::shared_ptr<Material> material = Material::Create("effects/Fxaa");
    material->SetKeyword(Fast, IsFast);
    material->SetKeyword(Colors, source->Format() == TextureFormat::Rgba8);
    Drawing::Fill(source, target, *material);
}

void AntiAliasing::DrawSmaa(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) {
    enum Pass { Edges, Shares, Mix };
    static const PropertyId edges("Edges"), shares("Shares");
    static const std::shared_ptr<Material> material = Material::Create("effects/Smaa");
    material->SetKeyword(Fast, IsFast);
    // Two steps between source and target: the edges found, then the shares worked out from them.
    // Mix needs the source and the shares.
    const RenderTarget::Temporary found(source->Width(), source->Height(), TextureFormat::Rg8),
        cut(source->Width(), source->Height(), TextureFormat::Rgba8);
    Drawing::Fill(source, found.Shared(), *material, Edges);
    material->Set(edges, std::shared_ptr<const Texture>(found.Shared()));
    Drawing::Fill(source, cut.Shared(), *material, Shares);
    material->Set(shares, std::shared_ptr<const Texture>(cut.Shared()));
    Drawing::Fill(source, target, *material, Mix);
    // The material outlives this call and must not hold on to temporary targets.
    material->Remove(edges);
    material->Remove(shares);
}

void AntiAliasing::DrawTaa(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) {
    static const PropertyId sum("History"), before("Before"), shifted("Shifted"), fresh("Fresh"), followed("Followed"),
        way("FollowedWay");
    static const std::shared_ptr<Material> material = Material::Create("effects/Taa");
    History& history = *_history;
    // After a change of size the old sum no longer fits. The source then stands in for it, and
    // counts in full.
    const bool isKnown = history.Sum && history.Sum->Size() == source->Size();
    material->Set(sum, std::shared_ptr<const Texture>(isKnown ? history.Sum : source));
    material->Set(before, history.Before);
    // From pixels to a share of the picture, as texture coordinates are measured.
    material->Set(shifted, ShiftOf(history.Frame) / source->Size());
    material->Set(fresh, isKnown ? 0.1f : 1.f);
    material->Set(followed, Vec4(history.Place, Followed ? FollowedRadius : 0));
    material->Set(way, history.Way);
    Drawing::Fill(source, target, *material);
    material->Remove(sum);
    if (!isKnown)
        history.Sum = RenderTarget::Create(source->Width(), source->Height(), TextureFormat::Rgba16F,
                                           RenderTarget::DepthKind::None);
    // The finished picture becomes the sum that the next one builds on.
    Drawing::Copy(target, history.Sum);
}

}  // namespace engine
