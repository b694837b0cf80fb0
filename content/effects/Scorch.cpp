/*
 * Makes the template of a burnt patch: a flat square with the material "Scorch" and a component
 * that ages it. Each late frame, Cooling turns its age into two values from 1 to 0, one for the
 * glow and one for the whole patch, and hands them to the renderer. It does not remove the object
 * once it has faded.
 */
#include "content/effects/Scorch.h"

#include "engine/core/Fresh.h"
#include "engine/core/Time.h"
#include "engine/render/MeshRenderer.h"

namespace content {

using namespace engine;

namespace {

/// Its fire, and its end.
class Cooling : public Component {
public:
    float Cools = 2.5f, Stays = 12, Fades = 2;  ///< Seconds.

private:
    // Sets the values at once, so that the patch does not wait for its first late frame.
    void OnEnabled() override { Show(); }
    void OnLateFrame() override {
        _age += Time::Delta();
        Show();
    }
    void Show() {
        static const PropertyId burning("Burning");
        PropertyBlock block;
        // Stays counts from the start and includes the cooling. With the defaults, 1.25 s gives
        // (0.5, 1), 13 s gives (0, 0.5), and from 14 s on both are 0.
        block.Set(burning, Vec2(1 - Clamp01(_age / Cools), 1 - Clamp01((_age - Stays) / Fades)));
        Object()->Get<MeshRenderer>()->SetBlock(block);
    }

    Fresh<float> _age{0.f};
};

}  // namespace

Ref<SceneObject> MakeScorch(float stays, float depth) {
    constexpr float Above = 0.03f;  // metres; else it flickers with what it lies on
    MeshData form;
    // Reaches 1 to each side, so that the scale of a copy is its radius.
    form.Positions = {{-1, -1, Above}, {-1, 1, Above}, {1, 1, Above}, {1, -1, Above}};
    form.Corners = {0, 1, 2, 0, 2, 3};
    const Ref<SceneObject> scorch = NewTemplate("scorch");
    const Ref<MeshRenderer> patch = scorch->Add<MeshRenderer>();
    patch->Mesh = Mesh::Create(std::move(form), "scorch");
    patch->Materials = {Material::Create("Scorch")};
    patch->Materials.front()->Set("Depth", depth);
    patch->CastShadows = Shadows::Off;
    scorch->Add<Cooling>()->Stays = stays;
    return scorch;
}

}  // namespace content
