#pragma once
#include "engine/render/Shader.h"

namespace engine {

namespace detail {
struct MaterialCache;
}

/// A shader with values and switches: what a surface looks like. Shared by all that wear it; `Copy` gives one of its
/// own.
class Material : public ShaderValues {
public:
    /// Opaque things are drawn from near to far, everything from `Transparent` on from far to near; smaller queues
    /// first.
    static constexpr int Background = 1000, Opaque = 2000, Sky = 2900, Transparent = 3000, Overlay = 4000, Last = 8191;
    /// Smoke and other soft things: drawn at half the size and laid over the rest, for a quarter of the cost.
    static constexpr int Haze = 3500;

    explicit Material(std::shared_ptr<const engine::Shader> shader, std::string name = {});
    static std::shared_ptr<Material> Create(std::string_view shader, std::string name = {});
    std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }
    Material(const Material& other);
    Material& operator=(const Material& other);
    ~Material();

    std::string Name;

    const std::shared_ptr<const engine::Shader>& Shader() const { return _shader; }
    void SetShader(std::shared_ptr<const engine::Shader> shader) { _shader = std::move(shader); }
    int PassCount() const { return _shader ? _shader->PassCount() : 0; }
    /// Whether it has the property: set on it, or declared by its shader.
    bool Knows(PropertyId property) const { return Has(property) || (_shader && _shader->Declares(property)); }

    void SetKeyword(KeywordId keyword, bool on);
    bool IsKeywordOn(KeywordId keyword) const;

    /// What an instance shows where nothing else gives it a value: it follows from its place, so that all forms of a
    /// house have the same colours, whoever draws them.
    using ByPlace = Vec4 (*)(Vec3 place);
    void SetByPlace(PropertyId instanced, ByPlace value);
    ByPlace FindByPlace(PropertyId instanced) const;

    int Queue() const { return _queue ? _queue : _shader ? _shader->Queue() : Opaque; }
    void SetQueue(int queue) { _queue = queue; }  ///< 0: the shader's own.
    bool TwoSided = false;                        ///< Its back faces are drawn as well.

    detail::MaterialCache& Cache() const { return *_cache; }
    const std::vector<KeywordId>& Keywords() const { return _keywords; }

private:
    std::shared_ptr<const engine::Shader> _shader;
    std::vector<KeywordId> _keywords;
    std::vector<std::pair<PropertyId, ByPlace>> _byPlace;
    int _queue = 0;
    std::unique_ptr<detail::MaterialCache> _cache;
};

}  // namespace engine
