/*
 * Draws each camera's picture in two parts. Begin gathers the effects, records the draw list and
 * issues shadows, solid things and sky into a target of light; FinishAll later adds point lights
 * and transparent things, runs the effects and writes to the camera's target or the window. In
 * between, the pictures wait in a shared list, each with its own copy of all that shaders need to
 * know. DrawShadows can prepare the next picture's shadow maps early, and then brings the waiting
 * pictures up to date with them.
 */
#include "engine/render/frame/CameraPictures.h"

#include "engine/core/Time.h"
#include "engine/render/Drawing.h"
#include "engine/render/Environment.h"
#include "engine/render/ImageEffect.h"
#include "engine/render/Occluders.h"
#include "engine/render/Quality.h"
#include "engine/render/Rendering.h"
#include "engine/render/Watched.h"
#include "engine/render/frame/DrawList.h"
#include "engine/render/frame/DrawingState.h"
#include "engine/render/frame/FrameBlock.h"
#include "engine/render/frame/Lights.h"
#include "engine/render/frame/RenderList.h"
#include "engine/render/frame/ShadowMaps.h"
#include "engine/render/gpu/GpuTimer.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>
#include <memory>

namespace engine::detail {

namespace {

using Effects = std::vector<Ref<ImageEffect>>;

/// A camera's picture from its first draw to the last image effect.
struct CameraPicture {
    std::optional<RenderTarget::Temporary> Light;  ///< What is seen, before it becomes colours.
    std::shared_ptr<RenderTarget> Target;          ///< None: the window.
    DrawList List;
    FrameBlock Frame;
    FrameMemory::Room Block;
    Effects Effects;
    Vec2 Shift{0};        ///< Pixels; see `ImageEffect::Begin`.
    bool IsOver = false;  ///< It is laid over what other cameras have drawn.
};

// The first `Unfinished` of these have been begun and wait for FinishAll; those behind are free to
// be used again. They are held by pointer, so that a growing list doesn't move them.
std::vector<std::unique_ptr<CameraPicture>> Pictures;
size_t Unfinished = 0;  // those behind keep their memory for the next frame

const KeywordId NoShadows("SHADOWS_OFF"), HardShadows("SHADOWS_HARD"), NoFog("FOG_OFF");

void SetFog(const Fog& fog, const Ref<Light>& sun) {
    static const PropertyId ColorStart("FogColorStart"), ColorEnd("FogColorEnd"), ColorDuo("FogColorDuo"),
        DirectionalColor("FogDirectionalColor"), DirectionalIntensity("FogDirectionalIntensity"),
        DirectionalFalloff("FogDirectionalFalloff"), Direction("FogDirection");
    ShaderValues& globals = Shader::Globals();
    globals.Set(ColorStart, fog.ColorStart);
    globals.Set(ColorEnd, fog.ColorEnd);
    globals.Set(ColorDuo, fog.ColorDuo);
    globals.Set(DirectionalColor, fog.DirectionalColor);
    globals.Set(DirectionalIntensity, fog.DirectionalIntensity);
    globals.Set(DirectionalFalloff, fog.DirectionalFalloff);
    // Without a direction of its own the fog takes the one towards the sun, and without a sun
    // straight up.
    globals.Set(Direction, fog.Direction != Vec3(0) ? fog.Direction : sun ? -sun->Object()->Forward() : Up);
    Shader::SetKeyword(NoFog, !fog.On);
}

/// What of the fog is the same for a whole picture; see Fog.glsl.
Vec4 AirAt(float height, const Fog& fog) {
    // With a falloff of 1 between the heights 0 and 100 this is 0.01 per metre. An eye at 100 then
    // has exp(-1), some 37 %, of the density at height 0, if there is no offset.
    const float perMetre = fog.HeightFalloff / (fog.HeightEnd - fog.HeightStart);
    const float density = fog.DistanceFalloff / (fog.DistanceEnd - fog.DistanceStart);
    const float here = std::exp(-perMetre * (height - fog.HeightStart - fog.HeightFadeOffset));
    return {perMetre, density * here, density * fog.LayersMode, fog.DistanceStart};
}

/// The picture's light, as this camera shall see it.
FrameBlock Describe(const Camera& camera, const Environment& environment, const Ref<Light>& sun, Vec2 size,
                    Vec2 shift) {
    FrameBlock block;
    block.ToClip = camera.Projection() * camera.View();
    // Clip space is 2 wide, so a quarter of a pixel in 1000 becomes 0.0005. Multiplied from the
    // left, the shift is scaled by w and stays the same at any depth.
    if (shift != Vec2(0)) block.ToClip = glm::translate(Mat4(1), Vec3(shift * 2.f / size, 0)) * block.ToClip;
    // Taken after the shift, which it must undo as well, but before FixClip changes the matrix.
    block.FromClip = glm::inverse(block.ToClip);
    block.ToClip = Gl::FixClip(block.ToClip);
    block.Eye = Vec4(camera.Object()->Position(), float(Time::Now()));
    block.FogAir = AirAt(block.Eye.y, environment.Fog);
    block.Ahead = Vec4(camera.Object()->Forward(), camera.Near);
    block.TargetSize = Vec4(size, 1.f / size);
    if (sun) {
        block.SunDirection = Vec4(-sun->Object()->Forward(), 0);
        block.SunColor = Vec4(sun->Color * sun->Intensity);
    }
    if (camera.IsMain && Watched::Radius > 0) {
        constexpr float Edge = 1.9f;              // of the radius
        constexpr float Ground = 0.8f;            // metres below him, which stays closed however wide the view opens
        constexpr float Beside = 2, Deep = 1000;  // metres before him that stay at most; no ground at all
        const Vec3 way = Watched::Place - camera.Object()->Position();
        // At 10 m with a radius of 3 this leaves 8 m, since at most 2 are kept free before him.
        const float far = glm::length(way), before = far - std::min(Watched::Radius, Beside);
        // Cosine of the angle at which a radius around him appears from the eye. For 10 m and a
        // radius of 3 it is 0.96, and 0.87 at 1.9 times that radius: the wider the circle, the
        // smaller the number.
        const auto cosine = [&](float radius) { return far / std::hypot(far, radius); };
        block.Watched = Vec4(Normalised(way), std::max(before, 0.f));
        block.WatchedEdge = {cosine(Watched::Radius * Edge), cosine(Watched::Radius),
                             Watched::Place.y - (Watched::Floats ? Deep : std::min(Watched::Radius / 2, Ground)),
                             Watched::Open};
    }
    // Has to come after the sun's block, which writes the whole vector and sets w to 0. One step
    // of TextureSize doubles the number.
    block.SunDirection.w = std::exp2(float(Quality::Current.TextureSize));
    const bool flat = environment.Ambient == Environment::AmbientKind::Flat;
    block.AmbientSky = environment.AmbientSky;
    // Flat light is the sky's colour from all three sides, so shaders need no case for it.
    block.AmbientEquator = flat ? environment.AmbientSky : environment.AmbientEquator;
    block.AmbientGround = flat ? environment.AmbientSky : environment.AmbientGround;
    ShadowMaps::Describe(block);
    return block;
}

void CollectEffects(Camera& camera, CameraPicture& picture) {
    Effects& effects = picture.Effects;
    effects.clear();
    for (Component* component : camera.Object()->Components())
        if (auto* effect = dynamic_cast<ImageEffect*>(component); effect && component->IsEnabled())
            effects.push_back(Ref<ImageEffect>(*component, effect));
    // Stable, so effects with the same place run in the order of their components.
    std::ranges::stable_sort(effects, {}, [](const Ref<ImageEffect>& effect) { return effect->Place(); });
    picture.Shift = Vec2(0);
    // All enabled effects begin, idle ones too, and before they are asked whether they are idle:
    // MotionBlur compares two moments that its Begin sets, and AntiAliasing drops its history
    // there.
    for (const Ref<ImageEffect>& effect : effects) picture.Shift += effect->Begin();
    // Now, not when they work: by then the next frame may have begun, on the other side of a cut.
    std::erase_if(effects, [](const Ref<ImageEffect>& effect) { return effect->IsIdle(); });
}

/// What is there before anything is drawn.
void ClearPicture(const Camera& camera) {
    // glClear obeys the write masks, so an earlier draw that had closed them would leave old
    // pixels behind.
    Gl::AllowWrites();
    // Near is one here, so 0 is the farthest depth.
    glClearDepthf(0);
    const Color color = camera.Clear == Camera::Ground::Before ? Transparent : camera.Background;
    glClearColor(color.r, color.g, color.b, color.a);
    glClear(GL_DEPTH_BUFFER_BIT | GL_COLOR_BUFFER_BIT);
}

/// All that the eye can't see for a box: what lies behind the faces that look at it, between their outer edges.
ViewVolume Behind(const Occluders::Box& box, Vec3 eye) {
    // Planes face inwards: a point is hidden when it lies on the positive side of all of them.
    // There are up to three for the faces seen and up to six for the outline. An eye inside the
    // box gives none.
    ViewVolume hidden;
    const Vec3 way = box.Center - eye;
    std::array<float, 3> facing{};  // 0: it sees neither face of this pair
    const auto add = [&](Vec3 normal, Vec3 through) {
        hidden.Planes[size_t(hidden.Count++)] = Vec4(normal, -glm::dot(normal, through));
    };
    for (int i = 0; i < 3; ++i) {
        const Vec3 side = box.HalfSides[i];
        // Both are multiplied by the length of the side, which spares a root. With a half side of
        // 2 and the centre 5 metres away along it, 10 is more than 4, so the eye is outside this
        // pair of faces.
        const float across = glm::dot(way, side), half = glm::dot(side, side);
        if (std::abs(across) <= half) continue;
        facing[size_t(i)] = across > 0 ? -1 : 1;
        // The seen face lies towards the eye and its plane looks away from it, so that what is
        // behind counts as inside.
        add(side * -facing[size_t(i)], box.Center + side * facing[size_t(i)]);
    }
    for (int i = 0; i < 3; ++i)
        for (const float end : {-1.f, 1.f}) {
            const int j = (i + 1) % 3, k = (i + 2) % 3;
            // The edges along k: between a face that the eye sees and one that it doesn't.
            for (const float other : {-1.f, 1.f}) {
                const bool seesOne = facing[size_t(i)] == end, seesOther = facing[size_t(j)] == other;
                // If the eye sees both faces or neither, the edge is not part of the outline.
                if (seesOne == seesOther) continue;
                const Vec3 edge = box.Center + box.HalfSides[i] * end + box.HalfSides[j] * other;
                const Vec3 normal = glm::cross(box.HalfSides[k], edge - eye);
                // The plane goes through the eye and the edge. The cross product may point either
                // way, so it is turned towards the middle of the box.
                add(glm::dot(normal, way) > 0 ? normal : -normal, eye);
            }
        }
    return hidden;
}

/// What opens before the camera hides nothing.
bool IsOpen(const Occluders::Box& box, Vec3 eye) {
    Vec3 away(0);
    for (int i = 0; i < 3; ++i) {
        const float half = glm::length(box.HalfSides[i]);
        // Metres from the eye to the box along one of its own axes, 0 between the two faces. With
        // a half side of 1 and the eye 3 from the centre it is 2.
        away[i] = std::max(std::abs(glm::dot(eye - box.Center, box.HalfSides[i])) / half - half, 0.f);
    }
    // With Open at 0 this is false for every box, since a length isn't below 0.
    return glm::length(away) < Watched::Open;
}

const std::vector<ViewVolume>* FindHidden(Vec3 eye) {
    // Kept between calls to save memory work. The result points into it and holds until the next
    // call.
    static std::vector<ViewVolume> hidden;
    hidden.clear();
    // A box with the eye inside has no planes, and a volume without planes would hide everything,
    // so it is left out.
    for (const Occluders::Box& box : Occluders::All())
        if (const ViewVolume behind = Behind(box, eye); behind.Count > 0 && !IsOpen(box, eye)) hidden.push_back(behind);
    return hidden.empty() ? nullptr : &hidden;
}

void WriteBlock(CameraPicture& picture) {
    // The room is remembered because FinishAll binds the same block again for the later draws.
    picture.Block = FrameMemory::Write(std::span<const FrameBlock>(&picture.Frame, 1), FrameMemory::BlockAlignment());
}

/// Whether the sun throws shadows now. Shaders are told.
bool HasShadows(const Ref<Light>& sun) {
    // The weaker of what the sun asks for and what the quality allows. Without a sun it is None,
    // so callers may use the sun once this is true.
    const Light::Edge edge = sun && Environment::Current.ShadowDistance > 0
                                 ? std::min(sun->Shadows, Quality::Current.Shadows)
                                 : Light::Edge::None;
    Shader::SetKeyword(NoShadows, edge == Light::Edge::None);
    Shader::SetKeyword(HardShadows, edge == Light::Edge::Hard);
    return edge != Light::Edge::None;
}

/// So dark that nobody sees what it leaves in the shade: the maps stay as they are.
void PrepareShadows(const Camera& camera, const Light& sun, int turn) {
    constexpr float TooDark = 1e-3f;
    if (sun.Intensity < TooDark) return;
    ShadowMaps::Prepare(camera, -sun.Object()->Forward(), Environment::Current.ShadowDistance, turn);
}

bool HasNextShadows = false;  // the main camera's next picture need not draw them

void Record(Camera& camera, CameraPicture& picture) {
    const int turn = DrawingState::NextTurn();
    const Environment& environment = Environment::Current;
    static const PropertyId reflection("Reflection");
    Shader::Globals().Set(reflection, environment.Reflection);
    const Ref<Light> sun = Light::Sun();
    SetFog(environment.Fog, sun);
    // The shadow maps are shared by all cameras and fitted to one: the main camera, or whichever
    // draws if there is none.
    const bool givesShadows = camera.IsMain || !Camera::Main();
    // HasShadows stands first because it also sets the keywords, which every picture needs,
    // whether or not it prepares the maps.
    if (HasShadows(sun) && givesShadows && !HasNextShadows) PrepareShadows(camera, *sun, turn);
    // Used up by one picture; the one after prepares its own maps again.
    if (givesShadows) HasNextShadows = false;

    // Follows PrepareShadows, since Describe also writes down how the shadow maps lie.
    picture.Frame = Describe(camera, environment, sun, (**picture.Light).Size(), picture.Shift);
    WriteBlock(picture);

    View view;
    view.ToClip = picture.Frame.ToClip;
    view.Eye = camera.Object()->Position();
    view.Volume = ViewVolume(camera.Planes());
    view.Volume.HasFarEnd = true;
    // Left out for the other cameras, which then draw what is behind the occluders as well.
    if (camera.IsMain) view.Volume.Hidden = FindHidden(view.Eye);
    view.Layers = camera.Layers;
    view.Turn = turn;
    picture.List.Begin(view);
    RenderList::Collect(view, &camera, picture.List);
    if (camera.Clear == Camera::Ground::Sky && environment.Sky) picture.List.AddSky(*environment.Sky);
    picture.List.Prepare();
    // Closed after the last write of this picture and before anything is drawn from it.
    FrameMemory::Close();
}

void BindForDraws(RenderTarget& target, const FrameMemory::Room& block) {
    Gl::BindBlock(Unit::FrameBlock, block.Buffer, block.Offset, sizeof(FrameBlock));
    Gl::BindTexture(Unit::ShadowMap, GL_TEXTURE_2D_ARRAY, ShadowMaps::Texture());
    Gl::BindTarget(GpuTexture::Framebuffer(target));
    Gl::SetViewport(0, 0, target.Width(), target.Height());
}

void CopyDepth(RenderTarget& from, RenderTarget& to) {
    // Both before they are bound: making one binds it.
    const GLuint source = GpuTexture::Framebuffer(from), target = GpuTexture::Framebuffer(to);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, source);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target);
    glBlitFramebuffer(0, 0, from.Width(), from.Height(), 0, 0, to.Width(), to.Height(), GL_DEPTH_BUFFER_BIT,
                      GL_NEAREST);
    // The two binds above went directly to GL, so what Gl remembers of the bound target no longer
    // holds.
    Gl::Forget();
}

/// What looks at the depth behind it gets a copy, since it is tested against the original. None: nobody looks.
std::optional<RenderTarget::Temporary> CopyOfDepth(const CameraPicture& picture, int fromQueue, int toQueue) {
    std::optional<RenderTarget::Temporary> copy;
    if (!picture.List.ReadsDepth(fromQueue, toQueue)) return copy;
    RenderTarget& light = **picture.Light;
    // A depth blit demands the same depth format on both sides, and the light has 32-bit floats.
    copy.emplace(light.Width(), light.Height(), TextureFormat::Depth32F);
    CopyDepth(light, **copy);
    return copy;
}

void Issue(const CameraPicture& picture, const std::optional<RenderTarget::Temporary>& depth, int fromQueue,
           int toQueue) {
    if (!picture.List.Has(fromQueue, toQueue)) return;
    // Bound anew for each group of draws, since copying the depth or drawing the haze in between
    // leaves other targets behind.
    BindForDraws(**picture.Light, picture.Block);
    if (depth) Gl::BindTexture(Unit::SceneDepth, GL_TEXTURE_2D, GpuTexture::Of(**depth).Name);
    picture.List.Issue(fromQueue, toQueue, Gl::DepthOrder::NearIsOne);
}

/// Smoke covers many pixels, and nobody sees that it has a quarter of them.
void DrawHaze(const CameraPicture& picture) {
    static const std::shared_ptr<Material> layOver = Material::Create("LayOver");
    RenderTarget& light = **picture.Light;
    const RenderTarget::Temporary half((light.Width() + 1) / 2, (light.Height() + 1) / 2, TextureFormat::Rgba16F,
                                       RenderTarget::DepthKind::Float32);
    Drawing::SetTarget(half.Shared());
    Drawing::Clear(Transparent, false);
    // Shrunk to half, so that solid things still cover the smoke. Both sides have the same depth
    // format, as the blit requires.
    CopyDepth(light, *half);

    // A block of its own, with the halved size. The picture's block stays as it is for the draws
    // that follow at full size.
    FrameBlock frame = picture.Frame;
    frame.TargetSize = Vec4(half->Size(), 1.f / half->Size());
    const FrameMemory::Room block =
        FrameMemory::Write(std::span<const FrameBlock>(&frame, 1), FrameMemory::BlockAlignment());
    FrameMemory::Close();
    BindForDraws(*half, block);
    // The full depth can be read without a copy here, as the tests use the one in `half`.
    Gl::BindTexture(Unit::SceneDepth, GL_TEXTURE_2D, GpuTexture::DepthOf(light));
    picture.List.Issue(Material::Haze, Material::Haze + 1, Gl::DepthOrder::NearIsOne);
    Drawing::Fill(half.Shared(), picture.Light->Shared(), *layOver);
}

void DrawTransparent(const CameraPicture& picture) {
    // Taken once for all three groups, before any of them draws. The ranges leave out their upper
    // end: up to Haze, Haze itself, then what comes after it.
    const auto depth = CopyOfDepth(picture, Material::Transparent, Material::Last);
    Issue(picture, depth, Material::Transparent, Material::Haze);
    if (picture.List.Has(Material::Haze, Material::Haze + 1)) DrawHaze(picture);
    Issue(picture, depth, Material::Haze + 1, Material::Last);
}

}  // namespace

void CameraPictures::DrawShadows() {
    const Ref<Camera> camera = Camera::Main();
    const Ref<Light> sun = Light::Sun();
    if (!camera || !HasShadows(sun)) return;
    PrepareShadows(*camera, *sun, DrawingState::NextTurn());
    for (size_t i = 0; i < Unfinished; ++i) {
        // These pictures were described with the maps as they lay before. Their transparent things
        // are still to be drawn and will read the new maps, so their blocks are written again.
        ShadowMaps::Describe(Pictures[i]->Frame);
        WriteBlock(*Pictures[i]);
    }
    FrameMemory::Close();
    GpuTimer::Begin();
    ShadowMaps::Issue();
    // Tells Record to leave the maps alone for the next picture that gives shadows.
    HasNextShadows = true;
}

void CameraPictures::Begin(Camera& camera, const std::function<void()>& beforeDraws) {
    Camera::OnBeforeRender(camera);
    if (Unfinished == Pictures.size()) Pictures.push_back(std::make_unique<CameraPicture>());
    CameraPicture& picture = *Pictures[Unfinished++];
    const Int2 size = camera.Target ? Int2(camera.Target->Size()) : Rendering::PictureSize();
    picture.Target = camera.Target;
    picture.IsOver = camera.Clear == Camera::Ground::Before;
    picture.Light.emplace(size.x, size.y, TextureFormat::Rgba16F, RenderTarget::DepthKind::Float32);
    // Before Record, which puts the shift that the effects ask for into the matrix.
    CollectEffects(camera, picture);
    Record(camera, picture);
    if (beforeDraws) beforeDraws();

    GpuTimer::Begin();
    // Shadows go to targets of their own, so the picture's target and block are bound after them.
    ShadowMaps::Issue();
    BindForDraws(**picture.Light, picture.Block);
    ClearPicture(camera);
    picture.List.Issue(0, Material::Sky, Gl::DepthOrder::NearIsOne);
    // The sky, and what lies on surfaces: some of it looks how far behind it they are.
    Issue(picture, CopyOfDepth(picture, Material::Sky, Material::Transparent), Material::Sky, Material::Transparent);
    // Listeners to OnAfterRender can draw into the light, with this picture's matrices.
    DrawingState::Block = picture.Frame;
    Drawing::SetTarget(picture.Light->Shared());
    Camera::OnAfterRender(camera);
    GpuTimer::End();
    glFlush();  // the software renderer begins
}

namespace {

/// Targets of halves and floats get the light as it is, the others its colours.
bool HoldsLight(TextureFormat format) { return format >= TextureFormat::R16F && format <= TextureFormat::Rgba32F; }

/// Turns light into colours when no effect has done it.
void MapTones(const CameraPicture& picture, const std::shared_ptr<RenderTarget>& source,
              const std::shared_ptr<RenderTarget>& target, int pass) {
    static const std::shared_ptr<Material> tones = Material::Create("Tone");
    static const KeywordId keepAlpha("KEEP_ALPHA");
    tones->SetKeyword(keepAlpha, picture.Target || picture.IsOver);
    Drawing::Fill(source, target, *tones, pass);
}

/// Runs the effects one after the other. Whichever comes last draws into the picture's target.
void RunEffects(CameraPicture& picture) {
    Effects& effects = picture.Effects;
    // An effect may have been destroyed since Begin collected it.
    std::erase_if(effects, [](const Ref<ImageEffect>& effect) { return !effect; });
    const bool staysLight = picture.Target && HoldsLight(picture.Target->Format());
    const Int2 full = picture.Target ? Int2(picture.Target->Size()) : Rendering::WindowSize();

    std::shared_ptr<RenderTarget> source = picture.Light->Shared();
    std::optional<RenderTarget::Temporary> holder;  // of what the effect before has drawn
    bool isEnlarged = false, isColors = false;
    const auto keep = [&](RenderTarget::Temporary&& drawn) {
        // Called when an effect has drawn: the picture it read is given back only now, as the
        // holder takes the new one.
        source = drawn.Shared();
        holder.emplace(std::move(drawn));
    };
    for (size_t i = 0; i < effects.size(); ++i) {
        ImageEffect& effect = *effects[i];
        if (effect.DrawsOver()) {
            effect.Draw(source, source);
            continue;
        }
        // Effects beyond this place expect colours, as Fxaa does. A target of light, or a picture
        // that is laid over others, keeps its light until the end.
        if (effect.Place() > ImageEffect::Order::Colors && !isColors && !staysLight && !picture.IsOver) {
            RenderTarget::Temporary colors(source->Width(), source->Height(), TextureFormat::Rgba8);
            MapTones(picture, source, colors.Shared(), 0);
            keep(std::move(colors));
            isColors = true;
        }
        // Both stay true from here on: after the enlarging effect all targets have the full size,
        // and once the tones are mapped, 8 bits are enough.
        isEnlarged |= effect.Enlarges();
        isColors |= effect.MapsTones();
        const Int2 size = isEnlarged ? full : Int2(source->Size());
        // The last effect can spare a copy if it makes colours in the final size. With Fxaa alone
        // and equal sizes, the light is mapped to a temporary target and Fxaa draws directly to
        // the window.
        if (isColors && i + 1 == effects.size() && (size == full || effect.MapsTones()))
            return effect.Draw(source, picture.Target);
        RenderTarget::Temporary target(size.x, size.y, isColors ? TextureFormat::Rgba8 : TextureFormat::Rgba16F);
        effect.Draw(source, target.Shared());
        keep(std::move(target));
    }
    // Reached when no effect drew into the target itself, for instance because the last one draws
    // over its source.
    if (isColors || staysLight) return Drawing::Copy(source, picture.Target);
    // Pass 1 is for pictures laid over what is already there.
    MapTones(picture, source, picture.Target, picture.IsOver ? 1 : 0);
}

}  // namespace

void CameraPictures::FinishAll() {
    for (size_t i = 0; i < Unfinished; ++i) {
        CameraPicture& picture = *Pictures[i];
        // Several pictures may be waiting, and the shared block still describes the one begun
        // last.
        DrawingState::Block = picture.Frame;
        const GLuint depth = GpuTexture::DepthOf(**picture.Light);
        Gl::BindTexture(Unit::SceneDepth, GL_TEXTURE_2D, depth);
        DrawPointLights(picture.Light->Shared());
        DrawTransparent(picture);
        // The transparent draws may have bound a copy that has been given back since, and effects
        // read the depth too.
        Gl::BindTexture(Unit::SceneDepth, GL_TEXTURE_2D, depth);
        RunEffects(picture);
        WindowHasPicture |= !picture.Target;
        // Gives the large target back at once, so that the next picture can use it. The slot and
        // its lists stay.
        picture.Light.reset();
        picture.Target.reset();
    }
    Unfinished = 0;
    ForgetBoundTextures();
}

void CameraPictures::DrawNow(Camera& camera) {
    // Completes the waiting pictures first, in the order they were begun, so that the second call
    // finishes just this camera's.
    FinishAll();
    Begin(camera);
    FinishAll();
}

// Frees the slots too, which FinishAll keeps for the next frame.
void CameraPictures::End() { Pictures.clear(); }

}  // namespace engine::detail
