/*
 * Builds a star above the city, a thread of light that reaches for it, the glowing pupil into
 * which it is drawn, and a flock of birds that flies up. A Star keeps no picture of its own: its
 * methods write values into shared tracks at the script's present time, and one callback, set up
 * in the constructor, reads all the tracks at time t and moves the objects. Scenes therefore make
 * the Star first and then call its methods as the script's clock goes on. The birds need no
 * tracks, since their flight follows from their number and the time alone.
 */
#include "content/story/chapter1/grave/FallingStar.h"

#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/places/Places.h"
#include "content/places/Pupil.h"
#include "content/story/cast/Cast.h"
#include "content/story/chapter1/grave/Grave.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/lines/Ribbon.h"

namespace content::grave {

using engine::Ref, engine::SceneObject, engine::Up, engine::Vec4;
using staging::Eased, staging::Moves;

const Vec3 Star::Hangs{640, 930, 330}, Star::Eye = FindPlace("laboratory")->At + Up * 27.f;

namespace {

constexpr Color Magenta{1, 0.10f, 0.44f}, Thread{0.55f, 1, 0.95f}, Teal{0.25f, 0.95f, 0.85f};

/// What shines in the pupil.
Ref<SceneObject> PutLens(staging::Screenplay& s) {
    using namespace modelling;
    constexpr Ink Deep(0x0B5A62, modelling::Finish::Glow), Bright(0x2FC4B8, modelling::Finish::Glow);
    Model lens;
    lens += Lathe({{13.2f, 0}, {8, 1.1f}, {0.01f, 1.8f}}, 40, Deep);
    // The rings sink outwards with the bulge of the lens: 1.66 high at radius 4, 0.98 at 8.5 and
    // almost 0 at 12.4.
    for (const float radius : {4.f, 8.5f, 12.4f})
        lens += Band({0, 1.85f - 0.012f * radius * radius, 0}, radius, radius + 0.5f, 40, Bright);
    const Ref<SceneObject> object = cast::Put("lens", lens, s.Stage());
    object->SetPosition(Star::Eye - Up * 3.5f);
    return object;
}

}  // namespace

// The wide sheet is there to be drawn at all, not to give the light its size. That is the
// material's "Size", which is not set here: the caller has to do it, as Star does through the
// renderer it gets back.
Ref<engine::MeshRenderer> PutLight(staging::Screenplay& s, const char* name, Vec3 at, Color tint) {
    using namespace modelling;
    constexpr float Far = 500;  // no camera may think that it is out of the picture
    Model sheet;
    sheet += Sheet({{-Far, -Far, 0}, {Far, -Far, 0}, {Far, Far, 0}, {-Far, Far, 0}}, ink::Chalk);
    const auto light = engine::NewObject(name, s.Stage())->Add<engine::MeshRenderer>();
    light->Object()->SetPosition(at);
    light->Mesh = engine::Mesh::Create(sheet.Mesh(), name);
    light->Materials = {engine::Material::Create("FallenStar")};
    light->Materials[0]->Set("Tint", Vec4(tint.r, tint.g, tint.b, 1));
    return light;
}

// The tracks are shared, so that the callback and the points handed out by Place can still read
// them when the Star itself is gone. At the start all is dark and still, and the thread's end
// waits 60 above the eye.
Star::Star(staging::Screenplay& s)
    : _script(s),
      _opens(std::make_shared<Moves<float>>(0.f)),
      _shines(std::make_shared<Moves<float>>(0.f)),
      _trembles(std::make_shared<Moves<float>>(0.f)),
      _falls(std::make_shared<Moves<float>>(0.f)),
      _near(std::make_shared<Moves<float>>(1.f)),
      _end(std::make_shared<Moves<Vec3>>(Eye + Up * 60.f)) {
    const auto star = PutLight(s, "star", Hangs, Magenta), pupil = PutLight(s, "pupil", Eye, Teal);
    const Ref<SceneObject> lens = PutLens(s);
    const auto thread = engine::NewObject("thread", s.Stage())->Add<engine::Line>();
    thread->InWorld = true, thread->Points = {Eye, Eye + Up};
    thread->Material = engine::Material::Create("Beam");
    thread->Material->Set("Brightness", 1.1f), thread->Material->Set("Flicker", 0.05f);
    thread->StartWidth = thread->EndWidth = 1.5f, thread->Widens = 0.006f;
    s.Always([=, opens = _opens, shines = _shines, falls = _falls, near = _near, end = _end, place = Place()](float t) {
        const float open = (*opens)(t);
        OpenPupil(open);
        lens->SetActive(open > 0);
        const float down = (*falls)(t), light = (*shines)(t);
        // Until the fall begins the thread ends where Grope has sent it; from then on it is tied
        // to the star.
        const Vec3 at = place(t), tip = down > 0 ? at : (*end)(t);
        thread->SetEnabled(light > 0.01f && down < 0.995f);
        thread->Points = {Eye, Eye + (tip - Eye) * 0.5f, tip};
        thread->StartColor = Thread.WithAlpha(light), thread->EndColor = Thread.WithAlpha(0.75f * light);
        star->Object()->SetPosition(at);
        const float twinkles = 1 + 0.10f * std::sin(t * 7) + 0.06f * std::sin(t * 17);
        // In the first third of the fall the star grows from 0.045 to 0.075. In the last 3 percent
        // it shrinks to nothing, while the pupil below flares up to 3.2 times its size, so that
        // the light seems to pass from one to the other.
        star->Materials[0]->Set(
            "Size", (0.045f + 0.03f * Eased(down * 3)) * twinkles * (*near)(t) * (1 - Eased((down - 0.97f) / 0.03f)));
        pupil->Materials[0]->Set("Size", 0.05f * (*opens)(t) * (1 + 2.2f * Eased((down - 0.97f) / 0.03f)));
    });
}

// The function reads the tracks when it is called, so a point taken before Touch or Fall still
// follows them. The two rates of trembling differ, which keeps the star from swinging along one
// line.
staging::Point Star::Place() const {
    return [trembles = _trembles, falls = _falls](float t) {
        const float shakes = 5 * (*trembles)(t);
        return staging::Mix(Hangs, Eye, (*falls)(t)) + Vec3(std::sin(t * 41), std::sin(t * 53), 0) * shakes;
    };
}

void Star::Open(float takes) { _opens->Add(_script.Now, takes, 0.99f); }
void Star::Light() { _shines->Add(_script.Now, 0.6f, 1); }
void Star::Grope(Vec3 to, float takes) { _end->Add(_script.Now, takes, to); }
// Needs at least 0.5 s. With 2 s the trembling is full after 0.1 s, lasts until 1.6 s and has died
// away at 2 s.
void Star::Touch(float takes) {
    _trembles->Add(_script.Now, 0.1f, 1), _trembles->Add(_script.Now + takes - 0.4f, 0.4f, 0);
}
void Star::Fall(float takes) { _falls->Add(_script.Now, takes, 1); }
// Takes no time at all, so the star jumps in size; that goes unseen only at a cut.
void Star::Near(float times) { _near->Add(_script.Now, 0, times); }

// ---- birds ----

void WakeBirds(staging::Screenplay& s) {
    using namespace modelling;
    constexpr Ink Black{0x14161C};
    constexpr int Flock = 26;
    struct Bird {
        Ref<SceneObject> Body;
        std::array<Ref<SceneObject>, 2> Wings;
    };
    std::vector<Bird> birds;
    for (int i = 0; i < Flock; ++i) {
        Model body;
        body += Spindle({{-0.16f, 0.01f, 0.01f}, {0, 0.045f, 0.045f}, {0.12f, 0.03f, 0.035f}, {0.19f, 0.005f, 0.005f}},
                        6, Black);
        Bird& bird = birds.emplace_back(Bird{cast::Put("bird", body, s.Stage()), {}});
        for (const int side : {0, 1}) {
            const float out = side ? -1.f : 1.f;
            Model wing;
            wing +=
                Hull({{0, 0, 0.09f}, {0, 0.012f, -0.07f}, {out * 0.2f, 0.01f, 0.07f}, {out * 0.36f, 0, -0.06f}}, Black);
            bird.Wings[size_t(side)] = cast::Put("wing", wing, bird.Body);
            bird.Wings[size_t(side)]->SetLocalPose({});
        }
    }
    s.Always([birds, from = s.Now](float t) {
        for (int i = 0; i < Flock; ++i) {
            // The same bird and salt have to give the same number each time, as nothing is
            // remembered between two pictures.
            const auto chance = [i](int salt) { return staging::Chance(i, salt); };
            const float since = t - from - 0.5f * chance(1), turn = 0.5f + 2.2f * chance(2), speed = 4 + 3 * chance(3);
            const Bird& bird = birds[size_t(i)];
            bird.Body->SetActive(since > 0);
            if (since <= 0) continue;
            const Vec3 way(std::sin(turn), 0.55f, std::cos(turn) * 0.7f);
            const Vec3 sits = At(-3.5f + 7 * chance(4), 5.2f + 4 * chance(5)) + Up * (7 + 6 * chance(6));
            bird.Body->SetLocalScale(1.9f);
            // Each bird gathers speed: it starts with 0.3 of it and has all of it after 0.7 s. At
            // speed 5 it has come 0.5 along its way after 0.2 s, not 1.
            bird.Body->SetPose({sits + way * (speed * since * std::min(1.f, 0.3f + since)), engine::LookRotation(way)});
            // About four beats a second, 55 degrees up and down; the wings get opposite signs
            // because they are mirrored.
            const float flaps = 55 * std::sin(since * (24 + 5 * chance(7)));
            bird.Wings[0]->SetLocalRotation(engine::FromEuler(0, 0, flaps));
            bird.Wings[1]->SetLocalRotation(engine::FromEuler(0, 0, -flaps));
        }
    });
}

}  // namespace content::grave
