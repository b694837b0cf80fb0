// After sunset. What was so large lets go of itself, and nobody is in there.
#include "content/foes/Kit.h"
#include "content/hero/clips/HeroClips.h"
#include "content/staging/Film.h"
#include "content/staging/Giant.h"
#include "content/story/Films.h"
#include "content/story/chapter3/Olm.h"
#include "content/story/chapter3/statue/Statue.h"

#include <map>

namespace content {
namespace {

using namespace staging;
using engine::Ref, engine::SceneObject, engine::Up;
using statue::Foam;
using enum FaceShape;
constexpr staging::Side Right = staging::Side::Right;
constexpr Color Sky{0.6f, 0.72f, 1};
const Mien Listens = Face({{BrowsUp, 30}, {Blink, 12}}), Resigned = Face({{BrowsUp, 34}, {Sad, 46}});

constexpr float East = 106, West = 286;  // degrees: there the sun has gone down
// A level direction of length 1; multiplied by metres it gives a way along that compass heading.
Vec3 Ahead(float compass) { return engine::FromEuler(0, compass, 0) * engine::Forward; }

/// What he wore. Once more it comes up out of the sea and hangs round a light as it stood round somebody, until that
/// goes out.
class Armour {
public:
    // Hides the body and keeps the plates, so that they seem to hang round nothing. The number of
    // a plate sets how late it rises and how it tilts and tumbles, so changing the order of the
    // names changes the picture.
    Armour(Screenplay& s, Giant& infant, Vec3 light) : _in(s), _infant(infant), _light(light) {
        for (const char* bone :
             {"body", "chest", "head", "jaw", "arm left", "arm right", "forearm left", "forearm right", "hand left",
              "hand right", "thigh left", "thigh right", "shin left", "shin right", "foot left", "foot right"})
            infant.Shows(bone, false);
        int number = 0;
        for (const char* name :
             {"plate crown", "plate back", "plate hips", "key", "plate arm left", "plate arm right",
              "plate forearm left", "plate forearm right", "plate thigh left", "plate thigh right", "plate mask"})
            Hang(name, number++);
    }

    // Drops one plate at the present moment and puts its splash at the time when it reaches the
    // foam. The name must be one that the constructor hung up, or `at` throws.
    void LetsGo(std::string_view name) {
        Plate& plate = *_plates.at(std::string(name));
        plate.Falls = _in.Now;
        // At least 1 metre, so that the root below never gets a negative number.
        const float now = _in.Now, drop = std::max(plate.Hangs.Position.y - Foam.y, 1.f);
        // Moves the clock ahead to the impact, only to place splash and sound there. From 44
        // metres up, that is the root of 88 / 9.81, about 3 seconds.
        _in.Wait(std::sqrt(2 * drop / Gravity));
        _in.Shows("big splash", {plate.Hangs.Position.x, Foam.y, plate.Hangs.Position.z}, 2.5f, 4);
        _in.Sound("hero/splash-1", 0.6f);
        // Turns the clock back. Without this each plate would hold up the film until it had hit
        // the water, and the next couldn't fall meanwhile.
        _in.Now = now;
    }

private:
    static constexpr float Gravity = 9.81f;
    struct Plate {
        Pose Hangs;
        // A time far behind the end of the film: until `LetsGo` sets a real one, the plate has
        // fallen for 0 seconds.
        float Falls = 1000;
    };

    void Hang(const char* name, int number) {
        const Ref<SceneObject> object = _infant.Part(name);
        const Pose stood{statue::Fights, engine::FromEuler(0, East, 0)};
        const bool isMask = name == std::string_view("plate mask");
        // Moves plates away from the light, 10 metres becoming 15, and tilts them by up to 40
        // degrees. The mask stays almost where a face would be, and straight, so that there still
        // seems to be somebody behind it.
        const float apart = isMask ? 1.05f : 1.5f, askew = isMask ? 0 : 40;
        // Turns a chance of 0..1 into -1..1. Each axis has a salt of its own, so tumbling doesn't
        // follow the tilt.
        const auto any = [number](int salt) { return Chance(number, salt) * 2 - 1; };
        const Vec3 home = stood.ToWorld(object->Position()), tumbles = Vec3(any(1), any(2), any(3)) * 30.f;
        // Shared by the map and the function below: `LetsGo` writes the time of the fall into it,
        // and the function reads it.
        const auto plate = std::make_shared<Plate>();
        plate->Hangs = {_light + (home - _light) * apart,
                        engine::FromEuler(Vec3(any(4), any(5), any(6)) * askew) * stood.Rotation};
        _plates[name] = plate;
        // Works out the whole pose from `t` alone, rising and falling in one. It copies what it
        // needs and refers to nothing of the `Armour` itself, so it doesn't depend on that living
        // on.
        _in.Always([=](float t) {
            constexpr float Begins = 0.3f, Takes = 1.9f, Deep = 14;  // seconds, metres
            const float falls = std::max(t - plate->Falls, 0.f);
            // Runs from 1 down to 0. The crown rises from 0.3 to 2.2 seconds, the mask, number 10,
            // from 0.8 to 2.7. The first plate is let go only after that, at about 4.5, so rising
            // and falling don't mix.
            const float comes = engine::SmoothStep(1, 0, (t - Begins - 0.05f * float(number)) / Takes);
            // At first this puts each plate 14 metres below the foam, however high it will hang,
            // so none peeps out of the sea before its time.
            const float sunk = comes * (plate->Hangs.Position.y - Foam.y + Deep);
            // The turn grows with the time of the fall and is 0 before it. Most plates tumble by
            // up to 30 degrees a second on each axis; the mask just tips slowly over.
            object->SetPose({plate->Hangs.Position - Up * (sunk + Gravity / 2 * falls * falls),
                             engine::FromEuler((isMask ? Vec3(16, 0, 3) : tumbles) * falls) * plate->Hangs.Rotation});
        });
    }

    Screenplay& _in;
    Giant& _infant;
    Vec3 _light;
    std::map<std::string, std::shared_ptr<Plate>> _plates;
};

/// Somebody's heart, or what one took for it.
std::shared_ptr<Moves<float>> PutLight(Screenplay& s, Vec3 at) {
    modelling::Model model;
    model += modelling::Rock(Vec3(16), 5, modelling::Ink(0x67F3DC, modelling::Finish::Glow), 14);
    const Ref<SceneObject> glow = cast::Put("light", model, s.Stage());
    // How large the light is, from 1 to 0. The caller gets the same object and adds the flickering
    // to it later.
    const auto shines = std::make_shared<Moves<float>>(1.f);
    s.Always([=](float t) {
        const float beats = 1 + 0.07f * std::sin(t * 7);
        glow->SetPose({at, engine::FromEuler(0, 20 * t, 0)});
        // Never quite 0, as a scale of 0 would leave the object without a usable transform.
        glow->SetLocalScale(std::max((*shines)(t)*beats, 0.001f));
    });
    return shines;
}

void Write(Screenplay& s) {
    // He hovers 110 metres in front of the giant and looks west while it faces east, so they look
    // at each other.
    const Vec3 before = statue::Fights + Ahead(East) * 110.f + Up * 54.f, sits = Foam + Up * 0.08f;
    Role& vyrn = s.CastHero(before, West);
    Role& olm = cast::Olm(s, sits, statue::WaveHeads);
    Giant& infant = Giant::Enters(s, foes::InfantBody(), statue::Fights, East);
    const Vec3 heart = statue::Fights + Up * 44.f + Ahead(East) * 8.f;
    const auto light = PutLight(s, heart);
    // Needs the giant on the stage already, for it takes the plates from him. It gets the same
    // centre as the light, so they hang round that.
    Armour armour(s, infant, heart);
    const Ref<SceneObject> wave = statue::PutWave(s.Stage());
    // A point fixed to somebody's body wherever it is at that moment. It keeps a bare pointer to
    // his acts, so the role has to last as long as the point is used.
    const auto off = [](const Role& who, Vec3 place) {
        return [body = who.Acts.get(), place](float t) { return body->BodyAt(t).ToWorld(place); };
    };

    // ---- it goes out ----
    Heard& sea = s.Sound("air/sea", 0.5f, 40, 1, 1);
    Heard& hums = s.Sound(Make(statue::MusicOfTheKey()), 0.7f);
    vyrn.Plays(hero::Hover(), 0);
    s.Cut("its light", Frame(Fixed(statue::Fights + Up * 57.f), 160)
                           .Lens(35)
                           .From(East + 24)
                           .Above(-30)
                           .Frame(0.5f, 0.5f)
                           .Stop(16)
                           .Pushes(0.04f));
    s.Wait(0.8f);  // out of the black
    s.Sound("air/surf", 0.6f, 2.4f, 0.4f, 1);
    s.Shows("big splash", {statue::Fights.x, Foam.y, statue::Fights.z}, 3, 4);
    s.Wait(2.4f);
    // Each pair is a duration and the size to reach in it. As the wait is equally long, one change
    // begins when the last ends: five in 0.78 seconds, down and up again, then out. The hum stops
    // right after.
    for (const auto& [after, share] : {std::pair(0.12f, 0.3f), {0.1f, 0.8f}, {0.16f, 0.2f}, {0.1f, 0.5f}, {0.3f, 0.f}})
        light->Add(s.Now, after, share), s.Wait(after);
    s.Silence(hums, 0.05f);
    s.Wait(0.5f);

    // ---- plate after plate ----
    s.Sound("foe/part-off-1");
    armour.LetsGo("plate crown");
    s.Wait(0.7f);
    s.Sound("foe/part-off-2", 0.9f);
    // All that are left but the mask, one each 0.2 seconds. Since `LetsGo` turns the clock back,
    // only the waits here set the pace, and several are in the air at once.
    for (const char* plate : {"plate forearm left", "plate arm right", "plate back", "plate thigh left",
                              "plate arm left", "plate forearm right", "key", "plate thigh right", "plate hips"})
        armour.LetsGo(plate), s.Wait(0.2f);
    s.Sound("foe/part-off-1", 0.9f);
    s.Wait(0.9f);

    // ---- and behind the last one ----
    s.Cut(
        "nobody",
        Frame(off(vyrn, {0, 1.2f, 0}), 20).Lens(21).From(East).Above(-1.2f).Frame(0.5f, 0.42f).Stop(16).Pushes(0.03f));
    s.Wait(1.4f);
    s.Sound("foe/part-off-2", 0.7f);
    armour.LetsGo("plate mask");
    s.Wait(3.5f);

    // ---- somebody listens ----
    const Point ear = off(olm, {0.12f, 0.02f, 1.0f});
    s.Brings(olm::RowingBoat(s), Carried(olm, {0, -0.08f, 0.12f}, {0, -90, 0}));
    olm::GiveStethoscope(s, olm, ear);
    const Ref<SceneObject> form = cast::Clipboard(s);
    // Kept by reference: later the board leaves his hand and drifts on its own.
    Thing& board = s.Brings(form, Carried(olm, {-0.30f, 0.44f, 0.42f}, {-60, 20, 0}));
    olm.Takes(Kneeling(), 0.01f)
        .Looks(ear)
        .Feels(Listens, 0)
        .Holds(
            Right,
            [=](float t) {
        // The same point at which the two cords of the stethoscope meet, so the hand seems to hold
        // them. Both use `CordHeld`.
        return Grip{ear(t) + Up * olm::CordHeld, {0.2f, -1, 0.4f}, {-1, 0, 0}, 0.6f};
            },
            0.01f);
    const float rolls = s.Now;
    // Filled in further down, when the moment is known. The function below holds the same pointer
    // and reads it while the film plays.
    const auto sinks = std::make_shared<float>(0.f);
    s.Always([=](float t) {
        constexpr float From = 62, Speed = 11;  // metres; a second
        wave->SetActive(t >= rolls && t < *sinks);
        const engine::Quat turn = engine::FromEuler(0, statue::WaveHeads, 0);
        // Comes from 62 metres behind the doctor at 11 a second. The waits until `sinks` add up to
        // 3.8 seconds, so it is still 62 - 41.8 = 20 metres away when the picture changes: one
        // never sees it break over him.
        wave->SetPose({Foam - turn * engine::Forward * (From - Speed * (t - rolls)), turn});
        wave->SetLocalScale({0.6f, 0.34f, 0.34f});
    });
    s.Silence(sea, 0.4f);
    s.Sound("air/surf", 0.8f, 4.2f, 2.5f, 0.1f);
    s.Cut("the second heart", Frame(Fixed(Foam + Up * 0.9f), 4.2f)
                                  .Lens(32)
                                  .From(statue::WaveHeads - 8)
                                  .Above(0.1f)
                                  .Frame(0.42f, 0.38f)
                                  .Stop(8)
                                  .Lit(90, 25, Sky, 0.8f));
    s.Wait(2);
    s.Cut("not again", Frame(olm.Acts->Eyes(), 0.86f)
                           .Lens(60)
                           .From(statue::WaveHeads + 14)
                           .Frame(0.45f, 0.5f)
                           .Stop(4)
                           .Lit(100, 25, Sky, 1.1f));
    s.Wait(0.5f);
    olm.Looks(off(olm, {0.4f, 1.9f, 6}), 1, 0).Feels(Resigned, 0.5f);
    s.Wait(0.8f);
    olm.Says("skelly-defeated/again", "Not again.");
    s.Wait(0.5f);

    // ---- a clipboard floats ----
    *sinks = s.Now;
    s.Sound("hero/splash-1");
    // Takes the board from the doctor, who is sent below the water next. It lies flat at -90
    // degrees, bobs between 2 and 8 centimetres above the foam and turns by 9 degrees a second.
    board.Go(s.Now, 0, [=](float t) {
        const float since = t - *sinks;
        return Pose{Foam + Up * (0.05f + 0.03f * std::sin(since * 2.2f)),
                    engine::FromEuler(-90 + 5 * std::sin(since * 1.7f), 40 + 9 * since, 4 * std::sin(since * 2.3f))};
    });
    const Vec3 hovers = Foam + Ahead(138) * 13.f + Up * 4.f;  // one sees the doctor beside him
    // Takes him out of sight, 12 metres down, and with him the boat, which is carried by his body.
    olm.Moves(Foam - Up * 12.f, 0, 0.001f);
    vyrn.Moves(hovers, 300, 0.001f);
    s.Shows("surf", Foam, 0.25f, 8);
    s.Sound("air/sea", 0.5f, 6, 0.8f, 1);
    s.Cut("a form", Frame(Fixed(Foam + Up * 0.1f), 0.8f)
                        .Lens(50)
                        .From(120)
                        .Above(0.42f)
                        .Frame(0.5f, 0.5f)
                        .Stop(5.6f)
                        .Pushes(0.05f));
    s.Wait(0.01f);
    s.Again();
    s.Wait(1.5f);
    s.Cut("above the foam",
          Frame(off(vyrn, {0, 1.3f, 0}), 4).Lens(24).From(120).Above(0.9f).Frame(0.5f, 0.52f).Stop(11));
    s.Wait(0.9f);
    // Hides the giant's figure from the scene with the doctor on, which begins at `rolls`.
    s.Always([=, figure = infant.Figure()](float t) { figure->SetActive(t < rolls); });
}

// Hands `Write` over under the film's key when the program starts, with the sky that it plays
// under.
const StoryFilm Added{films::SkellyDefeatedKey, Write, {.Sky = "Dusk"}};

}  // namespace
}  // namespace content
