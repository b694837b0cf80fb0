// Small sequences on the first square, one for each thing that a sequence can do: `2 call sequence a meeting` in a
// script, in this scene or in the game.
#include "content/sequences/Sequences.h"

#include "content/figures/People.h"
#include "content/figures/Person.h"
#include "content/figures/clips/Mishaps.h"
#include "content/figures/clips/Standing.h"
#include "content/hero/clips/HeroClips.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/sounds/speech/Voices.h"
#include "engine/core/Routine.h"
#include "engine/input/Script.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/timeline/Tracks.h"
#include "game/cinematics/SequenceProp.h"
#include "game/cinematics/commands/DynamicMethodMarker.h"
#include "game/cinematics/flow/SequenceFlowMarker.h"
#include "game/cinematics/subtitles/SubtitleTrack.h"
#include "game/population/RuntimeManualSpawner.h"
#include "game/sky/TavroSkyStaticPreset.h"
#include "game/view/CamControl.h"

namespace content {
namespace {

using namespace engine;
using game::AutoBindType, game::SequenceInstance;
using Shot = Act<game::CamControl>;
using CameraTrack = ActTrack<game::CamControl>;

// Each Meeting puts its sequence here. The small coordinates further down are places on that
// stage.
constexpr Vec3 Square{75, 0, -100};

/// A picture from there to there, in places of the stage; it drifts so many metres a second.
Shot Sees(Vec3 from, Vec3 at, float degrees, Vec3 drift = Vec3(0)) {
    // Everything is captured by value, as the function is called long after Sees has returned.
    // With a drift of 0.3 along z, the eye has moved 0.6 at t = 2, while the point it looks at
    // stays, so the camera turns a little as it glides. The two points must not coincide, or there
    // is no direction to look in.
    return [=](game::CamControl& rig, float t) {
        const Vec3 eye = from + drift * t;
        rig.Object()->SetLocalPose({eye, LookRotation(at - eye)});
        // The pose goes to the rig, but the angle goes to the main camera itself.
        Camera::Main()->FieldOfView = degrees;
    };
}

BodyClip::Way From(Vec3 from, Vec3 to, float seconds) {
    return [=](float t) { return Pose(Lerp(from, to, t / seconds), LookRotation(to - from)); };
}
// Stands still: the time is ignored. The turn is in degrees about the upright axis.
BodyClip::Way At(Vec3 place, float turn) {
    return [=](float) { return Pose(place, FromEuler(0, turn, 0)); };
}

/// The hero comes up to a woman; the camera stands beside them.
struct Meeting {
    Ref<SequenceInstance> Sequence;
    Ref<SceneObject> Hero, Eye, Woman;

    explicit Meeting(const char* name)
        : Sequence(NewSequence(name, Square)),
          Hero(StandIn(Sequence, "hero")),
          Eye(StandIn(Sequence, "camera")),
          Woman(StandIn(Sequence, "woman", {{0, 0, 1.4f}, FromEuler(0, 180, 0)})) {
        // Common to all sequences made with a Meeting. What is special to one is set on its
        // Sequence afterwards.
        Sequence->LetterboxStart = true;
        Sequence->usePlayerEndAnimationTransition = true;
        Sequence->PlayerEndAnimationTransition = 2;
        Sequence->CameraEndTransition = 1;
        Sequence->EndAnimationType = game::SequenceEndAnimation::Idle;
    }

    // The director sits on the sequence's own object and is used without a check, so NewSequence
    // must have put it there.
    Director& Player() const { return *Sequence->Object()->Get<Director>(); }

    /// Tracks of the three who act, and more.
    template <class... More>
    Ref<SequenceInstance> Plays(BodyTrack hero, BodyTrack woman, CameraTrack eye, More... more) const {
        // The order gives the tracks their numbers: hero 0, woman 1, camera 2, and whatever else
        // is passed from 3 on. The bindings below go by these numbers.
        Player().Timeline = Timeline(std::move(hero), std::move(woman), std::move(eye), std::move(more)...);
        const auto spawner = NewObject("who she is", Sequence->Object()->Parent())->Add<game::RuntimeManualSpawner>();
        spawner->Object()->SetLocalPose(Woman->LocalPose());
        spawner->PedPreset = game::PedestrianPreset::FemaleOnly;
        spawner->NoHoldingProp = true;
        spawner->SkipNearFilter = true;
        // Replaces the whole list, so a sequence that needs more bindings has to add them after
        // Plays, as MakeMeeting does.
        Sequence->autoBinds = {
            {0, AutoBindType::Player}, {1, AutoBindType::Pedestrian, spawner}, {2, AutoBindType::Camera}};
        return Sequence;
    }
    // For trials in which nobody has to move: the hero at the origin, the woman 1.4 in front of
    // him and turned towards him, and one fixed picture, all for the given length. Further tracks
    // go on to Plays and are numbered from 3.
    template <class... More>
    Ref<SequenceInstance> Stands(double length, More... more) const {
        return Plays(BodyTrack("hero", Hero, {{0, length, {hero::Stand(), At(Vec3(0), 0)}}}),
                     BodyTrack("woman", Woman, {{0, length, {clips::Talk(), At({0, 0, 1.4f}, 180)}}}),
                     CameraTrack("camera", Eye, {{0, length, Sees({2.6f, 1.5f, 0.2f}, {0, 1.3f, 0.7f}, 40)}}),
                     std::move(more)...);
    }
};

// ---- the way into a sequence, to the next one, and back ----

Ref<SequenceInstance> MakeMeeting() {
    // He walks up, she waves and thanks him, and "a parting" follows. The clips of the bodies
    // overlap, his from 2.2 to 2.4 and hers from 1.7 to 2, while those of the camera meet at 2.
    const Meeting m("a meeting");
    m.Sequence->PlayConnectedSequence = true;
    // Has to be spelled like the key in the list Added.
    m.Sequence->ConnectedSequenceKey = "a parting";
    m.Sequence->UseEndFade = true;
    m.Sequence->EndFadeTime = 0.6f;
    m.Sequence->SyncGPUCull = true;
    // The camera's track, by the order in Plays.
    m.Sequence->SyncGPUCullTrack = 2;
    const game::SubtitleClip thanks{speech::Lines("woman", "thanks").front()};
    // The length follows the spoken line: one of 1.5 seconds runs from 2.2 to 3.7, and the end is
    // at 4.5. The last clips of all three reach to that end, so a longer line stretches them too.
    const double speaks = 2.2, spoken = speaks + thanks.duration(), end = spoken + 0.8;
    m.Plays(
        BodyTrack("hero", m.Hero,
                  {{0, 2.4, {hero::Walk(), From({0, 0, -3.2f}, Vec3(0), 2.2f)}},
                   {2.2, end, {hero::Stand(), At(Vec3(0), 0)}}}),
        BodyTrack("woman", m.Woman,
                  {{0, 2, {clips::Wave(), At({0, 0, 1.4f}, 180)}}, {1.7, end, {clips::Talk(), At({0, 0, 1.4f}, 180)}}}),
        CameraTrack("camera", m.Eye,
                    {{0, 2, Sees({3.4f, 1.2f, -2}, {0, 1.1f, -0.6f}, 46, {0, 0, 0.3f})},
                     {2, end, Sees({-0.55f, 1.62f, -0.9f}, {0, 1.5f, 1.4f}, 34)}}),
        game::SubtitleTrack("her thanks", m.Woman, {{speaks, spoken, thanks}}));
    const Ref<game::RuntimeManualSpawner> she = m.Sequence->autoBinds[1].pedestrianSpawner;
    // The subtitles are the fourth track, thus number 3. They get the spawner of track 1, so that
    // the words belong to the same woman who acts.
    m.Sequence->autoBinds.push_back({3, AutoBindType::Pedestrian, she});
    m.Sequence->_onEnd.Wire(she, &game::RuntimeManualSpawner::Despawn);  // the next one brings its own
    return m.Sequence;
}

/// A present that he carries until the end.
void GivePresent(const Ref<SceneObject>& standIn) {
    const auto present = NewObject("present", standIn)->Add<game::SequenceProp>();
    present->OverrideBoneName = "Bone_RightHand";
    present->Object()->SetLocalPosition({0, -0.16f, 0.02f});
    modelling::Model model;
    model += modelling::Box(Vec3(-0.09f), Vec3(0.09f), modelling::Ink(0xF2B238));
    // The ribbon reaches 0.095 where the box ends at 0.09. Faces in the same plane would flicker.
    model += modelling::Box({-0.02f, -0.095f, -0.095f}, {0.02f, 0.095f, 0.095f}, modelling::Ink(0x2E8C84));
    const auto renderer = present->Object()->Add<MeshRenderer>();
    renderer->Mesh = Mesh::Create(model.Mesh(), "present");
    renderer->Materials = {Material::Create("Model")};
}

// The 2.2 seconds of his walk are the length of its clip, 3 - 0.8; whoever changes one has to
// change the other.
Ref<SequenceInstance> MakeParting() {
    const Meeting m("a parting");
    GivePresent(m.Hero);
    return m.Plays(BodyTrack("hero", m.Hero,
                             {{0, 1, {hero::Stand(), At(Vec3(0), 0)}},
                              {0.8, 3, {hero::Walk(), From(Vec3(0), {3.4f, 0, 1}, 2.2f)}}}),
                   BodyTrack("woman", m.Woman, {{0, 3, {clips::Wave(), At({0, 0, 1.4f}, 180)}}}),
                   CameraTrack("camera", m.Eye, {{0, 3, Sees({-2.8f, 1.6f, -2.6f}, {0.6f, 1.1f, 0.6f}, 46)}}));
}

// Asks for a next sequence whose key isn't in Added, to try the case where there is none to go on
// with.
Ref<SequenceInstance> MakeOrphan() {
    const Meeting m("a promise");
    m.Sequence->PlayConnectedSequence = true;
    m.Sequence->ConnectedSequenceKey = "nobody has written this";
    return m.Stands(1.5);
}

// ---- time that doesn't run straight on ----

Ref<SequenceInstance> MakeLastPicture() {
    // The command "sequence, go on" below calls StopHold, the counterpart to this hold.
    const Meeting m("a last picture");
    m.Sequence->HoldWithoutExit = true;
    return m.Stands(1.5);
}

// Tries the flow markers one after the other on a scene that stands still. The hold at 1.5 has the
// key "answer", and the command "sequence, answer" releases just that key, so the two have to stay
// alike.
Ref<SequenceInstance> MakeDetours() {
    using game::SequenceFlowMarker, game::FlowAction;
    const Meeting m("detours");
    return m.Stands(5,
                    game::SequenceFlowTrack(
                        "flow", {{1, SequenceFlowMarker{.label = "thrice", .action = FlowAction::Loop, .maxLoops = 2}},
                                 {1.5, SequenceFlowMarker{.action = FlowAction::Hold, .holdKey = "answer"}},
                                 {2, SequenceFlowMarker{.action = FlowAction::Jump, .jumpTarget = "the end"}},
                                 {4, SequenceFlowMarker{.label = "The end"}}}));
}

// ---- what a sequence asks of the game ----

/// Belongs to the sequence, unlike her whom the game lends.
Ref<Animator> Extra(const Meeting& m, const char* name, Vec3 place) {
    return Embody(StandIn(m.Sequence, name, {place, FromEuler(0, 90, 0)}), RandomPerson(7, Crowd::Men)).Animator;
}

Ref<SequenceInstance> MakeCommands() {
    using game::DynamicMethodMarker;
    // The extras are tracks 3 and 4 and the commands track 5. Plays binds only 0 to 2, so the
    // extras keep the bodies that they get here.
    const Meeting m("commands");
    const auto dusk = std::make_shared<game::TavroSkyStaticPreset>();
    dusk->Hour = 18.2f;
    dusk->Rain = true;
    dusk->ManualLightining = true;
    const Ref<SceneObject> above = StandIn(m.Sequence, "above", {{-3, 5, 3}, NoRotation}),
                           stone = StandIn(m.Sequence, "stone", {{-9, 0, 7}, NoRotation});
    const Ref<Animator> one = Extra(m, "one", {-2, 0, 0.5f}), other = Extra(m, "other", {-2, 0, 1});
    // The pose is read once, now, and kept in the function, so the track holds each man where
    // Extra has put him. The 12 seconds are the same as the length given to Stands.
    const auto stands = [](const char* name, const Ref<Animator>& who) {
        return BodyTrack(name, who,
                         {{0, 12, {clips::Stand(), [place = who->Object()->LocalPose()](float) { return place; }}}});
    };
    // Commands go by name, with an argument where one is needed: the preset, a place, a person, or
    // a text such as "True". SwitchLighting comes twice, at 1 with the dusk and at 6 with nothing.
    // The blasts come last, at 8.5 and 10, each for a man of his own.
    return m.Stands(
        12, stands("one", one), stands("other", other),
        game::DynamicSignalTrack("commands", {
                                                 {1, DynamicMethodMarker{{{"SwitchLighting", dusk}}}},
                                                 {2, DynamicMethodMarker{{{"TriggerLightning"}}}},
                                                 {3, DynamicMethodMarker{{{"HeadLookIK", above}}}},
                                                 {4, DynamicMethodMarker{{{"SetThermalLaser", above}}}},
                                                 {6, DynamicMethodMarker{{{"ResetLaser", "True"}, {"SwitchLighting"}}}},
                                                 {7, DynamicMethodMarker{{{"NulliteStoneSpawn", stone}}}},
                                                 {8.5, DynamicMethodMarker{{{"CreateSequenceHeadBlast", one}}}},
                                                 {10, DynamicMethodMarker{{{"CreateSequenceBodyBlast", other}}}},
                                             }));
}

// The list holds functions, not finished sequences. The keys are what ConnectedSequenceKey refers
// to.
const Sequence Added[] = {
    {"a meeting", MakeMeeting, "trials"}, {"a parting", MakeParting, "trials"},
    {"a promise", MakeOrphan, "trials"},  {"a last picture", MakeLastPicture, "trials"},
    {"detours", MakeDetours, "trials"},   {"commands", MakeCommands, "trials"},
};

/// What the game would say to them.
const struct Prompter : Referable {
    // Runs when the program starts, as Offers is a global object; the commands are then there for
    // any scene.
    Prompter() {
        // The call is a plain function pointer, so the lambdas given below can't capture anything;
        // all they need is the sequence.
        const auto offer = [this](const char* name, void (*call)(SequenceInstance&)) {
            Script::Offer(name, {this, [call] {
                                     // Looks for sequences when the command comes, not when it is
                                     // offered. If none is running, nothing happens.
                                     for (const Ref<SequenceInstance>& one : Scene::All<SequenceInstance>())
                                         if (one->IsRunning()) call(*one);
                                 }});
        };
        offer("sequence, answer", [](SequenceInstance& one) { one.ReleaseFlow("answer"); });
        offer("sequence, go on", [](SequenceInstance& one) { one.StopHold(); });
        // Takes the root and not just the sequence's own object, so all that hangs under the same
        // root goes with it.
        offer("sequence, vanish", [](SequenceInstance& one) { Destroy(Ref<SceneObject>(one.Object()->Root())); });
    }
} Offers;

}  // namespace
}  // namespace content
