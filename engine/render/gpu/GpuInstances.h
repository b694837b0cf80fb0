#pragma once
#include "engine/render/Material.h"
#include "engine/render/gpu/GpuMesh.h"
#include "engine/render/gpu/ShaderCode.h"

#include <algorithm>
#include <span>

namespace engine::detail {

/// Half-spaces that a view looks into: the distance inside each is `dot(xyz, point) + w`.
struct ViewVolume {
    std::array<Vec4, 9> Planes{};
    int Count = 0;
    bool HasFarEnd = false;                           ///< The last one; endless things don't mind it.
    float Smallest = 0;                               ///< Half a size in metres; smaller things don't count here.
    const std::vector<ViewVolume>* Hidden = nullptr;  ///< What lies wholly in one of these is outside, too.

    ViewVolume() = default;
    explicit ViewVolume(std::span<const Vec4> planes) : Count(int(planes.size())) {
        std::ranges::copy(planes, Planes.begin());
    }

    enum class Answer : uint8_t { Outside, Partly, Inside };
    Answer Holds(const Bounds& bounds, bool isEndless = false) const;
};

/// One value for each instance of a draw, in numbers as the shader reads them.
struct InstanceValues {
    PropertyId Property;
    int PerInstance = 1;  ///< 1 or 4.
    std::vector<uint32_t> Numbers;
};

/// Where the values of a draw come from, first things first.
struct ValueSources {
    std::span<const InstanceValues> Instances;
    const ShaderValues* Block = nullptr;
    const engine::Material* Material = nullptr;
};

/// Writes what the shader declares as `instanced`, for each of the places. Global values don't count here.
void PackNumbers(const ShaderCode& code, const ValueSources& sources, std::span<const PlaceRows> places, uint32_t* to);

/// The places of a batch, in memory and on the graphics card.
class GpuInstances {
public:
    struct Source {
        GLuint Buffer = 0;
        size_t Offset = 0;
    };

    ~GpuInstances() { Forget(); }

    void SetPlaces(std::span<const Mat4> places);
    void SetValues(InstanceValues values);
    void SetBounds(std::span<const Bounds> bounds);
    size_t Count() const { return _places.size(); }
    void Forget();

    /// Finds out which of them the view holds; 0: none. The operations below are about these.
    int Look(const ViewVolume& view, const Mesh& mesh, bool isEndless);
    int SeenCount() const { return _allSeen ? int(_places.size()) : int(_seen.size()); }
    Source SeenPlaces();
    Source SeenNumbers(const ShaderCode& code, const ValueSources& sources);
    float DistanceFrom(Vec3 eye) const;  ///< To the nearest of them.

    bool IsWanted = false;  ///< In this frame.

private:
    void Measure(const Mesh& mesh);

    /// The numbers in the order of one shader.
    struct Packed {
        const ShaderCode* Code = nullptr;
        uint32_t Versions[2]{};  ///< Of block and material.
        std::vector<uint32_t> Numbers;
        GLuint Buffer = 0;
    };
    Packed& PackedFor(const ShaderCode& code, const ValueSources& sources);

    std::vector<PlaceRows> _places;
    std::vector<InstanceValues> _values;
    std::vector<Packed> _packed;
    GLuint _buffer = 0;

    std::vector<Bounds> _bounds;  // in the world, of each instance
    Bounds _whole;
    int _measuredMesh = 0;  // its serial
    Bounds _measuredBounds;
    bool _hasOwnBounds = false;  // not the mesh's

    std::vector<uint32_t> _seen;  // unless all are
    bool _allSeen = true;
};

}  // namespace engine::detail
