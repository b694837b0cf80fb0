// Small. How does one get near somebody who is afraid of one? On one's stomach.
#include "content/city/Spots.h"
#include "content/places/Places.h"
#include "content/rooms/Wing.h"
#include "content/story/Chapters.h"
#include "content/story/Films.h"
#include "content/story/chapter7/LastMinute.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/Scene.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/rooms/SpawnRoomQuest.h"
#include "game/sky/TavroSkyControl.h"
#include "game/story/Chapter7Lab.h"

#include <algorithm>

namespace content {
namespace {

using enum game::SideQuestType;

constexpr std::string_view Reached = "story/last room";  // in which he has fought

/// Whoever falls in one of the last rooms, or leaves the game there, needn't fight his way there again.
void RemembersRoom(game::Chapter7Lab& chapter, const laboratory::Wing& wing) {
    using engine::Preferences;
    chapter.OnEntered.Add(wing.Object.Raw(), [wing](bool again) {
        if (!again) Preferences::Delete(Reached);
        if (const int room = Preferences::Int(Reached); room > 0) wing.BeginIn(size_t(room));
    });
    for (int room = 0; room < int(wing.First.size()); ++room)
        wing.First[size_t(room)]->OnRoomStarted.Add(wing.Object.Raw(), [room] {
            Preferences::Set(Reached, std::max(Preferences::Int(Reached), room));
            Preferences::Flush();
        });
}

/// As long as he is on his way to the laboratory, its carrier comes to meet him over the airport. Whoever doesn't care
/// flies on below it.
class CarrierOverAirport : public engine::Component {
    void OnEnabled() override {
        constexpr Vec3 Middle{1960, 0, -40};
        _carrier = game::SelectorSpawner::SpawnSelector({"machines", "carrier", 0},
                                                        {Middle, engine::LookRotation(engine::Right)});
    }
    void OnDisabled() override {
        if (_carrier && !engine::Scene::Leaving()) Destroy(_carrier);
    }
    Ref<SceneObject> _carrier;
};

void Furnish(game::Chapter7Lab& chapter) {
    constexpr Vec3 Threshold{51, 1, 0};  // from the middle of the eye: there she runs, and nothing moves
    chapter.LabLandKey = films::LabLandKey;
    chapter.VyrnyScaredKey = films::VyrnyScaredKey;

    AsksFor(chapter, {{PlaneFall, 1}}, "eye");
    chapter.crimes = Objective(7, "crimes");
    chapter.toBunker = Objective(7, "toBunker");
    chapter.killFacility = Objective(7, "killFacility");
    chapter.labClues = HeroLine(7, "labClues");
    chapter.labStart = HeroLine(7, "labStart");

    chapter.LabFightParent = BuiltLater("laboratory", [&chapter](const Ref<SceneObject>& place) {
        const laboratory::Wing wing = laboratory::AddWestWing();
        wing.Object->SetParent(place);
        wing.Object->SetActive(true);
        chapter.LabLighting = wing.Lighting;
        chapter.LastRoom = wing.LastRoom;
        RemembersRoom(chapter, wing);
    });
    chapter.LabRegion = Region("at laboratory", 70);
    chapter.LabRegion->Object()->Add<CarrierOverAirport>();
    chapter.LabEndRegion = Region(FindPlace("laboratory")->At + Threshold, 3);
    chapter.LabEndRegion->PursuitPrevention = false;  // nobody follows him in there
    chapter.WhereTheyWait = Region("on eye", 12);
    chapter.WhereTheyWait->PursuitPrevention = false;  // with ice cream he may come as he is
    if (chapter.ResumeStep() < int(game::LabStep::Done)) return;
    constexpr float Sunrise = 6.4f;  // o'clock
    game::TavroSkyControl::SetTimeOfDay(Sunrise);
    BeginLastMinute();  // whoever left in it finds it again, and the last picture with it
}
const Chapter Added{&Furnish};

}  // namespace
}  // namespace content
