#include "engine/FrameLoop.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Cape.h"
#include "engine/animation/Rig.h"
#include "engine/animation/SimpleAnimation.h"
#include "engine/audio/AudioOutput.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/jobs/Jobs.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Timings.h"
#include "engine/platform/services/Later.h"
#include "engine/render/Rendering.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/lines/Ribbon.h"
#include "engine/render/particles/ParticleSystem.h"
#include "engine/scene/Application.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Run.h"
#include "engine/scene/World.h"
#include "engine/timeline/Director.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/ShownInterface.h"

#include <algorithm>

namespace engine {

using detail::Phase, detail::Routines, detail::World;

constexpr double LongestFrame = 0.25;  // seconds

/// What happens in a frame, and in which order. Everybody relies on it; each subsystem has its place here.
void FrameLoop::Run(double seconds, const std::function<void()>& show) {
    Timings::Enter("scene change");
    detail::ChangeScene();
    MoveClocks(seconds);

    // What others have to say: jobs, requests and services; then keys and touches, then what they do to the interface.
    Timings::Enter("input");
    RunContinuations();
    Later::RunDue();
    Resources::ServeRequests();
    InputFeed::BeginFrame();
    EventSystem::Update();

    // Physics, in steps of their own length; then who walks.
    Timings::Enter("physics");
    RunPhysicsSteps();
    Navigation::MoveAgents(Time::Delta());

    // The game.
    Timings::Enter("game");
    World::RunStarted();
    World::Calls[detail::Frame].Run();
    Routines::Resume(Phase::Frame);

    // Animation.
    Timings::Enter("animation");
    Director::StopEnded();
    Animator::AdvanceAll(Time::Delta(), Time::UnscaledDelta());
    SimpleAnimation::AdvanceAll(Time::Delta(), Time::UnscaledDelta());
    Director::AdvanceAll(Time::Delta());

    // Whatever works on the finished poses; then helper bones, skinning, particles and trails.
    Timings::Enter("late calls");
    World::RunStarted();
    World::Calls[detail::LateFrame].Run();
    Rig::SettleAll();
    Cape::AdvanceAll(Time::Delta(), Time::UnscaledDelta());
    SkinnedMeshRenderer::SkinAll();
    ParticleSystem::AdvanceAll(Time::Delta(), Time::UnscaledDelta());
    Trail::AdvanceAll(Time::Delta());

    // What was destroyed in this frame goes together. What is left can be heard.
    Timings::Enter("destruction");
    World::RunDestruction();
    Timings::Enter("sound");
    AudioOutput::Update(float(seconds));

    // The picture. What was begun in the last frame is finished, with the interface on top; then the next one
    // begins: layout of the interface, and the cameras. So nobody waits while the software renderer draws. Its shadows
    // come first of all: they are prepared while the last picture's opaque things are still being drawn.
    Timings::Enter("picture");
    Rendering::DrawShadows();
    Rendering::FinishCameras();
    ShownInterface::Draw();
    ShownInterface::Gather();
    Rendering::DrawCameras(show);

    Timings::Enter("end of frame");
    Routines::Resume(Phase::EndOfFrame);
    Preferences::EndFrame();
}

void FrameLoop::MoveClocks(double seconds) {
    const double unscaled = std::min(seconds, LongestFrame), game = unscaled * std::max(Time::Scale, 0.f);
    ++Time::_frame;
    Time::_realNow += seconds;
    Time::_unscaledNow += unscaled;
    Time::_unscaledDelta = float(unscaled);
    Time::_now += game;
    Time::_delta = float(game);
}

/// As many as fit into the time that has passed. In a step all clocks but the real one show the step's own time.
void FrameLoop::RunPhysicsSteps() {
    if (Time::_delta <= 0) return;
    constexpr double Step = 0.02, Rounding = 1e-6;  // so that 50 frames a second get a step each
    const double now = Time::_now, unscaledNow = Time::_unscaledNow;
    const float delta = Time::_delta, unscaledDelta = Time::_unscaledDelta;
    const double unscaledPerGame = unscaledDelta / delta;

    if (Time::_stepNow + Step <= now + Rounding) Physics::BeginSteps();
    Time::_inStep = true;
    for (; Time::_stepNow + Step <= now + Rounding; ++Time::_step) {
        Time::_stepNow += Step;
        Time::_now = std::min(Time::_stepNow, now);
        Time::_delta = Time::Step;
        Time::_unscaledNow = unscaledNow - (now - Time::_now) * unscaledPerGame;
        Time::_unscaledDelta = float(Step * unscaledPerGame);
        World::RunStarted();
        World::Calls[detail::PhysicsStep].Run();
        Routines::Resume(Phase::PhysicsStep);
        Physics::Step();
    }
    Time::_inStep = false;
    Time::_now = now;
    Time::_delta = delta;
    Time::_unscaledNow = unscaledNow;
    Time::_unscaledDelta = unscaledDelta;
    Physics::EndSteps(float((now - Time::_stepNow) / Step));
}

void FrameLoop::Quit() {
    Application::Quit();
    Application::OnQuit();
    Preferences::StoreNow();
    detail::LeaveLastScene();
    Routines::EndAll();
    Preferences::StoreNow();  // what the last hooks have changed
}

}  // namespace engine
