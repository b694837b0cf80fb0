/*
 * Leans a statue farther and farther as a clock runs out, and breaks stone off it at set moments.
 * OnFrame compares the time left with a table of jolts; a due jolt goes to GiveWay for cracks,
 * debris, sound and shake, and its angle becomes the target of a damped spring. Stand puts the
 * spring's angle on the forms that OnStarted collected and on the object that holds the cracks, so
 * that these tilt with her. Without a Clock or a form, OnFrame does nothing.
 */
#include "content/story/chapter3/statue/HoldsOut.h"

#include "content/effects/Emitter.h"
#include "content/foes/Tells.h"
#include "content/interface/hud/Markers.h"
#include "content/story/Chapters.h"
#include "content/story/chapter3/statue/Statue.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Light.h"
#include "engine/render/lines/Ribbon.h"
#include "engine/scene/Scene.h"
#include "engine/timeline/Director.h"
#include "game/city/grid/ChunkLOD_Local.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hud/ScreenMarker.h"
#include "game/session/GameManager.h"
#include "game/view/CameraFeel.h"

#include <cmath>

namespace content::statue {

using namespace engine;

struct HoldsOut::Jolt {
    double Left;                 ///< Seconds until she falls.
    float Leans;                 ///< Degrees from then on.
    float Towards, From, To;     ///< A crack: degrees off the north, and metres up.
    const char* Says = nullptr;  ///< He does.
};
// Must run from the most seconds left to the fewest, since OnFrame looks only at the next entry
// and never goes back. With 120 seconds left the first two have fired, and she settles towards 3
// degrees.
const HoldsOut::Jolt HoldsOut::Jolts[] = {
    {158, 1.5f, 20, 26, 52},          {130, 3, -35, 34, 66, "sheLeans"}, {100, 4.5f, 55, 24, 60},
    {60, 7, -5, 48, 88, "oneMinute"}, {35, 9.5f, -60, 26, 74},           {14, 13, 35, 50, 92},
    {2.5, 55, -20, 24, 90},
};

namespace {

constexpr Color Stone = Color::Hex(0xD8CCB8), Depth = Color::Hex(0x3B2F30);
// Its x and z are the upright axis at which Crack casts its rays; the height serves the map marker
// alone.
constexpr Vec3 Waist{0, 70, -1650};

const Emitter Pieces{.Name = "pieces of her",
                     .Of = Emitter::Stuff::Lumps,
                     .Count = 26,
                     .Over = 1.4f,
                     .Radius = 9,
                     .Spread = 100,
                     .Speed = {5, 16},
                     .Life = {4, 5},
                     .Size = {0.8f, 3.4f},
                     .Gravity = 1,
                     .From = Stone,
                     .To = Stone};
const Emitter Dust{.Name = "dust of her",
                   .Count = 18,
                   .Over = 1.6f,
                   .Radius = 8,
                   .Speed = {2, 7},
                   .Life = {2.5f, 4},
                   .Size = {4, 9},
                   .Drag = 1,
                   .Gravity = 0.05f,
                   .Growth = Curve{{0, 0.4f}, {1, 1.3f}},
                   .Wear = Curve{{0, 0}, {1, 1}},
                   .From = Stone,
                   .To = Stone,
                   .Opacity = 0.8f};

}  // namespace

void HoldsOut::OnStarted() {
    for (const auto& place : Scene::All<game::ChunkLOD_MultiLocal>()) {
        if (place->Object()->Name != "statue") continue;
        // Each level of detail has a lady of its own, and all of them must turn, or she would jump
        // to another angle when the level changes.
        for (const Ref<SceneObject>& form : {place->lod0, place->lod1, place->lod2})
            if (const Ref<SceneObject> lady = form ? form->Find("lady") : nullptr) _forms.push_back(lady);
    }
    _scars = NewObject("scars", Object());
    // Crack stores its points local to this object, so it takes her pose before the first of them
    // is drawn.
    if (!_forms.empty()) _scars->SetPose(_forms.front()->Pose());

    const Ref<SceneObject> sign = NewObject("where she is", Object());
    sign->SetPosition(Waist);
    PutOnMap(sign, "statue");
    const auto marker = sign->Add<game::ScreenMarker>();
    marker->Target = sign;
    marker->Settings = MarkerWith("statue");
    marker->Settings->DisableOnScreen = true;
}

void HoldsOut::OnFrame() {
    // Stiff pulls and Calms brakes. Twice the root of 7 is about 5.3; as 1.7 is well below that,
    // she swings past a new angle before she settles.
    constexpr float Stiff = 7, Calms = 1.7f, Still = 0.03f;  // a second; degrees
    constexpr double Often = 0.3;                            // seconds between two of her shadows
    if (!Clock || _forms.empty()) return;
    const double left = Clock->Duration() - Clock->Time();
    // One jolt a frame at most: if the clock is already past several, they follow on successive
    // frames.
    if (_jolts < std::size(Jolts) && left < Jolts[_jolts].Left) GiveWay(Jolts[_jolts++]);
    const float wanted = _jolts > 0 ? Jolts[_jolts - 1].Leans : 0;
    // Both must be small: in mid-swing she passes the wanted angle at speed, and must not stop
    // there.
    if (std::abs(wanted - _leans) < Still && std::abs(_speed) < Still) return;
    // She sways before she holds again.
    _speed += ((wanted - _leans) * Stiff - _speed * Calms) * Time::Delta();
    _leans += _speed * Time::Delta();
    Stand(_leans);
    // Her pose changes on each frame of a sway, her shadows at most once in 0.3 seconds.
    if (Time::Now() < _nextShadow) return;
    _nextShadow = Time::Now() + Often;
    Light::RenewShadows();
}

void HoldsOut::OnDisabled() {
    Stand(0);
    Light::RenewShadows();
}

/// Her sun tilts in her hands, and farther than she does: its ring is seen from everywhere.
void HoldsOut::Stand(float leans) const {
    const Quat turn = FromEuler(0.35f * leans, 0, leans);
    for (const Ref<SceneObject>& lady : _forms) {
        if (!lady) continue;
        lady->SetLocalRotation(turn);
        // Local to her, so it comes on top of her own turn: when she leans 13 degrees, the sun
        // rolls another 15.6.
        if (const Ref<SceneObject> sun = lady->Find("sun")) sun->SetLocalRotation(FromEuler(0, 0, 1.2f * leans));
    }
    if (_scars && !_forms.empty() && _forms.front()) _scars->SetPose(_forms.front()->Pose());
}

void HoldsOut::GiveWay(const Jolt& jolt) {
    constexpr float LoudWithin = 220, HeardWithin = 1200, Lasts = 7;  // metres, seconds
    Crack(jolt.Towards, jolt.From, jolt.To);
    // A shorter crack 14 degrees further round. For the first jolt, from 26 to 52 metres, it runs
    // from 37.7 to 50.7.
    Crack(jolt.Towards + 14, LerpUnclamped(jolt.From, jolt.To, 0.45f), LerpUnclamped(jolt.From, jolt.To, 0.95f));
    const Vec3 place =
        Vec3(Waist.x, (jolt.From + jolt.To) / 2, Waist.z) + FromEuler(0, jolt.Towards, 0) * Vec3(0, 0, 12);
    for (const Emitter* flies : {&Pieces, &Dust}) {
        const Ref<SceneObject> object = NewObject(flies->Name, Object());
        object->SetPosition(place);
        Add(*flies, object);
        // Longer than the largest Over and Life of either emitter together, 1.4 + 5 = 6.4 seconds
        // for the pieces, so none vanish in the air.
        Destroy(object, Lasts);
    }
    for (const char* sound : {"collapse-start", "groan"})
        game::AudioPlayer::PlayAudio("destruction", sound, 0, place, 1, 0.75f, LoudWithin, HeardWithin);
    game::CameraFeel::CameraShake("hero", "shoots off", 0);
    if (jolt.Says) game::GameManager::Vyrn_PlayVoice(HeroLine(3, jolt.Says), 1);
}

/// Up her robe, in and out of its folds, now to one side and now to the other.
void HoldsOut::Crack(float towards, float from, float to) {
    constexpr float Outside = 45, Step = 1.5f, Bend = 6.5f, Turns = 7, Above = 1.1f;  // metres, degrees
    const auto line = NewObject("crack", _scars)->Add<Line>();
    line->StartWidth = 2;
    line->EndWidth = 0.5f;
    line->StartColor = line->EndColor = Depth;
    for (float height = from; height < to; height += Step) {
        // One bend takes 6.5 metres: the crack starts 7 degrees aside, is back at `towards` 6.5
        // metres up, and aside again at 13.
        const float way = (height - from) / Bend, aside = std::abs(std::fmod(way, 2.f) - 1);  // 1, 0, 1 …
        const Vec3 out = FromEuler(0, towards + Turns * aside, 0) * Forward, middle(Waist.x, height, Waist.z);
        // Cast from 45 metres out towards her axis, so that the point lies on her outside. A ray
        // that misses leaves its point out, and the line joins its neighbours.
        const Hit hit = Physics::CastRay(middle + out * Outside, -out, Outside, 1u << game::Layers::Ground);
        if (hit) line->Points.push_back(_scars->ToLocal(hit.Point + out * Above));
    }
}

}  // namespace content::statue
