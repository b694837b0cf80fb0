#pragma once
#include "engine/core/Fresh.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace engine {
class Material;
class Shader;
}  // namespace engine

namespace game {

/// Rounds the corners of the image on the same object.
class UIRoundedCorners : public Component {
public:
    static constexpr const char* DefaultShader = "Vantrel/UI/RoundedImage";

    std::shared_ptr<const Shader> m_Shader;  ///< The default one when none is set.

    // Canvas units.
    float Radius() const { return m_Radius; }
    void SetRadius(float radius);
    bool PerCorner() const { return m_PerCorner; }
    void SetPerCorner(bool perCorner);
    Vec4 Corners() const { return m_Corners; }  ///< Lower left, lower right, upper left, upper right.
    void SetCorners(Vec4 radii);
    float Softness() const { return m_Softness; }  ///< Over how much its edge fades, up to 32.
    void SetSoftness(float softness);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void Redraw();

    float m_Radius = 16;
    bool m_PerCorner = false;
    Vec4 m_Corners{16};
    float m_Softness = 0;
    Fresh<std::shared_ptr<Material>> _material;  // its own
    std::shared_ptr<Material> _before;           // what the image had
};

}  // namespace game
