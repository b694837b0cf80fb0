/*
 * Paints the renderers of its object and those below it in the colour of the level that
 * lODComponent reports. OnStarted keeps the former listener before it hands Show to Tell, and Show
 * passes the level on to it.
 */
#include "game/tools/drawing/TestLOD.h"

#include "engine/render/Renderer.h"
#include "game/city/levels/LODComponent.h"

namespace game {

void TestLOD::OnStarted() {
    if (!lODComponent) return;
    _former = lODComponent->OnLODChanged;
    lODComponent->Tell({this, &TestLOD::Show});
}

void TestLOD::Show(int level) {
    constexpr Color Levels[] = {{0, 1, 0}, {1, 0.92156863f, 0.015686275f}, {1, 0.6470588f, 0}, {1, 0, 0}};
    static const PropertyId Names[] = {"Tint", "TintColor", "ColorTL", "ColorTR", "ColorBL"};  // surfaces differ
    current = level;
    if (_former) _former(level);
    // A level beyond the four colours is still recorded and passed on, but paints nothing.
    if (level < 0 || level >= int(std::size(Levels))) return;
    for (const Ref<Renderer>& renderer : Object()->InChildren<Renderer>())
        for (size_t i = 0; i < renderer->Materials.size(); ++i)
            for (const std::shared_ptr<engine::Material> own = renderer->OwnMaterial(i); const PropertyId& name : Names)
                if (own && own->Knows(name)) own->Set(name, Levels[level]);
}

}  // namespace game
