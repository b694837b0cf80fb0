#pragma once
// The language in which scenes are written. One reads it from top to bottom, as it is seen and heard:
//
//     s.Cut("for him", Close(bruna).From(344).Pushes(0.05f));
//     bruna.Says("beach/bought", "Today she bought one. | For him.", {[&] { bruna.Looks(vyrn); }});
//     s.Wait(0.25f);
//     s.Cut("for whom", Over(bruna, vyrn));
//     vyrn.Says("beach/whom", "For whom?");
//
// There are no absolute times. A line takes as long as it is spoken; `Wait` is a pause, and with a negative number what
// follows begins before the line has ended. Everything else begins now and takes no time of the script. A `|` in a line
// is the moment at which the next of its actions happens. The script becomes an `engine::Timeline`.
// content/story/README.md tells how one makes a film with it.
#include "content/sounds/Recipe.h"
#include "content/sounds/speech/Speakers.h"
#include "content/staging/Actor.h"
#include "content/staging/Shot.h"
#include "content/staging/Thing.h"
#include "engine/audio/SoundClip.h"
#include "engine/timeline/Timeline.h"
#include "game/cinematics/subtitles/SubtitleTrack.h"

#include <deque>

namespace game {
class TavroSkyStaticPreset;
}

namespace content::staging {

class Screenplay;

/// Somebody on the list of the cast.
class Role {
public:
    using Do = std::function<void()>;

    Role& Looks(Point where, float head = 1, float body = 0.3f);
    Role& Looks(const Role& at, float head = 1, float body = 0.3f) { return Looks(at.Acts->Eyes(), head, body); }
    Role& Glances(Point where) { return Looks(std::move(where), 0.25f, 0); }  ///< Hardly more than the eyes.
    Role& Goes(Vec3 to, float facing, float pace = 1);                        ///< Pace 1 is a walk.
    Role& Slides(Vec3 to, float facing, float pace = 0.6f);                   ///< Without lifting a foot.
    Role& Takes(const Posture& posture, float takes = 1.2f);
    Role& Stands(float takes = 1.2f);
    /// As in the middle of whatever he did, for so long.
    Role& Hangs(float lasts);
    Role& Covers(Side side, float takes = 0.5f);  ///< His eye, with that hand.
    /// One of the clips of bodies: falls, blows, flight. `Moves` takes him along, without steps of his own.
    Role& Plays(const engine::Clip& clip, float fade = 0.12f);
    Role& Recovers(float fade = 0.4f);
    Role& Leaps(Vec3 to, float facing);  ///< Bends his knees, and off he goes. Takes the time until his feet leave.
    Role& Moves(Vec3 to, float facing, float takes);
    Role& Backs(Vec3 to, float facing, float takes);  ///< The same, and he doesn't look where he goes.
    Role& Feels(const Mien& mien, float takes = 0.5f);
    Role& Leans(float degrees, float takes = 0.8f);
    Role& Tenses(float much, float takes = 0.4f);
    Role& Shifts(float takes = 1.3f);  ///< His weight, to the other leg.
    Role& Arm(Side side, ArmPose pose, float takes = 0.55f);
    Role& Holds(Side side, Hold what, float takes = 0.6f);
    Role& Lowers(Side side, float takes = 0.8f) { return Arm(side, {}, takes); }
    Role& Starts(float size = 1);                    ///< With fright.
    Role& Shuts(float percent, float takes = 0.3f);  ///< His eyes.
    /// One reads it in all languages as "subtitle/film/" + `key`, which stays when its words change. Without a key
    /// nobody translates it.
    void Says(std::string_view key, std::string text, std::vector<Do> during = {},
              const speech::Mood& mood = speech::Calm, float louder = 0);

    /// Now, beside all that goes on; nobody reads it.
    Role& Laughs(std::string_view how = "Ha ha ha ha.", const speech::Mood& mood = {1.12, 1.5, 0.8, 0.8, 0});

    Point At(Vec3 place) const;  ///< Goes with him; as seen from between his feet.

    std::unique_ptr<Actor> Acts;
    std::string Name;
    std::vector<game::SubtitleTrack::Row> Lines;
    const speech::Speaker* Voice = nullptr;
    Screenplay* In = nullptr;
    float Weight = 0;
    std::string Soles = "hero/step-stone-";  ///< What his steps sound like: five of them.
    bool ByRadio = false;                    ///< A small loudspeaker speaks for him: his lips don't move.
    const char* NameText = nullptr;          ///< Stands before what he says by radio.

    /// How it sounds when he says that.
    std::shared_ptr<engine::SoundClip> Voiced(const std::string& text, const speech::Mood& mood, float louder) const;
};

/// A lamp of the set and what becomes of it.
struct Fixture {
    Lamp Is;
    Moves<float> Strength;
    Moves<Color> Light;
    std::function<void(Lamp&, float t)> Moving;  ///< Flickers, turns.
};

/// A sound of a scene.
struct Heard {
    float At;
    std::shared_ptr<engine::SoundClip> Clip;
    float Volume, Lasts, In, Out;  ///< Seconds, as are the times in which it fades.
};

class Screenplay {
public:
    enum class For { Playing, Rehearsal };  ///< A rehearsal begins to make all sounds, and waits for none of them.

    explicit Screenplay(engine::Ref<engine::SceneObject> stage, For what = For::Playing);  ///< All stands below it.

    engine::Ref<engine::SceneObject> Stage() const { return _stage; }
    float Now = 0;  ///< Where the script has got to, in seconds.
    void Wait(float seconds) { Now += seconds; }
    void Cut(std::string name, Shot shot);

    Role& Cast(std::string name, const Look& look, const speech::Speaker& voice, Vec3 place, float facing);
    Role& CastHero(Vec3 place, float facing);  ///< In a sequence he plays himself, in the suit that he wears.
    Fixture& Hang(const Lamp& lamp);           ///< On from the start.
    void Dim(Fixture& lamp, float strength, float takes = 0);
    Thing& Brings(engine::Ref<engine::SceneObject> object, Whereabouts where);
    /// His own shadow, as sharp as by a candle.
    struct Shadow {
        float Lasts;
        Point Lamp;
        Vec3 Wall, Normal;                                       ///< A place on that wall, and where it looks.
        std::vector<engine::Ref<engine::SceneObject>> Things{};  ///< They throw theirs beside it.
        std::vector<engine::Ref<engine::SceneObject>> Holes{};   ///< Seen in it alone: there the wall stays light,
        std::vector<engine::Ref<engine::SceneObject>> Teeth{};   ///< and in these holes there is shadow again.
        Color Light{0.05f, 0.05f, 0.11f}, Shade{0.012f, 0.010f, 0.03f};  ///< Of the wall.
    };
    void Throws(const Role& who, const Shadow& shadow);
    /// Any other thing of the scene: gets the seconds since now.
    void Run(std::function<void(float since)> change) { _changes.push_back({Now, std::move(change)}); }
    void Always(std::function<void(float t)> change) { _changes.push_back({0, std::move(change)}); }
    /// From now on it is that hour: "Dusk" for "skies/Dusk". The last one stays with the player.
    void Sky(std::string_view name);
    void Sky(std::shared_ptr<game::TavroSkyStaticPreset> own) { _skies.push_back({Now, std::move(own)}); }
    void Titles(const std::string& words, float lasts);  ///< Large letters in the sky.
    void Shakes(std::string_view name);                  ///< The camera, by a shake of `ShakeEventHolder`.
    /// Something that happens to the world: smoke, fire, an explosion. It stays there when the scene is over.
    void Shows(std::string_view effect, Vec3 place, float scale = 1, float lasts = 5);
    /// What the player finds afterwards: it happens now, or at once when the scene is cut off or begins later than
    /// that.
    void Leaves(std::function<void()> what) { _traces.push_back({Now, std::move(what)}); }
    void Leaves(std::string_view effect, Vec3 place, float scale, float lasts);
    void Leaves(engine::Ref<engine::SceneObject> thing);  ///< From now on it belongs to the world, until that is reset.
    void AtEnd(std::function<void()> what);               ///< Whenever and however that comes.
    /// Once, or again and again for as long as it `lasts`. By name: "hero/cape-up-1".
    Heard& Sound(std::shared_ptr<engine::SoundClip> clip, float volume = 1, float lasts = 0, float in = 0,
                 float out = 0.5f);
    Heard& Sound(std::string_view name, float volume = 1, float lasts = 0, float in = 0, float out = 0.5f);
    void Silence(Heard& sound, float fade = 0) { sound.Lasts = Now - sound.At + fade, sound.Out = fade; }
    void Mark(std::string label);  ///< The sequence can begin here: `JumpToMarker`.
    void Again();                  ///< Here it begins for who has lost what comes after it, until tomorrow.

    /// A clip of any track of the game, from now on: `s.During<game::CapeControlTrack>(4, {.Main = 12})`. Some need to
    /// know whose track it is.
    template <class Track>
    void During(float lasts, decltype(Track::Row::What) clip, engine::ClipShape shape = {},
                const Role* whose = nullptr);

    /// All of it. The script has to live as long.
    engine::Timeline Finish(engine::Ref<engine::Referable> camera);
    static constexpr const char *Camera = "camera", *Hero = "hero";  ///< Names of tracks.

    // ---- for who plays it ----

    void Live(float t);  ///< Only who and what moves: for those who are there in the game as in a film.

    struct Line {
        std::string Key, Words;
    };
    const std::vector<Line>& Lines() const { return _lines; }
    /// What a line becomes: to be heard, and read. In a rehearsal it is only begun.
    std::shared_ptr<game::SubtitleData> Spoken(std::string_view key, const std::string& words,
                                               std::shared_ptr<engine::SoundClip> voice);
    float LengthOf(engine::SoundClip& clip) const;  ///< Seconds. Waits for it, but not in a rehearsal.
    bool IsRehearsal() const { return _isRehearsal; }

    /// Where people stand before the camera, or would stand between: a ball around each shot that is near to something.
    struct Ground {
        Vec3 Middle;
        float Radius;
    };
    std::vector<Ground> Grounds() const;
    std::shared_ptr<game::TavroSkyStaticPreset> LastSky() const { return _skies.empty() ? nullptr : _skies.back().Is; }
    int ShotAt(float t) const;
    void LeaveAll();  ///< It is over. What it leaves is there now.

private:
    struct Cutting {
        float At;
        Shot What;
    };
    struct Change {
        float At;
        std::function<void(float)> Do;
    };
    struct Rows {
        virtual ~Rows() = default;
        virtual std::unique_ptr<engine::Track> Make() const = 0;
        const Role* Whose = nullptr;
    };
    template <class Track>
    struct RowsOf : Rows {
        std::vector<typename Track::Row> All;
        std::unique_ptr<engine::Track> Make() const override {
            const engine::Ref<engine::Referable> bound = Whose ? Whose->Acts->Is().Animator : nullptr;
            return std::make_unique<Track>("effects", bound, All);
        }
    };
    struct Trace {
        float At;
        std::function<void()> Happens;  // none: it has
    };
    struct Acting;
    struct Filming;

    void Show(float t);
    void LeaveTraces(float until);
    void ShowSky(float t);
    void Light(float t) const;

    engine::Ref<engine::SceneObject> _stage;
    bool _isRehearsal;
    float _shown = -1, _held = 0;  // seconds that the scene has been held
    std::vector<Line> _lines;
    std::vector<Trace> _traces;
    struct Hour {
        float At;
        std::shared_ptr<game::TavroSkyStaticPreset> Is;
    };
    std::vector<Hour> _skies;
    std::shared_ptr<game::TavroSkyStaticPreset> _shownSky;
    std::deque<Role> _cast;
    std::deque<Fixture> _lamps;
    std::deque<Thing> _things;
    std::vector<Cutting> _cuts;
    std::vector<Change> _changes;
    std::deque<Heard> _sounds;
    std::vector<engine::Marker> _events;
    std::vector<std::unique_ptr<Rows>> _effects;
};

template <class Track>
void Screenplay::During(float lasts, decltype(Track::Row::What) clip, engine::ClipShape shape, const Role* whose) {
    RowsOf<Track>* rows = nullptr;
    for (const auto& known : _effects)
        if (auto* const same = dynamic_cast<RowsOf<Track>*>(known.get()); same && same->Whose == whose) rows = same;
    if (!rows) {
        _effects.push_back(std::make_unique<RowsOf<Track>>());
        rows = static_cast<RowsOf<Track>*>(_effects.back().get());
        rows->Whose = whose;
    }
    rows->All.push_back({Now, Now + lasts, std::move(clip), shape});
}

/// Made when first heard, then kept.
std::shared_ptr<engine::SoundClip> Make(const Recipe& recipe);

}  // namespace content::staging
