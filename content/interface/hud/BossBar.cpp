// The templates of what bosses and places show on the HUD: a bar with a name, and a small arrow.
#include "content/Offered.h"
#include "content/interface/Panel.h"
#include "content/interface/hud/Hud.h"
#include "game/foundation/assets/Holders.h"
#include "game/language/LocalizedGlyvex.h"

namespace content {

using namespace engine;

/// What it loses stays golden for a moment.
static Ref<SceneObject> MakeBossBar() {
    const Panel root(NewTemplate("Boss"));
    root.Add<RectTransform>()->SetPlace(Spot{C, 0, 0, 480, 88}.ToPlace());
    root.Add<LayoutElement>()->Set({.Preferred = {LayoutElement::AsContent, 88}});
    root.Plate("Back", {}, Glass);
    root.Icon("Skull", {TL, 44, 10, 36, 36}, "skull", Gold);
    root.Text("Name", {TL, 92, 8, 370, 40}, "", type::Label)->Object()->Add<game::LocalizedGlyvex>();
    const Ref<Bar> health = root.Bar("Health", {B, 36, 16, All, 18});
    health->LeavesTrail = true;
    health->Trail = Gold;
    return root.Object();
}

Ref<RectTransform> IndicatorTemplate() {
    static const Ref<SceneObject> arrow = [] {
        const Panel root(NewTemplate("Arrow"));
        root.Add<RectTransform>()->SetPlace(Spot{C, 0, 0, 44, 44}.ToPlace());
        root.Icon("Arrow", {}, "arrow", Gold, 3);
        return root.Object();
    }();
    return arrow->Get<RectTransform>();
}

static std::vector<game::PrefabHolder::Container> MakeBars() { return {{"boss", {MakeBossBar()}}}; }

static const Category<game::PrefabHolder> Added{"hud", MakeBars};

}  // namespace content
