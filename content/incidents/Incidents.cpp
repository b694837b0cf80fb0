#include "content/incidents/Incidents.h"

#include "content/Offered.h"
#include "content/interface/Panel.h"
#include "game/foundation/assets/Holders.h"

namespace content {

using namespace engine;

Ref<SceneObject> MakeIncidentBar(std::string_view icon) {
    const Panel root(NewTemplate("Incident"));
    root.Add<RectTransform>()->SetPlace(Spot{C, 0, 0, 480, 84}.ToPlace());
    root.Add<LayoutElement>()->Set({.Preferred = {480, 84}});
    root.Add<Plate>()->Color = Glass;
    root.Text("Time", {L, 44, -4, 240, 76}, "", type::Heading);
    root.Text("Number", {R, 44, -4, 90, 76}, "", type::Heading, {.Align = TextAlign::Right});
    root.Group("Left", {B, 0, 0, All, 8}).Bar("Bar", {}, Gold);
    root.Icon("Kind", {R, 128, -4, 44, 44}, icon, Gold);
    return root.Object();
}

static std::vector<game::PrefabHolder::Container> MakeAll() {
    return {{"building fire", {MakeBuildingFire()}}, {"plane fall", {MakePlaneFall()}}};
}

static const Category<game::PrefabHolder> Added{"incidents", MakeAll};

}  // namespace content
