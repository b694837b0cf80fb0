/*
 * Writes a scene down as a list of timed events, then plays it as a timeline. While it is written,
 * calls on the roles and the script file what they do under the current Now, and speech and Wait
 * move Now on. Play turns cuts, sounds and acting into tracks of a director. From then on Show
 * poses the cast and lights the set, and Film places the camera, each from the time it is given.
 * Writing has to be finished before Play, and the script has to outlive the director, whose tracks
 * call back into it.
 */
#include "content/staging/Script.h"

#include "content/sounds/MadeSound.h"
#include "content/sounds/Mix.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixer.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/render/Environment.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/timeline/Tracks.h"
#include "game/cinematics/face/MouthSyncAnalysis.h"

#include <algorithm>
#include <sstream>

namespace content::staging {

using engine::Ref;

namespace {

constexpr float SensorHeight = 24;  // millimetres; a lens of 50 sees 27 degrees

/// One sound of a scene.
struct Cue {
    Ref<engine::AudioSource> Source;
    float Volume;

    void Started() { Source->Play(); }
    void Stopped() {
        // A sound that plays once has ended by itself by now; only a loop would go on.
        if (Source->Loop) Source->Stop();
    }
    void Frame(const engine::TrackFrame&, const engine::ClipInput<Cue>& now) { Source->Volume = Volume * now.Weight; }
};

/// What a mouth does to a voice, fifty times a second.
std::vector<std::array<float, 6>> Lips(const engine::SoundClip& clip) {
    using Tables = game::MouthSyncTables;
    const size_t channels = size_t(clip.Channels());
    std::vector<float> voice(clip.SampleCount() * channels);
    clip.Read(voice, 0);
    const auto heard = std::make_shared<std::vector<float>>(size_t(clip.Length() * Tables::AnalysisSampleRate));
    for (size_t i = 0; i < heard->size(); ++i) {
        // Rounds down to a whole frame before it multiplies by the channels, so that it reads the
        // first channel alone: frame 10 of a stereo clip is at index 20.
        const size_t at = size_t(double(i) * clip.Frequency() / Tables::AnalysisSampleRate) * channels;
        (*heard)[i] = at < voice.size() ? voice[at] : 0;
    }
    std::vector<std::array<float, 6>> mouth(size_t(clip.Length() * 50) + 4);
    std::array<float, 6> now{};
    for (size_t i = 0; i < mouth.size(); ++i) {
        game::MouthSyncAnalysisJob job{.Samples = heard, .Sensitivity = 5.5f};
        // The window begins half of FftSize before the moment of the frame, so for the first
        // frames this is below zero.
        job.StartSample = int(i) * Tables::AnalysisSampleRate / 50 - Tables::FftSize / 2;
        const game::MouthSyncAnalysis said = job.Run();
        // Each shape goes 36 percent of the way to its target in a frame: from 0 towards 1 it
        // reaches 0.36, 0.59, 0.74. Quiet speech opens the mouth less; from a loudness of 0.65 on
        // a shape counts in full.
        for (size_t v = 0; v < 5; ++v)
            now[v] += (said.Visemes[v] * std::min(1.f, 0.35f + said.Loudness) - now[v]) * 0.36f;
        now[5] += (said.Loudness - now[5]) * 0.2f;
        mouth[i] = now;
    }
    return mouth;
}

/// As a hand holds a camera: slow, never the same.
Vec3 Unrest(float t) {
    // Depends on the time alone, so the same moment gives the same picture however one got there.
    // Tilt and turn stay within 1.5, roll within 0.4, before Film scales them.
    return {std::sin(t * 1.13f) + 0.5f * std::sin(t * 2.71f + 1), std::sin(t * 0.87f + 2) + 0.5f * std::sin(t * 2.3f),
            0.4f * std::sin(t * 1.7f + 4)};
}

Vec3 Compass(float degrees) { return engine::FromEuler(0, degrees, 0) * engine::Forward; }

}  // namespace

std::shared_ptr<engine::SoundClip> Make(const Recipe& recipe) {
    // The function inside the clip shares ownership of the made sound, which therefore lives as
    // long as the clip does.
    const auto made = std::make_shared<MadeSound>(recipe, 0, 3);
    const auto clip = std::make_shared<engine::SoundClip>(made->Name(), [made] { return made->Get(); });
    clip->Group = &engine::AudioMixer::Main()->Group(MixOf(recipe.Of).Group);
    return clip;
}

// ---- the cast ----

Role& Role::Looks(Point where, float head, float body) {
    return Acts->Look(In->Now, std::move(where), head, body), *this;
}
Role& Role::Goes(Vec3 to, float facing, float pace) {
    Acts->Go(In->Now, to, facing, pace);
    const float now = In->Now;
    int number = 0;
    // Sound takes its time from Now, so Now is lent to each footfall and put back afterwards:
    // walking takes no time of the script. The five clips go round, and the sixth step is number 1
    // again.
    for (const float lands : Acts->Steps(now)) {
        In->Now = lands;
        In->Sound(
            engine::Resources::Load<engine::SoundClip>("sounds/hero/step-stone-" + std::to_string(1 + number++ % 5)),
            0.55f);
    }
    In->Now = now;
    return *this;
}
Role& Role::Plays(const engine::Clip& clip, float fade) {
    return Acts->Play(In->Now, fade, std::make_shared<engine::Clip>(clip)), *this;
}
Role& Role::Recovers(float fade) { return Acts->Play(In->Now, fade, nullptr), *this; }
Role& Role::Moves(Vec3 to, float facing, float takes) { return Acts->Move(In->Now, takes, to, facing), *this; }
Role& Role::Feels(const Mien& mien, float takes) { return Acts->Mood.Add(In->Now, takes, mien), *this; }
Role& Role::Leans(float degrees, float takes) { return Acts->Lean.Add(In->Now, takes, degrees), *this; }
Role& Role::Tenses(float much, float takes) { return Acts->Tension.Add(In->Now, takes, much), *this; }
// Weight remembers the last target and flips between 0 and 1, so every call goes to the leg that
// isn't in use.
Role& Role::Shifts(float takes) { return Acts->Weight.Add(In->Now, takes, Weight = 1 - Weight), *this; }
Role& Role::Arm(Side side, ArmPose pose, float takes) {
    return Acts->Arm(In->Now, takes, side, std::move(pose)), *this;
}
Role& Role::Holds(Side side, Hold what, float takes) {
    return Acts->Grasp(In->Now, takes, side, std::move(what)), *this;
}
Role& Role::Starts(float size) { return Acts->Flinch(In->Now, size), *this; }
Role& Role::Shuts(float percent, float takes) { return Acts->Lids.Add(In->Now, takes, percent), *this; }

void Role::Says(std::string text, std::vector<Do> during, const speech::Mood& mood, float louder) {
    std::vector<float> marks;
    // Each bar is erased as it is found, so a mark counts the bytes of the spoken text before it,
    // without earlier bars. In "off | on" the mark is 4, and 7 bytes remain.
    for (size_t mark; (mark = text.find('|')) != std::string::npos; text.erase(mark, 1)) marks.push_back(float(mark));
    Recipe recipe = Once(
        "speech/scene/" + Name, Kind::Speech, 1, [voice = Voice, text, &mood] { return Say(*voice, text, mood); },
        louder);
    recipe.Data = text + std::to_string(mood.Pitch) + std::to_string(mood.Speed) + std::to_string(mood.Breath) +
                  std::to_string(Voice->Pitch * Voice->Pace);
    const auto clip = Make(recipe);
    const float from = In->Now, length = clip->Length();
    Acts->Say({from, length, Lips(*clip)});
    In->Sound(clip);
    // Marks without an action, and actions without a mark, are passed over.
    for (size_t i = 0; i < std::min(marks.size(), during.size()); ++i) {
        // A moment is guessed from its share of the text, not from the sound: mark 4 of 7 bytes in
        // a line of 3.5 seconds comes after 2 seconds. The action then files what it does under
        // this Now.
        In->Now = from + length * marks[i] / float(text.size());
        during[i]();
    }
    // Set anew from the start of the line, so a Wait inside an action can't make the line longer
    // or shorter.
    In->Now = from + length;
}

// ---- shots ----

Shot Frame(Point what, float tall) {
    Shot shot;
    shot.Subject = std::move(what);
    shot.Tall = tall;
    return shot;
}

Shot Over(const Role& shoulder, const Role& other, float side) {
    // Side 1 puts the other at 0.63 of the width and -1 at 0.37. The height of 0.95 doesn't decide
    // the distance here, since Film takes that from the shoulder; Lit still uses it.
    Shot shot = Frame(other.Acts->Eyes(), 0.95f).Lens(50).Frame(0.5f + 0.13f * side, 0.62f);
    shot.Shoulder = &shoulder, shot.Other = &other, shot.Side = side;
    return shot;
}

Shot& Shot::Lit(float compass, float steep, Color light, float strength, float soft) {
    const Vec3 from = engine::FromEuler(-steep, compass, 0) * engine::Forward;
    const float away = 1.2f + 0.8f * Tall;  // it covers what one sees, and is as bright at any distance
    // The place is relative to the subject, which Light adds in each frame. Strength grows with
    // the square of the distance: a Close of 0.52 metres has its lamp 1.6 metres away and a factor
    // of 1.02, a Wide of 3.6 metres has it 4.1 metres away and a factor of 6.
    Lamps.push_back({.Place = from * away,
                     .Light = light,
                     .Strength = strength * (0.25f + away * away) / 2.8f,
                     .Cone = 55,
                     .Soft = soft,
                     .Range = 2 * away});
    return *this;
}

// ---- the script ----

Script::Script() : _speakers(engine::NewObject("speakers")) {}

Role& Script::Cast(std::string name, const Look& look, const speech::Speaker& voice, Vec3 place, float facing) {
    // A deque keeps references to its elements valid when it grows at the end. Scenes and shots
    // hold on to roles, so a vector wouldn't do.
    Role& role = _cast.emplace_back();
    role.Acts = std::make_unique<Actor>(look, place, facing, int(_cast.size()));
    // The voice is kept by address and must outlive the role. The role also points back to this
    // script, which therefore must not move.
    role.Name = std::move(name), role.Voice = &voice, role.In = this;
    return role;
}

Fixture& Script::Hang(const Lamp& lamp) {
    Fixture& fixture = _lamps.emplace_back(Fixture{lamp});
    // Light reads strength and colour from these two and not from the lamp itself, so they have to
    // begin with its values.
    fixture.Strength.First = lamp.Strength, fixture.Light.First = lamp.Light;
    return fixture;
}
void Script::Dim(Fixture& lamp, float strength, float takes) { lamp.Strength.Add(Now, takes, strength); }

void Script::Cut(std::string name, Shot shot) {
    shot.Name = std::move(name);
    // Play ends a shot where the next entry begins, and Light takes the last entry that has begun,
    // so both need the cuts in order of time. After a negative Wait a cut can be written later
    // than one it precedes.
    Insert(_cuts, Cutting{Now, std::move(shot)});
}

void Script::Sound(std::shared_ptr<engine::SoundClip> clip, float volume, float lasts, float in, float out) {
    // Every sound has a source of its own, so that those which overlap keep their own volume and
    // loop.
    const auto source = engine::NewObject(clip->Name, _speakers)->Add<engine::AudioSource>();
    source->Resource = clip;
    source->Loop = lasts > clip->Length();
    // With a clip of 2 seconds, lasts 5 loops it for 5 seconds and fades it out; lasts 0 plays it
    // once, in a row of 2.1 seconds without a fade at the end.
    const float length = lasts > 0 ? lasts : clip->Length() + 0.1f;
    _sounds.push_back(std::make_unique<engine::TrackOf<Cue>>(
        clip->Name, std::vector<engine::TrackOf<Cue>::Row>{
                        {Now, Now + length, {source, volume}, {.EaseIn = in, .EaseOut = lasts > 0 ? out : 0}}}));
}

Ref<engine::Director> Script::Play(Ref<engine::Camera> camera) {
    using Filming = engine::ActTrack<engine::Camera>;
    const Ref<engine::Director> director = engine::NewObject("director")->Add<engine::Director>();
    engine::Timeline timeline(engine::ActTrack<engine::SceneObject>(
        "acting", _speakers, {{0, Now, {[this](engine::SceneObject&, float t) { Show(t); }}}}));
    std::vector<Filming::Row> film;
    for (size_t i = 0; i < _cuts.size(); ++i) {
        // The last shot ends where the script does. A row counts from its own start, so the start
        // is added again for Film: with cuts at 0 and 4, second 1.5 of the second shot is 5.5 of
        // the scene.
        const float from = _cuts[i].At, to = i + 1 < _cuts.size() ? _cuts[i + 1].At : Now;
        film.push_back(
            {from, to, {[this, i, from, to](engine::Camera& c, float t) { Film(c, from + t, _cuts[i], to - from); }}});
        engine::Log::Info("shot ", from, " ", to, " ", _cuts[i].What.Name);
    }
    timeline.Tracks.push_back(std::make_unique<Filming>("camera", camera, std::move(film)));
    // The tracks are moved out of the script, so Play can be called only once.
    for (auto& sound : _sounds) timeline.Tracks.push_back(std::move(sound));
    director->Timeline = std::move(timeline);
    director->AtEnd = engine::Director::Wrap::Hold;
    return director;
}

void Script::Show(float t) {
    // A change runs in every frame from its moment on, in the order of writing, so it should set a
    // state from the seconds it gets and not add to one. Nothing undoes it when time is set back.
    for (const Change& change : _changes)
        if (t >= change.At) change.Do(t - change.At);
    // The same time twice means that the scene is paused or held at its end. The actors' second
    // clock then runs on: 2 seconds after a stop at 10 they get 10 and 12. Starting _shown at -1
    // keeps the first frame at 0 from counting as held.
    if (t == _shown) _held += engine::Time::Delta();
    _shown = t;
    for (Role& role : _cast) role.Acts->Show(t, t + _held);
    for (int pass : {0, 1})  // a hand that holds another's arm needs to know where it is
        for (Role& role : _cast) role.Acts->Hands(t, pass > 0);
    // Comes last, because the balls that block light are taken from the bones as they have just
    // been posed.
    Light(t);
}

void Script::Light(float t) const {
    std::vector<Lamp> lamps;
    for (const Fixture& fixture : _lamps) {
        // Works on a copy, so what Moving does to a lamp doesn't add up from frame to frame.
        Lamp lamp = fixture.Is;
        lamp.Strength = fixture.Strength(t), lamp.Light = fixture.Light(t);
        if (fixture.Moving) fixture.Moving(lamp, t);
        if (lamp.Strength > 0.001f) lamps.push_back(lamp);
    }
    // ShowLamps gets the lamps in air as a count from the front of the list. The lamps of the shot
    // are added behind them, so this has to come first.
    const int inAir = int(std::ranges::partition(lamps, &Lamp::InAir).begin() - lamps.begin());
    const Cutting* now = nullptr;
    for (const Cutting& cut : _cuts)
        if (cut.At <= t) now = &cut;
    if (now)
        for (Lamp lamp : now->What.Lamps) {
            const Vec3 subject = now->What.Subject(t);
            lamp.Place += subject, lamp.At = subject;
            lamps.push_back(lamp);
        }
    if (lamps.size() > MostLamps)
        engine::Log::Warning("too many lamps in ", now ? now->What.Name : "", ": ", lamps.size());

    std::vector<Blocker> blockers;
    for (const Role& role : _cast) {
        // The offset turns with the bone, so a ball stays in the body when it bends or falls.
        const auto ball = [&](HumanBone bone, Vec3 offset, float radius) {
            const Ref<engine::SceneObject> at = role.Acts->Bone(bone);
            blockers.emplace_back(at->Position() + at->Rotation() * offset, radius);
        };
        ball(HumanBone::Head, {0, 0.09f, 0.01f}, 0.095f);
        ball(HumanBone::UpperChest, {0, 0.02f, 0}, 0.15f);
        ball(HumanBone::Spine, {0, 0, 0}, 0.13f);
        ball(HumanBone::Hips, {0, -0.12f, 0}, 0.14f);
    }
    ShowLamps(lamps, inAir, blockers);
}

void Script::Film(engine::Camera& camera, float t, const Cutting& cut, float length) const {
    const Shot& shot = cut.What;
    // Half is the tangent of half the angle of view, 0.24 for a lens of 50. The lower limit on the
    // length keeps a shot of no length from dividing by zero.
    const float share = (t - cut.At) / std::max(length, 0.1f), half = SensorHeight / 2 / shot.Millimetres;
    const float glides = share;  // evenly: a move that starts is seen, one that goes on is felt
    const Vec3 subject = shot.Subject(t);
    // As far away as it takes for Tall to fill the picture: 0.52 metres through a lens of 85 give
    // 1.84 metres.
    float distance = shot.Tall / 2 / half, from = shot.Compass, height = shot.Height;
    if (shot.Shoulder) {
        const Vec3 way = shot.Shoulder->Acts->Eyes()(t) - subject;
        const Vec3 behind = engine::Normalised(Vec3(way.x, 0, way.z));
        // On the ground, 0.9 metres behind the shoulder and 0.58 to its side. With the two 1.2
        // metres apart, the camera is 2.18 metres from the subject, 15 degrees off their line.
        // This replaces what From has set.
        const Vec3 to = Vec3(way.x, 0, way.z) + behind * 0.9f - glm::cross(engine::Up, behind) * (0.58f * shot.Side);
        from = engine::Degrees(std::atan2(to.x, to.z)), distance = glm::length(to);
    }
    distance *= 1 - shot.Push * glides;
    // Half of the circle lies before the given direction and half after it: Circles(20) from 180
    // goes from 170 to 190.
    from += shot.Round * (glides - 0.5f);
    const Vec3 eye = subject + Compass(from) * distance + engine::Up * (height + shot.Lift * glides);

    const float aspect = camera.PixelSize().x / camera.PixelSize().y;
    // The subject leaves the middle because the camera turns, not because it moves. At a height of
    // 0.68 a lens of 50 looks 4.9 degrees lower, which raises the subject in the picture.
    const float right = engine::Degrees(std::atan((shot.At.x - 0.5f) * 2 * half * aspect)),
                up = engine::Degrees(std::atan((shot.At.y - 0.5f) * 2 * half));
    const Vec3 ahead = subject - eye;
    const float yaw = engine::Degrees(std::atan2(ahead.x, ahead.z)),
                pitch = -engine::Degrees(std::atan2(ahead.y, std::hypot(ahead.x, ahead.z)));
    // Scaled by the angle of view, so that a long lens, which enlarges every tremor, doesn't seem
    // to shake more.
    const Vec3 unrest = Unrest(t) * (shot.Hand * half * 4);
    camera.Object()->SetPosition(eye);
    camera.Object()->SetRotation(engine::FromEuler(Vec3(pitch + up, yaw - right, 0) + unrest));
    camera.FieldOfView = 2 * engine::Degrees(std::atan(half));

    if (const Ref<engine::DepthOfField> lens = camera.Object()->Get<engine::DepthOfField>()) {
        float focus = engine::Distance(eye, shot.Sharp ? shot.Sharp(t) : subject);
        // Each pull starts from the focus that those before it have left, so their order counts.
        // Distances are measured in every frame, and the focus follows whoever moves.
        for (const auto& [after, where] : shot.Pulls)
            focus = Mix(focus, engine::Distance(eye, where(t)), Eased((t - cut.At - after) / 0.6f));
        lens->FocusDistance = focus, lens->Aperture = shot.Aperture, lens->FocalLength = shot.Millimetres;
    }
}

// ---- the stage ----

namespace {

class Performance : public engine::Component {
public:
    std::function<void(Script&)> Write;
    Ref<engine::Camera> Camera;

private:
    void OnStarted() override {
        _script = std::make_shared<Script>();
        Write(*_script);
        _director = _script->Play(Camera);
        if (const char* moments = std::getenv("MOMENTS"))
            for (std::stringstream list(moments); list.good() && list >> _moments.emplace_back();) list.ignore();
        _director->Play();
        // Without this the first frame would show the start of the scene and not the first moment.
        OnFrame();
    }
    void OnFrame() override {
        if (_moments.empty()) return;
        _director->Pause();
        // Reckons with a clock that goes on by a tenth of a second a frame: 0.1 shows the first
        // moment, 0.2 the second. After the last one it stays there.
        const int number = engine::RoundToInt(engine::Time::Now() * 10) - 1;
        _director->SetTime(_moments[size_t(std::clamp(number, 0, int(_moments.size()) - 1))]);
    }
    std::shared_ptr<Script> _script;
    Ref<engine::Director> _director;
    std::vector<double> _moments;
};

}  // namespace

engine::Routine Perform(std::function<void(Script&)> write) {
    engine::Environment& air = engine::Environment::Current;
    air.AmbientSky = {0.012f, 0.02f, 0.03f}, air.AmbientEquator = {0.01f, 0.016f, 0.024f},
    air.AmbientGround = {0.006f, 0.008f, 0.01f};
    // The fog ends at 60 metres, as does the sight of the camera below; whoever changes one should
    // look at the other.
    air.Fog = {
        .ColorStart = {0.012f, 0.03f, 0.04f}, .ColorEnd = {0.012f, 0.03f, 0.04f}, .DistanceEnd = 60, .HeightEnd = 90};

    const auto camera = engine::NewObject("camera")->Add<engine::Camera>();
    camera->IsMain = true, camera->Near = 0.05f, camera->Far = 60;
    camera->Clear = engine::Camera::Ground::Color;
    camera->Object()->Add<engine::AudioListener>();
    camera->Object()->Add<engine::AntiAliasing>()->Kind = engine::AntiAliasing::Method::Smaa;
    camera->Object()->Add<engine::DepthOfField>();
    const auto bloom = camera->Object()->Add<engine::Bloom>();
    bloom->Intensity = 3, bloom->Threshold = 0.8f;
    const auto performance = engine::NewObject("performance")->Add<Performance>();
    // OnStarted uses both, so they have to be set before it runs.
    performance->Write = write, performance->Camera = camera;
    co_return;
}

}  // namespace content::staging
