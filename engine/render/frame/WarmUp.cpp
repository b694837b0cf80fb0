// The driver compiles a program at its first draw, for that target, blending and depth. So it has to be a real draw.
#include "engine/render/Drawing.h"
#include "engine/render/frame/DrawList.h"
#include "engine/render/frame/DrawingState.h"
#include "engine/render/frame/ShadowMaps.h"
#include "engine/render/particles/ParticlePictures.h"

namespace engine {

using namespace detail;

namespace {

constexpr int Side = 6;  // of the targets; the software renderer compiles anew for sides that are no power of two

const std::shared_ptr<Mesh>& Triangle() {
    static const std::shared_ptr<Mesh> triangle = [] {
        MeshData data;
        data.Positions = {{0, 0, 0.5f}, {0, 1, 0.5f}, {1, 0, 0.5f}};
        data.Corners = {0, 1, 2};
        return Mesh::Create(std::move(data), "warm-up");
    }();
    return triangle;
}

/// The first pass, as cameras and shadow maps draw it.
void WarmUpForCameras(const Material& material) {
    static const auto shadows = RenderTarget::Create(Side, Side, TextureFormat::Depth16, RenderTarget::DepthKind::None);
    const RenderTarget::Temporary picture(Side, Side, TextureFormat::Rgba16F, RenderTarget::DepthKind::Float32),
        behind(Side, Side, TextureFormat::Rgba16F, RenderTarget::DepthKind::Float32),
        depth(Side, Side, TextureFormat::Depth32F);
    const GLuint sceneDepth =
        material.Queue() == Material::Haze ? GpuTexture::DepthOf(*behind) : GpuTexture::Of(*depth).Name;
    static constexpr Mat4 Here(1);
    for (const ShaderCode::Stage stage : {ShaderCode::Stage::Picture, ShaderCode::Stage::ShadowMap}) {
        const bool isPicture = stage == ShaderCode::Stage::Picture;
        if (!isPicture && material.Queue() >= Material::Sky) break;
        View view;
        view.Stage = stage;
        view.Turn = DrawingState::NextTurn();
        DrawList list;
        list.Begin(view);
        if (!ParticlePictures::AddSample(material, list)) {
            DrawItem item;
            item.Mesh = Triangle().get();
            item.Material = &material;
            item.Place = &Here;
            list.Add(item);
        }
        list.Prepare();
        const FrameBlock block;
        const FrameMemory::Room frame =
            FrameMemory::Write(std::span<const FrameBlock>(&block, 1), FrameMemory::BlockAlignment());
        FrameMemory::Close();
        Gl::BindTexture(Unit::ShadowMap, GL_TEXTURE_2D_ARRAY, ShadowMaps::Texture());
        Gl::BindTexture(Unit::SceneDepth, GL_TEXTURE_2D, sceneDepth);
        Gl::BindTarget(GpuTexture::Framebuffer(isPicture ? *picture : *shadows));
        Gl::SetViewport(0, 0, Side, Side);
        if (isPicture) {
            Gl::BindBlock(Unit::FrameBlock, frame.Buffer, frame.Offset, sizeof(FrameBlock));
            list.Issue(0, Material::Last, Gl::DepthOrder::NearIsOne);
        } else {
            ShadowMaps::Draw(list, frame);
        }
    }
}

/// An image effect, which begins when somebody flies or strikes: on light, on colours, and from the one to the other.
/// What it mixes in is another picture of the same kind. What is laid over light goes into the camera's own picture.
bool WarmUpAsEffect(const Material& material, int pass) {
    static const PropertyId source("Source");
    if (!material.Shader() || !material.Shader()->Code().Field(source)) return false;
    const ShaderSource& code = material.Shader()->Code().Source();
    const bool isLaidOver = code.Passes[size_t(pass)].State.Blend != Blend::None;
    const RenderTarget::Temporary light(Side, Side), colors(Side, Side, TextureFormat::Rgba8),
        other(Side, Side, TextureFormat::Rgba16F,
              isLaidOver ? RenderTarget::DepthKind::Float32 : RenderTarget::DepthKind::None),
        otherColors(Side, Side, TextureFormat::Rgba8);
    const auto fill = [&](const RenderTarget::Temporary& from, const RenderTarget::Temporary& to) {
        Material mixed = material;
        for (const ShaderField& field : code.Fields)
            if (field.Kind == FieldKind::Texture && !material.Has(field.Id) && !Shader::Globals().Has(field.Id))
                mixed.Set(field.Id, std::shared_ptr<const Texture>(from.Shared()));
        Drawing::Fill(from.Shared(), to.Shared(), mixed, pass);
    };
    fill(light, other);
    fill(light, colors);
    fill(colors, otherColors);
    Drawing::SetTarget(nullptr);
    return true;
}

/// A piece of the interface: it goes straight to the window, here beside what one sees of it.
bool WarmUpAsInterface(const Material& material, int pass) {
    static const PropertyId time("CanvasTime");
    if (!material.Shader() || !material.Shader()->Code().Field(time)) return false;
    Drawing::SetTarget(nullptr);
    Drawing::SetArea(-Side, -Side, 1, 1);
    Drawing::Mesh(*Triangle(), 0, material, pass, Mat4(1), Mat4(1));
    Drawing::SetTarget(nullptr);
    return true;
}

}  // namespace

void Drawing::WarmUp(const std::shared_ptr<const Material>& material) {
    for (int pass = 0; material && pass < material->PassCount(); ++pass) WarmUp(*material, pass);
}

void Drawing::WarmUp(const Material& material, int pass) {
    if (WarmUpAsEffect(material, pass) || WarmUpAsInterface(material, pass)) return;
    if (pass == 0) return WarmUpForCameras(material);
    const RenderTarget::Temporary picture(Side, Side);
    SetTarget(picture.Shared());
    Mesh(*Triangle(), 0, material, pass, Mat4(1), Mat4(1));
    SetTarget(nullptr);
}

}  // namespace engine
