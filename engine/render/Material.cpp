/*
 * Holds what a material adds to its shader values: the shader, keywords, functions by place and
 * the queue. Copying takes over all of these, but never the cache, which belongs to one material
 * alone.
 */
#include "engine/render/Material.h"

#include "engine/render/gpu/MaterialCache.h"

#include <algorithm>

namespace engine {

Material::Material(std::shared_ptr<const engine::Shader> shader, std::string name)
    : Name(std::move(name)), _shader(std::move(shader)), _cache(std::make_unique<detail::MaterialCache>()) {}

std::shared_ptr<Material> Material::Create(std::string_view shader, std::string name) {
    // Without a name the shader's own is taken: Create("LensFlare") gives a material called
    // "LensFlare".
    return std::make_shared<Material>(engine::Shader::Find(shader),
                                      name.empty() ? std::string(shader) : std::move(name));
}

// Written out because the cache, a unique_ptr, can't be copied; the new material starts with a
// fresh one. A new field has to be added here and in the assignment.
Material::Material(const Material& other)
    : ShaderValues(other),
      Name(other.Name),
      TwoSided(other.TwoSided),
      _shader(other._shader),
      _keywords(other._keywords),
      _byPlace(other._byPlace),
      _queue(other._queue),
      _cache(std::make_unique<detail::MaterialCache>()) {}

Material& Material::operator=(const Material& other) {
    ShaderValues::operator=(other);
    Name = other.Name;
    TwoSided = other.TwoSided;
    _shader = other._shader;
    _keywords = other._keywords;
    _byPlace = other._byPlace;
    _queue = other._queue;
    return *this;
}

// Stands here because the header only declares MaterialCache, and unique_ptr needs the whole type
// to delete it.
Material::~Material() = default;

void Material::SetKeyword(KeywordId keyword, bool on) {
    // A keyword is held once at most, so switching it on twice and off once leaves it off.
    const auto held = std::ranges::find(_keywords, keyword);
    if (on && held == _keywords.end())
        _keywords.push_back(keyword);
    else if (!on && held != _keywords.end())
        _keywords.erase(held);
}

void Material::SetByPlace(PropertyId instanced, ByPlace value) {
    // The former entry goes first, so there is one function for each property and the latest
    // counts.
    std::erase_if(_byPlace, [&](const auto& entry) { return entry.first == instanced; });
    _byPlace.emplace_back(instanced, value);
}

Material::ByPlace Material::FindByPlace(PropertyId instanced) const {
    for (const auto& [property, value] : _byPlace)
        if (property == instanced) return value;
    return nullptr;
}

bool Material::IsKeywordOn(KeywordId keyword) const { return std::ranges::find(_keywords, keyword) != _keywords.end(); }

}  // namespace engine
