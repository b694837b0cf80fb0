/*
 * Builds a template for each kind of aircraft and collects them in a fleet, each with its share.
 * `Aircraft` does this at its first call: `MakeAll` goes through `Kinds`, and `Make` gives each
 * model its collision shape, body, liveries, pilot and sound. Flight is tuned by a few numbers for
 * each kind, from which `Make` derives the rest. The order of `Kinds` matters beyond this code, as
 * game constants point into it.
 */
#include "content/traffic/Reels.h"
#include "content/traffic/Traffic.h"
#include "content/traffic/VehicleTemplate.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/scenery/AutoRotMove.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/traffic/AIAirController.h"
#include "game/traffic/AirWheeler.h"

namespace content {

using engine::Vec3;

namespace {

// Fields from `Propeller` on may be left out of a row. A `Back` of 0 means that the hull reaches
// up to the top of the whole model.
struct AirKind {
    const char* Design;
    float Mass, Speed, Apart;  ///< kg, m/s, metres from others.
    int Share;
    const char* Engine;
    const char* Propeller = nullptr;
    Vec3 Spin{0};  ///< Degrees a second.
    bool IsBalloon = false;
    float Back = 0;  ///< Metres to the top of its hull, if its fin is much higher.
};
// clang-format off
constexpr AirKind Kinds[] = {
    {"airliner",        40000, 48, 90, 2, "jet-loop",        nullptr,     {0, 0, 0}, false, 5.95f},
    {"propeller plane", 1500,  34, 40, 3, "propeller-loop",  "propeller", {0, 0, 1900}},
    {"helicopter",      2500,  24, 40, 4, "helicopter-loop", "rotor",     {0, 1500, 0}},
    {"airship",         5000,  9,  80, 1, "propeller-loop",  nullptr,     {0, 0, 0}, true},
};
// clang-format on
static_assert(Kinds[game::GameConstants::PLANE_INDEX].Design == std::string_view("airliner"));
// The constants are places in `Kinds`, so moving either of these two rows stops the build here.
static_assert(Kinds[game::GameConstants::BIPLANE_INDEX].Design == std::string_view("propeller plane"));

/// Whoever owns some has them all alike: the shade of the hull, and the stripes of a helicopter.
void AddLiveries(const VehicleTemplate& t, game::AirWheeler& craft) {
    struct Livery {
        Vec3 Hull;
        uint32_t Stripes;
    };
    for (const auto& [hull, stripes] : {Livery{Vec3(1), 0xFFFFFF},
                                        {{1, 0.92f, 0.76f}, 0x2C4A73},
                                        {{0.78f, 0.90f, 1}, 0xF2B238},
                                        {{0.84f, 0.86f, 0.90f}, 0x2A2D34}}) {
        // Each livery needs a material of its own: setting the colours on the shell's would
        // repaint the template and all four liveries alike.
        const auto livery = t.Shell->Get<engine::MeshRenderer>()->Materials[0]->Copy();
        livery->Set("TintColor", engine::Vec4(hull, 1));
        livery->Set("Trim", engine::Color::Hex(stripes));
        craft.RandomMaterials.push_back(livery);
    }
    craft.UseRandomMaterial = true;
}

engine::Ref<engine::SceneObject> Make(const AirKind& kind) {
    constexpr float SeenFrom = 1000, Hull = 1.8f;  // metres; wings and rotors don't bump
    constexpr Vec3 Fin{0.2f, 0, 10};               // metres: half as thick, as long
    const VehicleTemplate t(*FindVehicle(kind.Design), SeenFrom);
    // Only the airliner gives a height, 5.95 m; its tall fin would otherwise raise the box over
    // the entire hull.
    const float back = kind.Back > 0 ? kind.Back : t.High.y;
    if (kind.IsBalloon)
        t.AddStoreys(3);
    else
        t.AddBox({std::max(t.Low.x, -Hull), t.Low.y, t.Low.z}, {std::min(t.High.x, Hull), back, t.High.z});
    // The fin gets a box 0.4 m thick and 10 m long, beginning at the low end of z. Where `back` is
    // the full height there is nothing left above it, and no box is added.
    if (back < t.High.y) t.AddBox({-Fin.x, back, t.Low.z}, {Fin.x, t.High.y, t.Low.z + Fin.z});
    const auto body = t.AddBody(kind.Mass, (t.Low + t.High) / 2.f);
    // The pilot's `forwardForce` below reckons with this damping; change one and the other no
    // longer fits the speed.
    body->Damping = 1;
    body->UsesGravity = false;
    const auto craft = t.Object->Add<game::AirWheeler>();
    t.SetUp(*craft);
    craft->LOD0 = t.Shell;
    craft->LOD1 = t.Far;
    craft->FireScale = 4;
    AddLiveries(t, *craft);
    const auto reels = t.Object->Add<Reels>();
    reels->Shell = t.Shell;
    // Heavier craft get less, and 35 is the limit: 1.5 for the airliner, 12 for the airship, 24
    // for the helicopter, and 35 instead of 40 for the propeller plane.
    reels->Most = std::min(35.f, 60000 / kind.Mass);
    // True for the airliner alone; the next heaviest, the airship, has 5000 kg.
    craft->CrashBuildingOnCollide = kind.Mass > 10000;
    if (kind.Propeller) craft->Propeller = t.Part(kind.Propeller);
    craft->PropellerRotation = kind.Spin;
    if (const auto tail = t.Part("tail rotor")) tail->Add<game::AutoRotMove>()->Degree = {1900, 0, 0};
    // Most models have only some of these parts or none, so each is looked for and skipped if it
    // isn't there.
    for (const char* fan : {"fan left", "fan right", "propeller left", "propeller right"})
        if (const auto part = t.Part(fan)) part->Add<game::AutoRotMove>()->Degree = {0, 0, 1200};
    // The craft are in the air, so their wheels are hidden.
    if (const auto gear = t.Part("gear")) gear->SetActive(false);

    const auto pilot = t.Object->Add<game::AIAirController>();
    pilot->COM = (t.Low + t.High) / 2.f;
    pilot->forwardForce = kind.Speed * 1.05f;  // the air takes as much at that speed
    pilot->maxSpeed = kind.Speed;
    // These distances grow with speed: arrival counts from one second of flight away, 48 m for the
    // airliner, whose corners are rounded within 120 m.
    pilot->arrivalDistance = kind.Speed;
    pilot->smoothCornerRadius = kind.Speed * 2.5f;
    pilot->turnSpeed = 4;
    // A propeller that turns about the upright axis marks the helicopter, which leans at most 25
    // degrees. The propeller plane's turns about z, and the airship names none, so both get 60
    // like the airliner.
    pilot->maxBankAngle = kind.Propeller && kind.Spin.y > 0 ? 25.f : 60.f;
    pilot->minimumSeparation = kind.Apart;
    // Others are noticed at three times the distance to be kept, 270 m for the airliner, which
    // leaves room to turn away.
    pilot->avoidanceDetectionRadius = 3 * kind.Apart;
    const auto noise = t.AddSound((std::string("sounds/traffic/") + kind.Engine).c_str(), 420);
    noise->Loop = noise->PlayWhenEnabled = true;
    noise->MinDistance = 20;
    return t.Object;
}

Fleet MakeAll() {
    Fleet fleet;
    for (const AirKind& kind : Kinds) fleet.Add(Make(kind), kind.Share);
    return fleet;
}

}  // namespace

const Fleet& Aircraft() {
    static const Fleet fleet = MakeAll();
    return fleet;
}

}  // namespace content
