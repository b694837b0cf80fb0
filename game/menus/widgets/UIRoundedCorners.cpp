/*
 * Swaps the material of the image for one that rounds its corners, and puts the former one back
 * when disabled. The setters keep their values within range and end in Redraw, which writes them
 * to that material if there is one. Values set while disabled are therefore kept and shown by the
 * Redraw at the end of OnEnabled.
 */
#include "game/menus/widgets/UIRoundedCorners.h"

#include "engine/core/Log.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"

namespace game {

constexpr float MostSoftness = 32;

void UIRoundedCorners::SetRadius(float radius) {
    if (Approximately(radius, m_Radius)) return;
    m_Radius = std::max(radius, 0.f);
    Redraw();
}

void UIRoundedCorners::SetPerCorner(bool perCorner) {
    m_PerCorner = perCorner;
    Redraw();
}

void UIRoundedCorners::SetCorners(Vec4 radii) {
    m_Corners = glm::max(radii, Vec4(0));
    Redraw();
}

void UIRoundedCorners::SetSoftness(float softness) {
    if (Approximately(softness, m_Softness)) return;
    // A softness of 40 is kept as 32, a negative one as 0.
    m_Softness = std::clamp(softness, 0.f, MostSoftness);
    Redraw();
}

/// The image draws with a material of its own from here on. Whatever else it draws with, masks included, travels with
/// its shape.
void UIRoundedCorners::OnEnabled() {
    if (!m_Shader && Shader::Exists(DefaultShader)) m_Shader = Shader::Find(DefaultShader);
    if (!m_Shader) return Log::Error("no corners are rounded: the shader ", DefaultShader, " is missing");
    const Ref<Graphic> graphic = Object()->Get<Graphic>();
    if (!graphic) return;
    const std::shared_ptr<Material> before = graphic->Material;
    if (!before || before->Shader() != m_Shader) _before = before;  // else it came with a copy of a rounded image
    _material = std::make_shared<Material>(m_Shader, "Rounded");
    // Keywords that were on in the former material are switched on in the new one as well, so what
    // they select isn't lost with the swap.
    if (_before)
        for (const KeywordId keyword : _before->Keywords()) _material->SetKeyword(keyword, true);
    graphic->Material = _material;
    Redraw();
}

void UIRoundedCorners::OnDisabled() {
    const Ref<Graphic> graphic = Object()->Get<Graphic>();
    // The former material returns only while the image still has ours; one that somebody else has
    // assigned meanwhile stays.
    if (graphic && *_material && graphic->Material == *_material) graphic->Material = _before;
    _material = nullptr;
}

void UIRoundedCorners::Redraw() {
    static const PropertyId Radii("Radii"), Softness("Softness");
    if (!*_material) return;
    _material->Set(Radii, m_PerCorner ? m_Corners : Vec4(m_Radius));
    _material->Set(Softness, m_Softness);
}

}  // namespace game
