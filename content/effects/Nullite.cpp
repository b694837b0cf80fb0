/*
 * Builds the nullite stone and the sense that tells the player about it. The stone is a template
 * of two meshes, rocks and crystals, with the collider, health, sounds and game components that
 * let it stand, hum and be broken. `AddNulliteSense` puts the manager and `ShowsWhatHolds` on one
 * object; the manager's event opens a span of time in which a marker points at the deepest stone.
 * `NulliteMaterial` gives the crystals and the manager the same material.
 */
#include "content/effects/Nullite.h"

#include "content/interface/hud/Markers.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Resources.h"
#include "game/destruction/PropDestruction.h"
#include "game/hero/VyrnState.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/nullite/NulliteManager.h"
#include "game/hero/nullite/NulliteStone.h"
#include "game/hud/ScreenMarker.h"

namespace content {

using namespace engine;

// Five sides widen from 0.72 of the radius at the foot to all of it at 72% of the length, then
// close in the tip, 15 triangles in all. The foot stays open, so it belongs under the ground or
// inside something. Foot and tip must differ, or there is no direction to turn to.
void AddShard(Masonry& form, Vec3 foot, Vec3 tip, float radius, const Facing& facing) {
    constexpr int Sides = 5;
    const Vec3 way = tip - foot, shoulder = foot + way * 0.72f;
    const Quat turn = FromTo(Up, way);
    const auto around = [&](Vec3 middle, int side, float share) {
        return middle + turn * (FromEuler(0, float(side) * 360 / Sides, 0) * Forward) * (radius * share);
    };
    for (int side = 0; side < Sides; ++side) {
        const Vec3 low = around(foot, side, 0.72f), nextLow = around(foot, side + 1, 0.72f);
        const Vec3 high = around(shoulder, side, 1), nextHigh = around(shoulder, side + 1, 1);
        form.Triangle(low, nextLow, high, shoulder, facing, 0.8f);
        form.Triangle(high, nextLow, nextHigh, foot, facing, 0.9f);
        form.Triangle(high, nextHigh, tip, shoulder, facing);
    }
}

static Ref<SceneObject> Part(const char* name, const Masonry& form, Ref<SceneObject> parent) {
    const Ref<SceneObject> part = NewObject(name, parent);
    const Ref<MeshRenderer> renderer = part->Add<MeshRenderer>();
    renderer->Mesh = Mesh::Create(form.Mesh, name);
    renderer->Materials = {Material::Create("Thing")};
    return part;
}

Ref<SceneObject> MakeNulliteStone() {
    constexpr Facing Rock{.Color = Color::Hex(0x706859)}, Pale{.Color = Color::Hex(0xAD5AFF), .Glow = 0.6f};
    const Ref<SceneObject> stone = NewTemplate("nullite stone");

    Masonry rocks;
    for (int i = 0; i < 5; ++i) {
        const Vec3 away = FromEuler(0, float(i) * 72, 0) * Forward;
        rocks.Ball(away * 0.95f + Up * 0.16f, {0.5f, 0.3f, 0.44f}, Rock, i + 3, 0.3f);
    }
    Part("rocks", rocks, stone);

    struct Crystal {
        float X, Z, Height, Radius;
    };
    constexpr Crystal Crystals[] = {{0, 0, 4.4f, 0.46f},         {0.55f, 0.2f, 3, 0.34f},
                                    {-0.5f, 0.35f, 3.3f, 0.34f}, {-0.1f, -0.6f, 2.6f, 0.3f},
                                    {0.6f, -0.5f, 1.7f, 0.24f},  {-0.75f, -0.3f, 1.5f, 0.22f},
                                    {0.2f, 0.75f, 1.6f, 0.24f}};
    Masonry crystals;
    // A foot stands at 0.7 of its X and Z and the tip at 2.3, so crystals lean outwards: X 0.55
    // runs from 0.385 to 1.265, while the one at 0, 0 stands straight. Feet lie 0.3 deep, which
    // hides their open ends. The three lower than 2 are pale.
    for (const Crystal& c : Crystals)
        AddShard(crystals, {c.X * 0.7f, -0.3f, c.Z * 0.7f}, {c.X * 2.3f, c.Height, c.Z * 2.3f}, c.Radius,
                 c.Height > 2 ? Nullite : Pale);
    // An object of its own, since `NulliteStone` is handed it below, and its material takes the
    // place of the one from `Part`.
    const Ref<SceneObject> crystal = Part("crystal", crystals, stone);
    crystal->Get<MeshRenderer>()->Materials = {NulliteMaterial()};

    const auto body = stone->Add<CapsuleCollider>();
    body->SetCenter({0, 1.8f, 0});
    body->SetRadius(0.9f);
    body->SetHeight(4);
    const auto target = stone->Add<game::VyrnCombatTarget>();
    target->Health = 60;
    target->SnapClosestPoint = true;
    target->HitImpact = {"destruction", "glass"};
    const auto breaks = stone->Add<game::PropDestruction>();
    breaks->AutoRegisterLaserTarget = false;  // the beam wears it down like a fist
    breaks->DestructionPrefab = {"broken nullite", "shards", 0};
    const auto sound = stone->Add<AudioSource>();
    sound->Resource = Resources::Load<Sound>("sounds/foe/nullite-rise");
    sound->Positional = true;
    sound->MinDistance = 6;
    sound->MaxDistance = 80;
    // A second source on a child, so that the loop has its own range, 45 against 80, and can sound
    // along with the stone's other source.
    const auto hum = NewObject("hum", stone)->Add<AudioSource>();
    hum->Resource = Resources::Load<Sound>("sounds/foe/nullite-loop");
    hum->Loop = hum->PlayWhenEnabled = hum->Positional = true;
    hum->MinDistance = 4;
    hum->MaxDistance = 45;
    const auto nullite = stone->Add<game::NulliteStone>();
    nullite->radius = 9;
    nullite->Crystal = crystal;
    return stone;
}

namespace {

/// Who tries in vain to fly sees for a while which stone holds him down, and what breaks it.
class ShowsWhatHolds : public Component {
    void OnStarted() override {
        // Expects the manager on the same object, so `AddNulliteSense` adds that first.
        _stones = Object()->Get<game::NulliteManager>();
        _stones->OnHoldsDown.Add(this, &ShowsWhatHolds::Answer);
        _marker = Object()->Add<game::ScreenMarker>();
        _marker->Settings = MarkerInReach(Deed::Break);
        _marker->Settings->ClampOffScreen = true;
    }
    void OnFrame() override {
        constexpr double LetsGo = 0.6;  // seconds that he still holds the key when a stone has stopped his flight
        constexpr float High = 3;       // metres
        const game::VyrnState& hero = *game::VyrnState::Instance();
        // Pushed ahead in each frame of flight. If flight ends at 10.0, calls before 10.6 are
        // ignored; one at 10.7 shows the marker until 13.7.
        if (hero.state == game::VyrnState::State::Flight) _answersFrom = Time::Now() + LetsGo;
        if (hero.isNulliteState || hero.IsDead()) _until = 0;
        // Asked anew each frame: the marker goes when no stone holds him any more, which also
        // keeps the next line from using a null stone, and it moves along if another becomes the
        // deepest.
        _marker->Visible = Time::Now() < _until && _stones->DeepestStone;
        if (_marker->Visible) _marker->SetTarget(_stones->DeepestStone->Object(), Up * High);
    }
    void Answer() {
        constexpr double Stays = 3;  // seconds
        // A further try while the marker shows starts its 3 seconds afresh.
        if (Time::Now() >= _answersFrom) _until = Time::Now() + Stays;
    }

    Ref<game::NulliteManager> _stones;
    Ref<game::ScreenMarker> _marker;
    double _answersFrom = 0, _until = 0;  // game time
};

}  // namespace

void AddNulliteSense() {
    const Ref<SceneObject> sense = NewObject("nullite");
    sense->Add<game::NulliteManager>()->NulliteMaterial = NulliteMaterial();
    sense->Add<ShowsWhatHolds>();
}

const std::shared_ptr<Material>& NulliteMaterial() {
    static const std::shared_ptr<Material> material = Material::Create("Thing", "nullite");
    return material;
}

}  // namespace content
