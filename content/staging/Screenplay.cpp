/*
 * Turns a script into a timeline and shows the scene at any time of it. While the script runs, its
 * calls write moves, sounds, cuts and events down at the clock `Now`, which speaking and waiting
 * push on. Finish makes tracks from these notes. In playing, the Acting track calls Show, which
 * puts sky, actors, hands, things and lamps in place for that moment, while Filming sets the
 * camera. The tracks point into the Screenplay, its cast and its cuts, so it must outlive them,
 * and no cut may be added after Finish.
 */
#include "content/staging/Screenplay.h"

#include "content/Kept.h"
#include "content/effects/Effects.h"
#include "content/figures/Person.h"
#include "content/hero/Hero.h"
#include "content/hero/clips/HeroClips.h"
#include "content/sounds/MadeSound.h"
#include "content/sounds/Mix.h"
#include "content/staging/Spoken.h"
#include "content/texts/Texts.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "game/cinematics/CamDOF.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/cinematics/face/MouthSyncAnalysis.h"
#include "game/cinematics/flow/SequenceFlowMarker.h"
#include "game/cinematics/tracks/ShakeTrack.h"
#include "game/city/WorldManager.h"
#include "game/sky/TavroSkyControl.h"
#include "game/view/shake/ShakeEventHolder.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>

namespace content::staging {

using engine::Ref;

namespace {

/// One sound of a scene.
struct Cue {
    Ref<engine::AudioSource> Source;
    float Volume;
    bool IsCutOff;  ///< It would go on by itself.

    void Started() { Source->Play(); }
    // A sound that ends by itself is left alone, so its last moment isn't clipped when the row
    // ends.
    void Stopped() {
        if (IsCutOff) Source->Stop();
    }
    void Frame(const engine::TrackFrame&, const engine::ClipInput<Cue>& now) { Source->Volume = Volume * now.Weight; }
};

/// Gives a role the body to which its track is bound: in a sequence the hero's is his own.
struct Embodied {
    // Not owned: the actor belongs to its Role.
    Actor* Who;
    void Frame(const engine::TrackFrame& frame, const engine::ClipInput<Embodied>&) {
        Who->MoveInto(frame.As<engine::Animator>());
    }
    void Destroyed() { Who->MoveInto(nullptr); }
};

}  // namespace

// Gives one entry for each 1/50 s, and four beyond the end: five weights for the shapes of the
// mouth, then the loudness. The voice is first brought to the rate of the analysis, which then
// looks at one window per entry.
std::vector<std::array<float, 6>> Lips(const engine::SoundClip& clip) {
    using Tables = game::MouthSyncTables;
    const size_t channels = size_t(clip.Channels());
    std::vector<float> voice(clip.SampleCount() * channels);
    clip.Read(voice, 0);
    const auto heard = std::make_shared<std::vector<float>>(size_t(clip.Length() * Tables::AnalysisSampleRate));
    for (size_t i = 0; i < heard->size(); ++i) {
        // Multiplied by the channels last, so that it falls on the first channel of a sample; the
        // others aren't heard. Past the end there is silence.
        const size_t at = size_t(double(i) * clip.Frequency() / Tables::AnalysisSampleRate) * channels;
        (*heard)[i] = at < voice.size() ? voice[at] : 0;
    }
    std::vector<std::array<float, 6>> mouth(size_t(clip.Length() * 50) + 4);
    std::array<float, 6> now{};
    for (size_t i = 0; i < mouth.size(); ++i) {
        game::MouthSyncAnalysisJob job{.Samples = heard, .Sensitivity = 5.5f};
        // The window lies with its middle on the entry's moment, so the first ones begin before
        // sample 0.
        job.StartSample = int(i) * Tables::AnalysisSampleRate / 50 - Tables::FftSize / 2;
        const game::MouthSyncAnalysis said = job.Run();
        // Each entry goes 0.36 of the way to what is heard, which keeps the lips from jumping: a
        // shape that comes at full weight reads 0.36, 0.59, 0.74. Quiet speech opens the mouth
        // less, yet by no less than 0.35 of the shape.
        for (size_t v = 0; v < 5; ++v)
            now[v] += (said.Visemes[v] * std::min(1.f, 0.35f + said.Loudness) - now[v]) * 0.36f;
        now[5] += (said.Loudness - now[5]) * 0.2f;
        mouth[i] = now;
    }
    return mouth;
}

// Without a key the words themselves are shown. With one, the English text decides whether there
// is something to read; if it is missing, that is logged and the spoken line stands in, so a film
// still has its subtitles.
std::shared_ptr<game::Sentence> ToRead(std::string_view key, const std::string& line) {
    if (key.empty()) return std::make_shared<game::Sentence>(line);
    const std::string text = engine::Concat("subtitle/film/", key);
    if (!TextFile::Of(game::Language::EN).Find(text).empty()) return content::Say(text);
    engine::Log::Error("nobody can read \"", line, "\": there is no text ", text);
    return std::make_shared<game::Sentence>(line);
}

/// One object for each sound: who wants it while it is being made waits for that.
static std::shared_ptr<MadeSound> Shared(const Recipe& recipe) {
    static const size_t version = SumOf(
        std::vector<std::string>{"content/sounds/synth/", "content/sounds/Mix", "content/sounds/speech/Speakers"});
    // Weak, so the map keeps no sound alive: when the last clip that uses it is gone, the next
    // call makes a new object under the same path.
    static std::map<std::filesystem::path, std::weak_ptr<MadeSound>> all;
    // Made in any case, because its File() is the key; if the same sound is still alive, this one
    // is thrown away.
    auto made = std::make_shared<MadeSound>(recipe, 0, version);
    std::weak_ptr<MadeSound>& known = all[made->File()];
    if (const auto same = known.lock()) return same;
    known = made;
    return made;
}

// The clip's function holds the MadeSound, which thus lives as long as the clip can ask for its
// samples. Two clips of the same recipe share one.
std::shared_ptr<engine::SoundClip> Make(const Recipe& recipe) {
    const std::shared_ptr<MadeSound> made = Shared(recipe);
    const auto clip = std::make_shared<engine::SoundClip>(made->Name(), [made] { return made->Get(); });
    clip->Group = &engine::AudioMixer::Main()->Group(MixOf(recipe.Of).Group);
    return clip;
}

// ---- the cast ----

Role& Role::Looks(Point where, float head, float body) {
    // The comma lets a call return the role, so that calls can be chained. Like most of the short
    // ones below, it writes something down at In->Now and leaves the clock where it is: what
    // follows in the script begins at the same moment.
    return Acts->Look(In->Now, std::move(where), head, body), *this;
}
Role& Role::Slides(Vec3 to, float facing, float pace) {
    // Asked before Go is written down, so it is measured from where he is without this move; the
    // sound then lasts as long as the slide.
    const float takes = Acts->GoingTakes(In->Now, to, pace);
    In->Sound("film/slides", 0.5f, takes, 0.2f, 0.3f);
    return Acts->Go(In->Now, to, facing, pace, true), *this;
}
// The address is passed on, so the posture must outlive the actor. Those of Postures.h last as
// long as the program.
Role& Role::Takes(const Posture& posture, float takes) { return Acts->Take(In->Now, takes, &posture), *this; }
Role& Role::Stands(float takes) { return Acts->Take(In->Now, takes, nullptr), *this; }
Role& Role::Hangs(float lasts) { return Acts->Hang(In->Now, In->Now + lasts), *this; }
// The hand's place is worked out anew from the bones of head and eye each time the grip is asked
// for, so it stays on the eye while the head turns. It leans from upright toward the other eye by
// 0.45 to 1, about 24 degrees.
Role& Role::Covers(Side side, float takes) {
    const bool left = side == Side::Left;
    const Hold over = [left, acts = Acts.get()](float) {
        const Quat turn = acts->Bone(HumanBone::Head)->Rotation();
        const Vec3 across = turn * Vec3(left ? 1.f : -1.f, 0, 0),  // toward the other eye
            eye = acts->Bone(left ? HumanBone::LeftEye : HumanBone::RightEye)->Position();
        return Grip{eye + turn * Vec3(0, 0.012f, 0.03f) * acts->Size(), turn * engine::Up + across * 0.45f,
                    turn * -engine::Forward, 0.08f};
    };
    return Holds(side, over, takes);
}
Role& Role::Goes(Vec3 to, float facing, float pace) {
    Acts->Go(In->Now, to, facing, pace);
    const float now = In->Now;
    int number = 0;
    // Go comes first, since Steps tells when the feet of that walk land. Sound writes at In->Now,
    // so the clock is set to each landing and put back afterwards. The five sounds of the soles
    // take turns: the sixth step has the first again.
    for (const float lands : Acts->Steps(now)) {
        In->Now = lands;
        In->Sound(engine::Concat(Soles, 1 + number++ % 5), 0.55f);
    }
    In->Now = now;
    return *this;
}
// The clip is copied, so a temporary will do.
Role& Role::Plays(const engine::Clip& clip, float fade) {
    return Acts->Play(In->Now, fade, std::make_shared<engine::Clip>(clip)), *this;
}
// The crouch comes first and moves the clock on to the take-off, from where the way is measured: 8
// m at 16 m/s take half a second. The clock isn't moved to the landing, so a script that needs it
// has to wait.
Role& Role::Leaps(Vec3 to, float facing) {
    constexpr float Speed = 16;  // m/s
    Plays(hero::Crouch());
    In->Wait(hero::CrouchLeaps);
    In->Sound("hero/take-off");
    return Plays(hero::TakeOff()).Moves(to, facing, engine::Distance(Acts->BodyAt(In->Now).Position, to) / Speed);
}
// A place in the body's own space, found again for each time asked, so it goes where the body
// goes. It refers to the actor and mustn't be used after him.
Point Role::At(Vec3 place) const {
    return [body = Acts.get(), place](float t) { return body->BodyAt(t).ToWorld(place); };
}
Role& Role::Recovers(float fade) { return Acts->Play(In->Now, fade, nullptr), *this; }
Role& Role::Moves(Vec3 to, float facing, float takes) { return Acts->Move(In->Now, takes, to, facing), *this; }
Role& Role::Backs(Vec3 to, float facing, float takes) { return Acts->Move(In->Now, takes, to, facing, true), *this; }
Role& Role::Feels(const Mien& mien, float takes) { return Acts->Mood.Add(In->Now, takes, mien), *this; }
Role& Role::Leans(float degrees, float takes) { return Acts->Lean.Add(In->Now, takes, degrees), *this; }
Role& Role::Tenses(float much, float takes) { return Acts->Tension.Add(In->Now, takes, much), *this; }
// The weight changes sides with each call: from 0 to 1, and with the next one back to 0.
Role& Role::Shifts(float takes) { return Acts->Weight.Add(In->Now, takes, Weight = 1 - Weight), *this; }
Role& Role::Arm(Side side, ArmPose pose, float takes) {
    return Acts->Arm(In->Now, takes, side, std::move(pose)), *this;
}
Role& Role::Holds(Side side, Hold what, float takes) {
    return Acts->Grasp(In->Now, takes, side, std::move(what)), *this;
}
Role& Role::Starts(float size) { return Acts->Flinch(In->Now, size), *this; }
Role& Role::Shuts(float percent, float takes) { return Acts->Lids.Add(In->Now, takes, percent), *this; }

// `speak` holds copies of text and mood, because it may run long after this call; the speaker is
// held by address and has to stay. By radio, the voice is narrowed to between 650 and 2700 Hz and
// overdriven.
std::shared_ptr<engine::SoundClip> Role::Voiced(const std::string& text, const speech::Mood& mood, float louder) const {
    const auto speak = [voice = Voice, text, mood, tinny = ByRadio] {
        synth::Signal said = Say(*voice, text, mood);
        return tinny ? said.HighPass(650).LowPass(2700).Boost(1500, 7).Drive(2.5) : said;
    };
    Recipe recipe = Once("speech/scene/" + Name, Kind::Speech, 1, speak, louder);
    // Takes of one person share the recipe's name, so what sets them apart is spelled out here:
    // words, mood, voice and radio. Something new that changes the sound belongs here too.
    recipe.Data = text + std::to_string(mood.Pitch) + std::to_string(mood.Speed) + std::to_string(mood.Breath) +
                  std::to_string(Voice->Pitch * Voice->Pace) + (ByRadio ? " by radio" : "");
    return Make(recipe);
}

// Lips move, but there is no subtitle, and the clock stays: the laugh runs beside what comes next.
// A rehearsal skips the lips, for which the whole sound would have to be read.
Role& Role::Laughs(std::string_view how, const speech::Mood& mood) {
    const auto laugh = Voiced(std::string(how), mood, 0);
    const float length = In->LengthOf(*laugh);
    if (!In->IsRehearsal()) Acts->Say({In->Now, length, Lips(*laugh)});
    In->Sound(laugh);
    return *this;
}

// Says a line, and moves the clock to its end. Each "| " in the text marks a moment at which the
// next of `during` happens. Somebody on the radio isn't given moving lips, but his name is shown
// with his line if he has one.
void Role::Says(std::string_view key, std::string text, std::vector<Do> during, const speech::Mood& mood,
                float louder) {
    std::vector<float> marks;
    // Each mark is erased before the next is looked for, so all positions count in the text as it
    // is spoken. "Wait | here" becomes "Wait here" with a mark at 5.
    for (size_t mark; (mark = text.find("| ")) != std::string::npos; text.erase(mark, 2)) marks.push_back(float(mark));
    const auto line = In->Spoken(key, text, Voiced(text, mood, louder));
    const float from = In->Now, length = In->LengthOf(*line->audioClip);
    if (!ByRadio && !In->IsRehearsal()) Acts->Say({from, length, Lips(*line->audioClip)});
    Lines.push_back({from, from + length, {line, ByRadio && NameText ? content::Say(NameText) : nullptr}});
    // Letters stand for time: a mark at 5 of 9 letters in a line of 1.8 s falls 1 s after its
    // start. Marks without an action, and actions without a mark, are passed over.
    for (size_t i = 0; i < std::min(marks.size(), during.size()); ++i) {
        In->Now = from + length * marks[i] / float(text.size());
        during[i]();
    }
    // Set from the start of the line, so it doesn't matter where the actions left the clock.
    In->Now = from + length;
}

// ---- the script ----

Screenplay::Screenplay(Ref<engine::SceneObject> stage, For what)
    : _stage(stage), _isRehearsal(what == For::Rehearsal) {}

// A rehearsal calls Load and takes any sound to last one second, without asking for its length.
// The times of a rehearsal are therefore not those of the film.
float Screenplay::LengthOf(engine::SoundClip& clip) const {
    constexpr float Any = 1;
    if (!_isRehearsal) return clip.Length();
    clip.Load();
    return Any;
}

std::shared_ptr<game::SubtitleData> Screenplay::Spoken(std::string_view key, const std::string& words,
                                                       std::shared_ptr<engine::SoundClip> voice) {
    // Lines with a key are noted together with their words; those without one aren't.
    if (!key.empty()) _lines.push_back({std::string(key), words});
    const auto line = std::make_shared<game::SubtitleData>();
    line->audioClip = std::move(voice);
    line->subtitles = {{0, ToRead(key, words)}};
    return line;
}

// The role is added before it is counted, so the first actor gets number 1. `name` is moved only
// after NewObject has used it. The speaker is kept by address and must outlive the role.
Role& Screenplay::Cast(std::string name, const Look& look, const speech::Speaker& voice, Vec3 place, float facing) {
    Role& role = _cast.emplace_back();
    role.Acts = std::make_unique<Actor>(engine::NewObject(name, _stage), look, place, facing, int(_cast.size()));
    role.Name = std::move(name), role.Voice = &voice, role.In = this;
    return role;
}
Role& Screenplay::CastHero(Vec3 place, float facing) { return Cast(Hero, HeroLook(), speech::Hero, place, facing); }

Thing& Screenplay::Brings(Ref<engine::SceneObject> object, Whereabouts where) {
    return _things.emplace_back(object, std::move(where));
}

// Strength and light start from the lamp's own and can then change with time; place and cone stay
// in the copy, for `Moving` to alter.
Fixture& Screenplay::Hang(const Lamp& lamp) {
    Fixture& fixture = _lamps.emplace_back(Fixture{lamp});
    fixture.Strength.First = lamp.Strength, fixture.Light.First = lamp.Light;
    return fixture;
}
void Screenplay::Dim(Fixture& lamp, float strength, float takes) { lamp.Strength.Add(Now, takes, strength); }

// Cuts may be told in any order. Of two at the same moment the one told later comes second, and is
// the one that counts from then on.
void Screenplay::Cut(std::string name, Shot shot) {
    shot.Name = std::move(name);
    Insert(_cuts, Cutting{Now, std::move(shot)});
}

// With no length given, the clip is played whole, and 0.1 s more so that its end isn't cut; hence
// no fading out. Finish takes a sound to be looped only above that same 0.1 s. A missing clip is
// noted too, so that there is something to return.
Heard& Screenplay::Sound(std::shared_ptr<engine::SoundClip> clip, float volume, float lasts, float in, float out) {
    if (clip && (lasts <= 0 || _isRehearsal)) lasts = LengthOf(*clip) + 0.1f, out = 0;
    return _sounds.emplace_back(Heard{Now, std::move(clip), volume, lasts, in, out});
}
Heard& Screenplay::Sound(std::string_view name, float volume, float lasts, float in, float out) {
    const auto sound = engine::Resources::Load<engine::Sound>(engine::Concat("sounds/", name));
    if (!sound) engine::Log::Error("nobody made the sound \"", name, '"');
    return Sound(sound ? sound->Next() : nullptr, volume, lasts, in, out);
}

void Screenplay::Shakes(std::string_view name) {
    const auto shake = game::ShakeEventHolder::GetEvent(name);
    if (!shake) return engine::Log::Error("nobody made the shake \"", name, '"');
    During<game::ShakeTrack>(shake->duration, {shake});
}

// The effect is looked up while the script is told, but its copy is made when the event comes, and
// goes after `lasts` seconds.
void Screenplay::Shows(std::string_view effect, Vec3 place, float scale, float lasts) {
    const auto begin = [shown = Effect(effect), place, scale, lasts] {
        const Ref<engine::SceneObject> copy = engine::Instantiate(shown, engine::Pose{place});
        copy->SetLocalScale(scale);
        engine::Destroy(copy, lasts);
    };
    _events.push_back({Now, engine::Signal(_stage.Raw(), begin)});
}

// Unlike Shows, it is a trace: it also happens if the time jumps past it, or if LeaveAll ends the
// scene early.
void Screenplay::Leaves(std::string_view effect, Vec3 place, float scale, float lasts) {
    Leaves([shown = Effect(effect), place, scale, lasts] {
        const Ref<engine::SceneObject> copy = engine::Instantiate(shown, engine::Pose{place});
        copy->SetLocalScale(scale);
        engine::Destroy(copy, lasts);
    });
}
/// What a film has put into the city goes when that is made whole for the next one.
class LeftBehind : public engine::Component {
    void OnCreated() override { game::WorldManager::OnReset.Add(this, &LeftBehind::Go); }
    void Go() { engine::Destroy(Object()); }
};
void Screenplay::Leaves(Ref<engine::SceneObject> thing) {
    Leaves([thing] {
        thing->SetParent(nullptr);  // it stays there when all of the scene is on its way out: then a copy remains
        (thing->Parent() ? engine::Instantiate(thing, thing->Pose()) : thing)->Add<LeftBehind>();
    });
}
// No time of a scene lies beyond the largest float, so LeaveTraces with an ordinary time passes
// this by. LeaveAll asks with infinity, which is greater.
void Screenplay::AtEnd(std::function<void()> what) {
    _traces.push_back({std::numeric_limits<float>::max(), std::move(what)});
}
void Screenplay::LeaveTraces(float until) {
    // Each trace is emptied before it is run, so it happens once, even if the scene is wound back
    // and played again. One that lies exactly at `until` waits for a later time.
    for (Trace& trace : _traces)
        if (trace.Happens && trace.At < until) std::exchange(trace.Happens, nullptr)();
}
void Screenplay::LeaveAll() { LeaveTraces(std::numeric_limits<float>::infinity()); }

void Screenplay::Mark(std::string label) {
    _events.push_back({Now, game::SequenceFlowMarker{.label = std::move(label)}});
}
void Screenplay::Again() { Mark(game::SequenceInstance::AgainMarker); }

// ---- what becomes of it ----

struct Screenplay::Acting {
    Screenplay* All;
    // Kept in float, a time of 2.99999999 would become 3 and belong to a cut at 3 already; the
    // next smaller float is taken instead.
    void Frame(const engine::TrackFrame&, const engine::ClipInput<Acting>& now) {
        Last = All;
        // Rounded down: the light of the next shot must not come a picture before its camera.
        const float t = float(now.Time);
        All->Show(t > now.Time ? std::nextafter(t, 0.f) : t);
    }
    void Destroyed() {
        if (Last == All) ShowLamps({}, 0, {});  // else the next film has begun
    }
    // The Screenplay that was shown last. Destroyed compares it and doesn't follow it, so it may
    // be gone by then.
    static inline const Screenplay* Last = nullptr;
};

/// One shot. The track is bound to what carries the camera: the camera itself may shake on it.
struct Screenplay::Filming {
    const Cutting* Cut;
    void Frame(const engine::TrackFrame& frame, const engine::ClipInput<Filming>& now) {
        const Ref<engine::Camera> camera = frame.As<engine::Camera>();
        if (!camera) return;
        const float since = float(now.Time), aspect = camera->PixelSize().x / camera->PixelSize().y;
        // A shot is asked with both clocks, the scene's and its own: 1.5 s into a shot cut at 12
        // it gets 13.5 and 1.5.
        const Shot::View view = Cut->What.ViewAt(Cut->At + since, since, float(now.Length), aspect);
        frame.Object()->SetPose(view.Eye);
        camera->FieldOfView = view.FieldOfView;
        if (const Ref<game::CamDOF> lens = game::CamDOF::Instance())
            lens->SetValues(view.Focus, Cut->What.Aperture, Cut->What.Millimetres);
    }
};

/// A short word is said faster than it is read: it stands for a while, or until somebody else speaks.
static void LetRead(std::deque<Role>& cast, double ends) {
    constexpr double Least = 1.2, After = 0.35;  // seconds
    // Pointers, so that the lines of all roles can be put in order of time while each stays in its
    // own role and is changed there.
    std::vector<game::SubtitleTrack::Row*> all;
    for (Role& role : cast)
        for (auto& line : role.Lines) all.push_back(&line);
    std::ranges::sort(all, {}, &game::SubtitleTrack::Row::From);
    for (size_t i = 0; i < all.size(); ++i) {
        const double next = i + 1 < all.size() ? all[i + 1]->From : ends;
        all[i]->To = std::max(all[i]->To, std::min(next, std::max(all[i]->From + Least, all[i]->To + After)));
    }
}

// Comes once, after all of the script: the clock's last time is the length of the film, LetRead
// changes the lines in place, and each call would put new audio sources on the stage. LetRead goes
// first because the subtitle tracks are made from the lines it lengthens.
engine::Timeline Screenplay::Finish(Ref<engine::Referable> camera) {
    LetRead(_cast, Now);
    engine::Timeline timeline;
    timeline.Length = Now;
    // The type of the track follows from that of its rows.
    const auto add = [&]<class T>(std::string name, Ref<engine::Referable> bound, std::vector<T> rows) {
        using Clip = decltype(T::What);
        timeline.Tracks.push_back(std::make_unique<engine::TrackOf<Clip>>(std::move(name), bound, std::move(rows)));
    };
    for (const Role& role : _cast)
        add(role.Name, Ref<engine::Referable>(role.Acts->Is().Animator),
            std::vector<engine::TrackOf<Embodied>::Row>{{0, Now, {role.Acts.get()}}});
    add("acting", nullptr, std::vector<engine::TrackOf<Acting>::Row>{{0, Now, {this}}});
    std::vector<engine::TrackOf<Filming>::Row> film;
    // A shot lasts until the next one, and the last until the end of the film.
    for (size_t i = 0; i < _cuts.size(); ++i) {
        film.push_back({_cuts[i].At, i + 1 < _cuts.size() ? _cuts[i + 1].At : Now, {&_cuts[i]}});
        engine::Log::Info("shot ", film.back().From, ' ', film.back().To, ' ', _cuts[i].What.Name);
    }
    add(Camera, camera, std::move(film));
    for (const Role& role : _cast)
        timeline.Tracks.push_back(std::make_unique<game::SubtitleTrack>(role.Name + " says", role.Lines));
    timeline.Tracks.push_back(std::make_unique<engine::MarkerTrack>("events", _events));
    for (const auto& effect : _effects) timeline.Tracks.push_back(effect->Make());
    for (const Heard& sound : _sounds) {  // each on its own: they may overlap
        if (!sound.Clip) continue;        // its name was wrong, which is logged
        const auto source = engine::NewObject(sound.Clip->Name, _stage)->Add<engine::AudioSource>();
        source->Resource = sound.Clip;
        // For a clip of 2 s: asked for 5 s it loops and has to be stopped; asked for 1.5 s it
        // plays once and is stopped too; with the 2.1 s that Sound gives a whole clip it does
        // neither.
        source->Loop = sound.Lasts > sound.Clip->Length() + 0.1f;
        add(sound.Clip->Name, nullptr,
            std::vector<engine::TrackOf<Cue>::Row>{
                {sound.At,
                 sound.At + sound.Lasts,
                 {source, sound.Volume, source->Loop || sound.Lasts < sound.Clip->Length()},
                 {.EaseIn = sound.In, .EaseOut = sound.Out}}});
    }
    return timeline;
}

// Circles of the city that the shots need, each around the middle between subject and camera at
// the shot's start. A subject 2 m tall, seen from 10 m, gives a radius of 5 + 1 + 12 = 18. Wide
// landscapes are left out.
std::vector<Screenplay::Ground> Screenplay::Grounds() const {
    constexpr float Landscape = 60, Around = 12;  // metres
    std::vector<Ground> grounds;
    for (const Cutting& cut : _cuts) {
        if (cut.What.Tall > Landscape) continue;
        const Vec3 subject = cut.What.Subject(cut.At), eye = cut.What.ViewAt(cut.At, 0, 1, 16 / 9.f).Eye.Position;
        const Ground ground{(subject + eye) * 0.5f, engine::Distance(subject, eye) / 2 + cut.What.Tall / 2 + Around};
        // One that lies within an earlier circle, give or take a metre, adds nothing. Earlier ones
        // aren't taken out when a larger one follows.
        const auto holds = [&](const Ground& other) {
            return engine::Distance(other.Middle, ground.Middle) + ground.Radius <= other.Radius + 1;
        };
        if (std::ranges::none_of(grounds, holds)) grounds.push_back(ground);
    }
    return grounds;
}

// Gives -1 before the first cut. With cuts at 0, 4 and 9, a time of 4 is shot 1.
int Screenplay::ShotAt(float t) const {
    return int(std::ranges::count_if(_cuts, [t](const Cutting& cut) { return cut.At <= t; })) - 1;
}

void Screenplay::Sky(std::string_view name) {
    Sky(engine::Resources::Load<game::TavroSkyStaticPreset>(engine::Concat("skies/", name)));
}
// Called for each picture, so a sky is handed on only when it differs from the one shown last.
// Before the first hour the sky is left as it is.
void Screenplay::ShowSky(float t) {
    std::shared_ptr<game::TavroSkyStaticPreset> now;
    for (const Hour& hour : _skies)
        if (hour.At <= t) now = hour.Is;
    if (now && std::exchange(_shownSky, now) != now) game::TavroSkyControl::SetStaticPreset(now);
}

// Plainer than Show: no traces, sky or lamps, no time that goes on while the scene is held, and
// one pass for the hands.
void Screenplay::Live(float t) {
    for (const Change& change : _changes)
        if (t >= change.At) change.Do(t - change.At);
    for (Role& role : _cast) role.Acts->Show(t, t);
    for (Role& role : _cast) role.Acts->Hands(t, false);
    for (Thing& thing : _things) thing.Show(t);
}

void Screenplay::Show(float t) {
    LeaveTraces(t);
    ShowSky(t);
    for (const Change& change : _changes)
        if (t >= change.At) change.Do(t - change.At);
    // The same time twice means that the scene is held. The actors get the held time on top as a
    // second clock, which thus goes on: after 2 s of holding at 5 they are shown at 5 and 7. It
    // isn't taken back later, so that clock doesn't jump when the scene goes on.
    if (t == _shown) _held += engine::Time::Delta();
    _shown = t;
    for (Role& role : _cast) role.Acts->Show(t, t + _held);
    for (int pass : {0, 1})  // a hand that holds another's arm needs to know where it is
        for (Role& role : _cast) role.Acts->Hands(t, pass > 0);
    // After the hands, so that a thing carried in one finds it where it is in this picture. The
    // lamps come last, as their shadows are taken from the finished bodies.
    for (Thing& thing : _things) thing.Show(t);
    Light(t);
}

void Screenplay::Light(float t) const {
    std::vector<Lamp> lamps;
    for (const Fixture& fixture : _lamps) {
        Lamp lamp = fixture.Is;
        lamp.Strength = fixture.Strength(t), lamp.Light = fixture.Light(t);
        if (fixture.Moving) fixture.Moving(lamp, t);
        // A lamp that is out takes none of the few places. Asked after `Moving`, which may have
        // changed the strength.
        if (lamp.Strength > 0.001f) lamps.push_back(lamp);
    }
    // ShowLamps wants those in the haze first. The lamps of the shot are added after this count,
    // so they aren't seen in the haze, and they are the first to be dropped if there are too many.
    const int inAir = int(std::ranges::partition(lamps, &Lamp::InAir).begin() - lamps.begin());
    const Cutting* now = nullptr;
    for (const Cutting& cut : _cuts)
        if (cut.At <= t) now = &cut;
    if (now)
        for (Lamp lamp : now->What.Lamps) {
            // The place of a shot's lamp is meant from the subject, and it shines at that, so it
            // goes along when the subject moves. The loop works on a copy; the shot keeps its own
            // numbers.
            const Vec3 subject = now->What.Subject(t);
            lamp.Place += subject, lamp.At = subject;
            lamps.push_back(lamp);
        }
    if (lamps.size() > MostLamps)
        engine::Log::Warning("too many lamps in ", now ? now->What.Name : "", ": ", lamps.size());

    std::vector<Body> people;
    // In the order of casting, of which ShowLamps takes the first six: whoever is cast later
    // throws no shadow.
    for (const Role& role : _cast) {
        const auto ball = [&](HumanBone bone, Vec3 offset, float radius) {
            const Ref<engine::SceneObject> at = role.Acts->Bone(bone);
            return engine::Vec4(at->Position() + at->Rotation() * offset, radius);
        };
        people.push_back({ball(HumanBone::Head, {0, 0.09f, 0.01f}, 0.095f),
                          ball(HumanBone::UpperChest, {0, 0.02f, 0}, 0.15f), ball(HumanBone::Spine, {0, 0, 0}, 0.13f),
                          ball(HumanBone::Hips, {0, -0.12f, 0}, 0.14f)});
    }
    ShowLamps(lamps, inAir, people);
}

}  // namespace content::staging
