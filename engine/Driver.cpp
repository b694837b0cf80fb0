/*
 * Opens window, renderer and sound, runs the application frame by frame and takes them down again.
 * Step makes one frame: it waits, reads the window, feeds the script, runs the frame loop and
 * moves _time on. If an output folder is set, pictures, films, a state log and reports go there.
 * Running time is counted in _time, which advances in fixed steps if a frame rate is set and
 * otherwise follows the wall clock.
 */
#include "engine/Driver.h"

#include "engine/FrameLoop.h"
#include "engine/audio/AudioOutput.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/jobs/Jobs.h"
#include "engine/platform/Clock.h"
#include "engine/platform/Files.h"
#include "engine/platform/FrameRate.h"
#include "engine/platform/Picture.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Timings.h"
#include "engine/platform/Watch.h"
#include "engine/platform/services/Notifications.h"
#include "engine/render/Rendering.h"
#include "engine/render/Shader.h"
#include "engine/scene/Application.h"
#include "engine/scene/Scene.h"

#include <atomic>
#include <chrono>
#include <stdexcept>
#include <thread>

namespace engine {

namespace {

constexpr double StateInterval = 0.1;
// Sixty steps of 1/60 may add up to slightly less than 1; without this margin a run of one second
// could take a frame more.
constexpr double Rounding = 1e-6;                      // times are sums of 1/60
constexpr std::chrono::milliseconds BetweenLooks(50);  // whether a minimized window is back

// Atomic, so that errors logged on several threads at once are all counted.
std::atomic<int> ErrorCount = 0;
Log::Reader NextReader = nullptr;

void CountErrors(Log::Level level, const std::string& text) {
    if (level == Log::Level::Error) ++ErrorCount;
    NextReader(level, text);
}

// A steady clock does not jump when the system time is changed. Only differences between two
// readings mean something.
double WallClock() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Each name brings its own leading space, so the list can follow directly on "there are".
std::string AllScenes() {
    std::string names;
    for (int i = 0; i < Scene::Count(); ++i) names += ' ' + Scene::Name(i);
    return names;
}

}  // namespace

Driver::Driver(Settings settings) : _settings(std::move(settings)) {
    ErrorCount = 0;
    // If CountErrors is already installed, it must not become its own successor, or the first
    // message would call it without end.
    if (const Log::Reader next = Log::SetReader(CountErrors); next != CountErrors) NextReader = next;
    _window = Window::Open({_settings.Size.x, _settings.Size.y, _settings.Headless});
    Rendering::Start(_window->Width(), _window->Height());
    if (_settings.AsLastTime && !Rendering::IsSoftware()) _window->ShowAsBefore();
    if (_settings.Script) {
        // Only notes the name: the script runs before the frame is drawn, so there is nothing to
        // take yet.
        _settings.Script->OnPicture = [this](const std::string& name) { _picturesAsked.push_back(name); };
        _settings.Script->OnFilm = [this](const std::string& name, double seconds) { BeginFilm(name, seconds); };
    }
    if (!_settings.Out.empty()) {
        std::filesystem::create_directories(_settings.Out);
        _state.open(_settings.Out / "state.jsonl");
        Timings::Start();
    }
    if (!_settings.Headless)
        AudioOutput::Open();
    else
        AudioOutput::OpenSilent(_settings.Out.empty() ? "" : _settings.Out / "sound.wav");
    if (!_settings.Scene.empty() && !Scene::Load(_settings.Scene))
        throw std::runtime_error("no scene is called " + _settings.Scene + "; there are" + AllScenes());
    if (_settings.FramesPerSecond > 0) Clock::Set(Clock::Now());  // the calendar goes with the frames, too
    Application::Begin();
    // Read last, so that the time spent on loading does not count as part of the first frame.
    _lastClock = WallClock();
}

Driver::~Driver() {
    _window->Hide();  // what is still being made may take some seconds
    AudioOutput::Hold(true);
    FrameLoop::Quit();
    Notifications::Get().ShowDue();
    // The reports follow once background work is done, and come before rendering ends.
    FinishBackground();
    WriteTimings();
    WriteMaterials();
    Clock::FollowSystem();
    AudioOutput::Close();
    Rendering::End();
    // Put back last, so errors during the shutdown are still counted.
    Log::SetReader(NextReader);
}

void Driver::Run() {
    while (Step()) {}
}

void Driver::Run(double seconds) {
    // Measured in _time: at 60 frames per second Run(1) makes 60 steps.
    const double end = _time + seconds - Rounding;
    while (_time < end && Step()) {}
}

bool Driver::Step() {
    // Once over, it stays over: further calls do nothing, and the picture "end" is taken once.
    if (_hasEnded) return false;
    if (IsOver()) {
        _hasEnded = true;
        if (_window->IsHeadless()) TakePicture("end");
        return false;
    }
    if (_settings.Headless)
        WaitForBackground();  // answers come in the same frame, however busy the machine is
    else
        FrameRate::Wait();
    Timings::BeginFrame();
    _window->Poll();
    FollowForeground();
    // Comes before the size is read and the frame is timed, since a rest may change the one and
    // must not count in the other.
    RestWhileMinimized();
    Notifications::Get().ShowDue();
    Rendering::Resize(_window->Width(), _window->Height());
    if (_settings.Script) _settings.Script->Feed(_time);
    const double frameTime = FrameTime();
    // Pictures are read before Swap hands the frame to the screen.
    FrameLoop::Run(frameTime, [this] {
        TakePictures();
        _window->Swap();
    });
    Timings::EndFrame();
    _time += frameTime;
    WriteState();
    return true;
}

/// Nobody knows whether a game in the background is ever seen again: what it remembers is stored at once.
void Driver::FollowForeground() {
    const bool wasInBackground = Application::IsInBackground();
    Application::SetInBackground(!_window->IsInForeground());
    // Stores on the change to the background, not in each frame spent there.
    if (Application::IsInBackground() && !wasInBackground) Preferences::StoreNow();
}

/// The city waits for a player who neither sees nor hears it.
void Driver::RestWhileMinimized() {
    if (!_window->IsMinimized()) return;
    AudioOutput::Hold(true);
    // A wish to close ends the rest as well; otherwise a minimized window could not be closed.
    while (_window->IsMinimized() && !_window->WantsToClose()) {
        std::this_thread::sleep_for(BetweenLooks);
        _window->Poll();
        Notifications::Get().ShowDue();
    }
    AudioOutput::Hold(false);
    // The window may have come back to the front, or not, since Step last asked.
    FollowForeground();
    // Without this, ten minutes of rest would come back as one frame of 600 seconds.
    _lastClock = WallClock();
}

double Driver::FrameTime() {
    const double now = WallClock();
    // Reads and renews the clock even at a fixed rate, so a later change to free running does not
    // start with a huge step.
    const double passed = now - std::exchange(_lastClock, now);
    // FrameRate::Fixed goes before the setting. A rate of 60 gives 1/60 second however long the
    // frame took.
    const int rate = FrameRate::Fixed > 0 ? FrameRate::Fixed : _settings.FramesPerSecond;
    return rate > 0 ? 1.0 / rate : passed;
}

bool Driver::IsOver() const {
    if (_window->WantsToClose() || Application::IsQuitting()) return true;
    // Pictures due and a running film put off the end that script or time limit ask for, but not a
    // closed window or a quitting application.
    if (!_picturesDue.empty() || _film) return false;
    return (_settings.Script && _settings.Script->HasQuit()) ||
           (_settings.Seconds > 0 && _time >= _settings.Seconds - Rounding);
}

/// A frame's picture is finished while the next one runs.
void Driver::TakePictures() {
    // A picture asked for in frame 10 becomes due at the end of frame 10 and is written in frame
    // 11. Clearing before the swap leaves an empty list for new wishes.
    for (const std::string& name : _picturesDue) TakePicture(name);
    _picturesDue.clear();
    std::swap(_picturesDue, _picturesAsked);
    if (!_film) return;
    _film->Add(Picture::OfWindow(_window->Width(), _window->Height()));
    // Counts after adding, so even a film of 0 seconds gets one frame.
    if (--_filmFrames <= 0) _film = nullptr;
}

void Driver::BeginFilm(const std::string& name, double seconds) {
    if (_settings.Out.empty()) return;
    const int rate = _settings.FramesPerSecond;
    if (rate <= 0) return Log::Warning("only what runs at a fixed frame rate can be filmed");
    // 2.5 seconds at 30 frames per second make 75 frames.
    _filmFrames = RoundToInt(seconds * rate);
    const Int2 half = Int2(_window->Width(), _window->Height()) / 2;  // smooth edges
    // Takes the place of a film that is still running.
    _film = std::make_unique<VideoWriter>(_settings.Out / (name + ".mp4"), half, rate);
}

void Driver::TakePicture(const std::string& name) {
    if (_settings.Out.empty()) return;
    const std::filesystem::path file = _settings.Out / (name + ".png");
    // A failure goes to the log as an error and thereby counts in Errors().
    if (!Picture::OfWindow(_window->Width(), _window->Height()).SavePng(file))
        Log::Error("cannot write the picture ", file.string());
}

void Driver::WriteState() {
    if (!_state.is_open() || _time < _nextState - Rounding) return;
    // Adds to the planned time instead of starting from the present one, so late frames do not
    // shift the rhythm: at 60 frames per second a line comes every sixth frame.
    _nextState += StateInterval;
    // Rounded to three digits by way of text; should that not read back as a number, the exact
    // time is used.
    Json line = Json::Members{{"time", ToNumber(ToText(_time, 3)).value_or(_time)}};
    const Json shown = Watch::ReadAll();
    for (const auto& [name, value] : shown.Object()) line.Set(name, value);
    _state << line.Write() << std::endl;  // a crash must not take it along
}

void Driver::WriteTimings() {
    if (_settings.Out.empty()) return;
    Files::Write(_settings.Out / "timings.json", Timings::Report().Write());
}

/// What was drawn: shader, pass and keywords.
void Driver::WriteMaterials() {
    if (_settings.Out.empty()) return;
    std::string list;
    // One line for each variant in use, its keywords after shader and pass.
    for (const Shader::Variant& variant : Shader::InUse()) {
        list += Concat(variant.Shader, " ", variant.Pass);
        for (const KeywordId keyword : variant.Keywords) list += " " + keyword.Name();
        list += "\n";
    }
    Files::Write(_settings.Out / "materials.txt", list);
}

// Counted since the latest driver was made, as the constructor starts again from 0.
int Driver::Errors() { return ErrorCount; }

}  // namespace engine
