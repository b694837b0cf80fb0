/*
 * Collects the kinds of incident and builds the pieces they share. Each Incident object enters its
 * type and a function into one list when it is constructed; AddAll later sorts that list and lets
 * each function fill in the manager. The other functions make areas, fog, markers, films and the
 * bar of the HUD, which the kinds attach to their own quest templates.
 */
#include "content/incidents/Incidents.h"

#include "content/interface/Panel.h"
#include "content/interface/hud/Markers.h"
#include "content/staging/Film.h"
#include "game/foundation/areas/ShapeArea.h"
#include "game/hud/ScreenMarker.h"
#include "game/quests/QuestBar.h"
#include "game/quests/SideQuestManager.h"
#include "game/sky/fog/TAVROFogZone.h"

#include <algorithm>

namespace content {

using namespace engine;

namespace {

struct Entry {
    game::SideQuestType Type;
    void (*Add)(game::SideQuestManager&);
};
// The list is made at the first call, so it exists for whichever Incident is constructed first. As
// a plain global in this file it could still be unbuilt when another file adds itself.
std::vector<Entry>& Kinds() {
    static std::vector<Entry> kinds;
    return kinds;
}

}  // namespace

// Only stores the function. It may run before main, when there is no manager yet, so the real work
// waits for AddAll.
Incident::Incident(game::SideQuestType kind, void (*add)(game::SideQuestManager&)) { Kinds().push_back({kind, add}); }

std::vector<game::SideQuestType> Incident::AddAll(game::SideQuestManager& manager) {
    // Sorting by type makes the order of adding and of the returned list independent of the order
    // in which the files were initialised.
    std::ranges::sort(Kinds(), {}, &Entry::Type);  // files come in any order
    std::vector<game::SideQuestType> there;
    for (const Entry& kind : Kinds()) {
        kind.Add(manager);
        there.push_back(kind.Type);
    }
    return there;
}

Ref<game::ShapeArea> MakeIncidentArea(game::SideQuestManager& manager, float halfWidth, float height) {
    const Ref<SceneObject> object = NewObject("where something can happen", manager.Object());
    object->SetPosition({0, height, 0});
    const auto area = object->Add<game::ShapeArea>();
    // The corners go round the square in order, as an outline needs. They lie halfWidth from the
    // middle on each axis, so 420 gives sides of 840 metres.
    for (const Vec2& corner : {Vec2(-1, -1), Vec2(-1, 1), Vec2(1, 1), Vec2(1, -1)})
        area->mainShape.points.push_back(Vec3(corner.x, 0, corner.y) * halfWidth);
    return area;
}

Ref<game::TAVROFogZone> AddAir(const Ref<SceneObject>& quest, float width, float thinsOut, const game::FOGPreset& air) {
    const Ref<SceneObject> object = NewObject("air", quest);
    object->SetLocalScale(width);
    const auto zone = object->Add<game::TAVROFogZone>();
    zone->shape = game::FogZoneShape::Sphere;
    zone->blendDistance = thinsOut;
    // A preset of its own for each zone, so that changing the air of one incident leaves the
    // others as they are.
    zone->preset = std::make_shared<game::TavroFogPreset>();
    zone->preset->data = air;
    return zone;
}

Ref<game::ScreenMarker> AddMarker(const Ref<SceneObject>& quest, const char* name, std::string_view icon) {
    const Ref<SceneObject> object = NewObject(name, quest);
    const auto marker = object->Add<game::ScreenMarker>();
    marker->Settings = MarkerWith(icon);
    PutCallOnMap(object, icon);
    return marker;
}

Ref<game::SequenceInstance> AddFilm(const Ref<SceneObject>& quest, const char* name,
                                    void (*write)(staging::Screenplay&)) {
    const Ref<game::SequenceInstance> film = staging::MakeSequence(name, write);
    film->Object()->Parent()->SetParent(quest);  // that one goes with its end, and not the quest
    film->LetterboxStart = true;
    film->EndAnimationType = game::SequenceEndAnimation::Flight;
    film->CameraEndTransition = 1.6f;
    return film;
}

// Lays the numbers out from the right edge inwards: what is lost, then the total, then what is
// done. The variable right holds the next free distance from that edge, so the order of the blocks
// below decides the places.
Ref<SceneObject> MakeIncidentBar(const IncidentBar& bar) {
    // Both is the width of a number with its icon and a gap: 70 + 44 + 48 = 162.
    constexpr float Aside = 44, Number = 70, Total = 52, Icon = 44, Both = Number + Icon + 48;  // canvas units
    const Panel root(NewTemplate("Incident"));
    root.Add<RectTransform>()->SetPlace(Spot{C, 0, 0, 480, 84}.ToPlace());
    root.Add<LayoutElement>()->Set({.Preferred = {480, 84}});
    root.Add<Plate>()->Color = Glass;
    const auto parts = root.Add<game::QuestBarParts>();
    // Without time, Status and Fill stay unset in the parts.
    if (bar.HasTime) {
        parts->Status = root.Text("Status", {L, Aside, -4, 200, 76}, "", type::Heading);
        parts->Fill = root.Group("Left", {B, 0, 0, All, 8}).Bar("Bar", {}, Gold);
    }
    float right = Aside;
    // All icons of one call lie on the same spot, and right moves on just once after them. They
    // are added to Stages in the order given.
    const auto put =
        [&](const Panel& panel, const char* name, std::initializer_list<std::string_view> icons, Color color) {
        const Ref<Text> number = panel.Text(name, {R, right, -4, Number, 76}, "", type::Heading,
                                            {.Color = color, .Align = TextAlign::Right});
        for (const std::string_view icon : icons)
            parts->Stages.push_back(panel.Icon("Kind", {R, right + Number + 6, -4, Icon, Icon}, icon, color)->Object());
        right += Both;
        return number;
    };
    // Comes before the stages because put also adds the lost icon to Stages; clearing it here
    // leaves that list to the real stages. With a lost number, the next one starts at 44 + 162 =
    // 206.
    if (!bar.Lost.empty()) {
        const Panel lost = root.Group("What is lost", {C, 0, 0, All, All});
        parts->LostSign = lost.Object();
        parts->Lost = put(lost, "Lost", {bar.Lost}, Glove);
        parts->Stages.clear();
    }
    if (bar.HasTotal) {
        parts->OfAll = root.Text("Of all", {R, right, -4, Total, 76}, "", type::Heading, {.Color = Gold});
        right += Total;
    }
    parts->Done = put(root, "Done", bar.Stages, Gold);
    return root.Object();
}

}  // namespace content
