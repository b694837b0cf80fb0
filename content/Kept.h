#pragma once
// What takes long to make lies in the cache folder for the next run.
#include "engine/core/Maths.h"

#include <bit>
#include <functional>
#include <span>
#include <string>
#include <vector>

namespace content {

/// Changes with the code in the files whose paths begin so: "content/city/GroundMap". The build sums up the folders
/// that CMakeLists.txt names.
uint64_t SumOf(std::span<const std::string> sources);

/// A number that changes with whatever a thing is made of: the code that makes it, and all that this code is given.
class Fingerprint {
public:
    explicit Fingerprint(const std::vector<std::string>& sources) : _hash(SumOf(sources)) {}

    void Add(uint32_t bits) { _hash = (_hash ^ bits) * 1099511628211u; }
    void Add(float value) { Add(std::bit_cast<uint32_t>(value)); }
    void Add(engine::Vec3 place) { Add(place.x), Add(place.y), Add(place.z); }

    uint64_t Value() const { return _hash; }

private:
    uint64_t _hash;
};

/// The bytes that were kept under that name, if they were made of the same, else those that `make` gives.
std::string Kept(const std::string& name, const Fingerprint& madeOf, const std::function<std::string()>& make);

}  // namespace content
