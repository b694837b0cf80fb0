/*
 * Sets up what the chases have in common: a motor heard from afar, marks on the map and the
 * screen, a timeline that moves the fugitive, and a quest that is given all of these but the
 * sound. PutChase spreads them over the fugitive and his parent.
 */
#include "content/chases/Chases.h"

#include "content/Offered.h"
#include "content/incidents/Incidents.h"
#include "content/interface/hud/Markers.h"
#include "engine/audio/AudioSource.h"
#include "engine/timeline/Director.h"
#include "engine/timeline/Tracks.h"
#include "game/hud/MapMarker.h"
#include "game/hud/ScreenMarker.h"

namespace content {

using namespace engine;

void HearMotor(SceneObject& vehicle, const char* sound) {
    const auto noise = vehicle.Add<AudioSource>();
    noise->Resource = Resources::Load<Sound>(sound);
    noise->Loop = noise->PlayWhenEnabled = noise->Positional = true;
    noise->MinDistance = 16;
    noise->MaxDistance = 420;
}

Ref<game::ChaseQuest> PutChase(const Ref<SceneObject>& fugitive, const char* sound, double seconds,
                               std::function<Pose(float)> way, std::vector<Marker> moments) {
    PutOnMap(fugitive, "run");
    const auto marker = fugitive->Add<game::ScreenMarker>();
    marker->Target = fugitive;
    marker->Settings = MarkerWith("run");
    marker->Settings->DisableOnScreen = true;  // he must be seen himself

    HearMotor(*fugitive, sound);
    // He needs a parent: it carries the timeline and the quest.
    SceneObject& chase = *fugitive->Parent();
    const auto director = chase.Add<Director>();
    director->AtEnd = Director::Wrap::Hold;
    // One clip asks `way` for his pose from 0 to `seconds`. The lambda keeps its own copy of
    // `way`, but whatever that refers to must outlive the chase.
    director->Timeline =
        Timeline(ActTrack<SceneObject>("way", fugitive,
                                       {{0, seconds, [way](SceneObject& who, float time) { who.SetPose(way(time)); }}}),
                 MarkerTrack("moments", std::move(moments)));

    const auto quest = chase.Add<game::ChaseQuest>();
    quest->Root = fugitive;
    quest->Timeline = director;
    // He must have his marker from PutOnMap by now, as the next line writes to it.
    quest->QuestMarker = fugitive->Get<game::MapMarker>();
    quest->QuestMarker->Selectable = true;  // else it wouldn't pulse
    // Names what MakeParts offers below: category `chase`, container `bar`, the first entry.
    quest->questBarPrefab = {"chase", "bar", 0};
    quest->TimeOutTimer = 6;
    quest->TimeOutDistance = 130;
    return quest;
}

static std::vector<game::PrefabHolder::Container> MakeParts() {
    return {{"bar", {MakeIncidentBar({.Stages = {"run"}, .HasTime = true})}}};
}
static const Category<game::PrefabHolder> Parts{"chase", MakeParts};

}  // namespace content
