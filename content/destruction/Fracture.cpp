/*
 * Cuts a mesh into convex cells around seed points and stores their motion as a table in a
 * texture. `Cutter::Cut` yields the cells, their outer skin and the broken faces inside, with the
 * cell's number in each vertex. Next `BeginMotion` sizes the table, `Write` fills it by frame and
 * cell, and `ToAsset` or `Fill` packs everything. `FractureToCome` makes a fracture in the
 * background and hands it over once.
 */
#include "content/destruction/Fracture.h"

#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"

#include <algorithm>
#include <cmath>

namespace content {

using namespace engine;

// ---- motion ----

void Fracture::BeginMotion(int frames, float rate) {
    Frames = frames;
    Rate = rate;
    // Eight numbers per cell and frame, so `Cells` must be filled first. What is never written
    // keeps size 0.
    Motion.assign(size_t(frames) * Cells.size() * 8, 0);
}

void Fracture::Write(int frame, int cell, Vec3 place, Quat turn, float size) {
    int16_t* to = &Motion[(size_t(frame) * Cells.size() + size_t(cell)) * 8];
    // Steps of 1/128 m: 1.5 m becomes 192. The limit of 255 m gives 32640; 256 m would no longer
    // fit into 16 bits.
    for (int i = 0; i < 3; ++i) *to++ = int16_t(std::lround(std::clamp(place[i], -255.f, 255.f) * 128));
    *to++ = int16_t(std::lround(Clamp01(size) * 32767));
    // Not clamped, so `turn` has to be a unit quaternion.
    for (const float value : {turn.x, turn.y, turn.z, turn.w}) *to++ = int16_t(std::lround(value * 32767));
}

std::shared_ptr<Texture> Fracture::Table() const {
    // A row per frame, two texels per cell: cell 5 has place and size in texel 10 and its turn in
    // 11. Blending would mix neighbouring cells.
    return Texture::Create({.Width = int(Cells.size()) * 2,
                            .Height = Frames,
                            .Format = TextureFormat::Rgba16I,
                            .Filter = TextureFilter::Nearest},
                           std::as_bytes(std::span(Motion)));
}

/// Two vertices without a triangle.
static void Widen(MeshData& mesh, Vec3 low, Vec3 high) {
    // The table moves the pieces, not the vertices, so without these two the mesh would span no
    // more than the unbroken wall.
    MeshData corners;
    corners.Positions = {low, high};
    corners.Normals = {Up, Up};
    mesh.Append(corners);
}

void Fracture::Fill(Asset& asset, std::shared_ptr<Material> material, Vec3 low, Vec3 high,
                    std::shared_ptr<Texture> motion) const {
    MeshData all = Skin;
    all.Append(Inside);
    Widen(all, low, high);
    asset.mesh = Mesh::Create(std::move(all), "pieces");
    asset.material = std::move(material);
    // A table passed in must match this fracture's cells and frames, which are what the counts
    // below tell.
    asset.animationTexture = motion ? std::move(motion) : Table();
    asset.cellCount = int(Cells.size());
    asset.frameCount = Frames;
    asset.fps = Rate;
    asset.duration = Duration();
}

std::shared_ptr<Fracture::Asset> Fracture::ToAsset(std::shared_ptr<Material> material, Vec3 low, Vec3 high) const {
    const auto asset = std::make_shared<Asset>();
    Fill(*asset, std::move(material), low, high);
    return asset;
}

void Fracture::SetCell(MeshData& mesh, size_t vertex, int cell) {
    // Low byte, then high byte: cell 300 becomes 44 and 1.
    mesh.Details[vertex][6] = uint8_t(cell);
    mesh.Details[vertex][7] = uint8_t(cell >> 8);
}

FractureToCome::FractureToCome(std::function<Fracture()> make, std::function<void(const Fracture&)> take)
    : _take(std::move(take)) {
    // The job writes through its own share of `_made`. The closing call uses `this`, so the object
    // must keep its address.
    _work = RunInBackground([make = std::move(make), made = _made] { *made = make(); }, [this] { Finish(); });
}

void FractureToCome::Finish() {
    if (!_made) return;
    _work.Complete();
    // Emptied before `_take` runs, so a second `Finish` does nothing; the temporary keeps the
    // result alive during the call.
    _take(*std::exchange(_made, nullptr));
}

// ---- cutting ----

namespace {

struct Corner {
    Vec3 Place;
    Vec2 Uv{0};
    float Openness = 1;
};
using Polygon = std::vector<Corner>;

// Keeps what is behind the plane. A convex polygon stays convex, which the fan in `Emit` relies
// on.
Polygon Clip(const Polygon& whole, const Cutter::Plane& plane) {
    Polygon kept;
    for (size_t i = 0; i < whole.size(); ++i) {
        const Corner &a = whole[i], &b = whole[(i + 1) % whole.size()];
        const float outA = glm::dot(plane.Normal, a.Place) - plane.Distance,
                    outB = glm::dot(plane.Normal, b.Place) - plane.Distance;
        if (outA <= 0) kept.push_back(a);
        // A corner exactly on the plane was kept above and makes no crossing, so it isn't doubled.
        // For -1 and 3, `t` is 0.25.
        if ((outA < 0 && outB > 0) || (outA > 0 && outB < 0)) {
            const float t = outA / (outA - outB);
            kept.push_back(
                {glm::mix(a.Place, b.Place, t), glm::mix(a.Uv, b.Uv, t), std::lerp(a.Openness, b.Openness, t)});
        }
    }
    return kept;
}

std::array<Cutter::Plane, 6> SidesOf(Vec3 low, Vec3 high) {
    // Normals point outwards, so inside means behind all six. A low side at -2 gets distance 2
    // along the reversed axis.
    return {{{Right, high.x}, {-Right, -low.x}, {Up, high.y}, {-Up, -low.y}, {Forward, high.z}, {-Forward, -low.z}}};
}

struct Look {
    Color Color;
    MeshData::Traits Details{};
};

void Emit(MeshData& mesh, const Polygon& face, Vec3 normal, const Look& look, int cell) {
    if (face.size() < 3) return;
    const uint32_t first = uint32_t(mesh.VertexCount());
    for (const Corner& corner : face) {
        mesh.Positions.push_back(corner.Place);
        mesh.Normals.push_back(normal);
        mesh.Openness.push_back(corner.Openness);
        mesh.Uvs.push_back(corner.Uv);
        mesh.Colors.push_back(look.Color);
        mesh.Details.push_back(look.Details);
        if (cell >= 0) Fracture::SetCell(mesh, mesh.VertexCount() - 1, cell);
    }
    for (uint32_t i = 1; i + 1 < face.size(); ++i) mesh.AddTriangle(first, first + i, first + i + 1);
}

/// Calls `visit` with each triangle, its normal and its looks.
template <class Visit>
void ForTriangles(const MeshData& mesh, Visit visit) {
    for (size_t i = 0; i + 2 < mesh.Corners.size(); i += 3) {
        Polygon triangle;
        for (size_t k = 0; k < 3; ++k) {
            const uint32_t v = mesh.Corners[i + k];
            triangle.push_back({mesh.Positions[v], mesh.Uvs[v], mesh.Openness[v]});
        }
        // The first corner speaks for the whole triangle: normal, colour and details come out
        // flat.
        const uint32_t v = mesh.Corners[i];
        visit(triangle, mesh.Normals[v], Look{mesh.Colors[v], mesh.Details[v]});
    }
}

}  // namespace

MeshData Within(const MeshData& mesh, Vec3 low, Vec3 high) {
    MeshData part;
    const auto sides = SidesOf(low, high);
    ForTriangles(mesh, [&](Polygon triangle, Vec3 normal, const Look& look) {
        for (const Cutter::Plane& side : sides) triangle = Clip(triangle, side);
        Emit(part, triangle, normal, look, -1);
    });
    return part;
}

Fracture Cutter::Cut(const MeshData& mesh, const std::vector<FullBox>& full, float reach) const {
    const size_t count = Seeds.size();
    std::vector<std::vector<Plane>> walls(count);
    for (size_t i = 0; i < count; ++i)
        for (size_t j = 0; j < count; ++j) {
            const Vec3 a = Seeds[i] * Stretch, b = Seeds[j] * Stretch, way = b - a;
            // Skipping far pairs saves clipping, but with too small a reach cells lack walls and
            // overlap.
            if (i == j || glm::length(way) > reach) continue;
            // The plane halfway between the seeds in stretched space, brought back by applying
            // `Stretch` to the normal again. With a stretch of 1, seeds at x = 0 and 2 give
            // distance 1. Seeds must differ, or the length is 0.
            const Vec3 normal = way * Stretch;
            const float length = glm::length(normal);
            walls[i].push_back({normal / length, glm::dot(way, (a + b) * 0.5f) / length});
        }

    Fracture broken;
    broken.Cells.resize(count);
    const Look concrete{Color::Hex(0xC7BCAE).WithAlpha(0)};
    for (size_t i = 0; i < count; ++i) {  // broken faces first: they tell where a cell's middle is
        Vec3 low(1e9f), high(-1e9f);
        float volume = 0;
        for (const FullBox& box : full) {
            const auto sides = SidesOf(box.Low, box.High);
            Vec3 boxLow(1e9f), boxHigh(-1e9f);
            const auto face = [&](const Plane& plane, bool isBroken, size_t self) {
                // A huge square on the plane, its corners counterclockwise around the normal, is
                // clipped down to the face. Steep normals take `Right`, as their cross product
                // with `Up` could vanish.
                const Vec3 u = glm::normalize(glm::cross(plane.Normal, std::abs(plane.Normal.y) > 0.8f ? Right : Up)),
                           v = glm::cross(plane.Normal, u), o = plane.Normal * plane.Distance;
                constexpr float Far = 400;
                Polygon p{
                    {o - u * Far - v * Far}, {o + u * Far - v * Far}, {o + u * Far + v * Far}, {o - u * Far + v * Far}};
                // A face skips its own plane, where rounding could cut corners away.
                for (size_t k = 0; k < walls[i].size() && !p.empty(); ++k)
                    if (k != self || !isBroken) p = Clip(p, walls[i][k]);
                for (size_t k = 0; k < 6 && !p.empty(); ++k)
                    if (isBroken || k != self) p = Clip(p, sides[k]);
                if (p.size() < 3) return;
                for (Corner& c : p) {
                    boxLow = glm::min(boxLow, c.Place);
                    boxHigh = glm::max(boxHigh, c.Place);
                    const Vec3 n = glm::abs(plane.Normal);
                    c.Uv = n.y > 0.7f ? Vec2(c.Place.x, c.Place.z) / 5.f
                                      : Vec2((c.Place.x * n.z + c.Place.z * n.x) / 5, c.Place.y / 4);
                }
                // The box's own sides only help to measure the cell; its visible outside is cut
                // from the mesh below.
                if (isBroken) Emit(broken.Inside, p, plane.Normal, concrete, int(i));
            };
            for (size_t k = 0; k < walls[i].size(); ++k) face(walls[i][k], true, k);
            for (size_t k = 0; k < 6; ++k) face(sides[k], false, k);
            if (boxHigh.x <= boxLow.x) continue;
            const Vec3 size = boxHigh - boxLow;
            // An estimate: a cell fills 0.6 of its bounds, so 2 by 2 by 0.5 m counts as 1.2 m³.
            volume += size.x * size.y * size.z * 0.6f;
            low = glm::min(low, boxLow);
            high = glm::max(high, boxHigh);
        }
        // A cell that touches no box gets a 1 m cube around its seed, so its middle and radius
        // stay finite.
        if (high.x < low.x) low = Seeds[i] - 0.5f, high = Seeds[i] + 0.5f;
        const Vec3 size = high - low;
        broken.Cells[i] = {(low + high) * 0.5f, size, glm::length(size) / 2, std::max(volume, 0.1f)};
    }

    ForTriangles(mesh, [&](const Polygon& triangle, Vec3 normal, const Look& look) {
        Vec3 low(1e9f), high(-1e9f);
        for (const Corner& c : triangle) low = glm::min(low, c.Place), high = glm::max(high, c.Place);
        for (size_t i = 0; i < count; ++i) {
            // Distance from the seed to the triangle's bounds on each axis, negative inside. With
            // a radius of 1 m, a triangle more than 5.6 m off on one axis is skipped.
            const Vec3 away = glm::max(low - Seeds[i], Seeds[i] - high);
            if (std::max({away.x, away.y, away.z}) > broken.Cells[i].Radius * 1.6f + 4) continue;
            Polygon part = triangle;
            for (const Plane& wall : walls[i])
                if ((part = Clip(part, wall)).size() < 3) break;
            Emit(broken.Skin, part, normal, look, int(i));
        }
    });
    return broken;
}

}  // namespace content
