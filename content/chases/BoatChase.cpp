// Mira gets away across the water, with somebody under her coat who is afraid. Three times the sea stands still behind
// her.
#include "content/chases/Chases.h"

#include "content/chases/ClosingWave.h"
#include "content/chases/Flotsam.h"
#include "content/city/CityMap.h"
#include "content/effects/Emitter.h"
#include "content/figures/Person.h"
#include "content/figures/clips/Posing.h"
#include "content/figures/clips/Standing.h"
#include "content/figures/clothes/Wardrobe.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/modelling/Shapes.h"
#include "content/props/Props.h"
#include "content/story/cast/Boat.h"
#include "content/story/cast/Cast.h"
#include "content/traffic/VehicleTemplate.h"
#include "engine/core/Time.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/lines/Ribbon.h"
#include "engine/timeline/Director.h"
#include "game/cinematics/attachments/SpringBone.h"
#include "game/city/WorldManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/sky/TavroSkyControl.h"

#include <cmath>

namespace content {

using namespace engine;
using game::SetY, game::TavroSkyControl;

namespace {

// Height of the water's surface, shared by the bends, the floating things and the wave, so they
// all move together if it changes.
constexpr float Sea = CityMap::SeaLevel;
// AddBoatChase asks for "sunset", "skyline", "cranes", "regatta" and "open sea" by name to time
// its lanes and signals: rename one here and there together. Moving a bend shifts the moments
// after it, and what is timed by Passes follows.
constexpr Bend Bends[] = {
    {"quay", {436, Sea, -1290}, 30},
    {"sunset", {330, Sea, -1350}, 60, 1.15f},
    {"islet", {122, Sea, -1610}, 75},
    {"her back", {88, Sea, -1752}, 75},
    {"her left", {-66, Sea, -1772}, 75},
    {"her right", {-132, Sea, -1655}, 75},
    {"skyline", {-70, Sea, -1530}, 75, 1.15f},
    {"cranes", {440, Sea, -1326}, 70},
    {"bow", {700, Sea, -1318}, 60},
    {"regatta", {880, Sea, -1400}, 90},
    {"open sea", {1150, Sea, -1465}, 100, 1.15f},
    {"lighthouse", {1440, Sea, -1425}, 110},
    {"before its door", {1480, Sea, -1270}, 100},
};
constexpr Escape Ride{
    .Speed = 50, .Grip = 34, .Throttle = 12, .Brakes = 18, .Leans = 26, .Tells = 0.25f, .Dips = -0.5f, .Nose = -4};

// Made at the first call and kept as long as the program runs. Boat, flotsam, wave and signals all
// ask this one way, so a second on it means the same place to each of them.
const EscapeWay& Way() {
    static const EscapeWay way(Bends, Ride);
    return way;
}

// The chase run backwards, from the lighthouse to the quay. A way of its own: its bends share
// names with those above, but Way() knows nothing of them.
constexpr Bend Homewards[] = {{"lighthouse", {1448.6f, Sea, -1278.9f}, 20},
                              {"past it", {1436, Sea, -1350}, 30},
                              {"cape", {1425, Sea, -1450}, 40},
                              {"open sea", {1150, Sea, -1465}, 60},
                              {"ships", {880, Sea, -1400}, 60},
                              {"bow", {700, Sea, -1318}, 40},
                              {"cranes", {440, Sea, -1326}, 30},
                              {"quay", {436, Sea, -1295}, 10}};
constexpr Escape Strolls{.Speed = 11, .Grip = 3, .Throttle = 1.5f, .Brakes = 2, .Leans = 4, .Dips = 0, .Nose = 0};

/// Nobody is after her any more.
class GoesHome : public Component {
    // The boat belongs to nobody once LetMiraGoHome returns, so it must remove itself: at its
    // way's end, or here when the world is reset before that.
    void OnCreated() override { game::WorldManager::OnReset.Add(this, &GoesHome::Vanish); }
    void OnFrame() override {
        const EscapeWay& way = MirasWayHome();
        _seconds += Time::Delta();
        const Pose pose = way.At(_seconds);
        // A slow swell of 6 centimetres up and down, once in about 4.8 seconds (2π / 1.3). It is
        // added to the way's pose afresh each frame, so it never piles up.
        Object()->SetPose({pose.Position + Up * (0.06f * std::sin(_seconds * 1.3f)), pose.Rotation});
        if (_seconds > way.Seconds()) Vanish();
    }
    void Vanish() { Destroy(Object()); }

    float _seconds = 0;
};

/// It runs on the tops of the waves.
Pose Afloat(float seconds) {
    // The first part touches zero every π / 3.3, about 0.95 seconds, and bounces up to 0.45; the
    // second is a slower swell of 0.25 either way. Together they stay between -0.25 and 0.7
    // metres. It depends on the seconds alone, so the timeline may run at any speed or jump.
    const float hop = std::abs(std::sin(seconds * 3.3f)) * 0.45f + 0.25f * std::sin(seconds * 2.1f);
    const Pose pose = Way().At(seconds);
    // 6.6 is twice 3.3, so the pitch keeps time with the hops: -4 degrees as she touches the
    // water, +4 at the top of a hop. Change both numbers together. The roll has its own rhythm, so
    // the motion doesn't visibly repeat.
    return {pose.Position + Up * hop,
            pose.Rotation * FromEuler(-4 * std::cos(seconds * 6.6f), 0, 2 * std::sin(seconds * 2.7f))};
}

// Shared by both fans and constant; which way it blows is set in AddWake on what Add returns. From
// and To are the same colour, so a drop changes over its life only by Growth and Wear.
const Emitter Spray{.Name = "spray",
                    .Count = 60,
                    .Streams = true,
                    .Radius = 0.25f,
                    .Spread = 14,
                    .Speed = {7, 13},
                    .Life = {0.35f, 0.7f},
                    .Size = {0.16f, 0.3f},
                    .Drag = 0.8f,
                    .Gravity = 1,
                    .Growth = Curve{{0, 0.6f}, {0.3f, 1.4f}, {1, 3}},
                    .Wear = Curve{{0, 0.2f}, {0.4f, 0.45f}, {1, 0.98f}},
                    .From = Color::Hex(0xEDFCFF),
                    .To = Color::Hex(0xEDFCFF),
                    .Opacity = 0.8f,
                    .Bulk = 0.2f};

/// She stands: one sees her coat from afar. One hand steers, one arm lies round somebody.
Controls Steers(float t) {
    using enum BodyControl;
    using enum SideControl;
    // Standing comes first and gives the whole body its stance at this moment; what follows lays
    // the lean and the arms over it.
    Controls c = clips::Standing(t);
    clips::Pose(c, {{HipsX, 6}, {TrunkX, 14}});
    clips::Pose(c.Right,
                {{Reach, 1}, {ReachFromChest, 1}, {ReachX, 0.14f}, {ReachY, -0.25f}, {ReachZ, 0.4f}, {ElbowOut, 35}});
    clips::Pose(c.Left,
                {{Reach, 1}, {ReachFromChest, 1}, {ReachX, 0}, {ReachY, -0.3f}, {ReachZ, 0.36f}, {ElbowOut, 50}});
    // The right hand closes round the wheel, the left lies nearly open on whoever is under her
    // coat.
    clips::Curl(c.Right, 0.8f), clips::Curl(c.Left, 0.3f);
    return c;
}

/// Its lamp stands high above the stern: below it one sees her.
void RaiseLamp(const Ref<SceneObject>& boat, SceneObject& lamp) {
    constexpr float High = 3.3f, Stern = -3.4f;  // metres
    modelling::Model mast;
    mast += modelling::Drum(0.035f, High, 8, modelling::ink::Steel).At(0, 0, Stern);
    const auto renderer = NewObject("mast", boat)->Add<MeshRenderer>();
    renderer->Mesh = Mesh::Create(mast.Mesh(), "mast");
    renderer->Materials = {Material::Create("Model")};
    // Reckoned in the boat's frame and set in the world, so it comes to the top of the mast
    // whatever the lamp hangs on.
    lamp.SetPosition(boat->ToWorld({0, High, Stern}));
}

/// Her hair streams behind her, and whips as the boat hops. Elsewhere its tail is a part of her head.
void LetHairFly(const Person& mira, Color colour) {
    constexpr Vec3 Tied{0, 0.055f, -0.17f};  // from between her eyes; metres
    constexpr float Long = 0.2f;
    // The left eye gives height and depth only; its sideways part is dropped so that the tail sits
    // in the middle. It is read in the frame of the eye's parent and used in that of the head, so
    // the eye must hang directly on the head bone.
    const Vec3 eye = mira.Animator->Bone(HumanBone::LeftEye)->LocalPosition();
    const Ref<SceneObject> tail = NewObject("tail", mira.Animator->Bone(HumanBone::Head));
    tail->SetLocalPosition(Vec3(0, eye.y, eye.z) + Tied);
    modelling::Ink ink;
    ink.Color = colour;
    modelling::Model hair;
    // The outline runs from the tip at -Long up to the knot, thickest at 0.08 below it. The points
    // between are fixed, so Long must stay above 0.16 or the outline folds back on itself.
    hair += modelling::Lathe({{0.001f, -Long}, {0.014f, -0.16f}, {0.026f, -0.08f}, {0.022f, -0.02f}, {0.012f, 0.01f}},
                             8, ink);
    cast::Put("hair", hair, tail);
    const auto spring = tail->Add<game::SpringBone>();
    // The same point as the tip of the hair above, so the spring swings the tail about its knot
    // over its full length.
    spring->springEnd = {0, -Long, 0};
    spring->useSpecifiedRotation = true;  // no clip turns it back
    spring->dampness = 4;                 // by the air, which stands still
}

void PutAtWheel(const Ref<SceneObject>& boat) {
    // One graph for every Mira at a wheel, in the chase and on the way home. It has a single
    // state, so nothing can take her out of this pose.
    static const auto states = std::make_shared<const StateGraph>(
        StateGraph{.Layers = {{.Name = "Base", .States = {{"Steers", Clip(8, Steers)}}}}});
    const Ref<SceneObject> place = NewObject("wheel", boat);
    place->SetLocalPosition(cast::AtWheel());
    Look look = cast::MiraLook();
    // LetHairFly hangs a loose tail on her in the same colour; with this one left on she would
    // have two.
    look.Hair.Tail = false;
    const Person mira = Embody(NewObject("Mira", place), look);
    LetHairFly(mira, look.HairColour);
    mira.Animator->Graph = states;
    // Runs after she is embodied and has her hair, as it reaches only what is there by now. The
    // block is read, changed and put back, so that other values already in it stay.
    for (const Ref<Renderer>& part : place->InChildren<Renderer>()) {
        PropertyBlock shows = part->Block();
        shows.Set("RimLight", 1.f);  // by night one follows her coat
        part->SetBlock(shows);
    }
    cast::Lap lap(mira);
}

/// White water that stays where she has gone, and two fans of spray: between them one sees her back.
void AddWake(const Ref<SceneObject>& boat) {
    for (const float side : {-1.f, 1.f}) {
        const Ref<SceneObject> stern = NewObject("wake", boat);
        stern->SetLocalPosition({1.1f * side, 0.1f, -3});
        // Follows the boat but leaves its line lying in the world. At a speed of 50, three seconds
        // make a line of about 150 metres, with a point every 1.5 metres at the closest. The
        // colours fade mostly in the first fifth, so near the boat it is white and further back
        // only a hint.
        const auto foam = stern->Add<Trail>();
        foam->Lifetime = 3;
        foam->LeastStep = 1.5f;
        foam->StartWidth = 0.16f;
        foam->EndWidth = 0.3f;
        foam->Colors = Gradient(
            {{0, Color::Hex(0xDDEEF2, 0.5f)}, {0.2f, Color::Hex(0xBFDCE6, 0.14f)}, {1, Color::Hex(0x9FC4D4, 0)}});
        const Ref<SceneObject> fan = NewObject("fan", boat);
        // Turned 105 degrees to its side, a little astern of straight out, and tilted by 50. As
        // the spray blows along the fan's own forward axis, this rotation alone aims it.
        fan->SetLocalPose({{1.4f * side, 0.1f, -1.5f}, FromEuler(-50, 105 * side, 0)});
        const auto spray = Add(Spray, fan);
        spray->Shape.Axis = Forward;
    }
}

/// Things that swim to both sides of her way, from one of its moments to another.
struct Lane {
    // Seconds on her way, not on the clock. From has a piece, To has none: the loop stops before
    // it.
    double From, To, Every;  ///< Seconds.
    // A piece lies Least + Wide * k aside, with k from 0 to 4. The buoys, with 7 and 3, lie 7, 13,
    // 19, 10 and 16 metres from her way, then again from 7.
    float Least, Wide;       ///< Metres aside; what hangs over her way is nearer.
    // Low + Higher * k, likewise. The buoys, with 2 and 1.6, hang at 2, 6.8, 3.6, 8.4 and 5.2
    // metres.
    float Low, Higher;       ///< Metres above the sea, once they hang.
    float Touch;             ///< Metres.
    // How far the piece's origin lies below the surface at rest. Strew adds it to the rise again,
    // so that Low counts from the sea: a container with 1.7 and 3 climbs 4.7 to hang at 3.
    float Draught = 0;
};

// Lays the pieces along the way at rest and tells Flotsam how far each one is to climb. They hang
// beside the boat under the chase, not under the boat, or they would travel with her.
Ref<Flotsam> Strew(const Lane& lane, const Ref<SceneObject>& boat,
                   const std::function<Ref<SceneObject>(const Ref<SceneObject>& parent, int number)>& make) {
    constexpr float OverHer = 1.6f, Clear = 5.4f;  // metres
    // Five shares no factor with the 2 and 3 below, so both patterns go through all five steps
    // before they repeat. The aside runs 0, 2, 4, 1, 3 and the height 0, 3, 1, 4, 2.
    constexpr int Kinds = 5, Over = 7;             // every seventh one
    const auto flotsam = NewObject("flotsam", boat->Parent())->Add<Flotsam>();
    flotsam->Boat = boat;
    int number = 0;
    for (double time = lane.From; time < lane.To; time += lane.Every, ++number) {
        const float side = number % 2 ? 1.f : -1.f;
        const Vec3 place = Way().At(time).ToWorld({side * (lane.Least + lane.Wide * float(number * 2 % Kinds)), 0, 0});
        const Ref<SceneObject> piece = make(flotsam->Object(), number);
        piece->SetPose({SetY(place, Sea - lane.Draught), FromEuler(0, 53.f * float(number), 0)});
        const float high = lane.Draught + lane.Low + lane.Higher * float(number * 3 % Kinds);
        // Numbers 0, 7, 14 and so on drift in from their side to 1.6 metres from the middle of her
        // way; the others rise straight up. Only x and z of this are used.
        const Vec3 aside = number % Over ? Vec3(0) : Way().At(time).ToWorld({side * OverHer, 0, 0}) - place;
        // An offset from where the piece rests, not a place. Those over her way hang at Clear
        // above the sea, whatever their lane says, to leave her room below.
        flotsam->Add(piece, {aside.x, number % Over ? high : Clear + lane.Draught, aside.z}, lane.Touch);
    }
    return flotsam;
}

// One material serves all that swims; a piece that needs a colour of its own gets it through its
// property block, as LostContainer does, since changing the material would paint all of them.
Ref<MeshRenderer> PutMesh(const Ref<SceneObject>& parent, std::shared_ptr<Mesh> mesh) {
    static const auto material = Material::Create("Model", "flotsam");
    const auto shown = NewObject("swims", parent)->Add<MeshRenderer>();
    shown->Mesh = std::move(mesh);
    shown->Materials = {material};
    return shown;
}

/// They mark the way round the islet, and burn by night.
Ref<SceneObject> Buoy(const Ref<SceneObject>& parent, int number) {
    static const auto make = [](uint32_t paint, uint32_t light) {
        using namespace modelling;
        const Ink coat(paint, modelling::Finish::Coat);
        Model buoy;
        buoy += Lathe({{0.01f, -0.8f}, {1.3f, -0.5f}, {1.5f, 0.5f}, {1.1f, 0.8f}, {0.01f, 0.8f}}, 12, coat);
        buoy += Lathe({{0.7f, 0.8f}, {0.22f, 3.4f}, {0.01f, 3.4f}}, 8, coat.Shade(0.9f));
        buoy += Rock(Vec3(0.9f), 3, Ink(light, modelling::Finish::Glow), 14).At(0, 3.8f, 0);
        return Mesh::Create(buoy.Mesh(), "buoy");
    };
    // Both meshes are made with the first buoy and then shared. Strew changes sides with the same
    // number % 2, so one kind marks one side of her way throughout and the other kind the other.
    static const std::shared_ptr<Mesh> kinds[] = {make(0xD8352E, 0xFF5A3C), make(0x2E8F5B, 0x5CFFA0)};
    return PutMesh(parent, kinds[number % 2])->Object();
}

/// What fell from the quay in a year: containers, low in the water.
Ref<SceneObject> LostContainer(const Ref<SceneObject>& parent, int number) {
    constexpr uint32_t Paints[] = {0xE8523F, 0xF2B03F, 0x58A0D6, 0xF2EBDD, 0x62B484};
    const auto shown = PutMesh(parent, DesignOf(StaticRendererType::Container).Mesh(DetailLevel::Near));
    PropertyBlock paint;
    // Five paints, and Strew's distances also repeat after five.
    paint.Set("Trim", Color::Hex(Paints[size_t(number) % std::size(Paints)]));
    shown->SetBlock(paint);
    return shown->Object();
}

/// For the regatta they have hung lanterns into their stays.
Ref<SceneObject> LitSailingBoat(const Ref<SceneObject>& parent, int) {
    // Made once, with the first boat. The vehicle must be known by this name, as the result is
    // used without asking; the lanterns below are measured from this design, so it must come
    // first.
    static const VehicleTemplate design(*FindVehicle("sailing boat"), 1200);
    static const auto lanterns = [] {
        constexpr int Many = 9;
        const modelling::Ink warm(0xFFC878, modelling::Finish::Glow);
        modelling::Model chain;
        const Vec3 top{0, 0.97f * design.High.y, 0};
        for (const float end : {design.Low.z, design.High.z})
            for (int i = 0; i < Many; ++i) {
                // From 1.4 metres above the deck's origin near bow or stern towards the mast top.
                // The share goes from 0 to 8/9 and never reaches 1, so the two chains don't put
                // two lanterns into the same place at the top.
                const Vec3 at = engine::Lerp(Vec3(0, 1.4f, 0.95f * end), top, float(i) / Many);
                chain += modelling::Rock(Vec3(0.46f), i + 1, warm, 10).At(at);
            }
        return Mesh::Create(chain.Mesh(), "lanterns");
    }();
    const Ref<SceneObject> boat = Instantiate(design.Object, parent);
    PutMesh(boat, lanterns)->CastShadows = Shadows::Off;
    return boat;
}

/// Whoever is afraid under her coat: when he hiccups, the sea lets her through and nobody else.
class Stowaway : public Component {
public:
    // Must be set before the first hiccup; AddBoatChase does so as soon as PutChase has made it.
    Ref<Director> Timeline;

    void Hiccup() {
        constexpr float Near = 60, Far = 900;  // metres
        game::AudioPlayer::PlayAudio({"film", "hiccup"}, Ref<Transform>(Object()), 1, 1, Near, Far);
        // The wave takes WaveCloses to shut, and meanwhile the timeline runs on at its own speed.
        // If it took one second at a speed of 1.8, she would be 1.8 seconds further along her way.
        const double then = Timeline->Time() + double(WaveCloses * Timeline->Speed);
        // Made level, so that the wave stands upright even where her way has a slope. She must be
        // moving then, or there is no direction to turn it to.
        const Vec3 ahead = SetY(Way().Velocity(then), 0);
        // Four metres behind where she will be when it closes: she is just through.
        RaiseWave({SetY(Way().At(then).Position, Sea) - Normalised(ahead) * 4.f, LookRotation(ahead)});
    }
};

/// When she casts off, the lamps go on; when she reaches the lighthouse, it is night.
class Nightfall : public Component {
public:
    Ref<Director> Timeline;

private:
    static constexpr float Dusk = 17.5f, Night = 20.2f;

    // The hour at which the chase begins. Without a sky it is 0, which lies before Dusk, so
    // OnFrame then leaves the hour alone.
    void OnEnabled() override { _from = TavroSkyControl::Instance() ? TavroSkyControl::Instance()->timeline : 0; }
    void OnFrame() override {
        // Asks for the hour at the start, not the present one, so the choice holds for the whole
        // chase.
        if (_from < Dusk || _from > Night) return;  // somebody tries it out by day
        const double share = Timeline->Time() / Timeline->Duration();
        // Squared, so it darkens late: begun at 17.5, it is about 18.2 halfway through and 20.2 at
        // the end.
        TavroSkyControl::SetTimeOfDay(Lerp(_from, Night, float(share * share)));  // one sees her for longer
    }

    float _from = 0;
};

}  // namespace

Pose WhereMiraStarts() { return Way().At(0); }

const EscapeWay& MirasWayHome() {
    static const EscapeWay way(Homewards, Strolls);
    return way;
}

void LetMiraGoHome() {
    const Ref<SceneObject> boat = NewObject("Mira goes home");
    // Speedboat must come first, as it brings the "flare" that is raised here. The boat has no
    // pose yet; GoesHome gives it one with its first frame.
    RaiseLamp(boat, *cast::Speedboat(boat)->Find("flare"));
    PutAtWheel(boat);
    HearMotor(*boat, "sounds/traffic/boat-loop");
    boat->Add<GoesHome>();
}

Chase AddBoatChase() {
    const Ref<SceneObject> chase = NewObject("boat chase");
    // Switched off before anything is put into it, so the chase can be built ahead and Nightfall
    // reads the hour when it starts, not when it is made.
    chase->SetActive(false);
    const Ref<SceneObject> root = NewObject("fugitive", chase);
    root->SetPose(Way().At(0));
    RaiseLamp(root, *cast::Speedboat(root)->Find("flare"));
    PutAtWheel(root);
    AddWake(root);
    const auto child = root->Add<Stowaway>();

    // The second at which she passes a bend, and some seconds later, or earlier if negative.
    const auto at = [](const char* bend, double later = 0) { return Way().Passes(bend) + later; };
    // Each lane begins a little after its signal to rise: the buoys at 4 against 2.6, the
    // containers at 4.6 against 3.6, the regatta at -0.6 against -1.9. So she has 1 to 1.4 seconds
    // before the first piece; keep that gap when you move either.
    const Ref<Flotsam> buoys = Strew({at("sunset", 4), at("skyline"), 0.5, 7, 3, 2, 1.6f, 2.4f}, root, Buoy),
                       lost = Strew({at("skyline", 4.6), at("cranes", 0.5), 0.3, 6, 3.2f, 3, 2.6f, 3.4f, 1.7f}, root,
                                    LostContainer),
                       regatta = Strew({at("regatta", -0.6), at("open sea", 1.5), 0.42, 7, 3, 3, 2.6f, 3}, root,
                                       LitSailingBoat);
    // The signals need the stowaway and the flotsam, so those are made first. A hiccup comes a
    // tenth of a second before its things rise, so they seem to answer it.
    const auto quest = PutChase(root, "sounds/traffic/boat-loop", Way().Seconds(), Afloat,
                                {{at("sunset", 2.5), Signal(child, &Stowaway::Hiccup)},
                                 {at("sunset", 2.6), Signal(buoys, &Flotsam::Rise)},
                                 {at("skyline", 3.5), Signal(child, &Stowaway::Hiccup)},
                                 {at("skyline", 3.6), Signal(lost, &Flotsam::Rise)},
                                 {at("regatta", -2), Signal(child, &Stowaway::Hiccup)},
                                 {at("regatta", -1.9), Signal(regatta, &Flotsam::Rise)}});
    // Only now is there a timeline to hand out: PutChase made it, and it needed the child for its
    // signals.
    child->Timeline = quest->Timeline;
    root->Add<Nightfall>()->Timeline = quest->Timeline;
    // Her pace varies, which is why Hiccup reckons with the timeline's speed.
    quest->MinMaxSpeed = {1.8f, 0.35f};
    quest->MinMaxDistance = {6, 55};
    quest->markerOffset = {0, 4.5f, 0};  // from above one sees her, and her wake,
    quest->LiftsView = 1.2f;             // over his shoulder
    // The pointer stays good: Way() keeps its object as long as the program runs.
    return {"boat", {{439.5f, 1.1f, -1268.6f}, FromEuler(0, -160, 0)}, &Way(), {-1.6f, 0.2f, -4.6f}, {1.6f, 2.4f, 4.7f},
            quest};
}

}  // namespace content
