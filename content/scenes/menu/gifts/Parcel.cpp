/*
 * Builds a gift parcel from simple solids and moves it on every frame. Wrap makes the body and a
 * separate lid, and Put remembers where both rest. OnFrame starts from those resting poses each
 * time and adds the lift, the shiver, the give and the opening, so nothing piles up. Open only
 * sets the clock _opened to zero; the frames that follow play the hop, the glow and the lid's
 * flight from it. ShowOpened jumps to either end without playing.
 */
#include "content/scenes/menu/gifts/Parcel.h"

#include "content/modelling/Assembly.h"
#include "engine/core/Curve.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/foundation/sound/AudioPlayer.h"

namespace content {

using namespace engine;
using modelling::Box, modelling::Drum, modelling::Hull, modelling::Ink, modelling::Model, modelling::Solid;

namespace {

constexpr float Wall = 0.008f, Lip = 0.01f, LidShare = 0.26f;  // metres; of the height
constexpr float RibbonShare = 0.13f;                           // of the width
constexpr float LidLeans = 24;                                 // degrees
constexpr float LidFlies = 0.3f;                               // seconds until it is in the air

/// Four walls and a floor: one can look in.
Solid Tray(Vec3 size, Ink ink) {
    const Vec3 half = size / 2.f;
    // The origin is the middle of the floor, so y = 0 is what the parcel stands on.
    Solid tray = Box({-half.x, 0, -half.z}, {half.x, Wall, half.z}, ink.Shade(0.5f));
    for (const float side : {-1.f, 1.f}) {
        // min and max put the corners in ascending order on both sides. With half.x = 0.31 the
        // right wall runs from 0.302 to 0.31, the left one from -0.31 to -0.302.
        tray += Box({std::min(side * half.x, side * (half.x - Wall)), 0, -half.z},
                    {std::max(side * half.x, side * (half.x - Wall)), size.y, half.z}, ink);
        tray += Box({-half.x, 0, std::min(side * half.z, side * (half.z - Wall))},
                    {half.x, size.y, std::max(side * half.z, side * (half.z - Wall))}, ink);
    }
    return tray;
}

/// Round the body, a hair wider than it.
Solid Bands(Vec3 size, Ink ink) {
    const Vec3 half = size / 2.f;
    // Both bands take their width from size.x, so they match on a parcel that isn't square. They
    // stand out 3 mm, or their faces would lie in those of the paper.
    const float wide = size.x * RibbonShare / 2, out = 0.003f;
    Solid bands = Box({-wide, 0, -half.z - out}, {wide, size.y, half.z + out}, ink);
    return bands + Box({-half.x - out, 0, -wide}, {half.x + out, size.y, wide}, ink);
}

// Modelled in units of its own and scaled at the end: it reaches 1.1 times the size to either
// side. The two loops differ in shade so that they stand apart.
Solid Bow(float size, Ink ink) {
    Solid bow = Hull({{-0.2f, 0, -0.2f}, {0.2f, 0, -0.2f}, {-0.2f, 0, 0.2f}, {0.2f, 0, 0.2f}, {0, 0.36f, 0}}, ink);
    for (const float side : {-1.f, 1.f}) {
        bow += Hull({{0, 0.1f, 0},
                     {side * 0.8f, 0.75f, -0.3f},
                     {side * 0.8f, 0.75f, 0.3f},
                     {side * 1.1f, 0.2f, -0.3f},
                     {side * 1.1f, 0.2f, 0.3f},
                     {side * 0.6f, 0.02f, 0}},
                    ink.Shade(side < 0 ? 0.86f : 1));
        bow +=
            Hull({{0, 0.02f, -0.1f}, {side * 0.7f, 0.01f, -1}, {side * 1.05f, 0.01f, -0.8f}, {side * 0.3f, 0.05f, 0}},
                 ink.Shade(0.8f));
    }
    return bow.Scale(size);
}

void Wrap(Model& parcel, const Wrapping& look, float lidHeight) {
    const Vec3 size = look.Size;
    const Vec3 cover{size.x + Lip * 2, lidHeight, size.z + Lip * 2};
    const float fold = std::min(size.x, size.z) * 0.2f;
    if (look.Of == Wrapping::Form::HatBox) {
        // The drum is closed, so its top is dyed dark and passes for an opening once the lid has
        // gone.
        parcel += Drum(size.x / 2, size.y, 14, look.Paper).Dye(look.Paper.Shade(0.4f), [](Vec3 n, Vec3) {
            return n.y > 0.9f;
        });
        // What follows Begin belongs to the lid, so the body has to be complete by here. The lid
        // turns about the middle of its lower edge.
        parcel.Begin("lid", {0, size.y - lidHeight, 0});
        // Raised 4 mm, or its top would lie in the plane of the drum's top.
        parcel += Drum(cover.x / 2, lidHeight, 14, look.Ribbon).At(0, size.y - lidHeight + 0.004f, 0);
        parcel += Bow(fold, look.Paper).At(0, size.y, 0);
        return;
    }
    // A centimetre lower than the whole, so the rim stays inside the lid.
    parcel += Tray({size.x, size.y - 0.01f, size.z}, look.Paper);
    if (look.Of == Wrapping::Form::Crate) {
        // The highest board ends at 0.75 of the height, just above the lid's lower edge at 0.74.
        // It stands out 8 mm and the lid 10 mm, so the lid covers its end. The comparison with
        // 0.19f is exact, as it is the same literal.
        for (const float y : {0.f, 0.19f, 0.38f, 0.57f})
            parcel += Box({-size.x / 2 - 0.004f, size.y * y + 0.004f, -size.z / 2 - 0.008f},
                          {size.x / 2 + 0.004f, size.y * (y + 0.18f), size.z / 2 + 0.008f},
                          look.Paper.Shade(y == 0.19f ? 0.9f : 1));
        for (const float x : {-0.44f, 0.44f})
            parcel += Box({size.x * x - 0.02f, 0, -size.z / 2 - 0.014f}, {size.x * x + 0.02f, size.y, -size.z / 2},
                          look.Paper.Shade(0.85f));
    } else {
        parcel += Bands({size.x, size.y - lidHeight, size.z}, look.Ribbon);
    }
    parcel.Begin("lid", {0, size.y - lidHeight, 0});
    const float low = size.y - lidHeight;
    parcel += Box(cover, look.Paper.Shade(1.08f)).At(0, low, 0);
    // 3 mm higher than the lid, so the ribbon also shows on top.
    parcel += Bands({cover.x, lidHeight + 0.003f, cover.z}, look.Ribbon).At(0, low, 0);
    parcel += Bow(fold, look.Ribbon).At(0, size.y, 0);
}

/// It comes down on its feet and gives a little.
float Squash(float seconds) {
    // Factors of the height over seconds: it ducks to 0.78, stretches to 1.14 as it leaves the
    // ground, and is pressed to 0.86 at 0.5 s, just after Hop has ended at 0.48 s.
    static const Curve height{{0, 1},        {0.12f, 0.78f}, {0.24f, 1.14f}, {0.4f, 1.05f},
                              {0.5f, 0.86f}, {0.62f, 1.05f}, {0.75f, 1}};
    return height.At(seconds);
}
float Hop(float seconds) {
    // A parabola between 0.18 s and 0.48 s, highest at 0.33 s with 0.42 * 0.25 = 0.105 m. The
    // clamp keeps it at 0 before and after.
    const float air = Clamp01((seconds - 0.18f) / 0.3f);
    return 0.42f * air * (1 - air);
}

}  // namespace

Ref<Parcel> Parcel::Put(const Wrapping& look, SceneObject& on, Vec3 at, float turn) {
    const float lidHeight = look.Size.y * LidShare;
    Model model;
    Wrap(model, look, lidHeight);
    static const modelling::Surfaces surfaces("parcel");
    const Ref<SceneObject> body = modelling::Assemble(model, surfaces, &on);
    body->SetLocalPose({at, FromEuler(0, turn, 0)});
    const Ref<Parcel> parcel = body->Add<Parcel>();
    // The lid is the one part that Wrap begins, and it is taken before the glow becomes a child
    // too.
    parcel->_lid = body->Children()[0];
    parcel->_size = look.Size;
    parcel->_rest = body->LocalPose();
    parcel->_lidRest = parcel->_lid->LocalPose();
    // It comes down askew on the rim.
    const float side = at.x < 0 ? -1.f : 1.f;
    // The offset grows with the parcel: at a size of 0.62, 0.34, 0.36 it is 0.124, 0.054 and 0.072
    // m. The lid falls to the side on which the parcel stands, to the right at x = 0.
    parcel->_lidLies = {parcel->_lidRest.Position + Vec3(side * 0.2f, 0.16f, 0.2f) * look.Size,
                        FromEuler(12, side * 24, -side * LidLeans)};
    parcel->_glow = NewObject("glow", body)->Add<Light>();
    parcel->_glow->Object()->SetLocalPosition({0, look.Size.y * 1.2f, 0});
    parcel->_glow->Kind = Light::Shape::Point;
    parcel->_glow->Color = Color::Hex(0xFFC23D);
    parcel->_glow->Range = 0.9f;
    parcel->_glow->SetEnabled(false);
    // Neighbours shiver at different moments: half a metre between them makes 0.85 s.
    parcel->_phase = at.x * 1.7f;
    return parcel;
}

Vec3 Parcel::Mouth() const { return Object()->ToWorld({0, _size.y, 0}); }

Routine Parcel::Open(float pitch) {
    constexpr double Heard = 0.1;  // seconds before
    // A second call while it is open doesn't start the clock again, but it still waits and plays
    // the sound.
    if (!std::exchange(_isOpen, true)) _opened = 0;
    co_await RealSeconds(double(LidFlies) - Heard);
    game::AudioPlayer::PlayAudio("Interface", "Gift", 1, 1, pitch);
    co_await RealSeconds(Heard);
}

void Parcel::ShowOpened(bool isOpened) {
    _isOpen = isOpened;
    // Far beyond the 10 s that OnFrame plays, so the opening rests. The lid must be placed here,
    // as OnFrame then leaves it alone.
    _opened = 1e9;
    _glow->SetEnabled(false);
    ShowLid(isOpened ? 1 : 0);
}

void Parcel::ShowLid(float flown) {
    Pose pose = Lerp(_lidRest, _lidLies, flown);
    // The arc adds 0.425 m halfway and nothing at the ends. The full turn below also vanishes at
    // both ends, so the lid lands exactly in _lidLies.
    pose.Position.y += 1.7f * flown * (1 - flown);
    pose.Rotation = pose.Rotation * FromEuler(360 * SmoothStep(0, 1, flown), 0, 0);
    _lid->SetLocalPose(pose);
}

void Parcel::OnFrame() {
    // A long frame counts as 0.05 s at most, which keeps the springs below from running away. The
    // time wraps at 1000 s, so that as a float it is still fine enough for the sines.
    const float delta = std::min(Time::UnscaledDelta(), 0.05f), now = float(std::fmod(Time::UnscaledNow(), 1000));
    constexpr float Height = 0.035f, Stiff = 260, Damped = 15;
    // A damped spring towards the height, weak enough in its damping to overshoot a little. The
    // speed changes before the lift does; the other way round it would be less stable.
    _speed += ((LookedAt && !_isOpen ? Height : 0) - _lift) * Stiff * delta - _speed * Damped * delta;
    _lift += _speed * delta;

    constexpr float Every = 2.7f, Lasts = 0.55f;
    // The 100 keeps the sum positive for parcels with a negative phase, since fmod would keep the
    // sign and a negative rest would pass as a shiver.
    const float into = std::fmod(now + _phase + 100, Every);
    // The first sine swells and fades over 0.55 s, the second shakes about seven times a second.
    const float shiver = Waits && !_isOpen && into < Lasts ? std::sin(into / Lasts * Pi) * std::sin(into * 46) : 0;

    Pose pose = _rest;
    // The spring swings below 0 on its way back; without this the parcel would sink into what it
    // stands on.
    pose.Position.y += std::max(_lift, 0.f);
    pose.Rotation = pose.Rotation * FromEuler(0, 0, 3.2f * shiver);
    // A second spring, around 0. Land pushes it with -5, which presses the parcel down by roughly
    // a sixth before it settles.
    _giveSpeed += -_give * 420 * delta - _giveSpeed * 13 * delta;
    _give += _giveSpeed * delta;
    float height = 1 - _speed * 0.06f + _give;
    // While it opens, Squash alone sets the height, in place of both springs.
    if (_opened < 10) {
        _opened += double(delta);
        const float seconds = float(_opened);
        height = Squash(seconds);
        pose.Position.y += Hop(seconds);
        static const Curve glow{{0.15f, 0}, {0.4f, 1.5f}, {0.9f, 0.9f}, {2, 0}};
        _glow->Intensity = glow.At(seconds);
        _glow->SetEnabled(_glow->Intensity > 0);
        constexpr float LidTime = 0.62f;
        // The lid moves from 0.22 s to 0.84 s. At 0.3 s, when Open ends, it has done 0.13 of its
        // way and is about 0.19 m up.
        ShowLid(Clamp01((seconds - LidFlies + 0.08f) / LidTime));
    } else if (Glows && !_isOpen) {
        _glow->Intensity = 1.1f + 0.4f * std::sin(now * 2.4f);
        _glow->SetEnabled(true);
    }
    Object()->SetLocalPose(pose);
    // Width and depth make up for the height, so the volume stays: at 0.78 it is 1.13 times as
    // wide. The height must stay above 0.
    Object()->SetLocalScale({1 / std::sqrt(height), height, 1 / std::sqrt(height)});
}

}  // namespace content
