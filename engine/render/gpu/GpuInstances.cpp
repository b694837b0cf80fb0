#include "engine/render/gpu/GpuInstances.h"

#include <algorithm>
#include <bit>
#include <cassert>
#include <cmath>

namespace engine::detail {

namespace {

/// A single value as numbers; colours become bytes.
std::array<uint32_t, 4> NumbersOf(const ShaderValues::Value& value, FieldKind kind) {
    Vec4 v(0);
    if (const auto* number = std::get_if<float>(&value))
        v = Vec4(*number);
    else if (const auto* vector = std::get_if<Vec4>(&value))
        v = *vector;
    else if (const auto* color = std::get_if<Color>(&value))
        v = *color;
    if (kind == FieldKind::Color) return {PackColor(v), 0, 0, 0};
    return {std::bit_cast<uint32_t>(v.x), std::bit_cast<uint32_t>(v.y), std::bit_cast<uint32_t>(v.z),
            std::bit_cast<uint32_t>(v.w)};
}

const ShaderValues::Value* Find(const ShaderValues* values, PropertyId id) {
    if (!values) return nullptr;
    const auto& entries = values->Entries();
    const auto found = std::ranges::lower_bound(entries, id, {}, &ShaderValues::Entry::Id);
    return found != entries.end() && found->Id == id ? &found->Value : nullptr;
}

float HalfSize(const Bounds& bounds) { return std::max({bounds.Extents.x, bounds.Extents.y, bounds.Extents.z}); }

/// Spreads an array over the instances; those beyond its end keep what they have.
template <class T>
void Spread(const std::vector<T>& values, size_t count, size_t stride, uint32_t* to) {
    constexpr size_t numbers = sizeof(T) / 4;
    for (size_t i = 0; i < std::min(count, values.size()); ++i) std::memcpy(to + i * stride, &values[i], numbers * 4);
}

}  // namespace

ViewVolume::Answer ViewVolume::Holds(const Bounds& bounds, bool isEndless) const {
    if (HalfSize(bounds) < Smallest) return Answer::Outside;
    Answer answer = Answer::Inside;
    for (int i = 0; i < Count - (isEndless && HasFarEnd ? 1 : 0); ++i) {
        const Vec4 plane = Planes[size_t(i)];
        const float center = glm::dot(Vec3(plane), bounds.Center) + plane.w;
        const float reach = glm::dot(glm::abs(Vec3(plane)), bounds.Extents);
        if (center < -reach) return Answer::Outside;
        if (center < reach) answer = Answer::Partly;
    }
    if (Hidden)
        for (const ViewVolume& hidden : *Hidden)
            if (hidden.Holds(bounds) == Answer::Inside) return Answer::Outside;
    return answer;
}

void PackNumbers(const ShaderCode& code, const ValueSources& sources, std::span<const PlaceRows> places, uint32_t* to) {
    const size_t count = places.size(), stride = size_t(code.Source().InstanceNumbers);
    for (const ShaderField& field : code.Source().Instanced) {
        const size_t numbers = field.Kind == FieldKind::Vector ? 4 : 1;
        uint32_t* place = to + field.Place;

        const auto own = std::ranges::find(sources.Instances, field.Id, &InstanceValues::Property);
        if (own != sources.Instances.end() && own->PerInstance == int(numbers) &&
            own->Numbers.size() >= count * numbers) {
            for (size_t i = 0; i < count; ++i) std::copy_n(&own->Numbers[i * numbers], numbers, place + i * stride);
            continue;
        }
        const ShaderValues::Value* value = Find(sources.Block, field.Id);
        if (!value) value = Find(sources.Material, field.Id);
        if (const Material::ByPlace byPlace =
                value || !sources.Material ? nullptr : sources.Material->FindByPlace(field.Id)) {
            for (size_t i = 0; i < count; ++i)
                std::copy_n(NumbersOf(byPlace({places[i].X.w, places[i].Y.w, places[i].Z.w}), field.Kind).data(),
                            numbers, place + i * stride);
            continue;
        }
        const std::array<uint32_t, 4> one = NumbersOf(value ? *value : ShaderValues::Value(field.Default), field.Kind);
        for (size_t i = 0; i < count; ++i) std::copy_n(one.data(), numbers, place + i * stride);
        if (!value) continue;
        if (const auto* floats = std::get_if<std::vector<float>>(value); floats && numbers == 1)
            Spread(*floats, count, stride, place);
        if (const auto* vectors = std::get_if<std::vector<Vec4>>(value); vectors && numbers == 4)
            Spread(*vectors, count, stride, place);
    }
}

void GpuInstances::SetPlaces(std::span<const Mat4> places) {
    _places.clear();
    for (const Mat4& place : places) _places.emplace_back(place);
    _measuredMesh = 0;
    _hasOwnBounds = false;
    for (Packed& packed : _packed) packed.Numbers.clear();  // some follow from the place
    Gl::Drop(Gl::Kind::Buffer, std::exchange(_buffer, 0));
}

void GpuInstances::SetValues(InstanceValues values) {
    const auto known = std::ranges::find(_values, values.Property, &InstanceValues::Property);
    if (known == _values.end())
        _values.push_back(std::move(values));
    else
        *known = std::move(values);
    for (Packed& packed : _packed) packed.Numbers.clear();
}

void GpuInstances::SetBounds(std::span<const Bounds> bounds) {
    assert(bounds.size() == _places.size());
    _bounds.assign(bounds.begin(), bounds.end());
    _hasOwnBounds = true;
    std::optional<Bounds> whole;
    for (const Bounds& b : _bounds) {
        if (b.Extents.x < 0) continue;
        if (whole)
            whole->Include(b);
        else
            whole = b;
    }
    _whole = whole.value_or(Bounds());
}

void GpuInstances::Forget() {
    Gl::Drop(Gl::Kind::Buffer, std::exchange(_buffer, 0));
    for (Packed& packed : _packed) Gl::Drop(Gl::Kind::Buffer, packed.Buffer);
    _packed.clear();
}

void GpuInstances::Measure(const Mesh& mesh) {
    if (_hasOwnBounds) return;
    if (_measuredMesh == mesh.Gpu().Serial() && _measuredBounds.Center == mesh.Bounds().Center &&
        _measuredBounds.Extents == mesh.Bounds().Extents)
        return;
    _measuredMesh = mesh.Gpu().Serial();
    _measuredBounds = mesh.Bounds();
    _bounds.clear();
    const Vec3 center = _measuredBounds.Center, extents = _measuredBounds.Extents;
    for (const PlaceRows& p : _places) {
        const Vec4 c(center, 1), e(extents, 0);
        _bounds.push_back({{glm::dot(p.X, c), glm::dot(p.Y, c), glm::dot(p.Z, c)},
                           {glm::dot(glm::abs(p.X), e), glm::dot(glm::abs(p.Y), e), glm::dot(glm::abs(p.Z), e)}});
    }
    _whole = _bounds.empty() ? Bounds() : _bounds.front();
    for (const Bounds& b : _bounds) _whole.Include(b);
}

int GpuInstances::Look(const ViewVolume& view, const Mesh& mesh, bool isEndless) {
    Measure(mesh);
    if (_places.empty()) return 0;
    if (!_hasOwnBounds && HalfSize(_bounds.front()) < view.Smallest) return 0;  // the others are about as small
    const ViewVolume::Answer answer = view.Holds(_whole, isEndless);
    _allSeen = answer == ViewVolume::Answer::Inside && !_hasOwnBounds && !view.Hidden;
    if (_allSeen || answer == ViewVolume::Answer::Outside) return _allSeen ? int(_places.size()) : 0;
    _seen.clear();
    for (size_t i = 0; i < _bounds.size(); ++i)
        if (_bounds[i].Extents.x >= 0 && view.Holds(_bounds[i], isEndless) != ViewVolume::Answer::Outside)
            _seen.push_back(uint32_t(i));
    _allSeen = _seen.size() == _places.size();
    return int(_seen.size());
}

float GpuInstances::DistanceFrom(Vec3 eye) const {
    if (_allSeen) return Distance(_whole.ClosestPoint(eye), eye);
    float nearest = 1e30f;
    for (const uint32_t i : _seen) nearest = std::min(nearest, SquaredDistance(_bounds[i].ClosestPoint(eye), eye));
    return std::sqrt(nearest);
}

GpuInstances::Source GpuInstances::SeenPlaces() {
    if (!_allSeen) {
        const FrameMemory::Room room = FrameMemory::Take(_seen.size() * sizeof(PlaceRows));
        auto* to = reinterpret_cast<PlaceRows*>(room.Memory);
        for (const uint32_t i : _seen) *to++ = _places[i];
        return {room.Buffer, room.Offset};
    }
    if (!_buffer) {
        glGenBuffers(1, &_buffer);
        glBindBuffer(GL_ARRAY_BUFFER, _buffer);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(_places.size() * sizeof(PlaceRows)), _places.data(), GL_STATIC_DRAW);
    }
    return {_buffer, 0};
}

GpuInstances::Packed& GpuInstances::PackedFor(const ShaderCode& code, const ValueSources& sources) {
    auto packed = std::ranges::find(_packed, &code, &Packed::Code);
    if (packed == _packed.end()) packed = _packed.insert(_packed.end(), {&code});
    const uint32_t versions[] = {sources.Block ? sources.Block->Version() : 0,
                                 sources.Material ? sources.Material->Version() : 0};
    const size_t size = _places.size() * size_t(code.Source().InstanceNumbers);
    if (packed->Numbers.size() == size && std::ranges::equal(versions, packed->Versions)) return *packed;
    std::ranges::copy(versions, packed->Versions);
    packed->Numbers.resize(size);
    PackNumbers(code, {_values, sources.Block, sources.Material}, _places, packed->Numbers.data());
    Gl::Drop(Gl::Kind::Buffer, std::exchange(packed->Buffer, 0));
    return *packed;
}

GpuInstances::Source GpuInstances::SeenNumbers(const ShaderCode& code, const ValueSources& sources) {
    const size_t stride = size_t(code.Source().InstanceNumbers);
    if (stride == 0) return {};
    Packed& packed = PackedFor(code, sources);
    if (!_allSeen) {
        const FrameMemory::Room room = FrameMemory::Take(_seen.size() * stride * 4);
        auto* to = reinterpret_cast<uint32_t*>(room.Memory);
        for (const uint32_t i : _seen) to = std::copy_n(&packed.Numbers[i * stride], stride, to);
        return {room.Buffer, room.Offset};
    }
    if (!packed.Buffer) {
        glGenBuffers(1, &packed.Buffer);
        glBindBuffer(GL_ARRAY_BUFFER, packed.Buffer);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(packed.Numbers.size() * 4), packed.Numbers.data(), GL_STATIC_DRAW);
    }
    return {packed.Buffer, 0};
}

}  // namespace engine::detail
