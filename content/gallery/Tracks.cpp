// What sequences can show, a second each: `SEQUENCE="every track" ./play --scene Sequence`.
#include "content/figures/People.h"
#include "content/people/Things.h"
#include "content/sequences/Sequences.h"
#include "content/staging/Film.h"
#include "engine/render/Light.h"
#include "game/cinematics/attachments/PropAttatchment.h"
#include "game/cinematics/tracks/BloomTrack.h"
#include "game/cinematics/tracks/CapeControlTrack.h"
#include "game/cinematics/tracks/DOFTrack.h"
#include "game/cinematics/tracks/LightingTracks.h"
#include "game/cinematics/tracks/PropTrack.h"
#include "game/cinematics/tracks/ShakeTrack.h"

namespace content {
namespace {

using namespace staging;
using engine::NewObject;

// Makes a warm lamp on one side of the place and a cold one on the other.
Ref<SceneObject> Lamps(const Ref<SceneObject>& stage, Vec3 place) {
    const Ref<SceneObject> lamps = NewObject("lamps", stage);
    // The group starts switched off, so the lamps don't light the views before their turn; it is
    // handed to the light track as a whole.
    lamps->SetActive(false);
    for (const float side : {-1.5f, 1.5f}) {
        const auto lamp = NewObject("lamp", lamps)->Add<engine::Light>();
        lamp->Object()->SetPosition(place + Vec3(side, 2, 1));
        lamp->Kind = engine::Light::Shape::Point;
        lamp->Range = 7, lamp->Intensity = 1.2f, lamp->Color = side < 0 ? Color::Hex(0xff8030) : Color::Hex(0x30a0ff);
    }
    return lamps;
}

// Every part goes the same way: cut to the shot, wait 0.2 seconds, start one track, wait until it
// is over. Keep to that order when adding a part, or two effects will overlap.
void Write(Screenplay& s) {
    constexpr Vec3 Square{75, 0.2f, -112};
    Role& hero = s.CastHero(Square, 180);
    Role& woman = s.Cast("woman", RandomPerson(3, Crowd::Women), speech::Woman, Square + Vec3(1.1f, 0, 0.2f), 190);
    hero.Looks(woman), woman.Looks(hero);
    // One shot serves for all parts, so that a difference in the picture comes from the track
    // alone. It is stopped down to 16, which keeps blur out of the other parts.
    const Shot both = Frame(Fixed(Square + Vec3(0.5f, 1.25f, 0)), 2.6f).Lens(40).From(185).Stop(16);
    const auto shows = [&](const char* what) { s.Cut(what, both), s.Wait(0.2f); };
    // Waits out the one second that the tracks last, and a tenth more before the next cut.
    const auto gone = [&] { s.Wait(1), s.Wait(0.1f); };

    shows("a title");
    s.Titles("Vantrel", 1);
    gone();
    shows("wind in his cape");
    s.During<game::CapeControlTrack>(1, {.Main = 22, .AngleY = 70, .Turbulence = 3});
    gone();
    shows("lamps");
    s.During<game::LightGroupTrack>(1, {Lamps(s.Stage(), Square)});
    gone();
    shows("a sky");
    s.During<game::LightingPresetTrack>(1, {engine::Resources::Load<game::TavroSkyStaticPreset>("skies/Sunset")});
    gone();
    shows("a thing in her hand");
    // The place in the hand comes with the thing itself, so the track needs no numbers of its own
    // for it.
    const auto umbrella = MakeThings()->GetById("umbrella");
    s.During<game::PropTrack>(1, {.prefab = umbrella->PropPrefab, .localPosition = umbrella->PositionOffset}, {},
                              &woman);
    gone();
    shows("shine");
    s.During<game::BloomTrack>(1, {.intensity = 14, .threshold = 0.4f});
    gone();
    shows("focus");
    // The wide aperture of 1.4 and the long lens give a thin zone of sharpness, against the 16 of
    // the shot.
    s.During<game::DOFTrack>(1, {.focusDistance = 1, .aperture = 1.4f, .focalLength = 85});
    gone();
    shows("a blow");
    const auto blow = std::make_shared<game::ShakeTransformEventData>();
    // The event's own blendOverLifetime is passed back in, so Init leaves that curve as it was.
    blow->Init(14, 8, 1, blow->blendOverLifetime, game::ShakeTarget::Rotation);
    // The length is read from the event, so track and shake can't disagree.
    s.During<game::ShakeTrack>(blow->duration, {blow});
    gone();
}

Ref<game::SequenceInstance> MakeTrial() {
    const Ref<game::SequenceInstance> trial = MakeSequence("every track", Write);
    trial->LetterboxStart = true;
    return trial;
}
// Registered under the same name that MakeTrial gives the sequence; change both together.
const Sequence Added{"every track", MakeTrial, "trials"};

}  // namespace
}  // namespace content
