/*
 * Turns a written scene into a timeline and ties it to whatever plays it: a sequence of the game,
 * or a bare stage with a camera of its own. A Film runs its writer when it is created, hands the
 * finished timeline to the Director beside it, and from then on watches for cuts. Story films
 * register themselves when constructed, and build their sequence only when the registry asks for
 * it. The same writer can also be run on a throwaway stage, as a rehearsal. Write, and Camera
 * where one is wanted, must be set before OnCreated runs.
 */
#include "content/staging/Film.h"

#include "content/interface/hud/Hud.h"
#include "content/sequences/Sequences.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/render/effects/DepthOfField.h"
#include "engine/scene/Scene.h"
#include "game/cinematics/CamDOF.h"
#include "game/population/AIRuntimeRadius.h"
#include "game/population/CityAliveManager.h"
#include "game/sky/TavroSkyStaticPreset.h"

#include <algorithm>
#include <set>
#include <sstream>

namespace content::staging {

using engine::Ref;

void Film::OnCreated() {
    *_script = std::make_unique<Screenplay>(Object());
    Screenplay& script = **_script;
    Write(script);
    const Ref<engine::Director> director = Object()->Get<engine::Director>();
    if (!Camera) Camera = engine::NewObject("camera", Object());
    director->Timeline = script.Finish(Camera);

    const Ref<game::SequenceInstance> sequence = Object()->Get<game::SequenceInstance>();
    // What follows is only for sequences of the game. The stage that Perform builds has none.
    if (!sequence) return;
    const auto& tracks = director->Timeline.Tracks;
    const int camera = director->Timeline.IndexOf(Screenplay::Camera),
              hero = director->Timeline.IndexOf(Screenplay::Hero);
    const Ref<engine::SceneObject> eye = tracks[size_t(camera)]->BoundObject(),
                                   standIn = hero < 0 ? nullptr : tracks[size_t(hero)]->BoundObject();
    for (int i = 0; i < int(tracks.size()); ++i) {
        const Ref<engine::SceneObject> bound = tracks[size_t(i)]->BoundObject();
        // Compared by object and not by name: every track that moves the camera's object has to be
        // bound anew, not just the one called Camera.
        if (bound && bound == eye) sequence->autoBinds.push_back({i, game::AutoBindType::Camera});
        if (bound && bound == standIn) sequence->autoBinds.push_back({i, game::AutoBindType::Player});
    }
    sequence->SyncGPUCull = true, sequence->SyncGPUCullTrack = camera;
    // The hour of the script's last sky replaces the one that Make took from the starting preset.
    if (const auto last = script.LastSky()) sequence->EndTimeOfDay = last->Hour;
    if (!game::CityAliveManager::Instance()) return;
    for (const Screenplay::Ground& ground : script.Grounds()) {
        const auto zone = engine::NewObject("ground", Object())->Add<game::AIRuntimeRadius>();
        zone->Object()->SetPosition(ground.Middle);
        zone->Radius = ground.Radius;
        _grounds.push_back(zone->Object());
    }
}

/// Who has come closer since the last cut is gone with the next one.
void Film::ClearGrounds() {
    for (const Ref<engine::SceneObject>& ground : _grounds) ground->SetActive(false), ground->SetActive(true);
}

void Film::OnStarted() {
    _isShown = true;
    const Ref<game::CamDOF> lens = game::CamDOF::Instance();
    // Only outside of a sequence does the film switch the lens on by itself.
    if (lens && !Object()->Get<game::SequenceInstance>()) lens->EnableDOF();
    // Numbers with one character between them: after each, ignore() skips the comma. The loop
    // stops when the text is used up.
    if (const char* moments = std::getenv("MOMENTS"))
        for (std::stringstream list(moments); list.good() && list >> _moments.emplace_back();) list.ignore();
}

void Film::OnDisabled() {
    // The exchange makes sure that LeaveAll runs once for each showing, and not at all for a film
    // that was disabled before it started. While the whole scene is being left it is skipped.
    if (std::exchange(_isShown, false) && !engine::Scene::Leaving()) (*_script)->LeaveAll();
}

void Film::OnFrame() {
    const Ref<engine::Director> director = Object()->Get<engine::Director>();
    // _shot starts at -1, so arriving at shot 0 counts as a cut, too.
    if (const int shot = (*_script)->ShotAt(float(director->Time())); std::exchange(_shot, shot) != shot)
        ClearGrounds();
    if (_moments.empty()) return;
    constexpr double Black = 2.5;  // seconds until the game shows its first picture
    director->Pause();
    // At 2.8 seconds this is 3 - 1 = 2, the third moment. The clamp keeps the first one up while
    // the screen is still black, and the last one once the list is through.
    const int number = engine::RoundToInt((engine::Time::Now() - Black) * 10) - 1;
    director->SetTime(_moments[size_t(std::clamp(number, 0, int(_moments.size()) - 1))]);
}

Ref<game::SequenceInstance> MakeSequence(std::string name, std::function<void(Screenplay&)> write) {
    const Ref<game::SequenceInstance> sequence = NewSequence(std::move(name));
    sequence->Object()->Add<Film>()->Write = std::move(write);
    sequence->Object()->SetActive(false);  // it is written when it is about to play
    sequence->usePlayerEndAnimationTransition = true;
    sequence->PlayerEndAnimationTransition = 1.5f;
    return sequence;
}

// ---- films of the story ----

static std::vector<const StoryFilm*>& StoryFilms() {
    // Local to the function, so that it exists as soon as the first StoryFilm asks for it. Those
    // are constants in several files, and the order in which such files are initialised isn't
    // fixed.
    static std::vector<const StoryFilm*> all;
    return all;
}
std::span<const StoryFilm* const> StoryFilm::All() { return StoryFilms(); }

static Ref<game::SequenceInstance> Make(const StoryFilm& film) {
    const StoryFilm::Manner& how = film.How;
    const Ref<game::SequenceInstance> sequence = MakeSequence(film.Key, film.Write);
    sequence->LetterboxStart = true;
    sequence->StartLightingPreset =
        engine::Resources::Load<game::TavroSkyStaticPreset>(engine::Concat("skies/", how.Sky));
    // If the preset can't be loaded there is no hour to keep, and the sequence's own way of ending
    // the light stays.
    if (how.KeepsHour && sequence->StartLightingPreset) {
        sequence->EndLighting = game::SequenceEndLighting::Time;
        sequence->EndTimeOfDay = sequence->StartLightingPreset->Hour;
    }
    sequence->EndAnimationType = how.Leaves;
    sequence->CameraEndTransition = 0.8f;
    // So short a fade looks like a cut.
    sequence->UseEndFade = how.EndsBlack, sequence->EndFadeTime = 0.05f;
    sequence->PlayConnectedSequence = how.Next != nullptr;
    sequence->ConnectedSequenceKey = how.Next ? how.Next : "";
    sequence->ConnectedSequenceFade = how.EndsBlack;
    return sequence;
}

// Both the list and the two closures below keep `this`, so a StoryFilm has to stay where it was
// made for as long as the registry is used. A copy would not be registered.
StoryFilm::StoryFilm(const char* key, Writer write, Manner manner) : Key(key), Write(write), How(manner) {
    StoryFilms().push_back(this);
    AddSequence({key, [this]() -> Ref<engine::SceneObject> { return Make(*this)->Object()->Root(); }, "story",
                 [this] {
        // One set for all films, since the closure's code is the same for each. A film is
        // rehearsed once in a run, however often this is called.
        static std::set<const StoryFilm*> rehearsed;
        if (rehearsed.insert(this).second) Rehearse(Write);
                 }});
}

void Rehearse(const std::function<void(Screenplay&)>& write) {
    const Ref<engine::SceneObject> stage = engine::NewObject("rehearsal");
    {
        // The inner block ends the script before the stage on which it was written is destroyed.
        Screenplay script(stage, Screenplay::For::Rehearsal);
        write(script);
    }
    engine::DestroyNow(stage);
}

engine::Routine Perform(std::function<void(Screenplay&)> write) {
    engine::Environment& air = engine::Environment::Current;
    air.AmbientSky = {0.012f, 0.02f, 0.03f}, air.AmbientEquator = {0.01f, 0.016f, 0.024f},
    air.AmbientGround = {0.006f, 0.008f, 0.01f};
    // The fog ends at 60 metres, where the camera stops drawing, too.
    air.Fog = {
        .ColorStart = {0.012f, 0.03f, 0.04f}, .ColorEnd = {0.012f, 0.03f, 0.04f}, .DistanceEnd = 60, .HeightEnd = 90};

    const auto camera = engine::NewObject("camera")->Add<engine::Camera>();
    camera->IsMain = true, camera->Near = 0.05f, camera->Far = 60;
    camera->Clear = engine::Camera::Ground::Color;
    camera->Object()->Add<engine::AudioListener>();
    camera->Object()->Add<engine::AntiAliasing>()->Kind = engine::AntiAliasing::Method::Smaa;
    camera->Object()->Add<engine::DepthOfField>();
    camera->Object()->Add<game::CamDOF>();
    const auto bloom = camera->Object()->Add<engine::Bloom>();
    bloom->Intensity = 3, bloom->Threshold = 0.8f;
    PutSubtitles(engine::NewObject("interface"), nullptr);

    const Ref<engine::SceneObject> stage = engine::NewObject("stage");
    // Switched off while it is put together: the director plays on awake, and the film needs its
    // writer and camera by the time it is created.
    stage->SetActive(false);
    const auto director = stage->Add<engine::Director>();
    director->AtEnd = engine::Director::Wrap::Hold, director->PlayOnAwake = true;
    const auto film = stage->Add<Film>();
    film->Write = write, film->Camera = camera;
    stage->SetActive(true);
    co_return;
}

}  // namespace content::staging
