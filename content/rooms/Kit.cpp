/*
 * Puts together a wing of rooms and the fights in it. NewWing gives the root, Build hangs models
 * with colliders under it, and Floor gathers walkable ground until Lay turns it into a mesh. Chain
 * makes the doors and shutters first; then each call of Add makes one wave as a SpawnRoomQuest and
 * joins it to the wave before, so the order of the calls is the order of the fights. When a
 * spawner brings a foe, Prepare fits it out. A cleared wave that has a door changes the eye on it
 * and gives back health.
 */
#include "content/rooms/Kit.h"

#include "content/effects/Effects.h"
#include "content/foes/Tells.h"
#include "content/interface/hud/Markers.h"
#include "content/modelling/Assembly.h"
#include "content/places/Places.h"
#include "content/rooms/Rooms.h"
#include "content/texts/Texts.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "game/enemies/DeployedTurret.h"
#include "game/enemies/DroneShooter.h"
#include "game/enemies/MechShooter.h"
#include "game/enemies/Orderly.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GroundMasks.h"
#include "game/hero/VyrnState.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hud/BossHealthBar.h"
#include "game/hud/ScreenMarker.h"
#include "game/population/RuntimeManualSpawner.h"
#include "game/rooms/SpawnRoomQuest.h"
#include "game/session/GameManager.h"
#include "game/tutorial/Cards.h"
#include "game/view/CameraFeel.h"

namespace content::laboratory {

using namespace engine;
using game::SpawnRoomQuest, game::RuntimeManualSpawner;

static const modelling::Surfaces& Surfaces() {
    static const modelling::Surfaces surfaces("laboratory", "PLACE");
    return surfaces;
}

Ref<SceneObject> Build(void (*form)(Model&), const Ref<SceneObject>& wing, Vec3 at) {
    Model model;
    form(model);
    const Ref<SceneObject> built = modelling::Assemble(model, Surfaces(), wing.Raw());
    built->SetLocalPosition(at);
    for (const Ref<MeshRenderer>& part : built->InChildren<MeshRenderer>(true)) {
        part->CastShadows = Shadows::Off;  // its lamps shine from above, and stand for the sun
        SceneObject& object = *part->Object();
        // What is called paint is only seen: it keeps its layer and gets no collider.
        if (object.Name == "paint") continue;
        object.SetLayer(game::Layers::Ground);
        object.SetTag(game::GameConstants::SPECIAL_BUILDING_TAG);
        object.Add<MeshCollider>()->SetMesh(std::make_shared<MeshData>(part->Mesh->Data()));
    }
    return built;
}

void AddLamp(const Ref<SceneObject>& wing, Vec3 at, Color color, float range, float strength) {
    const auto lamp = NewObject("lamp", wing)->Add<Light>();
    lamp->Object()->SetLocalPosition(at);
    lamp->Kind = Light::Shape::Point;
    lamp->Color = color;
    lamp->Range = range;
    lamp->Intensity = strength;
}

// Comes back inactive, 0.2 above the place; whoever calls it fills the wing and must then set it
// active.
Ref<SceneObject> NewWing(const char* name, float turn) {
    const Ref<SceneObject> wing = NewObject(name);
    wing->SetActive(false);
    wing->SetPosition(FindPlace("laboratory")->At + Up * 0.2f);
    wing->SetRotation(FromEuler(0, turn, 0));
    return wing;
}

// ---- where one can walk ----

void Floor::Add(Vec2 low, Vec2 high) {
    // The y of both corners is the z of the wing. Two triangles share the diagonal from a to c;
    // swapping low and high on one axis alone would turn them the other way round.
    const Vec3 a(low.x, 0, low.y), b(low.x, 0, high.y), c(high.x, 0, high.y), d(high.x, 0, low.y);
    _plan.Grounds.push_back({{a, b, c, a, c, d}, game::NavAreaKinds::Pavement});
}

// A fan of 20 triangles of 18 degrees about the middle. Its edge runs a little inside the circle:
// with a radius of 10, 9.88 at the middle of a side.
void Floor::AddRound(float radius) {
    constexpr int Sides = 20;
    NavPlan::Ground& round = _plan.Grounds.emplace_back();
    round.Area = game::NavAreaKinds::Pavement;
    for (int i = 0; i < Sides; ++i)
        for (const Vec3& corner : {Vec3(0), modelling::Polar(radius, float(i) * modelling::FullTurn / Sides),
                                   modelling::Polar(radius, float(i + 1) * modelling::FullTurn / Sides)})
            round.Corners.push_back(corner);
}

void Floor::Add(std::span<const Niche> niches) {
    for (const Niche& niche : niches) {
        // With a half width of 6 and niches 2 deep, side 1 gives 6 to 7.9 and side −1 gives −7.9
        // to −6; min and max put the corners in order for the other Add.
        const float x = niche.Side * niche.In->HalfWidth, deep = niche.Side * (NicheDeep - 0.1f);
        Add({std::min(x, x + deep), niche.At - NicheWide / 2}, {std::max(x, x + deep), niche.At + NicheWide / 2});
    }
}

void Floor::Leave(Vec2 middle, float half) {
    _plan.Obstacles.push_back({{middle + Vec2(-half, -half), middle + Vec2(-half, half), middle + Vec2(half, half),
                                middle + Vec2(half, -half)}});
}

// Lay comes last: the mesh is built from what has been added so far, and a later Add or Leave
// doesn't change it.
void Floor::Lay(const Ref<SceneObject>& wing) const { wing->Add<NavSurface>()->SetMesh(NavMesh::Build(_plan)); }

namespace {

// ---- doors ----

/// Lets out who is kept behind it.
class NicheShutter : public Component {
public:
    void Release(float after) { StartRoutine(Open(after)); }

private:
    Routine Open(float after) {
        constexpr float Takes = 0.35f, Stays = 2.6f;  // seconds
        co_await Seconds(double(after));
        game::AudioPlayer::PlayAudio({"foe", "turret-unfolds"}, Object()->Position(), 0.7f, 1.4f, 5, 50);
        for (float t = 0; t < 1; t += Time::Delta() / Takes) {
            Put(t);
            co_await NextFrame();
        }
        co_await Seconds(double(Stays));
        for (float t = 1; t > 0; t -= Time::Delta() / Takes) {
            Put(t);
            co_await NextFrame();
        }
        Put(0);
    }
    void Put(float share) {
        const Vec3 at = Object()->LocalPosition();
        // The height is set outright, not added, so the shutter has to be built at height 0, as
        // AddShutter does. At share 1 it has risen 0.1 less than the niche is high.
        Object()->SetLocalPosition({at.x, share * (NicheHigh - 0.1f), at.z});
    }
};

/// It looks at him, red, until the door may open.
class DoorEye : public Component {
public:
    Ref<SceneObject> Shut, Open;

    void Clear() {
        Shut->SetActive(false);
        Open->SetActive(true);
        game::AudioPlayer::PlayAudio({"foe", "machine-aims"}, Object()->Position(), 1, 0.6f, 10, 80);
    }

private:
    void OnFrame() override {
        constexpr float Aside = 1, Up = 0.16f, Turns = 7;  // metres; a second
        const SceneObject& leaf = *Object()->Parent();
        const Vec3 to = leaf.ToLocal(game::GameManager::Instance()->VyrnPosition()) - Middle;
        const Vec3 way = Normalised(to);
        // The eye reaches its edge early: sideways once way.x passes 0.625, as 0.625 × 1.6 is 1,
        // and up or down once way.y passes 0.5. `Up` is a length here and hides the engine's
        // vector.
        const Vec3 wanted = Middle + Vec3(way.x * Aside * 1.6f, way.y * Up * 2, 0);
        const Vec3 held = glm::clamp(wanted, Middle - Vec3(Aside, Up, 0), Middle + Vec3(Aside, Up, 0));
        Object()->SetLocalPosition(Lerp(Object()->LocalPosition(), held, Turns * Time::Delta()));
    }
    static constexpr Vec3 Middle{0, 3.2f, 0};
};

/// There is a slit in it. Whoever looks through it, the view stays on his side.
Ref<SceneObject> AddDoor(const Ref<SceneObject>& wing, float at) {
    const Ref<SceneObject> leaf = Build(DoorLeaf, wing, {0, 0, at}), pane = NewObject("pane", leaf);
    pane->SetLayer(game::Layers::Ground);
    // The pane fills the whole doorway, slit included, and hangs on the leaf, so it rises with it.
    // While it is down it stands in the way of the ray of Indoors::IsShut, too.
    pane->SetLocalPosition({0, DoorHigh / 2, 0});
    pane->Add<BoxCollider>()->SetSize({DoorWide, DoorHigh, 0.3f});
    return leaf;
}

Ref<DoorEye> AddEye(const Ref<SceneObject>& leaf) {
    const Ref<SceneObject> iris = Build(EyeOfDoor, leaf, {0, 3.2f, 0});
    const auto eye = iris->Add<DoorEye>();
    eye->Shut = iris->Find("shut");
    eye->Open = iris->Find("open");
    eye->Open->SetActive(false);
    return eye;
}

// ---- who comes ----

/// Falls out of the dark of the dome.
class Falls : public Component {
    void OnStarted() override { StartRoutine(Fall()); }
    Routine Fall() {
        constexpr float High = 21, Takes = 1.1f;
        // Only the figure is lifted; the object itself stays on the ground, so the mark and the
        // slam are where it lands.
        const Ref<SceneObject> figure = Object()->Find("figure");
        const auto mech = Object()->Get<game::MechShooter>();
        mech->SetEnabled(false);
        foes::MarkGround(Object()->Position(), 3.2f, Takes, foes::AcidLight);
        for (float t = 0; t < 1; t += Time::Delta() / Takes) {
            // It falls faster and faster: from 21 metres it is still at 15.75 after half the time.
            figure->SetLocalPosition(Up * (High * (1 - t * t)));
            co_await NextFrame();
        }
        figure->SetLocalPosition(Vec3(0));
        foes::ShowEffect("giant slam", foes::OnGround(Object()->Position()), 0.9f);
        game::CameraFeel::CameraShake("impact", "flash", 4);
        game::AudioPlayer::PlayAudio({"destruction", "wall"}, Object()->Position(), 1, 0.8f, 12, 200);
        co_await Seconds(0.5);
        mech->SetEnabled(true);
    }
};

/// The largest machine of the house has a bar, as other great foes have.
class HasBar : public Component {
    void OnStarted() override {
        _target = Object()->Get<game::MechShooter>()->TargetCombat;
        // Full is what it has at the start, so Prepare must have set Health before this runs.
        _most = _left = _target->Health;
        _bar.Name = Say("boss/machine");
        _bar.Preset = {"hud", "boss", 0};
        _bar.Create(this);
    }
    void OnLateFrame() override {
        // The exchange gives back the old health and stores the new, so the bar is set only in
        // frames in which the health has changed.
        if (_target && std::exchange(_left, _target->Health) != _target->Health) _bar.SetFill(_left, _most, true);
    }
    void OnDestroyed() override { _bar.Destroy(); }

    game::BossHealthBar _bar;
    Ref<game::VyrnCombatTarget> _target;
    float _most = 0, _left = 0;
};

/// Waits under the dome until he is there, and stays below it: over a lower room, or above the roof, nobody could end
/// the fight.
class StaysInHall : public Component {
public:
    Ref<SceneObject> Wing;

private:
    void OnStarted() override {
        constexpr float High = 6;  // metres
        const auto drone = Object()->Get<game::DroneShooter>();
        drone->SetEnabled(false);
        drone->Pivot->SetLocalPosition(Up * High);
        // What is handed over is the pivot's height less PivotOffset, so the pivot is moved first.
        // With the wing at 0 and the offset of 3.6 from Prepare that is 2.4.
        drone->SetInstantAssend(drone->Pivot->Position().y - drone->PivotOffset);
    }
    void OnFrame() override {
        constexpr float Most = 15, Highest = 21, Back = 14, Begins = -15;  // metres; m/s
        const auto drone = Object()->Get<game::DroneShooter>();
        const Vec3 hero = game::GameManager::Instance()->VyrnPosition();
        if (!drone->IsEnabled() && Wing->ToLocal(hero).z > Begins) drone->SetEnabled(true);
        // He draws it up with him, but only so far that with its offset it comes to 21 above the
        // wing: at an offset of 3.6, 17.4 at most.
        drone->SetAssend(std::min(hero.y, Wing->Position().y + Highest - drone->PivotOffset));
        const Vec3 off = Object()->Position() - Wing->Position(), level(off.x, 0, off.z);
        if (drone->IsEnabled() && glm::length(level) > Most)
            drone->Agent->Move(-Normalised(level) * (Back * Time::Delta()));
    }
};

/// Who only strikes, with nothing else left to strike, is told again what reaches it.
class FliesOutOfReach : public Component {
    void OnStarted() override { _tellsAt = Time::Now() + Patience; }
    void OnFrame() override {
        const game::VyrnState& hero = *game::VyrnState::Instance();
        if (hero.isLaserBlasting) _tellsAt = Time::Now() + Again;
        if (!hero.isAttacking || Time::Now() < _tellsAt) return;
        const auto mech = Scene::First<game::MechShooter>();  // looks through the whole scene, so only now
        // With a living mech about, fists still have something to strike, so the card waits
        // another 10 seconds, and the search isn't repeated in each frame.
        const bool hasOther = mech && mech->TargetCombat->Health > 0;
        _tellsAt = Time::Now() + (hasOther ? Patience : Again);
        if (!hasOther) game::cards::Show({game::cards::Beam});
    }

    static constexpr double Patience = 10, Again = 40;  // seconds
    static inline double _tellsAt = 0;                  // game time, for all of them
};

/// What stands aside comes when he is there, and rests as soon as the others are gone.
class StandsAside : public Component {
public:
    Ref<SpawnRoomQuest> Wave;

private:
    void OnFrame() override {
        const auto spawner = Object()->Get<RuntimeManualSpawner>();
        if (!_hasCome && Wave && Wave->IsRunning() && Wave->ContainsVyrn()) {
            _hasCome = true;
            spawner->Spawn();
        }
        const Ref<SceneObject> machine = spawner->SpawnedObject();
        // It is only switched off, not destroyed, and a wave that is gone counts as cleared. What
        // stands aside must carry a DeployedTurret, as it is taken from it here.
        if (machine && (!Wave || Wave->IsCleared())) machine->Get<game::DeployedTurret>()->SetEnabled(false);
    }
    bool _hasCome = false;
};

/// On a shield that has been struck in vain: the fist, and what to hold until it is full. Who has broken one knows.
class WantsHeldBlow : public Component {
public:
    static inline bool IsKnown = false;

private:
    void OnStarted() override {
        constexpr double Stays = 5;  // seconds
        Object()->Get<game::Orderly>()->OnShieldRings.Add(this, [this] { _until = Time::Now() + Stays; });
        _marker = NewObject("what breaks it", Object())->Add<game::ScreenMarker>();
        _marker->Settings = MarkerInReach(Deed::Break);
        _marker->SetTarget(Object(), Up * 2.7f);
    }
    void OnFrame() override {
        constexpr double Holds = 0.9, Pauses = 0.4;  // seconds
        _marker->Visible = !IsKnown && Time::Now() < _until;
        // The marker fills in 0.9 seconds, stays full for 0.4 and begins again: 0.45 into a round
        // it is half full, and from 0.9 on the clamp holds it at 1.
        _marker->SetFill(Clamp01(float(std::fmod(Time::Now(), Holds + Pauses) / Holds)));
    }

    Ref<game::ScreenMarker> _marker;
    double _until = 0;  // game time
};

/// Who keeps striking at shields and has never broken one is told again how that is done.
void ExplainShield(game::Orderly& machine) {
    constexpr double Patience = 4, Again = 15;  // seconds
    // Shared by all machines. After a first vain blow at 100 nothing comes until 104; a blow at
    // 105 shows the card, and the next can come from 120 on. It takes a blow each time, and once a
    // shield has broken no more cards come.
    static double tellsAt = 0;                  // game time; 0: he has struck none yet
    if (machine.HasShield()) machine.Object()->Add<WantsHeldBlow>();
    machine.OnShieldBreaks.Add([] { WantsHeldBlow::IsKnown = true; });
    machine.OnShieldRings.Add([] {
        if (tellsAt == 0) tellsAt = Time::Now() + Patience;
        if (WantsHeldBlow::IsKnown || Time::Now() < tellsAt) return;
        tellsAt = Time::Now() + Again;
        game::cards::Show({game::cards::ChargedPunch});
    });
}

// What the foe is shows in its components. Values are set before the helpers are added, as
// StaysInHall reads PivotOffset and HasBar reads Health when they start. `after`, `within` and
// `isKept` count for an Orderly alone.
void Prepare(const Ref<SceneObject>& wing, const Ref<SceneObject>& foe, float after, float within, bool isKept) {
    if (const auto machine = foe->Get<game::Orderly>()) {
        machine->IsKept = isKept;
        machine->WakesAfter = after;
        machine->WakesWithin = within;
        ExplainShield(*machine);
    }
    if (const auto drone = foe->Get<game::DroneShooter>()) {  // over his head: fists don't get there
        drone->PivotOffset = 3.6f;
        drone->Agent->Speed = 5;
        drone->TargetCombat->DontSnap = true;
        drone->TargetCombat->Health = 70;
        foe->Add<StaysInHall>()->Wing = wing;
        foe->Add<FliesOutOfReach>();
    }
    if (const auto turret = foe->Get<game::DeployedTurret>()) {  // in a room nobody flies round it
        turret->ShootCooldown = {2.5f, 4.5f};
        foe->Get<game::VyrnCombatTarget>()->Health = 85;  // two wrecks
    }
    if (const auto mech = foe->Get<game::MechShooter>()) {
        mech->TargetCombat->Health = 320;  // the first one that he ever meets
        foe->Add<Falls>();
        foe->Add<HasBar>();
    }
}

/// What is won gives back some of what it took.
void CatchBreath() {
    constexpr float Heals = 25;
    foes::SlowDown();
    game::VyrnState& hero = *game::VyrnState::Instance();
    // From 50 he comes to 75, but not over MaxHealth; and a dead hero isn't brought back by it.
    if (!hero.IsDead()) hero.Health = std::min(hero.Health + Heals, game::VyrnState::MaxHealth);
}

Ref<SceneObject> AddShutter(const Ref<SceneObject>& wing, const Niche& niche) {
    const Ref<SceneObject> shutter = Build(Shutter, wing, {niche.Side * (niche.In->HalfWidth + 0.12f), 0, niche.At});
    shutter->SetLocalRotation(FromEuler(0, 90, 0));
    shutter->Add<NicheShutter>();
    // Machines pass; he doesn't, nor does the camera.
    const Ref<SceneObject> mouth = NewObject("mouth of a niche", wing);
    // The mouth hangs on the wing, not on the shutter, so it stays in place when the shutter
    // rises. It reaches from the line of the wall to 0.5 behind it.
    mouth->SetLayer(game::Layers::Unasked);
    mouth->SetLocalPosition({niche.Side * (niche.In->HalfWidth + 0.25f), NicheHigh / 2, niche.At});
    mouth->Add<BoxCollider>()->SetSize({0.5f, NicheHigh, NicheWide});
    return shutter;
}

}  // namespace

// ---- the chain ----

Chain::Chain(const Ref<SceneObject>& wing, std::span<const Niche> niches, std::vector<Area> areas,
             std::vector<float> doorsAt)
    : _wing(wing), _niches(niches), _areas(std::move(areas)) {
    // Order counts in both lists: a wave finds its door by the number of its room, and a comer his
    // shutter by the number of his niche.
    for (const float at : doorsAt) _doors.push_back(AddDoor(wing, at));
    for (const Niche& niche : niches) _shutters.push_back(AddShutter(wing, niche));
}

void Chain::AddComer(const Ref<SpawnRoomQuest>& wave, const Comer& comer) {
    const Ref<SceneObject> place = NewObject(comer.Foe, comer.IsAside ? _wing : Ref<SceneObject>(wave->Object()));
    const auto spawner = place->Add<RuntimeManualSpawner>();
    if (comer.IsAside) place->Add<StandsAside>()->Wave = wave;
    spawner->Type = game::ManualSpawnType::Foe;
    spawner->Foe = {"machines", comer.Foe, 0};
    place->SetLocalPosition(comer.Place);
    place->SetLocalRotation(FromEuler(0, comer.Turn, 0));
    Ref<NicheShutter> shutter;
    // A niche overrides Place and Turn of the comer: he stands 0.8 behind the line of the wall,
    // turned according to its side. Below 0 there is no niche.
    if (comer.Niche >= 0) {
        const Niche& niche = _niches[size_t(comer.Niche)];
        place->SetLocalPosition({niche.Side * (niche.In->HalfWidth + 0.8f), 0, niche.At});
        place->SetLocalRotation(FromEuler(0, niche.Side * -90, 0));
        shutter = _shutters[size_t(comer.Niche)]->Get<NicheShutter>();
    }
    // This runs after AddComer has returned, so wing, shutter and comer are captured by value.
    spawner->OnSpawned.Wire(spawner.Raw(), [wing = _wing, shutter, comer](Ref<SceneObject> foe) {
        // With After 2 the shutter starts at 2 seconds and is up at about 2.35, while an Orderly
        // gets 2.3 as WakesAfter. `Also` comes last and can change what Prepare has set.
        Prepare(wing, foe, comer.After + (shutter ? 0.3f : 0), comer.Within, bool(shutter));
        if (shutter) shutter->Release(comer.After);
        if (comer.Also) comer.Also(foe);
    });
}

/// A wave is a room without a door, in the same place as the one before.
Ref<SpawnRoomQuest> Chain::Add(const Wave& wave) {
    const auto room = NewObject(Concat("wave ", _waves.size() + 1), _wing)->Add<SpawnRoomQuest>();
    const Ref<SceneObject> area = NewObject("area", room->Object());
    area->SetLocalPosition(_areas[size_t(wave.Room)].Middle);
    room->AreaCenter = area;
    room->BoxSize = _areas[size_t(wave.Room)].Size;
    room->CloseBehindVyrn = wave.OpensDoor;
    room->CloseTimeout = 600;  // no door shuts before he has gone through it
    // A room whose number is past the list has no door: its wave gets neither leaf nor eye, but
    // still gives back health when it is cleared.
    if (wave.OpensDoor && size_t(wave.Room) < _doors.size()) {
        room->Door.Door = _doors[size_t(wave.Room)];
        room->Door.OpenPosition = room->Door.Door->LocalPosition() + Up * (DoorHigh - 0.1f);
        room->Door.MoveDuration = 1.3f;
        // A wave that opens a door puts a new eye on it, so a room should have only one such wave.
        room->OnRoomCleared.Wire(AddEye(room->Door.Door), &DoorEye::Clear);
    }
    if (wave.OpensDoor || wave.LetsRest) room->OnRoomCleared.Wire(&CatchBreath);
    for (const Comer& comer : wave.Comers) AddComer(room, comer);
    if (!_waves.empty()) _waves.back()->ConnectedRoom = room;
    _waves.push_back(room);
    return room;
}

}  // namespace content::laboratory
