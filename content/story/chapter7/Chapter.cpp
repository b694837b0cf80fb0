// Small. How does one get near somebody who is afraid of one? On one's stomach.
#include "content/city/Spots.h"
#include "content/places/Places.h"
#include "content/rooms/Wing.h"
#include "content/story/Chapters.h"
#include "content/story/Films.h"
#include "content/story/chapter7/LastMinute.h"
#include "engine/scene/Scene.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/sky/TavroSkyControl.h"
#include "game/story/Chapter7Lab.h"

namespace content {
namespace {

using enum game::SideQuestType;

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
        wing.GiveTo(chapter);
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
