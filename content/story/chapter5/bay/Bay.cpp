/*
 * Supplies the night at sea with its light, its falling stars, one way of moving and two sounds.
 * Places are reckoned from the foot of the lighthouse by compass and distance. The beam and the
 * stars work in two steps: while a film is written, calls note times or starting points, and
 * callbacks given to the screenplay turn them into angles and positions as it plays. A star then
 * goes on by itself through a component, once no film is running. The sounds are recipes,
 * synthesised from sines, plates, thumps and noise.
 */
#include "content/story/chapter5/bay/Bay.h"

#include "content/figures/clips/Posing.h"
#include "content/figures/clips/Standing.h"
#include "content/places/Lighthouse.h"
#include "content/sounds/synth/Elements.h"
#include "content/story/chapter1/grave/FallingStar.h"
#include "engine/core/Time.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/lines/Ribbon.h"
#include "game/cinematics/SequenceManager.h"

#include <cmath>

namespace content::bay {

using engine::Ref, engine::Up;
using staging::Eased;
using enum engine::BodyControl;
using enum engine::SideControl;

namespace {

Vec3 Ahead(float compass) { return engine::FromEuler(0, compass, 0) * engine::Forward; }

}  // namespace

Vec3 Before(float metres, float high) { return Foot + Ahead(Sea) * metres + Up * high; }
// It lies 128 metres out and 3 below the foot, and its heading, 255, is exactly opposite to Sea.
// It is filled in at program start, so other files' globals mustn't be built from it.
const engine::Pose Boat{Before(128, -3), engine::FromEuler(0, Tower, 0)};

// ---- light ----

Beam::Beam(staging::Screenplay& s) : _script(s) {
    // The callback keeps a copy of the beam, but both share one _course. So it outlives the Beam
    // and still sees the times that Stands(), Goes() and Shows() note later.
    s.Always([beam = *this](float t) { PointLighthouse(beam.At(t), 8, 5); });
    s.AtEnd(&FreeLighthouse);
}
void Beam::Stands() { _course->Stands = _script.Now; }
void Beam::Goes() { _course->Goes = _script.Now; }
void Beam::Shows() { _course->Shows = _script.Now; }
float Beam::At(float t) const {
    constexpr float Beside = 13, Turns = 30;  // degrees; a second
    const float stands = Sea + Beside;
    // Until Stands the angle runs up to 88 at 30 degrees a second: two seconds before, it is 28.
    // There min() holds it. From Goes it covers 167 degrees and reaches 255 at Shows, when the
    // opposite beam points to 75, out to sea. Shows has to come later than Goes, or this divides
    // by zero.
    if (t < _course->Goes) return stands + Turns * std::min(t - _course->Stands, 0.f);
    return stands + (180 - Beside) * (t - _course->Goes) / (_course->Shows - _course->Goes);  // there are two
}
float Beam::Passes(float t) const {
    constexpr float Wide = 15;  // degrees
    // Two beams, so the angle repeats after 180 degrees. Straight on gives 1; standing 13 degrees
    // beside gives about 0.47.
    const float off = std::remainder(At(t) - Sea, 180.f) / Wide;
    return std::exp(-off * off);
}

/// Glass, far away.
static Recipe Note(double pitch) {
    return Once("film/star-falls", Kind::Air, 1, [pitch] {
        synth::Signal glass(4);
        for (const auto& [times, much] : {std::pair{1.0, 1.0}, {2.004, 0.35}, {3.01, 0.12}, {0.5, 0.25}})
            glass.Add(synth::Sine(4, pitch * times).Decay(3.6 / times, 0.012), 0, 0.3 * much);
        return glass.Room(1.6, 3.5, 0.5, 4200);
    });
}

constexpr float StarSpeed = 20;  // metres a second

/// It falls on when the film is over, until it is behind the sea.
class FallsOn : public engine::Component {
public:
    Vec3 Way{0};

private:
    void OnFrame() override {
        const Ref<game::SequenceManager> films = game::SequenceManager::Instance();
        // While a film runs, the callback in StarFalls() moves the star. Both use StarSpeed, so it
        // neither stops nor jumps when this takes over.
        if (!films || films->IsBusy()) return;
        const Vec3 step = Way * (StarSpeed * engine::Time::Delta());
        Object()->SetPosition(Object()->Position() + step);
        // The tail's points are in world space and don't follow their object, so they are moved by
        // hand.
        for (const Ref<engine::Line>& tail : Object()->InChildren<engine::Line>())
            for (Vec3& point : tail->Points) point += step;
        if (Object()->Position().y < 0) engine::Destroy(Object());
    }
};

void StarFalls(staging::Screenplay& s, float compass, float steep, float aside, float size) {
    constexpr float Far = 1500, Tail = 150;  // metres
    constexpr engine::Color Light{0.86f, 0.72f, 1};
    const Vec3 from = Foot + engine::FromEuler(-steep, compass, 0) * engine::Forward * Far,
               way = engine::Normalised(Ahead(compass + 90) * aside - Up);
    constexpr double Notes[] = {1174.7, 880, 1318.5, 987.8, 740, 1174.7, 659.3, 880};  // by where they fall
    Recipe note = Note(Notes[int(compass) % std::size(Notes)]);
    note.Data = std::to_string(int(compass) % std::size(Notes));
    s.Sound(staging::Make(note), 0.5f * size);
    const auto star = grave::PutLight(s, "falling star", from, Light);
    const auto tail = engine::NewObject("tail", star->Object())->Add<engine::Line>();
    tail->InWorld = true, tail->Points = {from, from + Up};
    tail->Material = engine::Material::Create("Beam");
    tail->Material->Set("Brightness", 1.f), tail->Material->Set("Flicker", 0.f);
    tail->StartWidth = 7 * size, tail->EndWidth = 1;
    s.Always([=, begins = s.Now](float t) {
        const float since = t - begins;
        star->Object()->SetActive(since > 0), tail->Object()->SetActive(since > 0);
        if (since <= 0) return;
        const Vec3 at = from + way * (StarSpeed * since);
        const float lit = Eased(since / 0.7f);
        star->Object()->SetPosition(at);
        star->Materials[0]->Set("Size", 0.055f * size * lit * (1 + 0.08f * std::sin(t * 9 + compass)));
        tail->Points = {at, at - way * (Tail * 0.4f * lit), at - way * (Tail * lit)};
        tail->StartColor = Light.WithAlpha(0.8f * lit), tail->EndColor = Light.WithAlpha(0);
    });
    star->Object()->Add<FallsOn>()->Way = way;
    // The tail is a child of the star and stays with it.
    s.Leaves(star->Object());
}

// ---- how he goes ----

engine::Clip BacksAway() {
    return {8,
            [](float t) {
        engine::Controls c = clips::Standing(t, 0, 1);
        clips::Pose(c, {{HipsX, -7}, {NeckX, 16}});
        for (const int side : {0, 1}) {
            engine::Controls::Limbs& limb = c.Side(side);
            // The sway repeats every 4 seconds, so the clip of 8 closes without a jerk.
            const float sways = 3 * std::sin(t * engine::Pi / 2 + float(side));
            clips::Pose(limb, {{Planted, 0}, {ThighX, side ? -4.f : -16.f}, {Knee, side ? 10.f : 26.f}, {FootX, 34}});
            clips::Pose(limb, {{ArmX, -30 + sways}, {ArmZ, 26}, {Elbow, 48}, {WristTwist, 40}, {WristX, -24}});
            clips::Curl(limb, 0.04f);
        }
        return c;
            }};
}

// ---- sounds ----

Recipe Bong() {
    return Once(
        "film/bong", Kind::Blows, 1,
        [] {
        synth::Signal tower = synth::Plate(92, 3.4, 0.006);
        tower.Add(synth::Plate(139, 2.6, 0.005), 0, 0.7).Add(synth::Sine(3, 69).Decay(2.8, 0.004), 0, 0.9);
        tower.Add(synth::Thump(150, 50, 0.12), 0, 1.2).Add(synth::Tap(0.006), 0, 0.8);
        return tower.Tail(0.6).Room(1.4, 3, 0.35, 3500);
        },
        5);
}
Recipe Coughs() {
    return Once("film/motor-dies", Kind::Engines, 1, [] {
        synth::Signal motor(2.4);
        double at = 0;
        // The gaps grow ragged and the beats weaker: the last one comes at 1.46 seconds with 0.61
        // instead of 0.9. A hiss follows at 1.59.
        for (const double pause : {0.05, 0.05, 0.06, 0.07, 0.19, 0.06, 0.08, 0.31, 0.07, 0.10, 0.42, 0.13}) {
            motor.Add(synth::Thump(130, 60, 0.05).Add(synth::Noise(0.07).BandPass(700, 0.6).Fade(0.003, 0.06), 0, 0.5),
                      at, 0.9 - 0.2 * at);
            at += pause;
        }
        return motor.Add(synth::Noise(0.5).BandPass(1500, 0.7).Fade(0.02, 0.45), at, 0.25).Tail(0.2);
    });
}

}  // namespace content::bay
