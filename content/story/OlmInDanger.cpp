/*
 * Makes the two encounters in which Olm needs help, and lets scripts try them. `Prepare` builds
 * what both share: an object that is switched off, with a spawner for him and a marker below it.
 * `OlmFalls` and `OlmSwims` add their own settings, and whoever asked for one places it, listens
 * for its result and switches it on. The falling one gets its flight, its end in the sea and its
 * sheets of paper when he is spawned, because before that there is nobody to put them on.
 */
#include "content/story/OlmInDanger.h"

#include "content/Offered.h"
#include "content/effects/Emitter.h"
#include "content/incidents/Incidents.h"
#include "content/interface/hud/Markers.h"
#include "content/people/Townsfolk.h"
#include "engine/core/Enum.h"
#include "engine/core/Time.h"
#include "engine/input/Script.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Watch.h"
#include "game/city/WaterManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/hud/ScreenMarker.h"
#include "game/population/RuntimeManualSpawner.h"
#include "game/story/FallingNPCQuest.h"
#include "game/story/SwimNPCQuest.h"

#include <cmath>

namespace content {

using namespace engine;

namespace {

/// What he has in his pockets, all the way down.
const Emitter Sheets{.Name = "sheets",
                     .Of = Emitter::Stuff::Sheets,
                     .Count = 9,
                     .Streams = true,
                     .Radius = 0.6f,
                     .Spread = 180,
                     .Speed = {0.5f, 2.5f},
                     .Life = {5, 8},
                     .Size = {0.4f, 0.6f},
                     .Drag = 1.6f,
                     .Gravity = 0.12f,
                     .Growth = Curve{{0, 1}, {0.85f, 1}, {1, 0}},
                     .From = Color::Hex(0xF7F5ED),
                     .To = Color::Hex(0xF7F5ED)};

/// Until he is in somebody's arms.
class Scatters : public Component {
    // The sheets are spawned as a child of Olm, so the person is found among the parents; a
    // template that hangs below nobody simply waits. The first lift stops the stream and this
    // component with it, so letting go of him later does not start it again.
    void OnFrame() override {
        const auto person = Object()->InParents<game::GenericPedestrian>();
        if (!person || !person->isCurrentlyLifting()) return;
        Object()->Get<ParticleSystem>()->Stop();
        SetEnabled(false);
    }
};

/// Thrown out ahead of him who follows at full speed: else he would be above and behind him at once.
class Flung : public Component {
    void OnStarted() override {
        constexpr float Faster = 1.8f;  // than the hero
        // Taken once, when he starts: a hero at 20 m/s level flight gives him 36. Height is left
        // out, so this adds nothing to his fall.
        _speed = game::X0Z(game::VyrnController::Instance()->CapsuleController->Velocity()) * Faster;
    }
    void OnFrame() override {
        constexpr float Slows = 1, Off = 2;  // per second; metres from a wall
        // A step from the speed in m/s, so the way does not depend on the frame rate.
        const Vec3 way = _speed * Time::Delta();
        const bool isHeld = Object()->Get<game::GenericPedestrian>()->isCurrentlyLifting();
        // The ray reaches two metres beyond this frame's step, so he stops short of a wall instead
        // of ending up inside it. Being held ends the flight as well, or he would be pushed out of
        // the arms that carry him.
        if (isHeld ||
            Physics::CastRay(Object()->Position(), way, glm::length(way) + Off, game::GlobalAssets::GroundMask))
            return SetEnabled(false);
        Object()->Translate(way);
        // Exponential, so long and short frames slow him alike: after a second 37% is left, and 36
        // m/s carry him about 36 metres in all.
        _speed *= std::exp(-Slows * Time::Delta());
    }
    Vec3 _speed{0};  // m/s
};

/// Nobody could reach him down there, and the sea is deep.
class GoesUnder : public Component {
    void OnFrame() override {
        constexpr float Deep = 3;  // metres
        const Vec3 here = Object()->Position();
        const auto olm = Object()->Get<game::GenericPedestrian>();
        // With the water level at 10 he is left alone at 7.1 and goes at 7. In somebody's arms he
        // may be as deep as he likes.
        if (here.y > game::WaterManager::WATER_LEVEL - Deep || olm->isCurrentlyLifting()) return;
        game::WaterManager::CreateWaterSplash(here, true);
        olm->UnRegisterDestroy();
    }
};

Ref<SceneObject> MakeSheets() {
    const Ref<SceneObject> sheets = NewTemplate("sheets of paper");
    // One metre above the origin, since the selector puts the sheets at his own pose.
    Add(Sheets, sheets)->Shape.Center = Up;
    sheets->Add<Scatters>();
    return sheets;
}

std::vector<game::PrefabHolder::Container> MakeParts() {
    // These names and the "olm" below are what the holders in `OlmFalls` and `OlmSwims` ask for;
    // rename them together.
    return {{"bar", {MakeIncidentBar({.Stages = {"help"}})}}, {"sheets", {MakeSheets()}}};
}
const Category<game::PrefabHolder> Parts{"olm", MakeParts};

/// An encounter, still switched off, with the place that makes him and his marker.
template <class Encounter>
Ref<Encounter> Prepare(const char* name, std::string_view icon, Ref<game::ScreenMarker> Encounter::*marker) {
    const Ref<SceneObject> object = NewObject(name);
    // Off before the encounter is added: with `AutoStart` it begins when its object goes on, and
    // by then spawner, marker and place must be set.
    object->SetActive(false);
    const auto encounter = object->Add<Encounter>();
    encounter->AutoStart = true;
    // A child of the encounter, so that moving the encounter moves the spot where he appears.
    const auto olm = NewObject("Olm", object)->Add<game::RuntimeManualSpawner>();
    olm->NPCIndex = Townsfolk::Everybody().Olm;
    olm->NoHoldingProp = true;
    olm->AutoDestroy = false;
    encounter->victimSpawner = olm;
    // The two quests keep their marker in fields of different names; the caller says which by a
    // pointer to member.
    const Ref<SceneObject> sign = NewObject("marker", object);
    PutOnMap(sign, icon);
    ((*encounter).*marker) = sign->Add<game::ScreenMarker>();
    ((*encounter).*marker)->Settings = MarkerWith(icon);
    return encounter;
}

}  // namespace

Ref<game::FallingNPCQuest> OlmFalls() {
    const auto fall = Prepare("Olm falls", "help", &game::FallingNPCQuest::fallScreenMarker);
    fall->questBarPrefab = {"olm", "bar", 0};
    fall->dropHeight = 30;  // not above the picture
    // `Flung` therefore reads the hero's speed when Olm appears, and not when the chapter prepared
    // the encounter.
    fall->victimSpawner->OnSpawned.Add(&*fall, [](const Ref<SceneObject>& olm) {
        olm->Add<Flung>();
        olm->Add<GoesUnder>();
        game::SelectorSpawner::SpawnSelector({"olm", "sheets", 0}, olm->Pose(), olm);
    });
    return fall;
}

Ref<game::SwimNPCQuest> OlmSwims(Vec3 place) {
    const auto swim = Prepare("Olm swims", "swim", &game::SwimNPCQuest::swimScreenMarker);
    // Just a first place: it can still be moved until it is switched on.
    swim->Object()->SetPosition(place);
    swim->useTimer = true;
    swim->timerBarPrefab = {"olm", "bar", 0};
    return swim;
}

// ---- for scripts ----

static const struct Rehearsal : Referable {
    Rehearsal() {
        Script::Offer("Olm falls", {this, [this] {
                                        constexpr Vec3 Aside{0.5f, 0, 0};  // metres
                                        const auto fall = OlmFalls();
                                        // Listens before `Begin` switches the encounter on, so
                                        // that no result can come too early.
                                        fall->OnFallResolved.Add(this,
                                                                 [this](auto result) { _fate = EnumName(result); });
                                        Begin(*fall->Object(), Aside);
                                    }});
        Script::Offer("Olm swims", {this, [this] {
                                        constexpr Vec3 Ahead{0, 0, 3.5f};
                                        // The place does not matter here, `Begin` sets it.
                                        const auto swim = OlmSwims(Vec3(0));
                                        swim->OnSwimResolved.Add(this,
                                                                 [this](auto result) { _fate = EnumName(result); });
                                        Begin(*swim->Object(), Ahead);
                                    }});
    }

private:
    void Begin(SceneObject& encounter, Vec3 from) {
        // Set before the encounter goes on, or it could overwrite a result. Both rehearsals share
        // this one text, so the later one replaces what the earlier one left.
        _fate = "in danger";
        Watch::Add("olm", this, [this] { return Json(_fate); });
        // `from` is seen from the hero: {0, 0, 3.5} is three and a half metres before him,
        // whichever way he looks.
        encounter.SetPosition(game::VyrnController::Instance()->Object()->ToWorld(from));
        encounter.SetActive(true);
    }
    std::string _fate;
} Offered;

}  // namespace content
