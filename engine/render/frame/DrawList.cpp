/*
 * Turns the things a view sees into a flat list of draws and replays parts of that list by queue.
 * Each added thing gets a 64-bit order. Preparing sorts by it, gathers joinable neighbours into
 * groups, orders the groups and writes places and numbers into the frame's memory. Issuing only
 * walks the finished draws, so a view must be begun, filled and prepared before it is issued.
 * Items hold bare pointers to meshes, materials and places, which must live until preparing is
 * done; programs and streams are still read while issuing.
 */
#include "engine/render/frame/DrawList.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <tuple>

namespace engine::detail {

namespace {

// These make 52 bits. The remaining 12 of the order hold the submesh.
constexpr int QueueBits = 13, RingBits = 3, ShaderBits = 8, MaterialBits = 14, MeshBits = 14;
constexpr float SmallShadowsFrom = 22;  // metres
constexpr int TrianglesAtOnce = 8000;   // then the software renderer begins with them

/// Opaque things go from near to far by rings only, so that equal ones within a ring can be joined.
uint64_t RingOf(float distance) {
    // The bounds belong to the farther ring: 149 m is ring 1, 150 m is ring 2. The highest ring,
    // 4, fits in its three bits.
    return distance < 40 ? 0 : distance < 150 ? 1 : distance < 600 ? 2 : distance < 2500 ? 3 : 4;
}

// One flipped axis gives a negative determinant and turns the faces' winding around; two flips
// cancel out.
bool IsMirrored(const Mat4& place) { return glm::determinant(Mat3(place)) < 0; }

// Appends the low bits of a value below what is packed already and drops the higher ones: order 2
// with value 13 in 3 bits gives 16 + 5 = 21.
uint64_t Pack(uint64_t order, uint64_t value, int bits) {
    return order << bits | (value & ((uint64_t(1) << bits) - 1));
}

}  // namespace

// Also forgets the sky, so a sky has to be added again after each call.
void DrawList::Begin(const View& view) {
    _view = view;
    _items.clear();
    _sorted.clear();
    _draws.clear();
    _sky = nullptr;
}

// The index breaks ties between equal orders, so things with the same order keep the sequence in
// which they were added.
void DrawList::Add(const DrawItem& item) {
    _sorted.push_back({OrderOf(item), uint32_t(_items.size())});
    _items.push_back(item);
}

uint64_t DrawList::OrderOf(const DrawItem& item) const {
    const int queue = item.Material->Queue();
    const uint64_t order = uint64_t(std::clamp(queue, 0, (1 << QueueBits) - 1));
    if (queue >= Material::Transparent) {  // far ones first
        // Bits of non-negative floats grow with their value, so the inverted bits of 50 m are
        // smaller than those of 10 m and sort first. Things drawn as they come all get the largest
        // number: they follow the others of their queue, in the sequence of adding.
        const uint32_t nearness = item.InOrder ? ~0u : ~std::bit_cast<uint32_t>(std::max(item.Distance, 0.f));
        return Pack(order, nearness, 64 - QueueBits);
    }
    uint64_t packed = Pack(order, RingOf(item.Distance), RingBits);
    // Shader, material and mesh are cut to a few bits, so different ones may share a number. That
    // can only separate equal things, not join unequal ones, because joining compares the pointers
    // themselves.
    const uint64_t shader = std::bit_cast<uintptr_t>(item.Material->Shader().get()) >> 6;
    packed = Pack(packed, shader, ShaderBits);
    packed = Pack(packed, uint64_t(item.Material->Cache().Serial), MaterialBits);
    packed = Pack(packed, item.Mesh ? uint64_t(item.Mesh->Gpu().Serial()) : 0, MeshBits);
    return Pack(packed, uint64_t(item.Submesh), 64 - QueueBits - RingBits - ShaderBits - MaterialBits - MeshBits);
}

// A joined draw has one program, one state and one moving buffer, all taken from its first thing.
// Whatever would change these must be equal here; skinned things bring their own buffer and stay
// alone.
bool DrawList::CanJoin(const DrawItem& a, const DrawItem& b) const {
    return a.Place && b.Place && a.Mesh == b.Mesh && a.Submesh == b.Submesh && a.Material == b.Material &&
           a.Sun == b.Sun && !a.Skinned.Buffer && !b.Skinned.Buffer && IsMirrored(*a.Place) == IsMirrored(*b.Place);
}

void DrawList::Prepare() {
    std::sort(_sorted.begin(), _sorted.end());
    _groups.clear();
    // Such values are bound once for a whole draw, so a thing that has them is drawn alone. A
    // block whose entries match no field of the shader does not prevent joining.
    const auto hasOwnValues = [&](const DrawItem& item) {  // beyond those that each instance has anyway
        if (!item.Block) return false;
        const ShaderCode& code = item.Material->Shader()->Code();
        return std::ranges::any_of(item.Block->Entries(),
                                   [&](const auto& entry) { return code.Field(entry.Id) != nullptr; });
    };
    // Only neighbours in the sorted order are joined: A A B A becomes three groups.
    for (size_t first = 0; first < _sorted.size();) {
        size_t end = first + 1;
        const DrawItem& item = _items[_sorted[first].Item];
        if (item.Place && !hasOwnValues(item))
            while (end < _sorted.size() && CanJoin(item, _items[_sorted[end].Item]) &&
                   !hasOwnValues(_items[_sorted[end].Item]))
                ++end;
        // Equal things stand together now; what is nearest of all goes first within its ring, and hides the rest.
        Group group{_sorted[first].Order >> (64 - QueueBits - RingBits), 0, first, end - first};
        // Transparent groups keep distance 0, and their ring bits are zero too, so within a queue
        // the position of their first thing decides and far to near survives the second sort.
        if (item.Material->Queue() < Material::Transparent) {
            group.Distance = item.Distance;
            for (size_t i = first; i < end; ++i)
                group.Distance = std::min(group.Distance, _items[_sorted[i].Item].Distance);
        }
        _groups.push_back(group);
        first = end;
    }
    // The ring still has the queue above it, so queues never mix. In one ring, a group whose
    // nearest thing is at 45 m goes before one at 60 m.
    std::ranges::sort(_groups, {},
                      [](const Group& group) { return std::tuple(group.Ring, group.Distance, group.First); });
    for (const Group& group : _groups) Write(std::span(_sorted).subspan(group.First, group.Count));
    if (_sky && _sky->Shader()) WriteSky();
}

void DrawList::WriteSky() {
    Draw draw{};
    draw.Queue = Material::Sky;
    // The mesh stays without a layout, which makes issuing draw three corners without any buffers.
    draw.Program = &_sky->Cache().ProgramOf(*_sky, 0, _view.Stage, _view.Turn);
    draw.State = {Blend::None, Cull::None, DepthUse::Test};
    draw.Values = _sky->Cache().ValuesOf(*_sky, _view.Turn);
    // Before the transparent ones, which are in order already.
    const auto place = std::ranges::find_if(_draws, [](const Draw& d) { return d.Queue > Material::Sky; });
    _draws.insert(place, draw);
}

void DrawList::Write(std::span<const Sorted> joined) {
    const DrawItem& item = _items[joined.front().Item];
    const Material& material = *item.Material;
    const ShaderCode& code = material.Shader()->Code();
    MaterialCache& cache = material.Cache();

    Draw draw{};
    draw.Queue = material.Queue();
    draw.Program = &cache.ProgramOf(material, 0, _view.Stage, _view.Turn, item.Sun);
    // Without a usable program the whole group is left out.
    if (!draw.Program->Name) return;
    draw.State = draw.Program->State;
    if (_view.Stage == ShaderCode::Stage::ShadowMap) {
        // Only faces turned away from the sun: no shadow creeps over what it falls from.
        draw.State.Blend = Blend::None;
        draw.State.Depth = DepthUse::Write;
        draw.State.Cull = draw.State.Cull == Cull::None ? Cull::None : Cull::Front;
    }
    // Comes after the shadow map's choice, so a two-sided material casts with both faces there as
    // well.
    if (material.TwoSided) draw.State.Cull = Cull::None;
    draw.State.Mirrored = item.Place && IsMirrored(*item.Place);
    draw.Values = item.Block ? cache.ValuesOf(material, *item.Block, _view.Turn) : cache.ValuesOf(material, _view.Turn);
    draw.Stream = item.Stream;
    draw.Rows = item.Rows;
    // Streams leave here, before the mesh is touched, since they may have none.
    if (item.Stream) return _draws.push_back(draw);

    draw.Mesh = GpuMesh::Of(*item.Mesh);
    if (item.Skinned.Buffer) {
        draw.Mesh.MovingBuffer = item.Skinned.Buffer;
        draw.Mesh.MovingOffset = item.Skinned.Offset;
    }
    // Only views with shadow detail change over, by the distance of the group's first thing.
    const bool isSmall = _view.Detail == GpuMesh::Detail::Shadow && item.Distance > SmallShadowsFrom;
    const MeshData::Submesh part =
        GpuMesh::Part(*item.Mesh, size_t(item.Submesh), isSmall ? GpuMesh::Detail::SmallShadow : _view.Detail);
    draw.FirstCorner = part.First;
    draw.CornerCount = part.Count;

    // Four bytes for each number: 3 numbers make a stride of 12, and none means that no number
    // buffer is written or bound.
    draw.NumbersStride = code.Source().InstanceNumbers * 4;
    if (item.Batch) {
        draw.Instances = item.Batch->SeenCount();
        draw.Places = item.Batch->SeenPlaces();
        draw.Numbers = item.Batch->SeenNumbers(code, {{}, item.Block, &material});
    } else
        WritePlaces(draw, joined);
    // Batches with nothing in view and empty submeshes end here.
    if (draw.Instances > 0 && draw.CornerCount > 0) _draws.push_back(draw);
}

/// Things with a place each that are drawn as one, or one thing with many places.
void DrawList::WritePlaces(Draw& draw, std::span<const Sorted> joined) {
    const DrawItem& item = _items[joined.front().Item];
    const Material& material = *item.Material;
    const ShaderCode& code = material.Shader()->Code();
    _rows.clear();
    if (item.Place)
        for (const Sorted& sorted : joined) _rows.emplace_back(*_items[sorted.Item].Place);
    else
        for (const Mat4& place : item.Places) _rows.emplace_back(place);
    draw.Instances = int(_rows.size());
    const FrameMemory::Room places = FrameMemory::Write(std::span<const PlaceRows>(_rows));
    draw.Places = {places.Buffer, places.Offset};
    if (!draw.NumbersStride) return;

    // One stride for each row, in the same sequence as the places, because instance i reads row i
    // of both.
    const FrameMemory::Room numbers = FrameMemory::Take(_rows.size() * size_t(draw.NumbersStride));
    auto* to = reinterpret_cast<uint32_t*>(numbers.Memory);
    // Joined things pack their numbers from their own blocks, row by row; a thing with many places
    // uses its one block for all rows.
    if (item.Place)
        for (size_t i = 0; i < joined.size(); ++i, to += draw.NumbersStride / 4)
            PackNumbers(code, {{}, _items[joined[i].Item].Block, &material}, {&_rows[i], 1}, to);
    else
        PackNumbers(code, {{}, item.Block, &material}, _rows, to);
    draw.Numbers = {numbers.Buffer, numbers.Offset};
}

// The end is excluded here as in issuing, so adjoining ranges neither overlap nor leave a gap.
bool DrawList::Has(int fromQueue, int toQueue) const {
    return std::ranges::any_of(_draws, [&](const Draw& d) { return d.Queue >= fromQueue && d.Queue < toQueue; });
}

bool DrawList::ReadsDepth(int fromQueue, int toQueue) const {
    return std::ranges::any_of(
        _draws, [&](const Draw& d) { return d.Queue >= fromQueue && d.Queue < toQueue && d.Program->ReadsDepth; });
}

// The triangle count is shared by all lists, so the start value is remembered and only this call's
// triangles count towards the limit.
void DrawList::Issue(int fromQueue, int toQueue, Gl::DepthOrder order) const {
    int begun = Drawn.Triangles;
    for (const Draw& draw : _draws) {
        if (draw.Queue < fromQueue || draw.Queue >= toQueue) continue;
        Gl::Use(draw.Program->Name);
        Gl::Set(draw.State, order);
        BindValues(draw.Values);
        ++Drawn.Draws;
        if (draw.Stream) {
            draw.Stream->Draw(draw.Rows, Shape::Triangles);
            continue;
        }
        if (!draw.Mesh.Layout) {
            Gl::BindLayout(0);
            glDrawArrays(GL_TRIANGLES, 0, 3);
            continue;
        }
        Gl::BindLayout(draw.Mesh.Layout);
        glBindVertexBuffer(VertexBinding::Moving, draw.Mesh.MovingBuffer, GLintptr(draw.Mesh.MovingOffset),
                           sizeof(MovingVertex));
        glBindVertexBuffer(VertexBinding::Places, draw.Places.Buffer, GLintptr(draw.Places.Offset), sizeof(PlaceRows));
        if (draw.NumbersStride)
            glBindVertexBuffer(VertexBinding::Numbers, draw.Numbers.Buffer, GLintptr(draw.Numbers.Offset),
                               draw.NumbersStride);
        // With an element buffer bound, this pointer is a byte offset: corner 300 with 2-byte
        // indices starts at 600.
        const auto* corner = reinterpret_cast<const void*>(size_t(draw.FirstCorner) * size_t(draw.Mesh.CornerSize));
        glDrawElementsInstanced(GL_TRIANGLES, GLsizei(draw.CornerCount), draw.Mesh.CornerType, corner, draw.Instances);
        Drawn.Instances += draw.Instances;
        Drawn.Triangles += int(draw.CornerCount / 3) * draw.Instances;
        // Draws of 5000 and 4000 triangles pass the limit after the second, and counting then
        // starts anew from there.
        if (Drawn.Triangles - begun < TrianglesAtOnce) continue;
        Gl::BeginWork();
        begun = Drawn.Triangles;
    }
}

}  // namespace engine::detail
