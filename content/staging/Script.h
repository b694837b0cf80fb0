#pragma once
// The language in which scenes are written. One reads it from top to bottom, as it is seen and heard:
//
//     s.Cut(Close(mara).Lens(85).From(205).Pushes(0.06f));
//     mara.Looks(otto);
//     mara.Says("The machine has been off | since noon.", {[&] { otto.Looks(capsule); }});
//     s.Wait(0.8f);
//
// There are no absolute times. A line takes as long as it is spoken; `Wait` is a pause, and with a negative number what
// follows begins before the line has ended. Everything else begins now and takes no time of the script. A `|` in a line
// is the moment at which the next of its actions happens. The script becomes an `engine::Timeline`.
#include "content/sounds/Recipe.h"
#include "content/sounds/speech/Cast.h"
#include "content/staging/Actor.h"
#include "content/staging/Lamps.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Routine.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/DepthOfField.h"
#include "engine/timeline/Director.h"

#include <deque>
#include <optional>

namespace content::staging {

class Script;

/// Somebody on the list of the cast.
class Role {
public:
    using Do = std::function<void()>;

    Role& Looks(Point where, float head = 1, float body = 0.3f);
    Role& Looks(const Role& at, float head = 1, float body = 0.3f) { return Looks(at.Acts->Eyes(), head, body); }
    Role& Glances(Point where) { return Looks(std::move(where), 0.25f, 0); }  ///< Hardly more than the eyes.
    Role& Goes(Vec3 to, float facing, float pace = 1);                        ///< Pace 1 is a walk.
    /// One of the clips of bodies: falls, blows, flight. `Moves` takes him along, without steps of his own.
    Role& Plays(const engine::Clip& clip, float fade = 0.12f);
    Role& Recovers(float fade = 0.4f);
    Role& Moves(Vec3 to, float facing, float takes);
    Role& Feels(const Mien& mien, float takes = 0.5f);
    Role& Leans(float degrees, float takes = 0.8f);
    Role& Tenses(float much, float takes = 0.4f);
    Role& Shifts(float takes = 1.3f);  ///< His weight, to the other leg.
    Role& Arm(Side side, ArmPose pose, float takes = 0.55f);
    Role& Holds(Side side, Hold what, float takes = 0.6f);
    Role& Lowers(Side side, float takes = 0.8f) { return Arm(side, {}, takes); }
    Role& Starts(float size = 1);                    ///< With fright.
    Role& Shuts(float percent, float takes = 0.3f);  ///< His eyes.
    void Says(std::string text, std::vector<Do> during = {}, const speech::Mood& mood = speech::Calm, float louder = 0);

    std::unique_ptr<Actor> Acts;
    std::string Name;
    const speech::Speaker* Voice = nullptr;
    Script* In = nullptr;
    float Weight = 0;
};

/// What one sees from one cut to the next.
struct Shot {
    Point Subject;
    float Tall = 1;                                    ///< Metres between the lower and the upper edge, at the subject.
    const Role *Shoulder = nullptr, *Other = nullptr;  ///< Over whose shoulder.
    float Millimetres = 50, Compass = 180, Height = 0, Push = 0, Round = 0, Lift = 0, Aperture = 2.8f, Hand = 0.25f;
    float Side = 1;
    Vec2 At{0.5f, 0.6f};
    Point Sharp;
    std::vector<std::pair<float, Point>> Pulls;  ///< Focus, seconds after the cut.
    std::vector<Lamp> Lamps;                     ///< For this shot alone; places as seen from the subject.
    std::string Name;

    Shot& Lens(float mm) { return Millimetres = mm, *this; }
    Shot& From(float compass) { return Compass = compass, *this; }          ///< 0 north of it, 90 east.
    Shot& Above(float metres) { return Height = metres, *this; }            ///< The subject.
    Shot& Frame(float right, float up) { return At = {right, up}, *this; }  ///< Where it stands, 0..1.
    Shot& Pushes(float share) { return Push = share, *this; }               ///< So much nearer at the end.
    Shot& Circles(float degrees) { return Round = degrees, *this; }
    Shot& Rises(float metres) { return Lift = metres, *this; }
    Shot& Stop(float aperture) { return Aperture = aperture, *this; }
    Shot& Focus(Point where) { return Sharp = std::move(where), *this; }
    Shot& Pull(float after, Point to) { return Pulls.emplace_back(after, std::move(to)), *this; }
    Shot& Shaky(float degrees) { return Hand = degrees, *this; }
    /// A lamp that the audience never sees: from where on the compass, how steep, and its light.
    Shot& Lit(float compass, float steep, Color light, float strength, float soft = 0.35f);
};

Shot Frame(Point what, float tall);
inline Shot Wide(Point what) { return Frame(std::move(what), 3.6f).Lens(24).Stop(5.6f); }
inline Shot Medium(const Role& who) { return Frame(who.Acts->Eyes(), 1.05f).Frame(0.5f, 0.68f); }
inline Shot Close(const Role& who) { return Frame(who.Acts->Eyes(), 0.52f).Lens(85).Frame(0.5f, 0.6f); }
/// `side` 1: past his right ear.
Shot Over(const Role& shoulder, const Role& other, float side = 1);

/// A lamp of the set and what becomes of it.
struct Fixture {
    Lamp Is;
    Moves<float> Strength;
    Moves<Color> Light;
    std::function<void(Lamp&, float t)> Moving;  ///< Flickers, turns.
};

class Script {
public:
    Script();

    float Now = 0;  ///< Where the script has got to, in seconds.
    void Wait(float seconds) { Now += seconds; }
    void Cut(std::string name, Shot shot);

    Role& Cast(std::string name, const Look& look, const speech::Speaker& voice, Vec3 place, float facing);
    Fixture& Hang(const Lamp& lamp);  ///< On from the start.
    void Dim(Fixture& lamp, float strength, float takes = 0);
    /// Any other thing of the scene: gets the seconds since now.
    void Run(std::function<void(float since)> change) { _changes.push_back({Now, std::move(change)}); }
    void Always(std::function<void(float t)> change) { _changes.push_back({0, std::move(change)}); }
    void Sound(std::shared_ptr<engine::SoundClip> clip, float volume = 1, float lasts = 0, float in = 0,
               float out = 0.5f);

    /// Plays it before this camera.
    engine::Ref<engine::Director> Play(engine::Ref<engine::Camera> camera);

private:
    struct Cutting {
        float At;
        Shot What;
    };
    struct Change {
        float At;
        std::function<void(float)> Do;
    };

    void Show(float t);
    void Film(engine::Camera& camera, float t, const Cutting& cut, float length) const;
    void Light(float t) const;

    float _shown = -1, _held = 0;  // seconds that the scene has been held
    std::deque<Role> _cast;
    std::deque<Fixture> _lamps;
    std::vector<Cutting> _cuts;
    std::vector<Change> _changes;
    std::vector<std::unique_ptr<engine::Track>> _sounds;
    engine::Ref<engine::SceneObject> _speakers;
};

/// Writes the scene and plays it before a film camera. With MOMENTS="1.5,3" in the environment it shows one such moment
/// a frame instead: a sheet of a whole scene takes seconds (tools/sheet).
engine::Routine Perform(std::function<void(Script&)> write);

/// Made when first heard, then kept.
std::shared_ptr<engine::SoundClip> Make(const Recipe& recipe);

}  // namespace content::staging
