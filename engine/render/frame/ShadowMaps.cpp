#include "engine/render/frame/ShadowMaps.h"

#include "engine/render/Environment.h"
#include "engine/render/frame/RenderList.h"

#include <array>
#include <cmath>

namespace engine::detail {

namespace {

constexpr float Lowest = -20, Highest = 240;  // metres; what stands between them throws shadows
constexpr float LowestSun = 0.15f;            // shadows longer than that would leave the map
constexpr float SunStep = 1.5f;               // degrees until the whole city is drawn again: a texel or two

constexpr int Forever = 1 << 30;  // frames
constexpr int Layers = 4;         // of the texture

/// What a map shows.
struct Square {
    Vec2 Center{0};
    float Radius = 1;
    Vec3 ToSun{0, 1, 0};
    int Age = Forever;  // frames since it was drawn

    Vec2 Slant() const { return Vec2(-ToSun.x, -ToSun.z) / ToSun.y; }
    Vec2 OnGround(Vec3 point) const { return Vec2(point.x, point.z) + Slant() * point.y; }
};

struct Cascade : Square {
    // What is being drawn: all of it, or a strip from south to north.
    bool IsDue = false;
    float From = 0, To = 1;
    DrawList List;
    FrameMemory::Room Block;

    Mat4 ToClip() const {
        const Vec2 slant = Slant();
        const float scale = 1 / Radius, depth = -1 / (Highest - Lowest);
        return Mat4(Vec4(scale, 0, 0, 0), Vec4(slant.x * scale, slant.y * scale, depth, 0), Vec4(0, scale, 0, 0),
                    Vec4(-Center.x * scale, -Center.y * scale, -Highest * depth, 1));
    }

    /// The slanted column that stands on the square.
    ViewVolume Volume() const {
        const Vec2 slant = Slant();
        ViewVolume volume;
        volume.Count = 4;
        volume.Planes[0] = {1, slant.x, 0, Radius - Center.x};
        volume.Planes[1] = {-1, -slant.x, 0, Radius + Center.x};
        volume.Planes[2] = {0, slant.y, 1, Radius * (1 - 2 * From) - Center.y};
        volume.Planes[3] = {0, -slant.y, -1, Radius * (2 * To - 1) + Center.y};
        return volume;
    }
};
std::array<Cascade, Layers> Cascades;  // by the layer in which they lie

// The whole city takes long to draw. So its next map comes into being strip by strip, beside the one that shows.
constexpr int Strips = 12;
int City = 2;  // the layer that shows; the other one is 5 - City
int NextStrip = 0;
bool IsCityThere = false;  // else it is drawn in one frame

/// What is used of the three maps.
const Cascade& Shown(size_t map) { return Cascades[map == 2 ? size_t(City) : map]; }

uint64_t LastCamera = 0;
int FramesInScene = 0;
constexpr int SettlingFrames[] = {0, 10, 60};

int Size = 0;  // texels along a side of one map
GLuint Map = 0, AllLight = 0;
std::array<GLuint, Layers> Framebuffers{};  // a whole target is cleared in no time, a part of one isn't

GLuint NewMap(int size, int layers) {
    GLuint name = 0;
    glGenTextures(1, &name);
    Gl::EditTexture(GL_TEXTURE_2D_ARRAY, name);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_DEPTH_COMPONENT16, size, size, layers);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return name;
}

/// Clears the bound target.
void Clear() {
    Gl::AllowWrites();
    glClearDepthf(1);
    glClear(GL_DEPTH_BUFFER_BIT);
}

/// Shadows that end sooner need no map of the whole city.
constexpr float MiddleRadius = 320;
bool NeedsCity(float distance) { return distance > MiddleRadius; }

/// What a map should show, and how often.
struct Wish {
    Vec3 Center;
    float Radius;
    int Frames;      // until it is drawn again
    float Step;      // metres by which the square moves; 0: by texels
    float Smallest;  // half a size in metres; smaller things throw no shadow
};

std::array<Wish, 3> WishesFor(Vec3 eye, Vec3 ahead, float distance) {
    constexpr float Ahead = 0.8f;  // of its radius, so that little of a map lies behind the camera
    const Vec3 world = Environment::Current.World;
    std::array<Wish, 3> wishes{{{eye + ahead * 42.f, 54, 1, 0, 0},
                                {eye + ahead * (Ahead * std::min(MiddleRadius, distance)), MiddleRadius, 4, 0, 2.5f},
                                {eye + ahead * 700.f, 1900, Forever, 600, 5}}};
    if (world.z > 0) wishes[2] = {{world.x, 0, world.y}, world.z, Forever, 1, 5};
    if (eye.y > 150 && NeedsCity(distance)) {  // from above, the middle map lies where the camera looks
        wishes[1].Center = eye + ahead * (eye.y / std::max(0.2f, -ahead.y));
        wishes[1].Radius = 500;
    }
    return wishes;
}

/// Moves the square to where it should be. False when what its map shows is still good.
bool Renew(Square& square, const Wish& wish, Vec3 toSun, float distance) {
    ++square.Age;
    Square next;
    next.ToSun = toSun;
    next.Radius = std::min(wish.Radius, distance);
    // Whole texels, or edges would swim when the camera moves.
    const float step = wish.Step > 0 ? wish.Step : 2 * next.Radius / float(Size);
    const Vec3 center = wish.Step > 0 ? Vec3(wish.Center.x, 0, wish.Center.z) : wish.Center;
    next.Center = glm::round(next.OnGround(center) / step) * step;
    const bool hasMoved = wish.Step > 0 && (next.Center != square.Center || Angle(square.ToSun, toSun) > SunStep);
    if (square.Age < wish.Frames && !hasMoved && square.Radius == next.Radius) return false;
    next.Age = 0;
    square = next;
    return true;
}

void Gather(Cascade& cascade, const Camera& camera, float smallest, GpuMesh::Detail detail, int turn) {
    const Vec3 eye = camera.Object()->Position();
    View view;
    view.ToClip = cascade.ToClip();
    view.Eye = eye;
    view.Volume = cascade.Volume();
    view.Volume.Smallest = smallest;
    view.Layers = camera.Layers;
    view.Stage = ShaderCode::Stage::ShadowMap;
    view.Detail = detail;
    view.Turn = turn;
    cascade.List.Begin(view);
    RenderList::Collect(view, &camera, cascade.List);
    cascade.List.Prepare();
    FrameBlock block;
    block.ToClip = Gl::FixClip(view.ToClip);
    block.Eye = Vec4(eye, 0);
    cascade.Block = FrameMemory::Write(std::span<const FrameBlock>(&block, 1), FrameMemory::BlockAlignment());
}

/// Chooses the strip of the city's map that is drawn in this frame, or all of it when nothing shows yet.
void RenewCity(const Wish& wish, Vec3 toSun, float distance) {
    Cascade& shown = Cascades[size_t(City)];
    Cascade& next = Cascades[size_t(5 - City)];
    const bool isNew = !std::exchange(IsCityThere, true);
    if (isNew || NextStrip == 0) {
        static_cast<Square&>(next) = shown;
        next.IsDue = Renew(next, wish, toSun, distance);
        if (!next.IsDue) return;
        NextStrip = 0;
    }
    next.IsDue = true;
    next.From = isNew ? 0 : float(NextStrip) / Strips;
    next.To = isNew ? 1 : float(NextStrip + 1) / Strips;
    NextStrip = isNew ? 0 : (NextStrip + 1) % Strips;
    if (NextStrip == 0) City = 5 - City;  // its last strip is there before anything is drawn with it
}

}  // namespace

void ShadowMaps::Prepare(const Camera& camera, Vec3 toSun, float distance, int turn) {
    toSun.y = std::max(toSun.y, LowestSun);
    // A picture with half the pixels shows half as much of a shadow's edge. Two sizes only, and some way between them:
    // new maps take a whole city to draw, and a load that moves must not ask for them again and again.
    static bool isSmall = false;
    constexpr float Shrinks = 0.75f, Grows = 0.85f;  // of the window's width
    const float share = float(Rendering::PictureSize().x) / float(Rendering::WindowSize().x);
    isSmall = share < (isSmall ? Grows : Shrinks);
    const int size = isSmall ? Quality::Current.ShadowSize * 2 / 3 : Quality::Current.ShadowSize;
    if (Size != size) {
        End();
        Size = size;
        Map = NewMap(Size, Layers);
        for (int i = 0; i < Layers; ++i) Framebuffers[size_t(i)] = Gl::NewFramebuffer(0, Map, i);
        IsCityThere = false;
        RenewAll();
    }

    // In a new scene things may still be coming for a while.
    if (LastCamera != camera.InstanceId()) {
        FramesInScene = 0;
        IsCityThere = false;
    }
    LastCamera = camera.InstanceId();
    if (std::ranges::find(SettlingFrames, FramesInScene++) != std::end(SettlingFrames)) RenewAll();

    const std::array<Wish, 3> wishes = WishesFor(camera.Object()->Position(), camera.Object()->Forward(), distance);
    for (size_t i = 0; i < 2; ++i) Cascades[i].IsDue = Renew(Cascades[i], wishes[i], toSun, distance);
    if (NeedsCity(distance))
        RenewCity(wishes[2], toSun, distance);
    else
        IsCityThere = false;
    for (size_t i = 0; i < Layers; ++i)
        if (Cascades[i].IsDue)
            Gather(Cascades[i], camera, wishes[std::min<size_t>(i, 2)].Smallest,
                   i == 0 ? GpuMesh::Detail::Shadow : GpuMesh::Detail::FarShadow, turn);
}

void ShadowMaps::Issue() {
    for (size_t i = 0; i < Layers; ++i) {
        Cascade& cascade = Cascades[i];
        if (!std::exchange(cascade.IsDue, false)) continue;
        Gl::BindTarget(Framebuffers[i]);
        Gl::SetViewport(0, 0, Size, Size);
        const int from = RoundToInt(cascade.From * float(Size)), to = RoundToInt(cascade.To * float(Size));
        const bool isStrip = to - from < Size;
        if (isStrip) {
            glEnable(GL_SCISSOR_TEST);
            glScissor(0, from, Size, to - from);
        }
        Clear();
        Draw(cascade.List, cascade.Block);
        if (isStrip) glDisable(GL_SCISSOR_TEST);
    }
}

void ShadowMaps::Draw(const DrawList& list, const FrameMemory::Room& frame) {
    Gl::BindBlock(Unit::FrameBlock, frame.Buffer, frame.Offset, sizeof(FrameBlock));
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.2f, 1);
    list.Issue(0, Material::Sky, Gl::DepthOrder::NearIsZero);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

void ShadowMaps::Describe(FrameBlock& block) {
    // The shadows of upright edges run with the sun's rays: read on both sides of such a line, they have no teeth.
    const Vec2 rays = Cascades[0].Slant(), across = Vec2(-rays.y, rays.x) / std::max(glm::length(rays), 1e-3f);
    const Vec2 soft = (glm::length(rays) > 1e-3f ? across : Vec2(0.7f)) * (0.7f / float(std::max(Size, 1)));
    for (size_t i = 0; i < 3; ++i) {
        const Cascade& cascade = Shown(i);
        block.Shadows[i].Square = {cascade.Center, 0.5f / cascade.Radius,
                                   i == 0   ? soft.x
                                   : i == 1 ? soft.y
                                            : float(City)};
        block.Shadows[i].Slant = {cascade.Slant(), -1 / (Highest - Lowest), Highest / (Highest - Lowest)};
    }
    constexpr Vec2 Nowhere(1e6f);
    if (!IsCityThere) block.Shadows[2].Square = {Nowhere, 1, float(City)};
}

GLuint ShadowMaps::Texture() {
    if (Map) return Map;
    if (!AllLight) {
        AllLight = NewMap(1, 1);
        const GLuint framebuffer = Gl::NewFramebuffer(0, AllLight, 0);
        Clear();
        Gl::Drop(Gl::Kind::Framebuffer, framebuffer);
    }
    return AllLight;
}

void ShadowMaps::RenewAll() {
    for (Cascade& cascade : Cascades) cascade.Age = Forever;
}

void ShadowMaps::End() {
    Gl::Drop(Gl::Kind::Texture, std::exchange(Map, 0));
    for (GLuint& framebuffer : Framebuffers) Gl::Drop(Gl::Kind::Framebuffer, std::exchange(framebuffer, 0));
    Gl::Drop(Gl::Kind::Texture, std::exchange(AllLight, 0));
    Size = 0;
}

}  // namespace engine::detail
