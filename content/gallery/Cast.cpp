// Who the story is about, side by side, with what they carry.
#include "content/story/cast/Cast.h"

#include "content/gallery/Gallery.h"
#include "content/staging/Film.h"

namespace content {

using namespace staging;
using engine::Up;

// Lines up six people and ten props for a look at how they are made. Everybody and everything is
// placed before the first cut, since nothing moves afterwards but the camera: first the whole row,
// then each person in turn, then the props. The list of roles made at the start drives both their
// gaze and their single pictures, so a new person only has to be added there.
static void Write(Screenplay& s) {
    constexpr float South = 180;
    constexpr engine::Color Warm{1, 0.9f, 0.78f}, Cold{0.7f, 0.82f, 1};
    // Each call adds a role to the screenplay and gives a reference to it; the list keeps pointers
    // to these.
    std::vector<Role*> all{&s.CastHero({-2.2f, 0, 0}, South),         &cast::Mira(s, {-1.3f, 0, 0}, South),
                           &cast::Olm(s, {-0.4f, 0, 0}, South),       &cast::Bruna(s, {0.5f, 0, 0}, South),
                           &cast::Vyrny(s, {1.25f, 0, -0.3f}, South), &cast::Pilot(s, {2, 0, 0}, South)};
    const engine::Ref<engine::SceneObject> things[] = {
        cast::Cone(s),   cast::Cone(s, true), cast::Radio(s), cast::PenPot(s),       cast::Clipboard(s),
        cast::Helmet(s), cast::Chalk(s),      cast::Coin(s),  cast::Handkerchief(s), cast::Stethoscope(s)};
    // Ten things 0.3 apart run from -1.35 to 1.35, centred before the row.
    for (size_t i = 0; i < std::size(things); ++i) things[i]->SetPosition({-1.35f + 0.3f * float(i), 1, -1.6f});
    for (Role* who : all) who->Looks(Fixed({0, 1.5f, -6}));
    s.Hang({.Place = {-4, 4, -5},
            .At = {0, 1, 0},
            .Light = Warm,
            .Strength = 70,
            .Cone = 80,
            .Range = 20,
            .InAir = false});
    s.Hang(
        {.Place = {5, 3, -4}, .At = {0, 1, 0}, .Light = Cold, .Strength = 40, .Cone = 80, .Range = 20, .InAir = false});
    s.Cut("all", Frame(Fixed({-0.1f, 1, 0}), 2.9f).Lens(50).From(South).Above(0.2f).Frame(0.5f, 0.5f).Stop(16));
    s.Wait(3);
    for (const Role* who : all) {
        s.Cut(who->Name, Medium(*who).Lens(60).From(South + 20).Stop(8));
        // Six people take 9 seconds, 15 with the two wide pictures.
        s.Wait(1.5f);
    }
    s.Cut("things", Frame(Fixed({0, 1.08f, -1.6f}), 1.7f).Lens(60).From(South).Above(0.25f).Frame(0.5f, 0.5f).Stop(16));
    s.Wait(3);
}

static const GalleryScene Added{"Cast", [] { return Perform(Write); }};

}  // namespace content
