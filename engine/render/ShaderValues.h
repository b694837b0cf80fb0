#pragma once
// What shaders read by name. A value is looked up in the renderer's block, then in the material, then in the global
// ones; behind these stands the default that the shader itself gives.
#include "engine/core/Maths.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

class Texture;

/// A property of shaders. Looking the name up costs a search: keep the id in a static or a field.
class PropertyId {
public:
    PropertyId() = default;
    PropertyId(std::string_view name);
    PropertyId(const char* name) : PropertyId(std::string_view(name)) {}

    const std::string& Name() const;
    int Index() const { return _index; }  ///< Small numbers from 1 on; 0 names nothing.
    friend auto operator<=>(PropertyId, PropertyId) = default;

private:
    int _index = 0;
};

/// A switch that shaders are compiled with or without. Kept like a PropertyId.
class KeywordId {
public:
    KeywordId() = default;
    KeywordId(std::string_view name);
    KeywordId(const char* name) : KeywordId(std::string_view(name)) {}

    const std::string& Name() const;
    int Index() const { return _index; }
    friend auto operator<=>(KeywordId, KeywordId) = default;

private:
    int _index = 0;
};

/// A table of values, small and copied freely. Reading one that is missing gives zero, black or no texture.
class ShaderValues {
public:
    void Set(PropertyId id, float value) { Put(id, value); }
    void Set(PropertyId id, int value) { Put(id, float(value)); }
    void Set(PropertyId id, Vec2 value) { Put(id, Vec4(value, 0, 0)); }
    void Set(PropertyId id, Vec3 value) { Put(id, Vec4(value, 0)); }
    void Set(PropertyId id, Vec4 value) { Put(id, value); }
    void Set(PropertyId id, const Color& value) { Put(id, value); }
    void Set(PropertyId id, const Mat4& value) { Put(id, value); }
    void Set(PropertyId id, std::shared_ptr<const Texture> value) { Put(id, std::move(value)); }
    /// Arrays. To an instanced draw they give one value for each instance.
    void Set(PropertyId id, std::span<const float> values) { PutArray(id, values); }
    void Set(PropertyId id, std::span<const Vec4> values) { PutArray(id, values); }
    void Set(PropertyId id, std::span<const Mat4> values) { PutArray(id, values); }

    bool Has(PropertyId id) const { return Find(id) != nullptr; }
    float GetFloat(PropertyId id) const;
    Vec4 GetVector(PropertyId id) const;
    Color GetColor(PropertyId id) const;
    std::shared_ptr<const Texture> GetTexture(PropertyId id) const;

    void Remove(PropertyId id);
    void Clear();
    bool IsEmpty() const { return _entries.empty(); }

    using Value = std::variant<float, Vec4, Color, Mat4, std::shared_ptr<const Texture>, std::vector<float>,
                               std::vector<Vec4>, std::vector<Mat4>>;
    struct Entry {
        PropertyId Id;
        Value Value;
    };
    const std::vector<Entry>& Entries() const { return _entries; }  ///< By id.
    /// Another one after each change. Tables with the same number hold the same values.
    uint32_t Version() const { return _version; }

private:
    const Value* Find(PropertyId id) const;
    Value& Place(PropertyId id);
    template <class T>
    void Put(PropertyId id, T value);
    template <class T>
    void PutArray(PropertyId id, std::span<const T> values);

    void Changed() { _version = ++_versions; }

    static inline uint32_t _versions = 0;
    std::vector<Entry> _entries;
    uint32_t _version = 0;
};

/// Values of one renderer or one draw, before those of the material.
class PropertyBlock : public ShaderValues {};

}  // namespace engine
