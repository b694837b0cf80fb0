// A house burns. From afar a dark column stands over it; close by flames lick out of its windows. Breath turns them to
// steam, and leaves a black wall.
#include "content/Offered.h"
#include "content/effects/Emitter.h"
#include "content/effects/Flash.h"
#include "content/effects/Scorch.h"
#include "content/incidents/CriesForHelp.h"
#include "content/incidents/Incidents.h"
#include "content/incidents/PeopleOnRoof.h"
#include "content/interface/hud/Markers.h"
#include "content/texts/Texts.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/SoundClip.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/assets/Holders.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/hud/ScreenMarker.h"
#include "game/quests/BuidlingFireInstance.h"
#include "game/quests/BuildingFireQuest.h"
#include "game/quests/Onlookers.h"
#include "game/quests/SideQuestManager.h"
#include "game/sky/fog/TAVROFogZone.h"

namespace content {

using namespace engine;

namespace {

constexpr Color Soot = Color::Hex(0x332E2E), Steam = Color::Hex(0xEEF4F6), Yellow = Color::Hex(0xFFC978),
                Ember = Color::Hex(0xFF8038);

// clang-format off
const Emitter Licks{.Name = "licks", .Count = 7, .Streams = true, .Radius = 1.2f, .Spread = 14, .Lift = 1,
                    .Speed = {4, 8}, .Life = {0.5f, 0.9f}, .Size = {0.4f, 0.8f}, .Drag = 0.6f, .Gravity = -0.3f,
                    .Growth = Curve{{0, 0.6f}, {0.3f, 1}, {1, 0.3f}}, .Wear = Curve{{0, 0.2f}, {1, 0.95f}},
                    .Heat = Curve{{0, 0.5f}, {0.5f, 0.3f}, {1, 0}}, .From = Color::Hex(0x403333), .To = Soot};
// The puffs grow to 2.8 while they wear away to 0.98, so they thin out instead of ending at an
// edge.
const Emitter Smoke{.Name = "smoke", .Count = 5, .Streams = true, .Radius = 0.9f, .Spread = 12, .Lift = 1,
                    .Speed = {5, 7}, .Life = {2.4f, 3.8f}, .Size = {1.1f, 1.8f}, .Drag = 0.3f, .Gravity = -0.12f,
                    .Growth = Curve{{0, 0.4f}, {1, 2.8f}}, .Wear = Curve{{0, 0.45f}, {0.3f, 0.4f}, {1, 0.98f}},
                    .Heat = Curve{{0, 0.3f}, {0.15f, 0}}, .From = Color::Hex(0x635D60), .To = Color::Hex(0x9A969C)};
const Emitter Sparks{.Name = "sparks", .Of = Emitter::Stuff::Sparks, .Count = 10, .Streams = true, .Radius = 1.4f, .Spread = 35, .Lift = 1,
                     .Speed = {3, 8}, .Life = {0.7f, 1.6f}, .Size = {0.03f, 0.05f}, .Drag = 0.5f, .Gravity = -0.2f,
                     .Heat = Curve{{0, 6}, {0.6f, 3}, {1, 0}}, .From = Yellow, .To = Ember};
// Streams for as long as breath is on the fire, unlike the burst below, which is over after a
// moment.
const Emitter Hisses{.Name = "steam", .Count = 26, .Streams = true, .Radius = 1.2f, .Spread = 70, .Lift = 0.5f,
                     .Speed = {4, 10}, .Life = {0.6f, 1.3f}, .Size = {0.6f, 1.2f}, .Drag = 1.6f, .Gravity = -0.1f,
                     .Growth = Curve{{0, 0.4f}, {0.2f, 1}, {1, 2.4f}}, .Wear = Curve{{0, 0.1f}, {0.4f, 0.35f}, {1, 0.97f}},
                     .From = Steam, .To = Steam, .Opacity = 0.95f, .Bulk = 0.4f};
// Has no Streams: its 26 puffs leave within 0.35 seconds, and that is all.
const Emitter GoesOut{.Name = "burst of steam", .Count = 26, .Over = 0.35f, .Radius = 1.5f, .Spread = 60, .Lift = 0.8f,
                      .Speed = {3, 9}, .Life = {1.2f, 2.6f}, .Size = {0.8f, 1.6f}, .Drag = 1.8f, .Gravity = -0.12f,
                      .Growth = Curve{{0, 0.4f}, {0.2f, 1}, {1, 2.3f}}, .Wear = Curve{{0, 0.05f}, {0.45f, 0.28f}, {1, 0.97f}},
                      .From = Steam, .To = Color::Hex(0xD8DEE4), .Bulk = 0.5f};
// Long lives make the height: 10 for 17 seconds is 170, 14 for 23 is 322, drag and lift aside. A
// shorter Life lowers the column.
const Emitter Rising{.Name = "column", .Count = 5, .Streams = true, .Radius = 6, .Spread = 8, .Speed = {10, 14},
                     .Life = {17, 23}, .Size = {6, 10}, .Drag = 0.01f, .Gravity = -0.004f,
                     .Growth = Curve{{0, 0.6f}, {0.2f, 1.1f}, {1, 3.2f}}, .Wear = Curve{{0, 0}, {0.65f, 0.15f}, {1, 0.98f}},
                     .Heat = Curve{{0, 0.25f}, {0.03f, 0}}, .From = Color::Hex(0xA09CA0), .To = White};
// Far bigger than Sparks, 0.16 to 0.4 against 0.03 to 0.05, as these belong to the column that is
// seen from afar.
const Emitter Embers{.Name = "embers", .Of = Emitter::Stuff::Sparks, .Count = 26, .Streams = true, .Radius = 7, .Spread = 16,
                     .Speed = {10, 20}, .Life = {2.5f, 6}, .Size = {0.16f, 0.4f}, .Drag = 0.05f, .Gravity = -0.02f,
                     .Heat = Curve{{0, 9}, {0.6f, 4}, {1, 0}}, .From = Yellow, .To = Ember};
// clang-format on

/// Drawn flames; the rest of the fire is what leaves them.
void AddFlame(const Ref<SceneObject>& object, Vec3 foot) {
    constexpr float Half = 3.1f, Height = 7.5f;  // metres
    MeshData card;
    // The card stands on its origin, 6.2 wide and 7.5 high. Its first texture coordinate runs from
    // -1 to 1, with 0 on the middle line.
    card.Positions = {{-Half, 0, 0}, {-Half, Height, 0}, {Half, Height, 0}, {Half, 0, 0}};
    card.Uvs = {{-1, 0}, {-1, 1}, {1, 1}, {1, 0}};
    card.Corners = {0, 1, 2, 0, 2, 3};
    object->SetLocalPosition(foot);
    const auto renderer = object->Add<MeshRenderer>();
    // Mesh and material are made by the first flame and shared by the rest. Later calls fill a
    // card that is then dropped, so nothing that differs between flames may go into it; foot is
    // set on the object instead.
    static const std::shared_ptr<Mesh> mesh = Mesh::Create(std::move(card), "flame");
    static const std::shared_ptr<Material> material = Material::Create("Flame");
    renderer->Mesh = mesh;
    renderer->Materials = {material};
    renderer->CastShadows = Shadows::Off;
}

/// Each for itself, so that one hears it go out. No two burn in step.
class Crackles : public Component {
    void OnStarted() override {
        const auto sound = Object()->Get<AudioSource>();
        // The clip must be there by now, since its length limits the random start; MakeFire sets
        // the sound before it adds this component.
        sound->Pitch = Random::Range(1.1f, 1.5f);
        sound->SetClipTime(Random::Range(0.f, sound->Clip()->Length()));
        sound->Play();
    }
};

// Puts one burning spot together as a template. The instance on the root gets hold of the flames,
// both smokes and the names of what follows them; light and sound sit on a child of their own.
// Forward points away from the wall, so greater depths lie further out in the street.
Ref<SceneObject> MakeFire() {
    constexpr float Reach = 3.2f, Before = 1.2f;  // metres: of what breath must meet; of the flames from the wall
    const Ref<SceneObject> fire = NewTemplate("fire on a wall");
    const auto rules = fire->Add<game::BuidlingFireInstance>();
    // Makes a child named after the emitter, with its source 1.2 in front of the wall. It returns
    // the system, so that a caller can still move the source, as is done for flames and smoke.
    const auto add = [&](const Emitter& emitter, Vec3 way) {
        const Ref<ParticleSystem> system = Add(emitter, NewObject(emitter.Name, fire));
        system->Shape.Axis = way;
        system->Shape.Center = Forward * Before;
        return system;
    };
    rules->Fire = add(Licks, Up);
    rules->Fire->Shape.Center = {0, 2.5f, Before};
    // The foot is 1.6 below the origin and 1.8 out, so the tip reaches 5.9 above it.
    AddFlame(NewObject("flame", fire), {0, -1.6f, 1.5f * Before});
    rules->NormalSmoke = add(Smoke, Up);
    rules->NormalSmoke->Shape.Center = {0, 4.5f, -0.6f};  // behind the flames of the next storey
    rules->BlownSmoke = add(Hisses, Forward);
    // Steam must not rise from a fire that nobody blows at, so it does not start along with the
    // object.
    rules->BlownSmoke->PlaysWhenEnabled = false;
    add(Sparks, Up);
    // Category, name and index of an entry in MakeFires. They are plain strings: rename one there
    // and it has to change here too.
    rules->OutEffect = {"fires", "goes out", 0};
    rules->Stain = {"fires", "stain", 0};

    const Ref<SceneObject> lamp = NewObject("light", fire);
    lamp->SetLocalPosition(Forward * 2.5f + Up);
    const Ref<Light> light = lamp->Add<Light>();
    light->Kind = Light::Shape::Point;
    light->Color = {1.5f, 0.55f, 0.17f};
    light->Range = 12;
    const auto flicker = lamp->Add<Flash>();
    flicker->Flicker = 0.35f;
    flicker->Lasts = true;
    // Ties the light to the flames. rules->Fire must be set by now, or there would be nothing to
    // follow.
    flicker->Fire = rules->Fire;

    const auto sound = lamp->Add<AudioSource>();
    sound->Resource = Resources::Load<Sound>("sounds/destruction/fire-loop");
    sound->Loop = sound->Positional = true;
    sound->MinDistance = 5;
    sound->MaxDistance = 60;
    // The sound has no PlayWhenEnabled; Crackles is what starts it, at a pitch and place of its
    // own.
    lamp->Add<Crackles>();

    const auto body = fire->Add<SphereCollider>();
    // Centred 1.2 out with a radius of 3.2, it reaches 4.4 into the street and 2 behind the wall.
    // As a trigger it notices what meets it and blocks nothing.
    body->SetRadius(Reach);
    body->SetCenter(Forward * Before);
    body->SetTrigger(true);
    fire->Add<game::VyrnLaserTarget>();
    return fire;
}

Ref<SceneObject> MakeGoingOut() {
    const Ref<SceneObject> burst = NewTemplate("fire goes out");
    // The burst sits on the root itself, and blows away from the wall.
    Add(GoesOut, burst)->Shape.Axis = Forward;
    return burst;
}

// Declared ahead because MakeFires calls it, while its body comes further down.
Ref<SceneObject> MakeBuildingFire();

// The names here are what the references in MakeFire, MakeBuildingFire and Added spell out. The
// templates do not hold each other, so the order of the entries is free.
std::vector<game::PrefabHolder::Container> MakeFires() {
    constexpr float Long = 240;  // seconds
    return {{"wall", {MakeFire()}},
            {"goes out", {MakeGoingOut()}},
            {"stain", {MakeScorch(Long, 2)}},
            {"quest", {MakeBuildingFire()}},
            {"bar", {MakeIncidentBar({.Stages = {"fire"}})}}};
}

const Category<game::PrefabHolder> Parts{"fires", MakeFires};
// Tells the manager where the quest is to be found, by name; the template itself is made by
// MakeFires.
const Incident Added{game::SideQuestType::BuildingFire, [](game::SideQuestManager& manager) {
                         manager.BuildingFirePreset = {"fires", "quest", 0};
                     }};

Ref<SceneObject> MakeBuildingFire() {
    const Ref<SceneObject> object = NewTemplate("building fire");
    const auto quest = object->Add<game::BuildingFireQuest>();
    quest->Fault = Say("call/BuildingFire/felled");
    quest->FirePrefab = {"fires", "wall", 0};
    quest->OutbreakEffect = {"effects", "explosion", 0};
    quest->QuestBar = {"fires", "bar", 0};
    constexpr Color Haze(0.26f, 0.21f, 0.18f);  // one smells it
    quest->fogZone = AddAir(object, 90, 50,
                            {.fogColorStart = Haze, .fogColorEnd = Haze, .fogDistanceEnd = 420, .fogHeightEnd = 400});
    quest->Onlookers = object->Add<game::Onlookers>();
    object->Add<PeopleOnRoof>();
    const auto cries = object->Add<CriesForHelp>();
    cries->About = "roof";
    // Fetches PeopleOnRoof from the object at each call and uses it unchecked, so that component
    // must stay on the quest.
    cries->Who = [](const SceneObject& quest) { return quest.Get<PeopleOnRoof>()->Waiting(); };

    quest->Column = Add(Rising, NewObject("column of smoke", object));
    // Leans the column by about 19 degrees: 0.35 sideways for 1 upwards. Normalised keeps the
    // direction at length 1.
    quest->Column->Shape.Axis = Normalised(Vec3(0.32f, 1, 0.14f));  // the wind comes from the sea
    quest->Column->Tints = {Color::Hex(0x5B5557)};
    // The column waits until it is started; enabling the object is not enough.
    quest->Column->PlaysWhenEnabled = false;
    // The embers hang below the column's object and copy its axis, so the axis has to be set
    // before this line.
    Add(Embers, NewObject("embers", quest->Column->Object()))->Shape.Axis = quest->Column->Shape.Axis;
    // The same recording as at each single fire, but for the whole house: full within 30 instead
    // of 5, and carrying to 260 instead of 60. It starts with the object, without Crackles.
    const auto roar = quest->Column->Object()->Add<AudioSource>();
    roar->Resource = Resources::Load<Sound>("sounds/destruction/fire-loop");
    roar->Loop = roar->PlayWhenEnabled = true;
    roar->MinDistance = 30;
    roar->Positional = true;
    roar->MaxDistance = 260;

    // Map and screen marker use the same name, "fire", so that both show the same sign.
    PutCallOnMap(object, "fire");
    quest->screenMarker = object->Add<game::ScreenMarker>();
    quest->screenMarker->Settings = MarkerWith("fire");
    return object;
}

}  // namespace

}  // namespace content
