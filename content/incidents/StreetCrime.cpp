// Somebody robs a shop, or a money transport. An alarm throws a red light over the roofs, shots fall, people cower at
// the wall. When the hero comes the robbers turn on him, out of the smoke that was meant for their escape.
#include "content/Offered.h"
#include "content/effects/Effects.h"
#include "content/effects/Flash.h"
#include "content/effects/Nullite.h"
#include "content/figures/People.h"
#include "content/incidents/Fronts.h"
#include "content/incidents/Incidents.h"
#include "content/incidents/Lingers.h"
#include "content/incidents/MoneyTransport.h"
#include "content/interface/hud/Markers.h"
#include "content/modelling/Assembly.h"
#include "content/modelling/Inks.h"
#include "content/staging/Film.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/lines/Ribbon.h"
#include "engine/scene/Scene.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/cinematics/attachments/PropAttatchment.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/nullite/NulliteStone.h"
#include "game/hero/projectiles/BulletTracer.h"
#include "game/hud/MapMarker.h"
#include "game/hud/ScreenMarker.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/RuntimeManualSpawner.h"
#include "game/population/Terror.h"
#include "game/quests/CrimeThugQuest.h"
#include "game/quests/Onlookers.h"
#include "game/quests/SideQuestManager.h"

#include <array>
#include <cmath>

namespace content {

using namespace engine;

namespace {

// For the beams; the lamp near the wall has a much dimmer red of its own.
constexpr Color Alarm = Color::Hex(0xFF2A1A);

// ---- the alarm ----

class Turns : public Component {
public:
    // A full turn takes about 3.3 seconds. As two beams stand opposite each other, one comes by
    // every 1.6 seconds or so.
    float Speed = 110;  ///< Degrees a second.

private:
    // Scaled by the frame's time, so the speed doesn't depend on the frame rate.
    void OnFrame() override { Object()->Rotate({0, Speed * Time::Delta(), 0}); }
};

/// Two fingers of light that go round above the street, and reach over the roofs.
Ref<SceneObject> AddAlarm(const Ref<SceneObject>& place) {
    constexpr Vec3 OnWall{0, 4.8f, 0.5f};  // metres
    constexpr float Reach = 190, Steep = 0.24f;
    const Ref<SceneObject> lamp = NewObject("alarm", place);
    lamp->SetLocalPosition(OnWall);
    modelling::Model model;
    model += modelling::Box({-0.3f, -0.3f, -0.5f}, {0.3f, -0.1f, 0.3f}, modelling::ink::Iron);
    model += modelling::Drum(0.2f, 0.4f, 10, modelling::ink::Beacon).At(0, -0.1f, 0);
    modelling::Assemble(model, modelling::Surfaces("alarm"), lamp.Raw());

    // The beams and the glow hang on this object, which turns; the housing and the bell stay still
    // on the wall.
    const Ref<SceneObject> turns = NewObject("light", lamp);
    turns->Add<Turns>();
    // One beam leans to each side, about 13.5 degrees from upright. With 190 m of length its end
    // is some 185 m up and 44 m out.
    for (const float side : {-1.f, 1.f}) {
        const auto beam = NewObject("beam", turns)->Add<Line>();
        beam->Points = {Vec3(0), Normalised(Vec3(0, 1, side * Steep)) * Reach};
        beam->StartWidth = 0.3f;
        // Widens from 0.3 to 9 m while its colour fades to nothing, so there is no hard edge at
        // the far end.
        beam->EndWidth = 9;
        beam->StartColor = Alarm.WithAlpha(0.8f);
        beam->EndColor = Alarm.WithAlpha(0);
    }
    const Ref<SceneObject> glow = NewObject("glow", turns);
    // Off the axis by 1.5 m, so the light wanders as the object turns.
    glow->SetLocalPosition({0, 0, 1.5f});
    const auto light = glow->Add<Light>();
    light->Kind = Light::Shape::Point;
    light->Color = {0.3f, 0.03f, 0.016f};
    light->Range = 10;

    // Starts by itself as soon as the lamp is enabled, and repeats until that ends.
    const auto bell = lamp->Add<AudioSource>();
    bell->Resource = Resources::Load<Sound>("sounds/life/alarm-loop");
    bell->Loop = bell->PlayWhenEnabled = true;
    bell->Positional = true;
    bell->MinDistance = 14;
    bell->MaxDistance = 220;
    return lamp;
}

// ---- who is there ----

/// Stands at the wall, and doesn't dare to run before somebody else has their attention.
class Cowers : public Component {
    // Expects the spawner on its own object and the quest somewhere above. Until the spawner has
    // made a person with the right controller it does nothing, and tries again in the next frame.
    void OnFrame() override {
        const auto quest = Object()->InParents<game::CrimeThugQuest>();
        const Ref<SceneObject> made = Object()->Get<game::RuntimeManualSpawner>()->SpawnedObject();
        const auto person = made ? made->Get<game::AIPedestrianController>() : nullptr;
        if (!quest || !person) return;
        // As long as the quest counts no thugs, nobody has come to help. Threatens reads the same
        // number for its smoke.
        const bool isFree = quest->ThugCount > 0;
        // Threatens frightens people with each shot, and whoever is held here has to stay. It is
        // taken back before FleeScare is called.
        person->Fearless = !isFree;
        if (isFree) {
            person->FleeScare();
            // FleeScare is called once; after that this component has nothing left to do.
            SetEnabled(false);
        } else if (!person->isReacting) {
            // Asked for just when no reaction is running. Otherwise it would begin anew in each
            // frame; when one has ended, the next follows.
            person->ForceStartReaction(game::PedestrianReaction::Scared, 0);
        }
    }
};

// Both ends of the line are set for each copy by Shoot, through the tracer.
Ref<SceneObject> MakeWarningShot() {
    const Ref<SceneObject> object = NewTemplate("warning shot");
    const auto light = object->Add<Line>();
    light->Material = Material::Create("Beam");
    light->StartWidth = light->EndWidth = 0.12f;
    light->Widens = 0.03f;
    light->StartColor = Color::Hex(0xFFE7A0);
    light->EndColor = Color::Hex(0xFF9A30);
    object->Add<game::BulletTracer>();
    return object;
}

/// A shot now and then, and nobody walks by. When he comes they vanish in smoke, and come out of it.
class Threatens : public Component {
    // The quest has to be on the same object. Neither OnFrame nor the smoke checks for its
    // absence.
    void OnStarted() override {
        _quest = Object()->Get<game::CrimeThugQuest>();
        StartRoutine(_shots, Shoot());
    }
    // Waits for the first thug to be counted, then acts once: a puff at each spawn point, the end
    // of the shots, and its own end.
    void OnFrame() override {
        constexpr float SmokeScreen = 3.5f, Lasts = 4;  // times a puff; seconds
        if (_quest->ThugCount == 0) return;
        for (const Ref<Transform>& place : _quest->ThugsSpawnPoint) {
            // A metre above the ground, so that the cloud stands around a body and not at its
            // feet.
            const Ref<SceneObject> smoke = Instantiate(Effect("smoke puff"), Pose{place->Position() + Up, NoRotation});
            smoke->SetLocalScale(SmokeScreen);
            Destroy(smoke, Lasts);
        }
        // Shoot loops without an end of its own, so it has to be stopped here, or shots would go
        // on through the fight.
        _shots.Stop();
        SetEnabled(false);
    }
    /// Into the air: from afar as well one sees where.
    Routine Shoot() {
        constexpr Vec2 Pause{2.5f, 7};  // seconds
        constexpr float High = 150, Slant = 0.25f;
        // Made at the first shot and then shared by the robberies that follow. Just its copies are
        // destroyed.
        static const Ref<SceneObject> warning = MakeWarningShot();
        while (true) {
            // In the space of the front: up to 4 m to either side, 2.2 m high and 2 m away from
            // the wall.
            const Vec3 muzzle = Object()->ToWorld({Random::Range(-4.f, 4.f), 2.2f, 2});
            // The flash looks straight up, so Up can't serve as its second axis as well; Forward
            // takes that place.
            Destroy(Instantiate(Effect("shot"), Pose{muzzle, LookRotation(Up, Forward)}), 1);
            // Leans away from the wall by a chance amount. The line ends 150 m above the muzzle
            // and at most 37.5 m out over the street.
            const Vec3 way = Up + Object()->Forward() * Random::Range(0.f, Slant);
            const Ref<SceneObject> light = Instantiate(warning);
            light->Get<game::BulletTracer>()->InitializeTracer(muzzle, muzzle + way * High);
            Destroy(light, 1);
            game::AudioPlayer::PlayAudio(game::AudioSelector("weapons", "gunshot"), muzzle, 1,
                                         Random::Range(0.9f, 1.1f), 30, 500);
            // Spreads from the quest's place and not from the muzzle, so the centre of the fright
            // stays put from shot to shot.
            game::Terror::Frighten(Object()->Position(), game::Terror::Panic);
            // The pause stands at the end of the loop, so the first shot falls at once and the
            // next 2.5 to 7 seconds later.
            co_await Seconds(double(Random::Range(Pause)));
        }
    }

    Ref<game::CrimeThugQuest> _quest;
    RoutineHandle _shots;
};

// ---- what he sees first ----

/// A gun; two hands in the air; and somebody who notices that he isn't alone.
void Write(staging::Screenplay& s) {
    using namespace staging;
    using enum SideControl;
    const auto quest = Scene::First<game::CrimeThugQuest>();
    // Without a quest there is no place to stage it, and the film stays empty.
    if (!quest) return;
    const Pose shop = quest->Object()->Pose();
    // Places and directions below are built from these two and the shop's pose, so the scene fits
    // a front that looks any way.
    const Vec3 out = shop.Rotation * Forward, along = shop.Rotation * Right;
    // The heading away from the wall: 0 when the shop looks along +z, 90 along +x. The victim
    // looks that way, the thug against it.
    const float street = Degrees(std::atan2(out.x, out.z));
    // The gun is 2.15 m from the wall, between the thug at 2.7 and the victim at 0.75, and points
    // at the wall and so at her.
    const Pose aims{shop.ToWorld({0.25f, 1.38f, 2.15f}), LookRotation(-out)};

    Role& thug =
        s.Cast("thug", RandomPerson(52, Crowd::Thugs), speech::Thug, shop.ToWorld({0.5f, 0, 2.7f}), street + 180);
    Role& victim =
        s.Cast("victim", RandomPerson(7, Crowd::Women), speech::Woman, shop.ToWorld({0.2f, 0, 0.75f}), street);
    // The gun is the fixed thing here: its pose ignores the time, and the thug's right hand is led
    // to it by the grip below.
    const Thing& gun = s.Brings(Instantiate(game::CityAliveManager::GetProp("gun")->PropPrefab, s.Stage()),
                                [aims](float) { return aims; });
    thug.Holds(
        Side::Right,
        [=](float) {
        return Grip{aims.Position, -out, along, 0.8f, true};
        },
        0);
    thug.Looks(victim).Feels(Face({{FaceShape::Anger, 60}}), 0);
    for (const Side side : {Side::Left, Side::Right})
        victim.Arm(side, {{ArmX, -150}, {ArmZ, 22}, {Elbow, 34}, {Fingers, 0.1f}}, 0);
    victim.Looks(thug).Tenses(1, 0).Feels(Face({{FaceShape::BrowsUp, 80}, {FaceShape::Sad, 40}, {FaceShape::Jaw, 12}}),
                                          0);

    // The three shots begin at 0, 1.9 and 3 seconds, and the film lasts 4.25.
    s.Cut("a gun", Frame(gun.Place({0, 0.05f, 0.3f}), 0.8f)
                       .Lens(50)
                       .From(street + 128)
                       .Above(0.12f)
                       .Frame(0.4f, 0.5f)
                       .Pushes(0.1f));
    s.Sound("foe/barrels", 0.6f);
    s.Wait(1.9f);  // the black has to go first
    s.Cut("hands", Over(thug, victim, 1).Lens(35).Pushes(0.06f));
    s.Wait(1.1f);
    s.Cut("he isn't alone", Close(thug).From(street + 215).Frame(0.42f, 0.58f).Shaky(0.5f));
    s.Sound("hero/cape-up", 0.8f);
    // The cape is heard first; he turns his head a moment later, as an answer to it.
    s.Wait(0.35f);
    // He faces the wall, so this point, 9 m out and 7 m up, is behind and above him.
    thug.Looks(Fixed(shop.ToWorld({-2, 7, 9})), 1, 0.4f).Starts(0.7f).Feels(Face({{FaceShape::BrowsUp, 70}}), 0.2f);
    s.Wait(0.9f);
}

// Needs an object that already has its CrimeThugQuest, so it comes after MakeRobbery.
void AddIntro(const Ref<SceneObject>& quest) {
    const Ref<game::SequenceInstance> film = AddFilm(quest, "robbery", Write);
    film->SourceKey = "robbery";
    film->EndAnimationType = game::SequenceEndAnimation::Hover;
    film->CameraEndTransition = 0;
    quest->Get<game::CrimeThugQuest>()->IntroSequence = film;
}

// ---- who is there when he comes ----

struct Places {
    // In metres from the front's middle, with z leading away from the wall. The sizes are fixed,
    // so a layout with more people needs a change here too.
    std::array<Vec3, 3> Victims;
    std::array<Vec3, 7> Thugs;
};
// Victims stand within a metre of the wall and the thugs further out, so the way to the street
// leads past them. The same holds for AtVan.
constexpr Places AtShop{{{{-1.8f, 0, 0.8f}, {0.4f, 0, 0.7f}, {2.3f, 0, 0.9f}}},
                        {{{-3.4f, 0, 2},
                          {3.6f, 0, 1.9f},
                          {-6.8f, 0, 1.4f},
                          {7, 0, 1.5f},
                          {0.3f, 0, 2.7f},
                          {-10, 0, 1.8f},
                          {10.4f, 0, 1.7f}}}};
/// Behind its doors.
constexpr Places AtVan{{{{-3.4f, 0, 0.7f}, {-4.6f, 0, 0.8f}, {-6.2f, 0, 0.7f}}},
                       {{{-2.7f, 0, 2.6f},
                         {-4.2f, 0, 3},
                         {5.6f, 0, 2.2f},
                         {-6.4f, 0, 2.2f},
                         {7.4f, 0, 1.5f},
                         {-10, 0, 1.8f},
                         {10.4f, 0, 1.7f}}}};
/// So far from the wall that the blow after the last one doesn't carry him into the house.
constexpr Vec3 StonesAt[] = {{-8.6f, 0, 2.8f}, {8.7f, 0, 2.8f}, {-13, 0, 2.8f}};

// Builds one template. The places are relative to it, so it has to be set down at a front with its
// z pointing to the street.
Ref<SceneObject> MakeRobbery(const Places& places) {
    const Ref<SceneObject> object = NewTemplate("robbery");
    const auto quest = object->Add<game::CrimeThugQuest>();
    quest->Onlookers = object->Add<game::Onlookers>();
    quest->Onlookers->Count = 7;
    quest->Onlookers->Away = 16;
    const Ref<SceneObject> alarm = AddAlarm(object);
    // Compares the address and not the contents: the van comes just when AtVan itself is passed. A
    // copy of it would give a robbery without a van.
    if (&places == &AtVan) PutMoneyTransport(object, alarm);
    object->Add<Threatens>();
    for (const Vec3& place : places.Victims) {
        const auto victim = NewObject("victim", object)->Add<game::RuntimeManualSpawner>();
        victim->Object()->SetLocalPosition(place);
        // They are there from the start, before any thug is counted, so that Cowers has somebody
        // to hold.
        victim->AutoSpawnOnStart = victim->NoHoldingProp = victim->SkipNearFilter = true;
        victim->AutoDestroy = false;
        victim->Object()->Add<Cowers>();
        quest->Victims.push_back(victim);
    }
    // Just points: no thug is made here. The smoke of Threatens rises at the same ones.
    for (const Vec3& place : places.Thugs) {
        const Ref<SceneObject> point = NewObject("thug", object);
        point->SetLocalPosition(place);
        quest->ThugsSpawnPoint.push_back(point);
    }
    for (const Vec3& place : StonesAt) {
        const Ref<SceneObject> stone = Instantiate(MakeNulliteStone(), object);
        stone->SetLocalPosition(place);
        // Starts switched off; the quest gets the stones in its list.
        stone->SetActive(false);
        quest->NulliteStone.push_back(stone->Get<game::NulliteStone>());
    }

    const Ref<SceneObject> there = NewObject("where it is", object), back = NewObject("way back", object);
    // Both markers get the same sign on the map and on the screen, 3 m above the ground, and both
    // start hidden.
    for (const Ref<SceneObject>& marker : {there, back}) {
        marker->SetActive(false);
        PutCallOnMap(marker, "mask", Magenta);
        const auto onScreen = marker->Add<game::ScreenMarker>();
        onScreen->Settings = MarkerWith("mask", Magenta);
        onScreen->SetTarget(marker, Up * 3.f);
    }
    // The quest takes the map marker of the first, but the whole object of the second.
    quest->QuestMarker = there->Get<game::MapMarker>();
    quest->Marker = back;
    return object;
}

void AddTo(game::SideQuestManager& manager) {
    constexpr size_t Shops = 10;
    constexpr float Room = 1.2f;  // metres
    std::vector<Vec3> free(std::begin(StonesAt), std::end(StonesAt));
    // The van is a long thing, so four points stand for it. They are at most 2 m apart, and with
    // 1.2 m of room around each they leave no gap between them.
    for (const float along : {-3.6f, -2.f, 0.f, 2.f}) free.push_back(VanAt + Right * along);
    manager.CrimePreset = game::PrefabSelectorArray("street crime", "quest");
    // The points go in as places to keep clear. The loop takes whatever fronts come back, and
    // doesn't count on ten.
    for (const Pose& front : FreeFronts(Shops, free, Room, 23)) {
        const Ref<SceneObject> place = NewObject("a shop", manager.Object());
        place->SetPose(front);
        manager.CrimePoints.push_back(place);
    }
}

/// Some begin with a film.
std::vector<game::PrefabHolder::Container> MakeParts() {
    // A template of its own, because AddIntro changes it. The other robbery at a shop is built
    // anew and stays without a film.
    const Ref<SceneObject> filmed = MakeRobbery(AtShop);
    AddIntro(filmed);
    return {{"quest", {MakeRobbery(AtShop), filmed, MakeRobbery(AtVan)}}};
}

// The two names in CrimePreset, category and key, have to match this one and the key in MakeParts.
const Category<game::PrefabHolder> Parts{"street crime", MakeParts};
const Incident Added{game::SideQuestType::Crime, AddTo};

}  // namespace
}  // namespace content
